/*
 * Ties the stored text of a location to the life of its scene. OnCreate reads the records into
 * saved_, OnStart puts them into the scene, and SaveLocation writes the scene back. The static
 * functions work on stored places by key, without their scene. A place has a main key for the
 * whole of it and a second key for what lasts after a renewal. Places of the AfterMoving kind
 * share one main slot, and a separate key names its owner.
 */
#include "locations/location_saver_loader.hpp"

#include "core/difficulty_type.hpp"
#include "core/game.hpp"
#include "core/location_name.hpp"
#include "core/news.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "core/this_place.hpp"
#include "core/travel_state.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/mails.hpp"
#include "locations/location_objects.hpp"
#include "runtime/scene/scene_change.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <map>

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationSaverLoader)

namespace {

constexpr const char* kSharedSlot = "LocationDynDataSave";
constexpr const char* kSharedSlotOwner = "nameDynLocation";

// The empty name means that the place is stored without a change of scene.
const int savedWithTheBag = Game::SavingPlace.Add([] {
    if (LocationSaverLoader::Instance)
        LocationSaverLoader::Instance->SaveLocation("");
});

// Each answer checks Instance first, since there may be no location to ask.
const bool answers[] = {
    ThisPlace::Keeps.Answer([] { return static_cast<bool>(LocationSaverLoader::Instance); }),
    ThisPlace::ComesBack.Answer(
        [] { return LocationSaverLoader::Instance && LocationSaverLoader::Instance->Loaded; }),
    ThisPlace::Stands.Answer(
        [] { return LocationSaverLoader::Instance && LocationSaverLoader::Instance->Stands(); }),
    ThisPlace::NewBoxName.Answer([] {
        LocationSaverLoader* place = LocationSaverLoader::Instance.Get();
        return place ? "Box_" + std::to_string(place->numBoxDyn()) : "";
    }),
};

// "": the game was begun in the middle of a scene, so there is nowhere to store it.
std::string Place() {
    const TravelState* hub = TravelState::Instance.Get();
    return hub && !hub->CurrentLocation().empty() ? hub->CurrentLocation() + hub->CurrentNeighbor : "";
}

// Needs a TravelState. Callers make sure of it through a place_ that is not empty, which Place
// gives only when there is one.
std::string PlaceAndDifficulty() {
    const TravelState& hub = *TravelState::Instance;
    return hub.CurrentLocation() + EnumName(hub.difficulty);
}

// Where that waits which lasts of a place, until he comes back and it is stored whole again.
std::string LastingKey(const std::string& key) {
    return key == kSharedSlot ? "LocationSave" + PlayerPrefsExtend::GetString(kSharedSlotOwner)
                              : key + "Lasting";
}

std::vector<SaveObject> WhatLasts(const std::string& key) {
    std::vector<SaveObject> things = LocationSaverLoader::Stored(key);
    std::erase_if(things, [](const SaveObject& thing) { return !thing.Lasts(); });
    return things;
}

bool HoldsHisThings(const std::string& key) {
    // The plain text search comes first and spares parsing a text that can't hold his body.
    return PlayerPrefsExtend::GetString(key).find("Hero_v2") != std::string::npos &&
           std::ranges::any_of(LocationSaverLoader::Stored(key), &SaveObject::IsHisBody);
}

// All under which something of a place may be stored: those that last until he moves on share a slot.
std::vector<std::string> KeysOf(const std::string& scene, DifficultyType difficulty,
                                const std::string& neighbour) {
    // The second and third key are where LastingKey puts things, for a place with its own slot and
    // for one that shared a slot. The shared slot itself counts only while this scene and
    // difficulty own it.
    const std::string own = "LocationSave" + scene + neighbour, strewn = scene + EnumName(difficulty);
    std::vector<std::string> keys{own, LastingKey(own), "LocationSave" + strewn};
    if (PlayerPrefsExtend::GetString(kSharedSlotOwner) == strewn)
        keys.emplace_back(kSharedSlot);
    return keys;
}

} // namespace

void LocationSaverLoader::OnCreate() {
    Instance = this;
    if (kDie.Get()) { // while it is set, the bag is not saved
        Log::Info("Delete Inventory After Die");
        DeleteInventory();
        kDie.Set(false);
        PlayerPrefsExtend::Save(); // together, or a killed program would send him home once more
    }
    place_ = Place();
    if (place_.empty())
        return;
    auto saved = FindSaved();
    // An empty list still counts as loaded: the hero took everything, and RestoreObjects must
    // clear the scene. Without a value, saved_ holds at most what lasts, and the scene keeps its
    // own things.
    Loaded = saved.has_value();
    // Must follow FindSaved, which may change the owner of the shared slot that LastingKey reads.
    saved_ = saved ? std::move(*saved) : WhatLasts(LastingKey(GetNameParam(place_)));
}

std::optional<std::vector<SaveObject>> LocationSaverLoader::FindSaved() const {
    if (genResources == GenResources::AfterMoving &&
        PlayerPrefsExtend::GetString(kSharedSlotOwner) != PlaceAndDifficulty()) {
        // Clears before the new owner is written, because what lasts of the old place is filed
        // under the old owner's name.
        ClearSaveLocationAfterMoving();
        PlayerPrefsExtend::SetString(kSharedSlotOwner, PlaceAndDifficulty());
    }
    const std::string text = PlayerPrefsExtend::GetString(GetNameParam(place_));
    if (text.empty())
        return {};
    auto saved = ReadLocation(text);
    // When none of the records has a template any more, the place counts as not stored; otherwise
    // the scene would be emptied for nothing.
    if (saved && !DropUnknown(*saved))
        return {};
    return saved;
}

