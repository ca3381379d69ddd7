/*
 * Decides what has happened to a neighbour's house since the last visit and remembers it in the
 * player prefs, under keys made from his name. OnCreate lets Choose pick an action from the stored
 * building, step, time and last action, then runs it on the builder. OnStart reads the building
 * and step again once that is done, and announces when nothing is left to build. The static
 * functions let the map ask for or delete the same stored state.
 */
#include "worldmap/houses/neighbor_location.hpp"

#include "core/game_dates.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "core/travel_state.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/houses/neighbor_keys.hpp"

#include <algorithm>
#include <numeric>

namespace game {
using namespace rt;

REGISTER_COMPONENT(NeighborLocation)

int NeighborLocation::OpenTime(const std::string& neighbour) {
    const std::string key = NeighborKeys(neighbour).openTime;
    const int now = GameDates::CurrentDate();
    // A time left in the future would give Choose a negative secondsSince: 1000 stored and 900 now
    // would be -100. Pulled back to 900, it gives 0.
    if (PlayerPrefsExtend::GetInt(key) > now) // the clock ran ahead then
        PlayerPrefsExtend::SetInt(key, now);
    return std::max(0, PlayerPrefsExtend::GetInt(key));
}

// Only the presence of the key counts, not its value; Choose writes it.
bool NeighborLocation::IsCompletelyPassed(const std::string& neighbour) {
    return PlayerPrefsExtend::HasKey(NeighborKeys(neighbour).completelyPassed);
}

void NeighborLocation::RemoveNeighborLocationSaves(const std::string& neighbour, const std::string& scene) {
    const NeighborKeys keys(neighbour);
    for (const std::string& key :
         {keys.building, keys.step, keys.lastAction, keys.openTime, keys.completelyPassed})
        PlayerPrefsExtend::DeleteKey(key);
    LocationSaverLoader::End(NeighborKeys::Place(scene, neighbour));
}

void NeighborLocation::OnCreate() {
    const TravelState* hub = TravelState::Instance.Get();
    const std::string neighbour = hub ? hub->CurrentNeighbor : "";
    if (ActionNeighborBase* happened = hub ? Choose(neighbour) : FirstAction.Get())
        happened->Action(neighbour, *Builder);
}

void NeighborLocation::OnStart() {
    const std::string neighbour = TravelState::Instance ? TravelState::Instance->CurrentNeighbor : "";
    const NeighborKeys keys(neighbour);
    // Asks for the step after the stored one; as long as there is one, nothing is announced.
    if (Neighbor::HasStep(PlayerPrefsExtend::GetInt(keys.building), PlayerPrefsExtend::GetInt(keys.step) + 1))
        return;
    // What his safe holds may take a tool that the hero has to fetch.
    const char* term = IsCompletelyPassed(neighbour) ? "Neighbour/LastVisit" : "Neighbour/OneMoreVisit";
    // Choose sets the mark before the action runs. If the action reaches the last step during this
    // visit, the mark is still missing and one more visit is announced; the next visit finds no
    // further step and sets it.
    News::Meanwhile(Locale::Fill(Locale::TextOr(term, ""), "name", neighbour));
}

ActionNeighborBase* NeighborLocation::Choose(const std::string& neighbour) const {
    const NeighborKeys keys(neighbour);
    const int now = GameDates::CurrentDate();
    const int building = PlayerPrefsExtend::GetInt(keys.building, -1);
    // No stored building, or a number out of range, counts as a first visit: the clock starts and
    // no last action is noted.
    if (building < 0 || building >= Neighbor::kBuildings) {
        PlayerPrefsExtend::SetInt(keys.openTime, now);
        return FirstAction.Get();
    }
    if (OpenTime(neighbour) == 0) // never: the time counts from now on
        PlayerPrefsExtend::SetInt(keys.openTime, now);
    // Without a stored step this is -1, so the line below asks about step 0.
    NeighborVisit visit{.secondsSince = now - OpenTime(neighbour),
                        .step = PlayerPrefsExtend::GetInt(keys.step, -1),
                        .lastAction = PlayerPrefsExtend::GetString(keys.lastAction),
                        .draw = Random::Unit()};
    visit.hasNextStep = Neighbor::HasStep(building, visit.step + 1);
    if (!visit.hasNextStep)
        PlayerPrefsExtend::SetInt(keys.completelyPassed, 1);
    std::vector<ActionNeighborBase*> candidates;
    for (const auto& action : Actions)
        if (action && action->CanHappen(visit))
            candidates.push_back(action.Get());
    // openTime stays as it was here, so the waiting time goes on growing until some action can
    // happen.
    if (candidates.empty()) {
        if (!visit.hasNextStep && DefaultAction)
            PlayerPrefsExtend::SetString(keys.lastAction, DefaultAction->object->Name());
        return DefaultAction.Get();
    }
    ActionNeighborBase* chosen = candidates[Random::Int(0, static_cast<int>(candidates.size()))];
    const std::string& name = chosen->object->Name();
    PlayerPrefsExtend::SetInt(keys.openTime, now);
    PlayerPrefsExtend::SetString(keys.lastAction, name == "NextStep" ? "" : name);
    return chosen;
}

int GetRandomStaticNeighborNumber() {
    constexpr const char* key = "LocationsShown";
    std::vector<int> shown = PlayerPrefsX::GetIntArray(key);
    // Once every building was shown the round starts anew; otherwise the list below would be empty
    // and there would be nothing to draw from.
    if (shown.size() >= Neighbor::kBuildings)
        shown.clear();
    std::vector<int> numbers(Neighbor::kBuildings);
    std::iota(numbers.begin(), numbers.end(), 0);
    // With 0 and 2 shown out of four, 1 and 3 remain to be drawn.
    std::erase_if(numbers, [&](int number) { return std::ranges::find(shown, number) != shown.end(); });
    const int number = numbers[Random::Int(0, static_cast<int>(numbers.size()))];
    shown.push_back(number);
    PlayerPrefsX::SetIntArray(key, shown);
    return number;
}

} // namespace game
