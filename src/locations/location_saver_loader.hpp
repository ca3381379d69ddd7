#pragma once

#include "locations/location_record.hpp"
#include "runtime/scene/component.hpp"

#include <optional>

namespace rt {
class Object;
}

namespace game {

enum class DifficultyType;

// How long what lies in a location lasts.
enum class GenResources {
    AfterMoving, // until the player enters another such location, or this one at another difficulty
    AfterPastTime,
    Once,
    None
};
BOOST_DESCRIBE_ENUM(GenResources, AfterMoving, AfterPastTime, Once, None)

// One stands in every location. It stores what is left there when the player leaves, pauses or ends the game,
// and brings it back: all that is tagged as one of GameManager::tags. Objects are made anew from the template
// "TAG/NAME", so in scenes they are named like it. Chests and IMechanisms stay, and get back their state.
class LocationSaverLoader : public rt::Component {
public:
    static constexpr int order = -950; // before the ground is measured, and before all that fills a location
    static inline rt::Ref<LocationSaverLoader> Instance;

    // Each thing or creature that was made anew as it was left; it has not started yet. What would bring in
    // another of its kind can forgo that.
    static inline rt::Signal<rt::Object&> ObjectRestored;

    static inline rt::Signal<> Renewed; // a place is found new from now on

    GenResources genResources = GenResources::Once;
    bool Loaded = false;   // the place comes back as it was left: nothing new is to be strewn over it
    bool isLoaded = false; // all that he left has been brought back

    // Stores the location while it stands and the player is not on his way to the next one; then loads that
    // scene, if it is not "". Whoever saves the bag calls this first: with the bag it reaches the disk in one
    // go, so that no kill leaves a thing in both or in none.
    void SaveLocation(const std::string& SceneNameTo);

    static void DeleteInventory(); // what the player carried, from the store: he has died

    // Do his things lie there, where he died? `neighbour`: whose house it is, if it is one.
    static bool HeroLiesAt(const std::string& scene, DifficultyType difficulty,
                           const std::string& neighbour = "");
    // What he finds as he left it in the place stored there; nothing: all is new.
    static const std::vector<SaveObject>& Stored(const std::string& key);
    static std::vector<SaveObject> Left(const std::string& scene, DifficultyType difficulty,
                                        const std::string& neighbour = "");

    // He finds the place that is stored there new. Only what lasts is as he left it: his things where he
    // died, and what IMechanism::Lasts tells.
    static void Renew(const std::string& key);
    static void ClearSaveLocationAfterMoving(); // the same for the places that last until he moves on
    // The place is no more, or another one in its stead: what lay where he died comes by mail.
    static void End(const std::string& key);

    // It is complete, and not being taken down: it may be stored.
    bool Stands() const { return isLoaded && ActiveAndEnabled(); }
    std::string GetNameParam(const std::string& name) const; // the key of a location
    void DeleteSaveLocation(const std::string& name) const;

    int numBoxDyn() { return ++_numBoxDyn; } // for the name of a box that has none

    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(LocationSaverLoader, (rt::Component), genResources, isLoaded, SaveLocation)

private:
    std::optional<std::vector<SaveObject>> FindSaved() const;

    int _numBoxDyn = 0;
    std::string place_;             // where the player was when this began
    std::vector<SaveObject> saved_; // until the start
};

} // namespace game
