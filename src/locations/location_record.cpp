/*
 * Turns the records of a location and the contents of a box into JSON text and back. Writing is
 * plain; reading expects damage. ReadLocation parses through ReadList, leaves out what Possible
 * refuses, normalizes the rotations that are left and then thins out the dead. A box travels as
 * text inside its record and is opened later by ReadItems, so a damaged box doesn't cost the whole
 * location.
 */
#include "locations/location_record.hpp"

#include "core/game_scenes.hpp"
#include "core/item_state.hpp"
#include "core/json_helper.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

constexpr int kMostPlaces = 1000;   // no box is so large: a damaged number must not make it so
constexpr float kFarthest = 100000; // metres

// Also false for what is no number.
bool Within(Vec3 value, float most) {
    return std::abs(value.x) <= most && std::abs(value.y) <= most && std::abs(value.z) <= most;
}

// A rotation of length 0 could not be normalized later, so a length between 0.5 and 2 is demanded;
// NaN fails these comparisons too.
bool Possible(const SaveObject& object) {
    const float turn = glm::length(object.rotation);
    return std::ranges::find(GameScenes::tags, object.tag) != GameScenes::tags.end() &&
           object.typeObject >= 0 && object.typeObject <= SaveObject::None && !object.name.empty() &&
           Within(object.position, kFarthest) && turn > 0.5f && turn < 2;
}

// Each of them falls to the ground anew when he comes, and a horde leaves ten at home every day. What he left
// on an older one, or laid there, stays in a sack.
void ForgetOldDead(std::vector<SaveObject>& objects) {
    constexpr int most = 40; // more than one visit leaves anywhere
    // With 43 dead this starts at 3, so the first three in the list are given up and 40 stay. With
    // 40 or fewer it is not above 0 and none is touched.
    auto many = std::ranges::count_if(objects, &SaveObject::IsDeadCreature) - most;
    for (SaveObject& one : objects)
        if (one.IsDeadCreature() && many-- > 0) {
            one.name = one.FirstCheck ? "" : SaveObject::kSack;
            one.paramsJson.clear();
        }
    std::erase_if(objects, [](const SaveObject& one) { return one.name.empty(); });
}

// An empty list counts as damage, so a rightly empty one must be dealt with before: ReadLocation
// compares the text first, and WriteItems gives "" instead of an empty list.
template<class T> std::vector<T> ReadList(const std::string& text, const char* what) {
    std::vector<T> list;
    std::string reason = "its list is missing";
    try {
        list = JsonHelper::FromJson<T>(text);
    } catch (const std::exception& error) {
        reason = error.what();
    }
    if (list.empty()) {
        list = JsonHelper::FromDamagedJson<T>(text);
        Log::Error("{} is damaged, {} entries are left: {}", what, list.size(), reason);
    }
    return list;
}

} // namespace

std::string WriteLocation(const std::vector<SaveObject>& objects) {
    return JsonHelper::ToJson(objects);
}

std::optional<std::vector<SaveObject>> ReadLocation(const std::string& text) {
    if (text == WriteLocation({})) // the hero took everything
        return std::vector<SaveObject>();
    std::vector<SaveObject> objects = ReadList<SaveObject>(text, "The stored location");
    const auto left = std::erase_if(objects, [](const SaveObject& object) { return !Possible(object); });
    if (left > 0)
        Log::Error("{} objects of the stored location are damaged and left out", left);
    if (objects.empty()) {
        Log::Error("The stored location is damaged: nothing of it can be used");
        return {};
    }
    for (SaveObject& object : objects)
        object.rotation = glm::normalize(object.rotation);
    ForgetOldDead(objects);
    return objects;
}

std::string WriteItems(const ItemList& items) {
    std::vector<SaveItem> saved;
    for (std::size_t i = 0; i < items.size(); ++i)
        if (items[i]) {
            const ItemState item = items[i]->State();
            // The index keeps the gaps: things in places 0 and 3 make two entries, which go back
            // to 0 and 3.
            saved.push_back({static_cast<std::uint32_t>(item.ID), item.amount, item.durability, item.repair,
                             static_cast<std::int32_t>(i)});
        }
    return saved.empty() ? "" : JsonHelper::ToJson(saved);
}

ItemList ReadItems(const std::string& text, int places) {
    ItemList items(static_cast<std::size_t>(std::clamp(places, 0, kMostPlaces)));
    const std::vector<SaveItem> saved = ReadList<SaveItem>(text, "A stored box");
    // With places 0 and a single entry at index 5, the list grows from 0 to 1 here and to 6 below.
    items.resize(std::max(items.size(), std::min<std::size_t>(saved.size(), kMostPlaces)));
    for (const SaveItem& s : saved) {
        const auto place = static_cast<std::size_t>(s.index);
        // The index is checked before an item is made or the list grows. Of two entries with the
        // same index the later replaces the earlier.
        const ItemPtr item =
            s.index < 0 || s.index >= kMostPlaces
                ? nullptr
                : NewItem({ItemName{static_cast<int>(s.id)}, s.amount, s.durability, s.repair});
        if (!item) {
            Log::Warning("A box holds item {} in place {}: left out", s.id, s.index);
            continue;
        }
        items.resize(std::max(items.size(), place + 1));
        items[place] = item;
    }
    return items;
}

} // namespace game
