#include "worldmap/threat/zombies_horde_comming.hpp"

#include "core/attacked_while_away.hpp"
#include "core/horde_schedule.hpp"
#include "core/move_hero.hpp"
#include "core/news.hpp"
#include "core/saving.hpp"
#include "effects/follower_card.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/travel/traveller.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ZombiesHordeComming)

// Over the lair, the horde or its aim, whichever of the map's objects has that name.
class HordeCard : public FollowerCard {
public:
    std::string follows;
    bool givesWay = false; // to the traveller and his countdown
    DESCRIBE(HordeCard, (FollowerCard), follows, givesWay)

private:
    bool Follows() override {
        if (!child)
            child = FindObject(follows);
        return child && child->Active();
    }
    bool GivesWay(Vec2 place) const override {
        const auto* hero = PlayerImageUITransform::Instance.Get();
        if (!givesWay || !hero || !Traveller::Instance || !Traveller::Instance->Way())
            return false;
        const Vec2 off = hero->object->Get<UiRect>()->position - place; // his head and clock stand above it
        return std::abs(off.x) < 85 && off.y > -108 && off.y < 0;
    }
};
REGISTER_COMPONENT(HordeCard)

// It has been at his home; true: and he has not beaten it. The next one sets out when the player looks at the
// map again.
static bool SettleHorde() {
    const bool unbeaten = !HordeHasCome() || kZombieWaveComeIn.Get();
    if (unbeaten)
        kZombieWavePassed.Set(true);
    kZombieWaveComeIn.Set(false);
    kZombiesIsComming.Forget();
    kZombieAttackTime.Forget();
    return unbeaten;
}

static bool IsOver() { // as it is when he has left while it was there
    return kZombieWaveComeIn.Get() || SecondsToHorde().value_or(1) <= 0;
}

static const int settles = HeroComesHome.Add([] {
    if (IsOver())
        SettleHorde();
});

static void SettleHordeAndTell() {
    if (SettleHorde())
        News::Meanwhile(Locale::TextOr("Horde/WasHere", "A horde has been at your home!"));
}

void ZombiesHordeComming::OnStart() {
    Object* map = FindObjectAt("MapCanvas/Map");
    ZombiesLock = &Create("ZombiesLock", map);
    ZombiesLock->transform.SetLocalPosition(lair);
    ZombiesImage = &Create("ZombiesImage", map);
    target = &Create("ZombiesTarget", map);
    RecalculateZombPosition();
}

void ZombiesHordeComming::OnPause(bool paused) {
    if (!paused && ZombiesImage)
        RecalculateZombPosition();
}

void ZombiesHordeComming::RecalculateZombPosition() {
    const PlayerPrefsExtend::OneCommit together;
    if (!SecondsToHorde())
        HordeComesIn(kHordeNeeds);
    ElapsedTime = 0;
    ZombFloatSeconds = *SecondsToHorde();
    if (IsOver()) {
        SettleHordeAndTell();
        ZombFloatSeconds = TwentyFoutHours;
    }
    PlayerPrefsExtend::Save();

    const Object* home = FindObjectAt("LocationParentsWrapper/Home");
    const Vec3 beside{110, 50, 0}; // neither the lair nor his home is hidden by it
    const Vec3 from = lair - beside;
    const float gone = static_cast<float>(TwentyFoutHours - ZombFloatSeconds) / TwentyFoutHours;
    ZombFinishImageVEctor3 = (home ? home->transform.LocalPosition() : Vec3(0)) + beside;
    ZombStartImageVEctor3 = from * (1 - gone) + Vec3(110, 60, 0);
    if (LineRender)
        LineRender->points = {from + Vec3(150, 50, 0), ZombFinishImageVEctor3};
    target->transform.SetLocalPosition(ZombFinishImageVEctor3);
    target->SetActive(true);
    ZombiesImage->SetActive(true);
    ZombiesGoImageBoolRun = true;
}

void ZombiesHordeComming::OnUpdate() {
    if (!ZombiesGoImageBoolRun)
        return;
    ElapsedTime += Time().delta;
    const float part = std::min(1.f, ElapsedTime / static_cast<float>(ZombFloatSeconds));
    ZombiesImage->transform.SetLocalPosition(glm::mix(ZombStartImageVEctor3, ZombFinishImageVEctor3, part));
    const int left = ZombFloatSeconds - static_cast<int>(ElapsedTime);
    if (CountTimerObject)
        CountTimerObject->SetText(HourClock(left));
    constexpr int near = 3 * 3600; // the longest walk takes two hours
    if (soon)
        soon->SetActive(left < near);
    if (part >= 1)
        Arrive();
}

void ZombiesHordeComming::Arrive() {
    const PlayerPrefsExtend::OneCommit together;
    SettleHordeAndTell();
    PlayerPrefsExtend::Save();
    ZombiesGoImageBoolRun = false;
    ZombiesImage->SetActive(false);
    target->SetActive(false);
    if (LineRender)
        LineRender->points.clear();
    ElapsedTime = 0;
}

} // namespace game
