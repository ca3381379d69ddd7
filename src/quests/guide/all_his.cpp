/*
 * Gathers what the hero owns into a list of Kept entries, each with its keeper and place. Objects
 * of the current scene are read directly, other places from what was saved of them. LookUp() joins
 * these lists, nearest first; AllHis() returns that, or the list which a living OneLook holds in
 * seen. When home is saved, a summary is stored, from which LeftAtHome() answers once he is away.
 * CountHis() adds up what lies ready.
 */
#include "quests/guide/all_his.hpp"

#include "building/building_model.hpp"
#include "core/difficulty_type.hpp"
#include "core/game.hpp"
#include "core/game_scenes.hpp"
#include "core/json_helper.hpp"
#include "core/stored_value.hpp"
#include "core/the_hero.hpp"
#include "core/this_place.hpp"
#include "core/travel_state.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/transport_trigger.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/dropped_item.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/mails.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/location_settings.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/place_on_map.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/scene/world.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"

#include <algorithm>

namespace game {
using namespace rt;

const QuestLocation kHome{GameScenes::home, "Destinations_Name/Home", DifficultyType::None};

namespace {

constexpr StoredValue<std::string> kLeftAtHome{"LeftAtHome"}, kUnseenAtHome{"UnseenAtHome"};

bool AtHome() {
    return ActiveSceneName() == GameScenes::home;
}

void Add(Needs& things, const ItemList& items) {
    for (const ItemPtr& item : items)
        if (item)
            things[item->ID()] += item->currentStackSize;
}

Needs Of(const std::vector<ItemsLooting>& items) {
    Needs things;
    for (const ItemsLooting& one : items)
        things[one.ID] += one.amount;
    return things;
}

// --- with him

Kept Bag() {
    Kept bag;
    Add(bag.ready, InventoryManager::GetItemInventory());
    Add(bag.ready, InventoryManager::GetSkillbarItems());
    return bag;
}

// --- here

Kept In(const CraftingLayout& station, const QuestLocation& here) {
    // While the station works, its materials go to laidIn, less what the making takes; when it is
    // idle they count as ready. Finished and coming pieces also go to unseen together, so unseen
    // overlaps the other two and must not be added to them: 2 finished and 3 coming give ready 2,
    // coming 3, unseen 5.
    Kept kept{Keeper::Station, here, station.object};
    Add(kept.ready, station.Results().GetItems());
    const auto made = station.MakesUnseen();
    const bool works = made.ready + made.coming > 0;
    Add(works ? kept.laidIn : kept.ready, station.Materials().GetItems());
    // min() keeps the unsigned count from wrapping below 0: of 10 laid in, a take of 6 leaves 4
    // and a take of 12 leaves 0.
    for (const auto& [item, count] : made.takes)
        if (const auto there = kept.laidIn.find(item); there != kept.laidIn.end())
            there->second -= std::min(there->second, count);
    if (works)
        kept.unseen[made.item] = made.ready + made.coming;
    if (made.ready > 0)
        kept.ready[made.item] += made.ready;
    if (made.coming > 0)
        kept.coming[made.item] += made.coming;
    return kept;
}

std::vector<Kept> Here() {
    std::vector<Kept> all;
    const QuestLocation here = AtHome() ? kHome : QuestLocation(ActiveSceneName(), "", DifficultyType::None);
    for (const BoxTrigger* box : FindAll<BoxTrigger>()) {
        const bool body = box->IsHisBody();
        if (!body && !KeepsHis(*box))
            continue;
        all.push_back({body ? Keeper::Body : Keeper::Box, here, box->object});
        Add(all.back().ready, box->items());
    }
    for (const CraftingLayout* station : FindAll<CraftingLayout>())
        all.push_back(In(*station, here));
    for (const TransportTrigger* vehicle : FindAll<TransportTrigger>()) {
        all.push_back({Keeper::Cargo, here, vehicle->object});
        for (const ItemCollectionBase* cells : {&vehicle->Materials(), &vehicle->Results()}) // or at its tank
            Add(all.back().ready, cells->GetItems());
    }
    const Vec3 hero = TheHero::object ? TheHero::object->transform.Position() : Vec3(0);
    std::ranges::stable_sort(
        all, {}, [&](const Kept& one) { return glm::distance(one.here->transform.Position(), hero); });
    return all;
}

// --- elsewhere

// What lay at home when he last left it, or was about to be made.
Kept LeftAtHome() {
    Kept home{Keeper::Box, kHome};
    for (const auto& [stored, things] : {std::pair{kLeftAtHome, &home.ready}, {kUnseenAtHome, &home.unseen}})
        for (const ItemAmountRow& row : JsonHelper::FromDamagedJson<ItemAmountRow>(stored.Get()))
            (*things)[row.item] += row.amount;
    return home;
}

// The stored things hold ready, coming and laidIn in one sum, which LeftAtHome() reads back as
// ready: 2 finished and 3 coming count as 5 once he is away. Before his boxes stand again the
// record is left alone, or an incomplete look would overwrite it.
const int noted = Game::SavingPlace.Add([] {
    if (!AtHome() || !ThisPlace::Stands())
        return;
    Needs things, unseen;
    for (const Kept& one : Here()) {
        for (const Needs* some : {&one.ready, &one.coming, &one.laidIn})
            for (const auto& [item, count] : *some)
                if (one.keeper != Keeper::Cargo) // that may ride away
                    things[item] += count;
        for (const auto& [item, count] : one.unseen)
            unseen[item] += count;
    }
    for (const auto& [stored, some] : {std::pair{kLeftAtHome, &things}, {kUnseenAtHome, &unseen}}) {
        std::vector<ItemAmountRow> rows;
        for (const auto& [item, count] : *some)
            rows.push_back({item, count});
        stored.Set(JsonHelper::ToJson(rows));
    }
});

std::vector<Kept> Vehicles() { // that don't stand here
    std::vector<Kept> all;
    const TravelState* travel = TravelState::Instance.Get();
    const std::string his = travel ? travel->travelTransportName : "";
    // The vehicle he travels with is read from its save only if no vehicle stands in the scene. It
    // gets no place, so IsFarAway() takes it as being with him.
    if (!his.empty() && FindAll<TransportTrigger>().empty())
        all.push_back({Keeper::Cargo, {}, {}, Of(ObjectSaverLoader::GetSaved(his, false))});
    const auto* home = AtHome() ? nullptr : BuildingModel::Instance.Get();
    if (home)
        for (const BuildingItem& built : home->GetAllBuildingItems())
            if (built.blueprintName.starts_with("Vehicles") && built.uniqueName != his)
                all.push_back(
                    {Keeper::Cargo, kHome, {}, Of(ObjectSaverLoader::GetSaved(built.uniqueName, false))});
    return all;
}

// The contents go into laidIn, not ready, so CountHis() leaves them out.
std::vector<Kept> Laboratories() { // of the story
    std::vector<Kept> all;
    if (const MiaQuests* story = MiaQuests::Instance.Get())
        for (const MiaQuest& step : story->taskList)
            if (step.type == MiaQuestType::CraftInPlant && !step.station.empty() && !IsHere(step.way))
                all.push_back({.keeper = Keeper::Laboratory,
                               .place = step.way,
                               .laidIn = Of(ObjectSaverLoader::GetSaved(step.station, false))});
    return all;
}

// Where he died, and in the house of the raiders' tip, which stays as he left it.
std::vector<Kept> ReadStoredPlaces() {
    std::vector<Kept> all;
    for (const FindWayToLocation* place : AllPlaces()) {
        const auto* way = place->Entrance();
        if (!way || way->nameLocation == GameScenes::home ||
            !(place->HeroLiesHere() || way->nameLocation == kTipOff))
            continue;
        const std::string neighbour = place->NeighbourName(), &term = place->LocalTerm;
        for (const std::string& scene : {way->nameLocation, way->nameLocation + "_floor1"})
            for (const SaveObject& thing : LocationSaverLoader::Left(scene, way->difficulty, neighbour)) {
                const bool body = thing.IsHisBody();
                // The scene he is in is left to Here(), which reads its live objects. Elsewhere a
                // body counts in any place, a box only in the house of the tip and after he has
                // looked into it.
                if (IsHere({scene, "", way->difficulty}) || thing.itemsJson.empty() ||
                    !(body || (scene == kTipOff && !thing.FirstCheck)))
                    continue;
                all.push_back({body ? Keeper::Body : Keeper::Box,
                               {scene, neighbour.empty() ? term : place->LocalName(), way->difficulty}});
                Add(all.back().ready, ReadItems(thing.itemsJson, 0));
            }
    }
    return all;
}

// Reading them takes milliseconds. While he is elsewhere they change only by becoming new.
bool placesChanged = true;
const int changes[] = {LocationSettings::Entered.Add([] { placesChanged = true; }),
                       LocationSettings::Left.Add([] { placesChanged = true; }),
                       LocationSaverLoader::Renewed.Add([] { placesChanged = true; })};

// The flag is cleared before reading, so a change raised during the reading leads to another read
// next time. The returned reference is to the cache, whose contents that read replaces.
const std::vector<Kept>& InStoredPlaces() {
    static std::vector<Kept> all;
    if (std::exchange(placesChanged, false))
        all = ReadStoredPlaces();
    return all;
}

std::vector<Kept> LookUp() {
    std::vector<Kept> all{Bag()};
    const auto add = [&all](const std::vector<Kept>& some) {
        all.insert(all.end(), some.begin(), some.end());
    };
    // Three cases: at home with the boxes standing, Here() answers for home; at home before that,
    // the stored record stands in for it; elsewhere both are added, as they cover different
    // places.
    const bool hisBoxesStand = AtHome() && ThisPlace::Stands(); // on arrival they are not back yet
    if (hisBoxesStand || !AtHome())
        add(Here());
    add(Vehicles());
    if (!hisBoxesStand)
        all.push_back(LeftAtHome());
    add(Laboratories());
    add(InStoredPlaces());
    return all;
}

std::vector<Kept> seen;
bool looks = false;

} // namespace

bool KeepsHis(const BoxTrigger& box) {
    return AtHome() && (!box.firstCheck || box._uniqueName.starts_with(kSackName));
}

// A laboratory is never far away by this, though it may stand elsewhere. An entry without a scene
// is with him.
bool Kept::IsFarAway() const {
    return !here && !place.scene.empty() && place.scene != GameScenes::home && keeper != Keeper::Laboratory;
}

// Only the outermost of nested objects finds looks false, so it alone looks up and, when it ends,
// clears. An inner one leaves the list in place for the outer.
OneLook::OneLook() : first_(!std::exchange(looks, true)) {
    if (first_)
        seen = LookUp();
}

OneLook::~OneLook() {
    if (first_) {
        looks = false;
        seen.clear();
    }
}

Kept InMail() {
    Kept mail{Keeper::Mail};
    // Entries with a number of 0 or less are skipped, as the cast would turn -1 into 4294967295.
    for (int i = 0; i < Mails::Count(); ++i)
        if (const Mails::Entry entry = Mails::At(i); entry.number > 0)
            mail.ready[entry.item] += static_cast<std::uint32_t>(entry.number);
    return mail;
}

// The caller gets a copy and may change it without touching seen.
std::vector<Kept> AllHis() {
    return looks ? seen : LookUp();
}

// With 3 in the bag, 5 at home and 4 in the house of the tip while he is at home, AllPlaces gives
// 12 and Reach 8.
int CountHis(ItemName item, Within where) {
    std::uint32_t count = 0;
    for (const Kept& kept : AllHis())
        if (const auto some = kept.ready.find(item);
            some != kept.ready.end() && (where == Within::AllPlaces || !kept.IsFarAway()))
            count += some->second;
    return static_cast<int>(count);
}

} // namespace game
