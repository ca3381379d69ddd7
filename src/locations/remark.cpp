// What the hero says when he comes upon something, once a visit, or once in all. About creatures he speaks
// while one of them lives.
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/the_hero.hpp"
#include "locations/traps/hero_zone.hpp"
#include "runtime/navigation/navigation.hpp"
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

    // Another text took its place before it could be read: he says it again when he next comes by.
    void OnStart() override {
        News::Urgent.Add(*this, [this](const std::string&) {
            constexpr double toRead = 4; // seconds
            if (!heard_ || Time().now - saidAt_ > toRead)
                return;
            heard_ = false;
            if (onlyOnce)
                PlayerPrefsExtend::DeleteKey(Key());
        });
    }
    DESCRIBE(Remark, (HeroZone), term, creature, thing, onlyOnce)

protected:
    void HeroCame() override {
        if (heard_ || !Stands() || (onlyOnce && PlayerPrefsExtend::HasKey(Key())))
            return;
        News::Urgent(Locale::TextOr(term, ""));
        heard_ = true;
        saidAt_ = Time().now;
        // The player may have thought better of it.
        if (!std::exchange(heldUp_, true) && !creature.empty() && WalksTowardsThem())
            TheHero::object->SendMessage("HoldOn", {}, false);
        if (onlyOnce)
            PlayerPrefsExtend::SetInt(Key(), 1);
    }

private:
    std::string Key() const { return "Said" + term; }
    bool IsMeant(const BaseCharacterController& one) const { // not a body of an earlier visit
        return one.object->Name().starts_with(creature) && one.Enabled() && !one.IsDead();
    }
    // Who walks away from them doesn't stop for them: he may be running.
    bool WalksTowardsThem() const {
        const auto* legs = TheHero::Get<NavAgent>();
        const std::vector<Vec3> way = legs ? legs->CurrentPath().corners : std::vector<Vec3>();
        return way.size() > 1 &&
               std::ranges::any_of(FindAll<BaseCharacterController>(), [&](const auto* one) {
                   const Vec3 there = one->object->transform.Position();
                   return IsMeant(*one) && glm::dot(there - way[0], way[1] - way[0]) > 0;
               });
    }
    bool Stands() const {
        if (!creature.empty() && std::ranges::none_of(FindAll<BaseCharacterController>(),
                                                      [this](const auto* one) { return IsMeant(*one); }))
            return false;
        const Object* there = thing.empty() ? nullptr : FindObjectAt(thing);
        return thing.empty() || (there && there->Active());
    }
    bool heard_ = false, heldUp_ = false;
    double saidAt_ = 0; // game time
};
REGISTER_COMPONENT(Remark)

} // namespace game
