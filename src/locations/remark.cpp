// What the hero says when he comes upon something, once a visit. About a creature he speaks while it lives.
#include "core/news.hpp"
#include "locations/traps/hero_zone.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"

#include <utility>

namespace game {
using namespace rt;

class Remark : public HeroZone {
public:
    std::string term;
    std::string creature; // the path of whom or what he speaks about, as long as it is there
    DESCRIBE(Remark, (HeroZone), term, creature)

protected:
    void HeroCame() override {
        if (Stands() && !std::exchange(said_, true))
            News::Urgent(Locale::TextOr(term, ""));
    }

private:
    bool Stands() const {
        if (creature.empty())
            return true;
        const Object* who = FindObjectAt(creature);
        const auto* body = who ? who->Get<BaseCharacterController>() : nullptr;
        return body ? !body->IsDead() : who && who->Active();
    }
    bool said_ = false;
};
REGISTER_COMPONENT(Remark)

} // namespace game
