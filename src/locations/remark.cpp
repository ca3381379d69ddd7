// What the hero says when he comes upon something, once a visit.
#include "core/news.hpp"
#include "locations/traps/hero_zone.hpp"
#include "runtime/text/locale.hpp"

#include <utility>

namespace game {
using namespace rt;

class Remark : public HeroZone {
public:
    std::string term;
    DESCRIBE(Remark, (HeroZone), term)

protected:
    void HeroCame() override {
        if (!std::exchange(said_, true))
            News::Urgent(Locale::TextOr(term, ""));
    }

private:
    bool said_ = false;
};
REGISTER_COMPONENT(Remark)

} // namespace game
