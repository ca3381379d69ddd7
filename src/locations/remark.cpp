// What the hero says when he comes upon something, once a visit, or once in all. About a creature he speaks
// while it lives.
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/the_hero.hpp"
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
    bool onlyOnce = false;
    DESCRIBE(Remark, (HeroZone), term, creature, onlyOnce)

protected:
    void HeroCame() override {
        const std::string key = "Said" + term;
        if (!Stands() || std::exchange(said_, true) || (onlyOnce && PlayerPrefsExtend::HasKey(key)))
            return;
        News::Urgent(Locale::TextOr(term, ""));
        if (Body() && TheHero::object) // the player may have thought better of it
            TheHero::object->SendMessage("HoldOn", {}, false);
        if (onlyOnce)
            PlayerPrefsExtend::SetInt(key, 1);
    }

private:
    bool Stands() const {
        if (creature.empty())
            return true;
        const Object* who = FindObjectAt(creature);
        const auto* body = Body();
        return body ? !body->IsDead() : who && who->Active();
    }
    const BaseCharacterController* Body() const { // none: he speaks about a thing, or about nobody
        const Object* who = creature.empty() ? nullptr : FindObjectAt(creature);
        return who ? who->Get<BaseCharacterController>() : nullptr;
    }
    bool said_ = false;
};
REGISTER_COMPONENT(Remark)

} // namespace game
