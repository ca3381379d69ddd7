/*
 * Keeps where the hero is, what he travels with, the fuel of his vehicles and his energy for
 * journeys. Fuel and energy are held in memory and stored on each change, while the location's
 * name is read from the store each time. No timer counts the energy up: an amount is kept with the
 * time it was set, and Energy works out the present value from the two.
 */
#include "core/travel_state.hpp"

#include "core/difficulty_type.hpp"
#include "core/game_dates.hpp"
#include "core/game_scenes.hpp"
#include "core/location_name.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/stored_value.hpp"
#include "core/transport.hpp"
#include "core/travel_energy.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {

namespace {

constexpr StoredValue<int> kTravelTransport{"TravelTransport", static_cast<int>(Transport::None)};
constexpr StoredValue<std::string> kTravelTransportName{"TravelTransportName"};
constexpr StoredValue<float> kCurrentEnergy{"CurrentEnergy", fullEnergy, 0, fullEnergy};
constexpr StoredValue<int> kTimeChangedEnergy{"TimeChangedEnergy"};
constexpr StoredValue<int> kLocationNameID{"LocationNameID", static_cast<int>(LocationName::Home)};

// Ties the fuel and tank members of a vehicle to its key in the store, so the same code can serve
// each vehicle.
struct Vehicle {
    float TravelState::*fuel;
    float TravelState::*tank;
    const char* key;
};
// Indexed by the value of Transport, so the rows must stand in the order of the enum: Moto 0,
// CrossCountryVehicle 1, HangGlider 2.
constexpr Vehicle kVehicles[] = {
    {&TravelState::fuelMoto, &TravelState::tankMoto, "FuelMoto"},
    {&TravelState::fuelCrossCountryVehicle, &TravelState::tankCrossCountryVehicle, "FuelCrossCountryVehicle"},
    {&TravelState::fuelHangGlider, &TravelState::tankHangGlider, "FuelHangGlider"},
};

const Vehicle* Find(Transport vehicle) {
    // The cast turns a negative number into a huge one, so a single comparison rejects it together
    // with None, which is 3 and has no row.
    const auto index = static_cast<std::size_t>(vehicle);
    return index < std::size(kVehicles) ? &kVehicles[index] : nullptr;
}

} // namespace

TravelState::TravelState() : travelTransport(Transport::None), difficulty(DifficultyType::None) {}

void TravelState::SetCurrentLocation(const std::string& scene) {
    // Setting the same scene again must change nothing, or previousLocation would be overwritten
    // with the current one.
    if (scene != currentLocation)
        previousLocation = std::exchange(currentLocation, scene);
}

void TravelState::SetCurrentLocationName(LocationName name) {
    kLocationNameID.Set(static_cast<int>(name));
}

LocationName TravelState::GetCurrentLocationName(bool withGlobalMap) {
    // The map isn't written to the stored name here, so a caller who passes false on the map gets
    // the stored location.
    if (withGlobalMap && rt::ActiveSceneName() == GameScenes::map)
        return LocationName::GlobalMap;
    return static_cast<LocationName>(kLocationNameID.Get());
}

void TravelState::ChangeFuel(Transport vehicle, float fuelAddOrSub) {
    const Vehicle* found = Find(vehicle);
    if (!found)
        return;
    float& fuel = this->*found->fuel;
    // Kept between empty and the tank's size: with 3 in a tank of 20, -5 leaves 0 and +30 leaves
    // 20. What doesn't fit is lost.
    fuel = std::min(std::max(fuel + fuelAddOrSub, 0.f), this->*found->tank);
    PlayerPrefsExtend::SetFloat(found->key, fuel);
}

float TravelState::GetFuel(Transport vehicle) const {
    const Vehicle* found = Find(vehicle);
    return found ? this->*found->fuel : 0;
}
float TravelState::GetTank(Transport vehicle) const {
    const Vehicle* found = Find(vehicle);
    return found ? this->*found->tank : 0;
}

void TravelState::SaveTravelTransport(Transport transport, const std::string& name) {
    travelTransport = transport;
    travelTransportName = name;
    kTravelTransport.Set(static_cast<int>(transport));
    kTravelTransportName.Set(name);
}

float TravelState::Energy() {
    // A date in the future would make the time passed negative and take energy away. Setting the
    // same amount again moves its date to now, and recovery goes on from there.
    if (GameDates::CurrentDate() < _timeChangedEnergy) // the clock ran ahead then
        SetEnergy(_currentEnergy);
    // Parts of a point count too: 40 points set 1500 seconds ago are 45 now. In double the
    // subtraction can't overflow as it could between two ints.
    const double passed = double(GameDates::CurrentDate()) - _timeChangedEnergy;
    return std::min(static_cast<float>(_currentEnergy + passed / timeOneEnergy), fullEnergy);
}

void TravelState::SetEnergy(float energy) {
    // Amount and date must change together, for Energy reads one by the other. The new amount
    // replaces the points regained since the last date, so whoever adds or spends has to start
    // from Energy().
    _currentEnergy = std::clamp(energy, 0.f, fullEnergy);
    _timeChangedEnergy = GameDates::CurrentDate();
    kCurrentEnergy.Set(_currentEnergy);
    kTimeChangedEnergy.Set(_timeChangedEnergy);
}

void TravelState::LoadEnergyAndTransport() {
    _currentEnergy = kCurrentEnergy.Get();
    // A missing date is taken as now; 0 would count as decades of recovery and fill up whatever
    // amount was stored.
    _timeChangedEnergy = kTimeChangedEnergy.Exists() ? kTimeChangedEnergy.Get() : GameDates::CurrentDate();
    const auto stored = static_cast<Transport>(kTravelTransport.Get());
    // Find serves as the range check: a stored number without a row in the table becomes None.
    travelTransport = Find(stored) ? stored : Transport::None;
    travelTransportName = kTravelTransportName.Get();
}

void TravelState::LoadFuel() {
    // The tanks must have their sizes before this runs, since each one is the upper bound for its
    // stored fuel.
    for (const Vehicle& vehicle : kVehicles)
        this->*vehicle.fuel = PlayerPrefsExtend::GetFloatWithin(vehicle.key, 0, 0, this->*vehicle.tank);
}

} // namespace game
