// What the hero says when he comes upon something, once a visit, or once in all. About creatures he speaks
// while one of them lives.
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/the_hero.hpp"
#include "locations/traps/hero_zone.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <utility>

namespace game {
using namespace rt;

class Remark : public HeroZone {
public:
    std::string term;
    std::string creature; // whom he speaks about: the name of its template, wherever in the place one lives
    std::string thing;    // the path of what he speaks about, as long as it is there
    bool onlyOnce = false;
    DESCRIBE(Remark, (HeroZone), term, creature, thing, onlyOnce)

protected:
    void HeroCame() override {
        const std::string key = "Said" + term;
        if (!Stands() || std::exchange(said_, true) || (onlyOnce && PlayerPrefsExtend::HasKey(key)))
            return;
        News::Urgent(Locale::TextOr(term, ""));
        if (!creature.empty() && TheHero::object) // the player may have thought better of it
            TheHero::object->SendMessage("HoldOn", {}, false);
        if (onlyOnce)
            PlayerPrefsExtend::SetInt(key, 1);
    }

private:
    bool Stands() const {
        const auto lives = [this](const BaseCharacterController* one) { // not a body of an earlier visit
            return one->object->Name().starts_with(creature) && one->Enabled() && !one->IsDead();
        };
        if (!creature.empty() && std::ranges::none_of(FindAll<BaseCharacterController>(), lives))
            return false;
        const Object* there = thing.empty() ? nullptr : FindObjectAt(thing);
        return thing.empty() || (there && there->Active());
    }
    bool said_ = false;
};
REGISTER_COMPONENT(Remark)

} // namespace game
