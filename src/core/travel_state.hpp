#pragma once

#include "runtime/scene/describe.hpp"
#include "runtime/scene/ref.hpp"

#include <string>

namespace game {

enum class LocationName; // core/location_name.hpp, which grows with the world
enum class DifficultyType;
enum class Transport;

// Where the player is, how he came there, and what is left to travel with.
class TravelState {
public:
    static inline rt::Ref<TravelState> Instance; // a part of the hub
    TravelState();
    virtual ~TravelState() = default;

    float tankMoto = 64, tankCrossCountryVehicle = 128, tankHangGlider = 64;
    float fuelMoto = 0, fuelCrossCountryVehicle = 0, fuelHangGlider = 0;
    Transport travelTransport;
    std::string travelTransportName;

    // For this run of the program only.
    std::string CurrentNeighbor; // whose house is being visited
    DifficultyType difficulty;   // of the place he is in

    const std::string& CurrentLocation() const { return currentLocation; } // the scene's name
    const std::string& PreviousLocation() const { return previousLocation; }
    void SetCurrentLocation(const std::string& scene);
    static void SetCurrentLocationName(LocationName name);
    static LocationName GetCurrentLocationName(bool withGlobalMap);

    void ChangeFuel(Transport vehicle, float fuelAddOrSub); // within 0 and the tank
    float GetFuel(Transport vehicle) const;
    float GetTank(Transport vehicle) const;
    void SaveTravelTransport(Transport transport, const std::string& name);

    // Energy for travelling: 0 to 100, a point more every 300 s, also while the game is closed.
    float Energy();
    int EnergyInt() { return static_cast<int>(Energy()); }
    void SetEnergy(float energy);

    DESCRIBE(TravelState, (), tankMoto, tankCrossCountryVehicle, tankHangGlider)

protected:
    void LoadEnergyAndTransport();
    void LoadFuel();

private:
    std::string currentLocation, previousLocation;
    float _currentEnergy = 100;
    int _timeChangedEnergy = 0;
};

} // namespace game
