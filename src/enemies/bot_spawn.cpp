/*
 * Picks a bot by the place's difficulty and the hero's level, waits out that rule's delay and
 * rolls once whether he appears. OnStart chooses the rule, OnUpdate counts down and asks Blocked,
 * and Spawn puts him far from the hero. The flag spawned ends the countdown: the roll sets it, as
 * does an emptied place or a survivor restored with the place. New or restored, he goes through
 * Expect, which announces him and listens for his death.
 */
#include "enemies/bot_spawn.hpp"

#include "characters/base_character_controller.hpp"
#include "core/game_dates.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_x.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "enemies/survivors/zozezuri_character_controller.hpp"
#include "enemies/survivors/zozezuri_movement_controller.hpp"
#include "locations/location_reloader.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <array>

namespace game {
using namespace rt;

REGISTER_COMPONENT(BotSpawn)

namespace {

constexpr const char* kBotTimeDie = "BotTimeDie"; // when the last one died in a deadly place

// The end is left out: with 30 minutes, 29:59 ago counts and 30:00 doesn't. A time in the future
// doesn't count either.
bool Within(const DateTime& since, int minutes) {
    const auto passed = TrustedClock::UtcNow().ticks - since.ToUtc().ticks;
    return passed >= 0 && passed < minutes * 60 * kTicksASecond;
}

} // namespace

void BotSpawn::OnCreate() {
    LocationSaverLoader::ObjectRestored.Add(*this, [this](Object& made) {
        auto* left = made.Get<ZozezuriCharacterController>();
        if (!left)
            return;
        spawned = true;
        Expect(*left);
    });
}

void BotSpawn::OnStart() {
    if (TravelState::Instance && TravelState::Instance->difficulty != DifficultyType::None)
        difficulty = TravelState::Instance->difficulty;
    if (const std::string& place = ActiveSceneName(); place == "GhostForest" || place == "RodaShelter")
        difficulty = DifficultyType::Hard;
    const int level = PlayerState::Instance ? PlayerState::Instance->LVL : 1;
    // The loop runs on after a match, so the last fitting rule wins: at level 12, rules for 1 to
    // 20 and 10 to 30 give the later one. Without a match, a negative indexBot keeps OnUpdate
    // idle.
    for (std::size_t i = 0; i < BotPrefabsArray.size(); ++i)
        if (const BotPrefab& rule = BotPrefabsArray[i];
            rule.difficulty == difficulty && rule.levelMin <= level && level <= rule.levelMax) {
            indexBot = static_cast<int>(i);
            timer = rule.spawnDelay;
        }
    if (LocationReloader::IsEmptied("LocationSave" + ActiveSceneName()))
        spawned = true; // the map has called the place quiet
}

bool BotSpawn::Blocked() const {
    return Within(DateTime::FromBinary(PlayerPrefsX::GetLong(ZozezuriCharacterController::PlayerKilledBot)),
                  kLeftInPeace) ||
           (difficulty == DifficultyType::Hard && Within(GameDates::ReadTimestamp(kBotTimeDie, {}), 30));
}

void BotSpawn::OnUpdate() {
    if (spawned || indexBot < 0 || (timer -= Time().delta) > 0)
        return;
    if (Blocked()) {
        // A blocked try is put off by another full delay, not dropped.
        timer = BotPrefabsArray[static_cast<std::size_t>(indexBot)].spawnDelay;
        return;
    }
    // Set before the roll, so a failed one is final too: with a probability of 0.3, a draw of 0.5
    // brings nobody and isn't repeated.
    spawned = true;
    if (Random::Unit() <= probabilitySpawn)
        Spawn(indexBot);
}

void BotSpawn::Spawn(int index) {
    const Object* bot = BotPrefabsArray.at(static_cast<std::size_t>(index)).prefab.Get();
    if (!bot || !TheHero::object)
        return;
    const Vec3 own = object->transform.Position(), hero = TheHero::object->transform.Position();
    std::array<Vec3, 9> grid;
    // Nine points round its own x and z, at the hero's height: i = 5 gives 5 / 3 - 1 = 0 and 5 % 3
    // - 1 = 1, so 20 along z.
    for (int i = 0; i < 9; ++i)
        grid[static_cast<std::size_t>(i)] =
            Vec3(own.x, hero.y, own.z) + Vec3(20 * (i / 3 - 1), 0, 20 * (i % 3 - 1));
    // Farthest from the hero first, so the first point with walkable ground near it is the one
    // wanted; its own position serves if none has.
    std::ranges::stable_sort(grid, std::greater{}, [hero](Vec3 point) { return glm::distance(point, hero); });
    Vec3 place = own;
    for (const Vec3 point : grid)
        if (const auto walkable = NearestWalkable(point, 5)) {
            place = *walkable;
            break;
        }
    if (auto* character = Instantiate(*bot, place, Quat(1, 0, 0, 0)).Get<BaseCharacterController>())
        Expect(*character);
}

void BotSpawn::Expect(BaseCharacterController& bot) {
    bot.OnDeath.Add(*this, [this] { OnDeathBot(); });
    constexpr float drawn = 1; // seconds: by then he holds his weapon
    CallLater(
        [him = Ref<Object>(bot.object)] {
            const auto* legs = him ? him->Get<ZozezuriMovementController>() : nullptr;
            if (!legs || legs->State == CharacterState::Dead || legs->lostHim) // none: a body lay here
                return;
            News::Urgent(legs->currentWeaponType.Shoots()
                             ? Locale::TextOr("Armed/Gun", "Somebody with a gun is after me!")
                             : Locale::TextOr("Armed/Blade", "Somebody is after me!"));
        },
        drawn);
}

void BotSpawn::OnDeathBot() {
    // Blocked reads this time and keeps the next one away from hard places for 30 minutes.
    if (difficulty == DifficultyType::Hard)
        GameDates::WriteTimestamp(kBotTimeDie, TrustedClock::UtcNow());
}

} // namespace game
