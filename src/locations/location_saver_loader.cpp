#include "locations/location_saver_loader.hpp"

#include "core/difficulty_type.hpp"
#include "core/game.hpp"
#include "core/location_name.hpp"
#include "core/player_death.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "core/this_place.hpp"
#include "core/travel_state.hpp"
#include "inventory/object_saver_loader.hpp"
#include "locations/location_objects.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <array>
#include <map>

namespace game {
using namespace rt;

REGISTER_COMPONENT(LocationSaverLoader)

namespace {

constexpr const char* kSharedSlot = "LocationDynDataSave";
constexpr const char* kSharedSlotOwner = "nameDynLocation";

const int savedWithTheBag = Game::SavingPlace.Add([] {
    if (LocationSaverLoader::Instance)
        LocationSaverLoader::Instance->SaveLocation("");
});

const bool answers[] = {
    ThisPlace::Keeps.Answer([] { return static_cast<bool>(LocationSaverLoader::Instance); }),
    ThisPlace::ComesBack.Answer(
        [] { return LocationSaverLoader::Instance && LocationSaverLoader::Instance->Loaded; }),
    ThisPlace::Stands.Answer(
        [] { return LocationSaverLoader::Instance && LocationSaverLoader::Instance->isLoaded; }),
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

std::string PlaceAndDifficulty() {
    const TravelState& hub = *TravelState::Instance;
    return hub.CurrentLocation() + EnumName(hub.difficulty);
}

// What stands in the place that is stored under that key.
const std::vector<SaveObject>& Stored(const std::string& key) {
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

bool HoldsHisThings(const std::string& key) {
    return PlayerPrefsExtend::GetString(key).find("Hero_v2") != std::string::npos &&
           std::ranges::any_of(Stored(key), [](const SaveObject& thing) {
               return thing.name.ends_with("Hero_v2") && !thing.itemsJson.empty();
           });
}

// Where a place that shares its slot waits for him to fetch his things.
std::string KeptAside(const std::string& placeAndDifficulty) {
    return "LocationSave" + placeAndDifficulty;
}

// Where a place may be stored: those that last until he moves on share a slot.
std::array<std::string, 2> KeysOf(const std::string& scene, DifficultyType difficulty,
                                  const std::string& neighbour) {
    const std::string strewn = scene + EnumName(difficulty);
    const bool shared = PlayerPrefsExtend::GetString(kSharedSlotOwner) == strewn;
    return {shared ? kSharedSlot : KeptAside(strewn), "LocationSave" + scene + neighbour};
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
    if (auto saved = FindSaved()) {
        Loaded = true;
        saved_ = std::move(*saved);
    }
}

std::optional<std::vector<SaveObject>> LocationSaverLoader::FindSaved() const {
    if (place_.empty())
        return {};
    if (genResources == GenResources::AfterMoving &&
        PlayerPrefsExtend::GetString(kSharedSlotOwner) != PlaceAndDifficulty()) {
        ClearSaveLocationAfterMoving();
        const std::string kept = KeptAside(PlaceAndDifficulty());
        if (!PlayerPrefsExtend::HasKey(kept))
            return {};
        PlayerPrefsExtend::SetString(kSharedSlot, PlayerPrefsExtend::GetString(kept));
        PlayerPrefsExtend::SetString(kSharedSlotOwner, PlaceAndDifficulty());
        PlayerPrefsExtend::DeleteKey(kept);
    }
    const std::string text = PlayerPrefsExtend::GetString(GetNameParam(place_));
    if (text.empty())
        return {};
    auto saved = ReadLocation(text);
    if (saved && !DropUnknown(*saved))
        return {};
    return saved;
}

void LocationSaverLoader::OnStart() {
    if (Loaded && !place_.empty()) {
        Log::Info("Load Location {}", PlaceAndDifficulty());
        try {
            RestoreObjects(std::exchange(saved_, {}));
        } catch (...) { // whoever waits for the location must not wait for ever
            Log::Exception("Load Location");
        }
    }
    isLoaded = true;
}

void LocationSaverLoader::SaveLocation(const std::string& SceneNameTo) {
    if (isLoaded && !place_.empty() && place_ == Place()) {
        Log::Info("Save Location [{}]; difficulty [{}]", TravelState::Instance->CurrentLocation(),
                  EnumName(TravelState::Instance->difficulty));
        if (genResources == GenResources::AfterMoving)
            PlayerPrefsExtend::SetString(kSharedSlotOwner, PlaceAndDifficulty());
        PlayerPrefsExtend::SetString(GetNameParam(place_), WriteLocation(ObjectsToSave()));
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

std::vector<SaveObject> LocationSaverLoader::Left(const std::string& scene, DifficultyType difficulty,
                                                  const std::string& neighbour) {
    std::vector<SaveObject> all;
    for (const std::string& key : KeysOf(scene, difficulty, neighbour))
        std::ranges::copy(Stored(key), std::back_inserter(all));
    return all;
}

void LocationSaverLoader::Renew(const std::string& key) {
    if (!HoldsHisThings(key))
        PlayerPrefsExtend::DeleteKey(key);
}

void LocationSaverLoader::Refill(const std::string& key) {
    Renew(key);
    auto left =
        PlayerPrefsExtend::HasKey(key) ? ReadLocation(PlayerPrefsExtend::GetString(key)) : std::nullopt;
    if (!left)
        return;
    std::erase_if(*left, [](const SaveObject& thing) { // a box of which nothing is known has its first loot
        return thing.typeObject == SaveObject::Chest && thing.StandsInScene();
    });
    PlayerPrefsExtend::SetString(key, WriteLocation(*left));
}

void LocationSaverLoader::ClearSaveLocationAfterMoving() {
    if (HoldsHisThings(kSharedSlot))
        PlayerPrefsExtend::SetString(KeptAside(PlayerPrefsExtend::GetString(kSharedSlotOwner)),
                                     PlayerPrefsExtend::GetString(kSharedSlot));
    PlayerPrefsExtend::SetString(kSharedSlot, "");
    PlayerPrefsExtend::SetString(kSharedSlotOwner, "");
}

std::string LocationSaverLoader::GetNameParam(const std::string& name) const {
    return genResources == GenResources::AfterMoving ? kSharedSlot : "LocationSave" + name;
}

void LocationSaverLoader::DeleteSaveLocation(const std::string& name) const {
    PlayerPrefsExtend::DeleteKey(GetNameParam(name));
}

} // namespace game
