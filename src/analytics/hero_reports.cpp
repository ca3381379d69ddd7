// What is reported of the hero: his fights, his deaths, and what he does by himself.
#include "analytics/analytics_manager.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_armour.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"

namespace game {

namespace {

using Hub = AnalyticsManager;

// The four values are told by position, so their order here is part of the report: swapping two
// would put them under each other's names.
const int fights = EnemyCharacterController::Fought.Add([](const EnemyCharacterController::Fight& fight) {
    Hub::Report(Reported::Fight, {fight.kind, fight.damage, fight.passed, fight.outcome});
});

const int wear = HeroArmour::GearWore.Add([](const HeroArmour::GearWear& gear) {
    // Halves round to the even number: 0.5 left gives 0 and is reported, 0.6 gives 1 and is not.
    // No earlier report is remembered here, so each further wear event with so little left reports
    // again. A weapon is told with "Player" as its source, other gear with the source that came
    // with the event.
    if (rt::RoundHalfEven(gear.left) == 0) // half or less is left
        Hub::Report(Reported::EquipmentBroken,
                    {gear.slot == EquipmentName::Weapon ? "Player" : gear.source, rt::EnumName(gear.slot)});
});

const int autoPlay = HeroAutoPlay::AutoEnded.Add(
    [](const std::string& why) { Hub::Report(Reported::GameplayAutoplayFinish, {why}); });

const int deaths = PlayerMainCharacterController::Killed.Add(
    [](const std::string& source) { Hub::Report(Reported::GameplayDeath, {source}); });
const int lives = AfterDeath::Saved.Add(
    [](const std::string& alive) { Hub::Report(Reported::GameplaySurviveTime, {alive}); });
const int revivals = AfterDeath::DroneCalled.Add([] { Hub::Report(Reported::ReanimateTap); });
const int returns = AfterDeath::GoingHome.Add([] { Hub::Report(Reported::ResurrectTap); });

} // namespace

} // namespace game
