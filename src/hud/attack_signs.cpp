// What counts down at home to those who attack it.
#include "building/raid/location_raider_manager.hpp"
#include "core/the_hero.hpp"
#include "enemies/zombie_wave_control.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <tuple>

namespace game {
using namespace rt;

// Shows a panel with the words that Says() returns and hides it when there are none. A derived
// sign supplies the words, and In() puts a countdown into them.
class DangerSign : public Component {
public:
    Ref<Object> panel;
    Ref<Text> text;
    float from = 600; // seconds before they come

    void OnUpdate() override {
        if (!panel || !text)
            return;
        const std::string says = Says();
        panel->SetActive(!says.empty());
        // The words are made anew each frame, but the text is touched only when they differ, for a
        // countdown once a second.
        if (!says.empty() && says != text->text)
            text->SetText(says);
    }
    DESCRIBE(DangerSign, (Component), panel, text, from)

protected:
    static std::string In(const char* term, const char* otherwise, int seconds) {
        // 3599 seconds still go to MinuteClock, 3600 to HourClock. The time is filled in after the
        // translation is looked up, so a translated text must keep its {0}.
        return Replace(Locale::TextOr(term, otherwise), "{0}",
                       seconds < 3600 ? MinuteClock(seconds) : HourClock(seconds));
    }

private:
    virtual std::string Says() const = 0; // "": nothing
};

// And then tells what is left of the horde.
class HordeSign : public DangerSign {
public:
    Ref<OffScreenIndicator> arrow; // to the nearest of it

    void OnUpdate() override {
        DangerSign::OnUpdate();
        if (!arrow)
            return;
        const auto* horde = ZombieWaveControl::Instance.Get();
        const Object* hero = TheHero::object.Get();
        Object* nearest = nullptr;
        float least = 0;
        // Without a horde or a hero nearest stays null, which clears the arrow's target and hides
        // it below.
        if (horde && hero)
            for (const auto& one : horde->spawnedEnemies)
                if (one) {
                    const float far = glm::distance(one->transform.Position(), hero->transform.Position());
                    // The first one found counts at any distance, since least starts at 0 and no
                    // distance is below that.
                    if (!nearest || far < least)
                        std::tie(nearest, least) = std::pair(one.Get(), far);
                }
        arrow->target = nearest;
        arrow->object->SetActive(nearest);
    }
    DESCRIBE(HordeSign, (DangerSign), arrow)

private:
    std::string Says() const override {
        const auto* horde = ZombieWaveControl::Instance.Get();
        if (!horde)
            return "";
        // While any are left, their number takes the place of the countdown.
        if (const int left = horde->Left(); left > 0)
            return Replace(Locale::TextOr("Horde/Left", "Horde: {0}"), "{0}", std::to_string(left));
        // 599.9 seconds are shown as 599, as the cast drops the fraction; at exactly from the sign
        // is still hidden.
        return horde->IsComing() && horde->timeLeftToAttack < from
                   ? In("Horde/In", "Horde in {0}", static_cast<int>(horde->timeLeftToAttack))
                   : "";
    }
};
REGISTER_COMPONENT(HordeSign)

class RaidSign : public DangerSign {
public:
    DESCRIBE(RaidSign, (DangerSign))

private:
    std::string Says() const override {
        const auto* raid = LocationRaiderManager::Instance.Get();
        // Seconds below zero are shown as 0 for as long as waitingForRaiders holds.
        return raid && raid->waitingForRaiders && static_cast<float>(raid->RaiderFloatSeconds) < from
                   ? In("Raid/In", "Raiders in {0}", std::max(0, raid->RaiderFloatSeconds))
                   : "";
    }
};
REGISTER_COMPONENT(RaidSign)

} // namespace game
