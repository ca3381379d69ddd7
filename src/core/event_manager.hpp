// Named events without arguments. It stands on the hub's object and lives as long as that.
//
//   EventManager::StartListening<&Badge::Refresh>(Events::ChangeCountBlueprintsNotLearning, *this);
#pragma once

#include "core/listener.hpp"

#include <string>
#include <unordered_map>

namespace game {

namespace Events { // by who tells them, and to whom
inline constexpr const char *ChangeCountBlueprintsNotLearning =
                                "ChangeCountBlueprintsNotLearning", // learning: badges of the HUDs
    *ChangeNameCraftingLayout = "ChangeNameCraftingLayout",   // a place put up again: the effects of stations
        *MechanismFinished = "MechanismFinished",             // the window of machines: all machines
            *PlayerDamageTaken = "PlayerDamageTaken",         // the hero, not for radiation: open windows
                *TakeAllFromCarEvent = "TakeAllFromCarEvent", // the window of boxes: the hero
                    *Vector2CurrentLoc =
                        "Vector2CurrentLoc"; // the hero's place on the map: his picture there
}

class EventManager : public rt::Component {
public:
    static EventManager* instance(); // none, said in the log, when no scene has one

    template<auto method, class Owner>
    static void StartListening(const std::string& eventName, Owner& owner) {
        StartListening(eventName, Listener::Of<method>(owner));
    }
    // Does nothing when the manager has gone already, as at the end of the game.
    template<auto method, class Owner> static void StopListening(const std::string& eventName, Owner& owner) {
        StopListening(eventName, Listener::Of<method>(owner));
    }
    static void TriggerEvent(const std::string& eventName);

    void OnStart() override;
    DESCRIBE(EventManager, (rt::Component))

private:
    static void StartListening(const std::string& eventName, const Listener& listener);
    static void StopListening(const std::string& eventName, const Listener& listener);

    static inline rt::Ref<EventManager> eventManager;
    std::unordered_map<std::string, std::vector<Listener>> eventDictionary;
};

} // namespace game