void LocationSaverLoader::OnStart() {
    if (Loaded || !saved_.empty()) {
        Log::Info("Load Location {}", PlaceAndDifficulty());
        try {
            // Takes the records out of saved_, so that they are not kept in memory after the
            // restoring.
            const auto saved = std::exchange(saved_, {});
            Loaded ? RestoreObjects(saved) : RestoreLasting(saved);
        } catch (...) { // whoever waits for the location must not wait for ever
            Log::Exception("Load Location");
        }
    }
    isLoaded = true;
}

// Stores the place if he is still where this object was created, then changes the scene if a name
// is given. The change happens even when the storing is skipped.
void LocationSaverLoader::SaveLocation(const std::string& SceneNameTo) {
    // Not while he goes: who fell at home has stood up by then, and his body wouldn't be stored.
    if (Stands() && !place_.empty() && place_ == Place() && !SceneChanging()) {
        Log::Info("Save Location [{}]; difficulty [{}]", TravelState::Instance->CurrentLocation(),
                  EnumName(TravelState::Instance->difficulty));
        // The owner is written first, since LastingKey below depends on it.
        if (genResources == GenResources::AfterMoving)
            PlayerPrefsExtend::SetString(kSharedSlotOwner, PlaceAndDifficulty());
        const std::string key = GetNameParam(place_);
        PlayerPrefsExtend::SetString(key, WriteLocation(ObjectsToSave()));
        // The whole text now holds the lasting things too; with the old copy kept, Left would
        // return them twice.
        PlayerPrefsExtend::DeleteKey(LastingKey(key));
    }
    if (!SceneNameTo.empty())
        LoadScene(SceneNameTo);
}

void LocationSaverLoader::DeleteInventory() {
    for (const ObjectSaverLoader* saver : FindAll<ObjectSaverLoader>(true))
        if (saver->HoldsThePlayersThings() && !saver->saveName().empty())
            PlayerPrefsExtend::DeleteKey(saver->saveName());
}

bool LocationSaverLoader::HeroLiesAt(const std::string& scene, DifficultyType difficulty,
                                     const std::string& neighbour) {
    return std::ranges::any_of(KeysOf(scene, difficulty, neighbour), HoldsHisThings);
}

// Parses a text again only when it differs from the one read last under this key. A damaged text
// is remembered as an empty list, so it isn't parsed and logged at each call. The reference stays
// valid, as map entries don't move, but its content changes when a later call finds a new text:
// copy what must be kept.
const std::vector<SaveObject>& LocationSaverLoader::Stored(const std::string& key) {
    struct Place {
        std::string text;
        std::vector<SaveObject> things;
    };
    static std::map<std::string, Place> read; // that takes milliseconds, and the story asks each second
    auto& [text, things] = read[key];
    if (std::string now = PlayerPrefsExtend::GetString(key); now != text) {
        text = std::move(now);
        things =
            text.empty() ? std::vector<SaveObject>() : ReadLocation(text).value_or(std::vector<SaveObject>());
    }
    return things;
}

// Joins copies from each key, so the result doesn't change with later calls of Stored.
std::vector<SaveObject> LocationSaverLoader::Left(const std::string& scene, DifficultyType difficulty,
                                                  const std::string& neighbour) {
    std::vector<SaveObject> all;
    for (const std::string& key : KeysOf(scene, difficulty, neighbour))
        std::ranges::copy(Stored(key), std::back_inserter(all));
    return all;
}

// Moves what lasts to its own key and drops the rest. When nothing lasts under the main key, the
// other key is left alone: a second renewal in a row therefore doesn't lose what the first one put
// there.
void LocationSaverLoader::Renew(const std::string& key) {
    if (const auto lasting = WhatLasts(key); !lasting.empty())
        PlayerPrefsExtend::SetString(LastingKey(key), WriteLocation(lasting));
    PlayerPrefsExtend::DeleteKey(key);
    Renewed();
}

// The owner is cleared after the renewal, which still needs it for the key of what lasts.
void LocationSaverLoader::ClearSaveLocationAfterMoving() {
    Renew(kSharedSlot);
    PlayerPrefsExtend::SetString(kSharedSlotOwner, "");
}

// Gives up a place for good: what lies on his body under either key goes to the mailbox, and both
// texts are deleted.
void LocationSaverLoader::End(const std::string& key) {
    bool any = false;
    for (const std::string& each : {key, LastingKey(key)}) {
        // IsHisBody also demands a box text that is not empty, which ReadItems would report as
        // damaged. With 0 places asked for, the list grows to fit the stored indexes.
        for (const SaveObject& thing : Stored(each))
            for (const ItemPtr& item : thing.IsHisBody() ? ReadItems(thing.itemsJson, 0) : ItemList())
                if (item) {
                    Mails::AddMailItem(item->ID(), static_cast<int>(item->currentStackSize), 0);
                    any = true;
                }
        PlayerPrefsExtend::DeleteKey(each);
    }
    Renewed();
    if (any)
        News::Meanwhile(Locale::TextOr("Mail/PlaceIsGone", "What you carried waits in your mailbox"));
}

// With AfterMoving the name plays no part, as those places share one slot.
std::string LocationSaverLoader::GetNameParam(const std::string& name) const {
    return genResources == GenResources::AfterMoving ? kSharedSlot : "LocationSave" + name;
}

// Deletes the main text alone; what is stored under LastingKey stays, and Renewed is not raised.
void LocationSaverLoader::DeleteSaveLocation(const std::string& name) const {
    PlayerPrefsExtend::DeleteKey(GetNameParam(name));
}

} // namespace game
