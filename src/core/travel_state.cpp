#include "core/travel_state.hpp"

#include "core/game_dates.hpp"
#include "core/player_prefs_extend.hpp"
#include "runtime/scene/world.hpp"

#include <algorithm>

namespace game {

namespace {

constexpr float timeOneEnergy = 300; // seconds a point

struct Vehicle {
    float TravelState::*fuel;
    float TravelState::*tank;
    const char* key;
};
constexpr Vehicle kVehicles[] = {
    {&TravelState::fuelMoto, &TravelState::tankMoto, "FuelMoto"},
    {&TravelState::fuelCrossCountryVehicle, &TravelState::tankCrossCountryVehicle, "FuelCrossCountryVehicle"},
    {&TravelState::fuelHangGlider, &TravelState::tankHangGlider, "FuelHangGlider"},
};

const Vehicle* Find(Transport vehicle) {
    const auto index = static_cast<std::size_t>(vehicle);
    return index < std::size(kVehicles) ? &kVehicles[index] : nullptr;
}

} // namespace

void TravelState::SetCurrentLocation(const std::string& scene) {
    if (scene != currentLocation)
        previousLocation = std::exchange(currentLocation, scene);
}

void TravelState::SetCurrentLocationName(LocationName name) {
    PlayerPrefsExtend::SetInt("LocationNameID", static_cast<int>(name));
}

LocationName TravelState::GetCurrentLocationName(bool withGlobalMap) {
    if (withGlobalMap && rt::ActiveSceneName() == "Locations")
        return LocationName::GlobalMap;
    return static_cast<LocationName>(
        PlayerPrefsExtend::GetInt("LocationNameID", static_cast<int>(LocationName::Home)));
}

void TravelState::ChangeFuel(Transport vehicle, float fuelAddOrSub) {
    const Vehicle* found = Find(vehicle);
    if (!found)
        return;
    float& fuel = this->*found->fuel;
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
    PlayerPrefsExtend::SetInt("TravelTransport", static_cast<int>(transport));
    PlayerPrefsExtend::SetString("TravelTransportName", name);
}

float TravelState::Energy() {
    const double passed = double(GameDates::CurrentDate()) - _timeChangedEnergy;
    const auto energy = static_cast<float>(_currentEnergy + passed / timeOneEnergy);
    if (energy < 0) { // the clock was set back far
        SetEnergy(50);
        return 50;
    }
    return std::min(energy, 100.f);
}

void TravelState::SetEnergy(float energy) {
    _currentEnergy = std::clamp(energy, 0.f, 100.f);
    _timeChangedEnergy = GameDates::CurrentDate();
    PlayerPrefsExtend::SetFloat("CurrentEnergy", _currentEnergy);
    PlayerPrefsExtend::SetInt("TimeChangedEnergy", _timeChangedEnergy);
}

void TravelState::LoadEnergyAndTransport() {
    _currentEnergy = PlayerPrefsExtend::GetFloatWithin("CurrentEnergy", 100, 0, 100);
    _timeChangedEnergy = PlayerPrefsExtend::GetInt("TimeChangedEnergy", GameDates::CurrentDate());
    const auto stored = static_cast<Transport>(
        PlayerPrefsExtend::GetInt("TravelTransport", static_cast<int>(Transport::None)));
    travelTransport = Find(stored) ? stored : Transport::None;
    travelTransportName = PlayerPrefsExtend::GetString("TravelTransportName");
}

void TravelState::LoadFuel() {
    for (const Vehicle& vehicle : kVehicles)
        this->*vehicle.fuel = PlayerPrefsExtend::GetFloatWithin(vehicle.key, 0, 0, this->*vehicle.tank);
}

} // namespace game
