/*
 * Copies the player's stored values into one object, packs that as text, and puts such a text back
 * in place of the stored game. The way out is CreateCurrentState() and then SerializeToXML(); the
 * way back is CreateFromXML() and then RewritePlayerPerfs(). Failures on the way back are logged
 * and answered with nothing or false, while CreateCurrentState() throws.
 */
#include "start/data_player_perfs.hpp"

#include "building/building_collection.hpp"
#include "core/game_manager.hpp"
#include "core/game_scenes.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/saving.hpp"
#include "core/this_place.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/codec.hpp"
#include "runtime/text/log.hpp"
#include "runtime/text/xml.hpp"

#include <stdexcept>

namespace game {
using namespace rt;

namespace {

// Bounds what a packed text may grow to: a short one can unpack to far more than its own size.
constexpr std::size_t kMostBytes = 32u << 20; // of XML; a long game takes under one

// Base64 comes last because compressed bytes are no text. CreateFromXML() undoes the steps in the
// opposite order.
std::string Pack(std::string_view text) {
    return ToBase64(Compress(text));
}

// Turns a missing value into an exception, so that each failed step in CreateFromXML() ends in its
// one handler.
template<class T> T Checked(std::optional<T> value, const char* otherwise) {
    if (!value)
        throw std::runtime_error(otherwise);
    return std::move(*value);
}

// These belong to the device: a copy that brings them is none of ours.
void RefuseForeignKeys(const auto& pairs) {
    // A single such key refuses the whole copy; it is not merely skipped.
    for (const auto& pair : pairs)
        if (pair.Key.empty() || pair.Key == PlayerPrefsExtend::kVersionApp ||
            PlayerPrefsExtend::IsKeyOfLists(pair.Key))
            throw std::runtime_error("the key \"" + pair.Key + "\" is not allowed");
}

} // namespace

// What lies on the disk: all of one moment. A key that was once read as another type stands in two lists;
// only the type it has counts.
DataPlayerPerfs DataPlayerPerfs::CreateCurrentState() {
    // Comes before the save and before any key is read, or an unreachable store could pass for an
    // empty game.
    if (!ValueStore::Usable())
        throw std::runtime_error("the player's game is out of reach: there is nothing to copy");
    DataPlayerPerfs data;
    data.timeOfSave = GameManager::CurrentDate();
    // Set before the save, so the disk and the copy carry the same time.
    ValueStore::SetInt(kTimeOfSave.key, data.timeOfSave); // else the copy would count as the newer game
    PlayerPrefsExtend::Save();
    // The lists tell which keys there are, the store which type each has. A key in the lists of
    // both numbers and texts that now holds a text goes into listSting alone, so writing the copy
    // back sets it once.
    for (const std::string& key : PlayerPrefsExtend::ListOfKeyFloat())
        if (ValueStore::TypeOf(key) == ValueStore::Held::Float)
            data.listFloat.push_back({key, ValueStore::GetFloat(key)});
    for (const std::string& key : PlayerPrefsExtend::ListOfKeyString())
        if (ValueStore::TypeOf(key) == ValueStore::Held::Text)
            data.listSting.push_back({key, ValueStore::GetString(key)});
    for (const std::string& key : PlayerPrefsExtend::ListOfKeyInt())
        if (ValueStore::TypeOf(key) == ValueStore::Held::Int)
            data.listInt.push_back({key, ValueStore::GetInt(key)});
    return data;
}

std::string DataPlayerPerfs::SerializeToXML(bool preSaveLocal) const {
    // Saves the running game, not this object: what is packed below is the same with or without
    // it.
    if (preSaveLocal)
        PlayerPrefsExtend::Save();
    return Pack(ToXml(*this));
}

std::optional<DataPlayerPerfs> DataPlayerPerfs::CreateFromXML(std::string_view dataGPGXML) {
    // No copy at all is an ordinary case and is not logged as an error.
    if (dataGPGXML.empty())
        return {};
    try {
        const std::string packed = Checked(FromBase64(dataGPGXML), "the text is no Base64");
        const std::string xml = Checked(Decompress(packed, kMostBytes), "the text can't be unpacked");
        DataPlayerPerfs data;
        std::string error;
        if (!FromXml(xml, data, &error, XmlFields::Whole))
            throw std::runtime_error(error);
        // Checked before the data is handed out, so a caller never gets a copy with a forbidden
        // key.
        RefuseForeignKeys(data.listFloat);
        RefuseForeignKeys(data.listSting);
        RefuseForeignKeys(data.listInt);
        return data;
    } catch (const std::exception& error) {
        Log::Error("### CreateFromXML() [ {}]", error.what());
        return {};
    }
}

bool DataPlayerPerfs::RewritePlayerPerfs() const {
    try {
        // Read before the rewrite starts and set again within it: the copy may not bring the
        // device's version, so it has to come from here.
        const std::string version = GameManager::VersionApp();
        PlayerPrefsExtend::Rewrite([&] {
            if (!version.empty())
                GameManager::SetVersionApp(version);
            for (const auto& pair : listFloat)
                PlayerPrefsExtend::SetFloat(pair.Key, pair.Value);
            for (const auto& pair : listSting)
                PlayerPrefsExtend::SetString(pair.Key, pair.Value);
            for (const auto& pair : listInt)
                PlayerPrefsExtend::SetInt(pair.Key, pair.Value);
            // Buildings are plain text in the copy but packed in the store. When the copy has
            // none, the key isn't set.
            if (!buildingData.empty())
                BuildingCollection::kStored.Set(Pack(buildingData));
        });
        return true;
    } catch (const std::exception& error) {
        Log::Error("### RewritePlayerPerfs() [ {}]", error.what());
        return false;
    }
}

bool DataPlayerPerfs::IsLocationLoaded() {
    // Asked first, since on the map the answer must not depend on ThisPlace.
    if (ActiveSceneName() == GameScenes::map) // the world map has no objects to save
        return true;
    return ThisPlace::Stands();
}

} // namespace game
