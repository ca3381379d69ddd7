#pragma once

#include "worldmap/find_way_to_location.hpp"

namespace game {

// The hero on his way over the map. What he pays for a journey is stored together with it.
class Traveller : public rt::Component {
public:
    static constexpr int order = 50; // all places stand on the map, also those that come and go
    static inline rt::Ref<Traveller> Instance;
    static inline rt::Signal<const Journey&> SetOut, Arrived; // SetOut: only when he has paid for it now

    enum class Answer { Goes, Travels, NoEnergy, NoFuel }; // Travels: he is on another way

    Answer Go(FindWayToLocation& to, Travel by);
    Answer RunTheRest();                                           // of a walk
    const Journey* Way() const { return way_ ? &*way_ : nullptr; } // none: he stands somewhere
    Fare FareOfRest() const;
    FindWayToLocation* Destination() const { return destination_.Get(); }

    void OnCreate() override { Instance = this; }
    void OnStart() override;
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnQuit() override { OnPause(true); }
    DESCRIBE(Traveller, (rt::Component))

private:
    void Keep() const;
    void Arrive();

    std::optional<Journey> way_;
    rt::Ref<FindWayToLocation> destination_;
};

} // namespace game
