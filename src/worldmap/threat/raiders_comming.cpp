/*
 * Moves offended raiders along a line from their camp to the hero's home and settles the raid when
 * their time is up. The raider status says whether a raid is due, and a stored timestamp says
 * since when. RecalculateRaiderPosition turns both into a starting point and a number of seconds,
 * from which OnUpdate moves the image frame by frame. A raid can end by arrival on the map, by
 * payment, or in the handler for his coming home.
 */
#include "worldmap/threat/raiders_comming.hpp"

#include "core/game.hpp"
#include "core/game_dates.hpp"
#include "core/move_hero.hpp"
#include "core/news.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/raid_countdown.hpp"
#include "core/raid_state.hpp"
#include "core/raider_status.hpp"
#include "core/saving.hpp"
#include "effects/follower_card.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/timer_destroy_locations.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RaidersComming)

class RaidersCard : public FollowerCard {
public:
    DESCRIBE(RaidersCard, (FollowerCard))

private:
    bool Follows() override {
        // RaidersComming creates the image in its OnStart, so it is looked for until it is found;
        // from then on its active state decides.
        if (!child)
            child = FindObject("RaideriesImage");
        return child && child->Active();
    }
};
REGISTER_COMPONENT(RaidersCard)

// On an arrow at the map's edge: who wants to buy them off has to find them.
class RaidersArrow : public Component {
public:
    static constexpr int order = RaidersComming::order + 1; // they are on the map

    void OnStart() override {
        if (const auto* raid = FindFirst<RaidersComming>())
            object->Get<OffScreenIndicator>()->target = raid->RaideriesImage;
    }
    DESCRIBE(RaidersArrow, (Component))
};
REGISTER_COMPONENT(RaidersArrow)

static bool HaveBeenThere() {
    kRaideriesIsComming.Forget();
    // The status lets them loot only once: arrival on the map or his coming home, whichever is
    // first, sets RaidOver, and the other finds nothing to do.
    if (kRaiderStatus.Get() != RaiderStatus::Offended)
        return false;
    kRaiderStatus.Set(RaiderStatus::RaidOver);
    return RaidState::Instance->RaiderLooting();
}

static const int settles = HeroComesHome.Add([] {
    // Without a countdown this gives 1, so raiders who have not set out do nothing.
    if (SecondsToRaid().value_or(1) <= 0)
        HaveBeenThere();
});

Vec3 RaidersComming::Recalculate(Vec3 a, Vec3 b, float lenght) {
    const Vec3 way = b - a;
    const float length = glm::length(way);
    // With a at 0, b at 300 and a lenght of -150 the result lies at 150. Points closer than 0.01
    // give no usable direction, and their distance must not become a divisor.
    return length < 0.01f ? b : a + way / length * (length + lenght);
}

void RaidersComming::OnStart() {
    constexpr float beside = -150;
    const Vec3 camp = PlayerPrefsX::GetVector3(kRaiderCampPlace), home{0};
    // His home is the origin of the map. A camp at x = 1000 gives a line from 850 to 150.
    positionHomeLocation = Recalculate(camp, home, beside);
    positionRaideriesLocation = Recalculate(home, camp, beside);
    RaideriesImage = &Create("RaideriesImage", FindObjectAt("MapCanvas/Map"));
    if (TextPriceInBtn)
        TextPriceInBtn->SetText(std::to_string(CoinPrice));
    RecalculateRaiderPosition();
    // Who still owed them a share has offended them when their camp goes: he sees them set out at once.
    TimerDestroyLocations::Vanished.Add(*this, [this](const EventPlace&) {
        CallLater([this] { RecalculateRaiderPosition(); }, 0); // others may go in the same frame
    });
}

void RaidersComming::OnPause(bool paused) {
    // The image is missing until OnStart has run, and the reckoning needs it. Coming back, the
    // time left is taken from the timestamp again.
    if (!paused && RaideriesImage)
        RecalculateRaiderPosition();
}

void RaidersComming::RecalculateRaiderPosition() {
    if (kRaiderStatus.Get() != RaiderStatus::Offended)
        return ClearRaidersAttack();
    // Only the first look at the map writes the timestamp; later ones go on with the same raid.
    if (!kRaideriesIsComming.Exists()) {
        GameDates::WriteTimestamp(kRaideriesIsComming.key, TrustedClock::LocalNow());
        PlayerPrefsExtend::Save();
    }
    ElapsedTime = 0;
    RaiderFloatSeconds = SecondsToRaid().value_or(kRaidersNeed);
    // With 2700 of three hours' 10800 seconds left, 0.75 of the way is gone. Overdue time counts
    // as 0 left, so they never start beyond the end of the line.
    const float gone = 1 - static_cast<float>(std::max(0, RaiderFloatSeconds)) / kRaidersNeed;
    RaiderStartImageVEctor3 = glm::mix(positionRaideriesLocation, positionHomeLocation, gone);
    if (LineRender)
        LineRender->points = {positionRaideriesLocation, positionHomeLocation};
    RaideriesImage->SetActive(true);
    RaideriesGoImageBoolRun = true;
    // Settled here and not in OnUpdate, which divides by these seconds.
    if (RaiderFloatSeconds <= 0)
        RaidersClearAfterAttack();
}

void RaidersComming::OnUpdate() {
    if (!RaideriesGoImageBoolRun)
        return;
    ElapsedTime += Time().delta;
    // A part of what was left at the last reckoning, not of the whole way: 900 of 2700 seconds
    // cover a third of the remaining line.
    const float part = std::min(1.f, ElapsedTime / static_cast<float>(RaiderFloatSeconds));
    RaideriesImage->transform.SetLocalPosition(glm::mix(RaiderStartImageVEctor3, positionHomeLocation, part));
    if (CountTimerObject)
        CountTimerObject->SetText(HourClock(RaiderFloatSeconds - static_cast<int>(ElapsedTime)));
    if (part >= 1)
        RaidersClearAfterAttack();
}

void RaidersComming::RaidersClearAfterAttack() {
    const PlayerPrefsExtend::OneCommit together;
    if (HaveBeenThere())
        News::Meanwhile(Locale::TextOr("Raid/WereHere", "Raiders have been at your home!"));
    ClearRaidersAttack();
    PlayerPrefsExtend::Save();
}

void RaidersComming::ClearRaidersAttack() {
    RaideriesImage->SetActive(false);
    RaideriesGoImageBoolRun = false;
    if (LineRender)
        LineRender->points.clear();
    if (RaidersAttackPopup)
        RaidersAttackPopup->Hide();
    ElapsedTime = 0;
    // The status is left to the callers. Were it still Offended, the next reckoning would write a
    // new timestamp and send them out again.
    kRaideriesIsComming.Forget();
}

void RaidersComming::CancelRaidersAttack() {
    // Once they have arrived or been paid, another tap must not cost gold.
    if (!RaideriesGoImageBoolRun)
        return;
    PlayerState& hub = *PlayerState::Instance;
    const PlayerPrefsExtend::OneCommit together;
    if (!hub.Pay(static_cast<float>(CoinPrice)))
        return Game::LackingGold("Replenish energy", CoinPrice);
    kRaiderStatus.Set(RaiderStatus::RaidOver);
    ClearRaidersAttack();
    PlayerPrefsExtend::Save();
}

} // namespace game
