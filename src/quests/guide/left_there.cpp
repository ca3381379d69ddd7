/*
 * Works out what a place still holds, so that the guide can choose between two places to search.
 * Where he is, AllHere counts it live, and when the place is saved that count is kept as a note.
 * HoldsNoMore weighs the live count or the note, and WhereToSearch and WhereItGrows choose by its
 * answer. AsLeft works apart from the notes: it reads the saved objects of a place and caches the
 * result.
 */
#include "quests/guide/left_there.hpp"

#include "core/difficulty_type.hpp"
#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/item_names.hpp"
#include "core/json_helper.hpp"
#include "core/stored_value.hpp"
#include "core/this_place.hpp"
#include "core/visited_place.hpp"
#include "crafting/crafting_layout.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/item_collection_base.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "locations/pick_up_object.hpp"
#include "locations/resource_node.hpp"
#include "locations/visitor.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/guide/nearby.hpp"
#include "quests/place_on_map.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/scene/world.hpp"
#include "worldmap/current_location.hpp"
#include "worldmap/travel/traveller.hpp"

#include <algorithm>

namespace game {

namespace {

// One note is for home, the other for whichever other place was saved last. Only the latter is
// forgotten when he sets out.
constexpr StoredValue<std::string> kLeftBehind{"LeftBehind"}, kLeftBehindAtHome{"LeftBehindAtHome"};

const StoredValue<std::string>& NoteOf(const std::string& scene) {
    return scene == GameScenes::home ? kLeftBehindAtHome : kLeftBehind;
}

void Add(Needs& things, const ItemList& items) {
    for (const ItemPtr& item : items)
        if (item)
            things[item->ID()] += item->currentStackSize;
}

Needs LeftBehind(const std::string& scene) {
    Needs things;
    for (const ItemAmountRow& row : JsonHelper::FromDamagedJson<ItemAmountRow>(NoteOf(scene).Get()))
        things[row.item] += row.amount;
    return things;
}

// The constant serves to register the handler at start-up. While no place stands, the older note
// is kept.
const int noted = Game::SavingPlace.Add([] {
    if (!ThisPlace::Stands())
        return;
    std::vector<ItemAmountRow> rows;
    for (const auto& [item, count] : AllHere())
        rows.push_back({item, count});
    NoteOf(rt::ActiveSceneName()).Set(JsonHelper::ToJson(rows));
});

const int setsOut =
    Traveller::SetOut.Add([](const Journey&) { kLeftBehind.Forget(); }); // where he goes all is new

// Reading one takes milliseconds. While he is elsewhere they change only by becoming new.
std::map<std::pair<std::string, DifficultyType>, PlaceAsLeft> leftPlaces;
// Each of these events empties the whole cache, so a reference that AsLeft has returned must not
// be kept beyond them.
const int changes[] = {LocationSettings::Entered.Add([] { leftPlaces.clear(); }),
                       LocationSettings::Left.Add([] { leftPlaces.clear(); }),
                       LocationSaverLoader::Renewed.Add([] { leftPlaces.clear(); })};

bool StandsBefore(const QuestLocation& place) { // on the map of the world, or is on his way there
    const auto* there = CurrentLocation::Instance ? PlaceOnMap(place) : nullptr;
    return there && there->nameID == kLocName.Get();
}

// It won't hold more before he has been in another one. As long as he can search on he doesn't know.
bool HoldsNoMore(const QuestLocation& place, const Needs& wanted) {
    const bool here = IsHere(place) && ThisPlace::Stands();
    // The note for places other than home doesn't say whose it is, so it counts only while he
    // stands before the place in question. Without a note to go by, the answer is false: the place
    // may still hold something.
    const bool isKnown = place.scene == GameScenes::home || StandsBefore(place);
    if (!here && !(isKnown && NoteOf(place.scene).Exists()))
        return false;
    const Needs left = here ? AllHere() : LeftBehind(place.scene);
    // Amounts don't matter. If 24 of one thing and 5 of another are wanted and a single one of the
    // second is left, the place still holds something. Where he is, an unsearched box also keeps
    // the answer at false if the wanted things lie in boxes.
    return std::ranges::none_of(wanted, [&](const auto& need) { return left.contains(need.first); }) &&
           !(here && LiesInBoxes(wanted) && Nearby::Unsearched());
}

} // namespace

Needs AllHere() {
    Needs things;
    Visitor* hero = Visitor::Instance.Get();
    if (rt::ActiveSceneName() != GameScenes::home) // there he has it already, and lacks more
        for (const BoxTrigger* box : rt::FindAll<BoxTrigger>())
            Add(things, box->items());
    if (const auto* place = LocationSettings::Instance.Get())
        for (const auto& thing : place->Interactables) {
            if (!thing || !thing->CanInteract())
                continue;
            // A find or a node counts as one here, so these numbers show that a thing is present
            // rather than how much of it he would get.
            if (const auto* find = dynamic_cast<const PickUpObject*>(thing.Get()))
                ++things[find->pickupItem];
            else if (const auto* node = dynamic_cast<const ResourceNode*>(thing.Get());
                     node && hero && hero->CanInteract(*thing))
                ++things[node->LootItem];
        }
    for (const rt::Object* enemy : Nearby::Living())
        if (const auto& body = enemy->Get<EnemyCharacterController>()->LootContainer)
            if (const auto* box = body->Get<BoxTrigger>())
                for (const ItemInit& item : box->content)
                    ++things[item.item];
    return things;
}

bool PlaceAsLeft::Holds(const Needs& some) const {
    return std::ranges::any_of(some, [this](const auto& need) { return inBoxes.contains(need.first); });
}

const PlaceAsLeft& AsLeft(const QuestLocation& place) {
    const auto [there, isNew] = leftPlaces.try_emplace({place.scene, place.difficulty});
    if (!isNew)
        return there->second;
    for (const SaveObject& thing : LocationSaverLoader::Left(place.scene, place.difficulty)) {
        // A single thing that doesn't last is enough to make the place known; those that last
        // prove nothing.
        there->second.isKnown |= !thing.Lasts();
        if (!thing.itemsJson.empty())
            Add(there->second.inBoxes, ReadItems(thing.itemsJson, 0));
        if (!thing.uniqueName.empty() && !thing.isBroken)
            there->second.whole.push_back(thing.uniqueName);
    }
    return there->second;
}

SearchGround WhereToSearch(const QuestLocation& first, const QuestLocation& second, const Needs& wanted) {
    const bool atSecond = IsHere(second) || StandsBefore(second);
    const QuestLocation &near = atSecond ? second : first, &other = atSecond ? first : second;
    // Only the near place is checked, and that is the first one if he is at neither. With the
    // first searched to the end the result is the second, whatever is known of that one.
    return HoldsNoMore(near, wanted) ? SearchGround{other, near} : SearchGround{near, {}};
}

QuestLocation WhereItGrows(const Needs& wanted) {
    static const QuestLocation pinery{"Level02", "Destinations_Name/Pinery", DifficultyType::Easy};
    // The pinery is chosen only while home is known to be picked bare and the pinery isn't. If
    // both are, the answer is home again.
    return HoldsNoMore(kHome, wanted) && !HoldsNoMore(pinery, wanted) ? pinery : kHome;
}

} // namespace game
