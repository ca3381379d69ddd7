// A player who wins all that he needs: he walks over the map, gathers, fells, mines, searches boxes and
// bodies, makes and builds. Boxes hold what the game draws. Two things are reckoned, not played: how long
// each deed takes him, as measured with the hero at work, and what a fight costs.
#pragma once

#include "app/things_here.hpp"
#include "app/whole_story.hpp"
#include "characters/armour.hpp"
#include "items/item_database.hpp"
#include "locations/location_reloader.hpp"
#include "store/energy_refill.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"

#include <cmath>
#include <functional>

namespace game {

struct EarningPlayer : WholeStory {

    double played = 0, away = 0; // seconds; the latter with the game closed
    double began = 0;            // this evening, in seconds played
    int evenings = 1;
    std::map<std::string, double> spent;
    std::map<ItemName, int> store;                      // what lies at home, and the weapons he takes along
    std::map<ItemName, std::pair<int, double>> cooking; // of these, in a station until then
    std::map<ItemName, double> busy;                    // stations
    std::set<ItemName> stations{ItemName::Furniture_Bonfire}; // at home
    std::map<ItemName, float> worn;                           // blows that his gear has seen
    std::map<ItemName, int> wanted;                           // on this trip
    static constexpr int kNoLimit = 1000;
    int enough = kNoLimit;     // the level with which he stops gathering
    bool lost = false;         // he knew no place for it
    bool brings = false;       // what is in his bag to somebody
    std::string here = "Home"; // on the map; with a "*": on the floor below
    rt::Vec3 at{0};            // in the place

    struct Place {
        Yield fresh, left;
        bool there = true; // some come and go
        bool wild = false; // new as soon as he has been in another one of these
        int reload = 0;    // seconds until it is new; 0: never
        double entered = 0;
    };
    std::map<std::string, Place> places; // that he has seen
    std::string lastWild;
    WaysToThings ways;

    void Spend(const char* what, double seconds) {
        seconds *= kMeals;
        played += seconds;
        spent[what] += seconds;
        rt::TrustedClock::Advance(seconds);
    }
    double Now() const { return played + away; }
    void WaitUntil(double time) {
        if (time > Now())
            Spend("waiting", (time - Now()) / kMeals);
    }
    void EndTheEvening() { // until the next day
        const double pause = 86400 - (played - began);
        away += pause;
        rt::TrustedClock::Advance(pause);
        began = played;
        ++evenings;
        const std::string scene = rt::ActiveSceneName();
        Start(scene);
    }

    // --- over the map
    static std::string Above(const std::string& place) { return place.substr(0, place.find('*')); }
    static FindWayToLocation* On(const std::string& scene, DifficultyType difficulty) {
        const std::string entrance = scene.substr(0, scene.find("_floor"));
        for (FindWayToLocation* place : rt::FindAll<FindWayToLocation>(true))
            if (const auto* way = place->Entrance();
                way && way->nameLocation == entrance &&
                (difficulty == DifficultyType::None || way->difficulty == difficulty))
                return place;
        return nullptr;
    }
    void OpenMap() {
        if (rt::ActiveSceneName() == "Locations")
            return;
        if (here != "Home")
            places[here].left = Survey();
        else if (!brings)
            Unload();
        KillAndGo("Locations", DifficultyType::None);
        for (auto& [name, place] : places) {
            place.there = FindWayToLocation::Find(Above(name))->object->Active();
            const float fare = name == "Home" ? 0 : 2 * Way("Home", Above(name)).first;
            place.fresh.fare = place.left.fare = fare;
        }
    }
    static std::pair<float, int> Way(const std::string& from, const std::string& to) { // seconds, energy
        const auto& target = *FindWayToLocation::Find(to);
        const Fare fare = target.FareFrom(FindWayToLocation::Find(from)->object->transform.LocalPosition(),
                                          target.object->transform.LocalPosition());
        return Hub().Energy() < static_cast<float>(fare.energy) ? std::pair(fare.walk, 0)
                                                                : std::pair(fare.run, fare.energy);
    }
    // Too tired to run, he watches the game's tips, and pays once they are over.
    void Rest(const std::string& from, const std::string& to) {
        const auto tired = [&] { return from != to && Way(from, to).second == 0; };
        constexpr float tip = 15; // seconds, and points of energy
        for (; tired() && EnergyRefill::VideosLeft() > 0; EnergyRefill::CountVideo()) {
            Spend("resting", tip);
            Hub().SetEnergy(Hub().Energy() + tip);
        }
        constexpr int price = 15;
        if (tired())
            EnergyRefill::Buy(price);
    }
    void Go(const std::string& scene, DifficultyType difficulty = DifficultyType::None) {
        OpenMap();
        FindWayToLocation* place = On(scene, difficulty);
        ASSERT_TRUE(place) << scene;
        for (int i = 0; i < 50 && !place->object->Active(); ++i) { // he looks again later
            Spend("waiting", 300);
            Start("Locations");
            place = On(scene, difficulty);
        }
        EXPECT_TRUE(place->object->Active()) << scene << " isn't on the map, at level " << Hub().LVL;
        const std::string from = Above(here);
        Rest(from, place->nameID);
        // Who would have to walk for minutes leaves it at that for today, unless it will be gone tomorrow.
        constexpr double patience = 120, shortest = 1200;
        if (!EventPlace::Named(place->nameID) && Way(from, place->nameID).first > patience &&
            played - began > shortest) {
            EndTheEvening();
            place = On(scene, difficulty);
        }
        const auto [seconds, energy] = Way(from, place->nameID);
        Spend("ways", seconds + kLoads);
        Hub().SetEnergy(Hub().Energy() - static_cast<float>(energy));
        here = place->nameID;
        place->SetCurLocationReset();
        auto* reloader = place->object->Get<LocationReloader>();
        if (reloader)
            reloader->TimeEnterWthrite();
        const std::string entrance = place->Entrance()->nameLocation;
        Enter(entrance, place->Entrance()->difficulty, reloader ? reloader->ReloadSeconds : 0);
        if (scene != entrance)
            GoDown();
    }
    void Enter(const std::string& scene, DifficultyType difficulty, int reload) {
        KillAndGo(scene, difficulty);
        at = PlayerMainCharacterController::Instance->object->transform.Position();
        Place& place = places[here];
        place.reload = reload;
        place.entered = Now();
        place.wild = difficulty != DifficultyType::None;
        if (place.wild)
            lastWild = here;
        if (place.fresh.things.empty())
            place.fresh = Survey();
        if (here == "Home")
            Unload();
    }
    void GoDown() {
        Clear();
        Spend("doors", kDoorsOfAFloor);
        const int reload = places[here].reload;
        here += "*";
        Enter(rt::ActiveSceneName() + "_floor1", DifficultyType::None, reload);
    }
    void GoTo(const std::string& place) {
        if (place == here)
            return;
        OpenMap();
        const HardandSceneNameOnBtn& way = *FindWayToLocation::Find(Above(place))->Entrance();
        Go(way.nameLocation + (place.ends_with("*") ? "_floor1" : ""), way.difficulty);
    }
    void GoHome() { GoTo("Home"); }
    void Unload() { // into his boxes
        for (const ItemPtr& item : InventoryManager::GetItemInventory())
            if (item)
                store[static_cast<ItemName>(item->ID())] += static_cast<int>(item->currentStackSize);
        InventoryManager::RemoveAllItemsInventory();
    }

    // --- in a place
    // Whoever would notice him there has to be fought first.
    void WalkTo(rt::Vec3 to) {
        Spend("gathering", glm::distance(at, to) * kMetre + kDecides);
        at = to;
        for (const Creature& one : Living())
            if (const auto* mind = one->object->Get<EnemyMovementController>();
                mind && glm::distance(one->object->transform.Position(), to) < mind->SearchRange)
                Fight(*one);
    }
    // All infected, or those of a kind.
    void Clear(
        const std::string& kind = "", const std::function<bool()>& enough = [] { return false; }) {
        for (const Creature& one : Living())
            if (Lives(one) && !enough() &&
                (kind.empty() ? dynamic_cast<EnemyCharacterController*>(one.Get()) != nullptr
                              : one->LocalizationNameKey == kind)) {
                WalkTo(one->object->transform.Position());
                if (Lives(one))
                    Fight(*one);
            }
    }
    void Wear(ItemName gear, float blows) {
        if ((worn[gear] += blows) < static_cast<float>(ItemManager::database().Create(gear)->MaxDurability()))
            return;
        --store[gear];
        worn[gear] = 0;
    }
    // After docs/balance.md: toe to toe, he strikes and is struck until it lies there; the great ones slam
    // too, and who shoots is struck half as often. Who would lose nearly all steps back from each blow, and
    // takes twice as long.
    void Fight(LootCharacterController& enemy) {
        float attack = 9, speed = 1.4f, range = 1;
        ItemName weapon = kNoItem;
        std::map<const EquipmentType*, std::pair<float, ItemName>> clothes;
        for (const auto& [item, count] : store) {
            const ItemDefinition& held = ItemManager::database()[item];
            const auto value = [&](const char* name) {
                const StatDecorator* stat = held.FindStat(name);
                return stat ? stat->floatValue() : 0;
            };
            if (count <= 0)
                continue;
            if (value(StatNames::Attack) * value(StatNames::AttackSpeed) > attack * speed) {
                attack = value(StatNames::Attack);
                speed = value(StatNames::AttackSpeed);
                range = value(StatNames::AttackRange);
                weapon = item;
            }
            auto& best = clothes[held.equipmentType];
            best = std::max(best, {value(StatNames::Armour), item});
        }
        const float blows = std::ceil(static_cast<float>(enemy.StartHealth) / attack);
        float seconds = 0.7f + blows / speed;
        const auto* infected = dynamic_cast<const EnemyCharacterController*>(&enemy);
        const int damage = infected ? infected->HitDamage : 0;
        float lost = seconds / 1.6f * static_cast<float>(damage);
        if (damage >= 16)
            lost *= 2;
        if (!infected)
            seconds += 10; // game runs away
        if (range > 2)
            lost /= 2;
        float armour = 0;
        const float struck = damage > 0 ? lost / static_cast<float>(damage) : 0;
        for (const auto& [part, worth] : clothes)
            if (worth.first > 0) {
                armour += worth.first;
                Wear(worth.second, struck);
            }
        lost *= PastArmour(static_cast<int>(armour));
        if (weapon != kNoItem)
            Wear(weapon, blows);
        if (lost > 80) {
            lost /= 3;
            seconds *= 2;
        }
        Spend("fights", seconds + 2);
        Hub().SaveHP(std::max(Hub().HP - lost, 1.f), false);
        Heal();
        enemy.TakeDamage({10000, DamageType::Hit, "Player", PlayerMainCharacterController::Instance->object});
        if (!enemy.IsDead())
            enemy.Die();
        if (auto* box = enemy.LootContainer ? enemy.LootContainer->Get<BoxTrigger>() : nullptr) {
            Spend("gathering", 1.5 + kSearch);
            TakeFrom(*box);
        }
    }
    bool Use(ItemName item, std::uint32_t count) {
        if (InventoryManager::GetItemCount(item) >= count)
            return InventoryManager::RemoveItem(item, count) > 0;
        int& held = store[item];
        if (held < static_cast<int>(count))
            return false;
        held -= static_cast<int>(count);
        return true;
    }
    void Heal() {
        constexpr float hurt = 40, bandage = 25;
        const std::pair<ItemName, float> remedies[]{
            {ItemName::Heal_Bandage, bandage}, {ItemName::Heal_FirstAid, 60}, {ItemName::Heal_Health, 100}};
        while (Hub().HP < hurt) {
            float healed = 0;
            for (const auto& [remedy, health] : remedies)
                if (healed == 0 && (Use(remedy, 1) || (remedy == ItemName::Heal_Bandage &&
                                                       Use(ItemName::Resources_PieceofCloth, 3)))) {
                    Spend("healing", 4);
                    healed = health;
                }
            if (healed == 0) { // he has to look for one more
                Spend("healing", std::min(ways.Price(ItemName::Heal_Bandage), 60.f));
                healed = bandage;
            }
            Hub().SaveHP(Hub().HP + healed, false);
        }
    }
    void Found(ItemName item, std::uint32_t count) {
        if (const auto need = wanted.find(item); need != wanted.end())
            need->second -= static_cast<int>(count);
    }
    // Throws away what is worth least, if it is worth less.
    void MakeRoomFor(const InventoryItemBase& item) {
        const auto worth = [this](const InventoryItemBase& one) {
            return wanted.contains(static_cast<ItemName>(one.ID())) // also when he has enough of it
                       ? 1e6f
                       : one.Coins() * static_cast<float>(one.currentStackSize);
        };
        if (InventoryManager::CanAddItem(item))
            return;
        ItemPtr poorest;
        for (const ItemPtr& one : InventoryManager::GetItemInventory())
            if (one && (!poorest || worth(*one) < worth(*poorest)))
                poorest = one;
        if (poorest && worth(*poorest) < worth(item))
            poorest->itemCollection->RemoveItem(poorest);
    }
    void TakeFrom(BoxTrigger& box) {
        ItemCollectionBase::Items left;
        for (const ItemPtr& item : ItemCollectionBase::Items(box.items())) {
            if (!item)
                continue;
            MakeRoomFor(*item);
            if (InventoryManager::CanAddItem(*item) && InventoryManager::AddItem(item->Copy()))
                Found(static_cast<ItemName>(item->ID()), item->currentStackSize);
            else
                left.push_back(item);
        }
        box.SetItems(left);
        box.Use(); // the story counts what he has looked into
        box.UnUse();
        box.firstCheck = false;
    }
    void SearchAll() {
        for (Thing& thing : ThingsHere())
            if (thing.object && thing.object->object->Get<BoxTrigger>())
                Take(thing);
    }
    void Take(Thing& thing) {
        WalkTo(thing.at);
        if (Lives(thing.creature))
            Fight(*thing.creature);
        InteractionObject* object = thing.object.Get();
        if (!object)
            return;
        Spend("gathering", thing.seconds);
        if (auto* box = object->object->Get<BoxTrigger>(); box && !dynamic_cast<ResourceNode*>(object))
            return TakeFrom(*box);
        const auto& [item, amount] = *thing.holds.begin();
        MakeRoomFor(*ItemManager::database().Create(item));
        const std::uint32_t before = InventoryManager::GetItemCount(item);
        if (auto* node = dynamic_cast<ResourceNode*>(object)) {
            for (int blow = node->HitCount; blow > 0; --blow)
                Work(*node);
        } else {
            Work(*object);
        }
        Found(item, InventoryManager::GetItemCount(item) - before);
        if (enough != kNoLimit && InventoryManager::GetItemCount(item) > 40)
            InventoryManager::RemoveItem(item, 20); // more than he can carry away
    }
    // All that is wanted of what lies here, the best worth his steps first.
    void Gather() {
        std::vector<Thing> things = ThingsHere();
        bool found = false;
        while (!things.empty() && Hub().LVL < enough) {
            const auto worth = [this](const Thing& thing) {
                float gain = 0;
                for (const auto& [item, amount] : thing.holds)
                    if (const auto need = wanted.find(item); need != wanted.end() && need->second > 0)
                        gain += std::min(amount, static_cast<float>(need->second)) * ways.Price(item);
                return gain / (thing.seconds + kDecides + glm::distance(at, thing.at) * kMetre);
            };
            const auto best = std::ranges::max_element(things, {}, worth);
            constexpr float leastWorth = 0.25f; // once he has found something
            if (worth(*best) <= 0 || (found && worth(*best) < leastWorth))
                break;
            found = true;
            Take(*best);
            things.erase(best);
        }
    }

    // --- what he needs
    struct Order { // without a recipe: a station to be put up
        const Recipe* recipe;
        ItemName makes;
        int times;
        bool ready; // all that it takes is there
    };
    struct Plan {
        std::map<ItemName, int> left, lacking;
        std::set<ItemName> stations;
        std::vector<Order> orders;
    };
    void Need(Plan& plan, ItemName item, int count) const {
        const int held = std::min(plan.left[item], count);
        plan.left[item] -= held;
        count -= held;
        if (count == 0)
            return;
        const Recipe* recipe = ways.Making(item);
        if (!recipe) {
            plan.lacking[item] += count;
            return;
        }
        NeedToMake(plan, *recipe, (count + recipe->Amount() - 1) / recipe->Amount());
        plan.left[item] -= count;
    }
    void NeedToMake(Plan& plan, const Recipe& recipe, int times) const {
        const auto before = plan.lacking;
        if (recipe.station != kNoItem && plan.stations.insert(recipe.station).second) {
            Need(plan, recipe.station, 1);
            plan.orders.push_back({nullptr, recipe.station, 1, plan.lacking == before});
        }
        for (const ItemAmountRow& row : recipe.materials)
            Need(plan, row.item, static_cast<int>(row.amount) * times);
        plan.orders.push_back({&recipe, recipe.Makes(), times, plan.lacking == before});
        plan.left[recipe.Makes()] += recipe.Amount() * times;
    }
    int Done(ItemName item) { // of those in store, not in a station any more
        const auto& [count, until] = cooking[item];
        return store[item] - (until > Now() ? count : 0);
    }
    void Pay(ItemName item, int count) {
        if (Done(item) < count)
            WaitUntil(cooking[item].second);
        EXPECT_GE(store[item], count) << rt::EnumName(item);
        store[item] -= count;
    }
    void Make(const Order& order) {
        if (!order.recipe) {
            Pay(order.makes, 1);
            stations.insert(order.makes);
            return Spend("building", 10);
        }
        const Recipe& recipe = *order.recipe;
        const CraftingBlueprint& blueprint = *recipe.blueprint;
        GainLevel(blueprint.accessLevel);
        while (recipe.station == kNoItem && !IsLearned(blueprint) && !Learn(blueprint))
            GainLevel(Hub().LVL + 1); // for its skill points
        for (const ItemAmountRow& row : recipe.materials)
            Pay(row.item, static_cast<int>(row.amount) * order.times);
        const float seconds = blueprint.craftingTimeDuration * static_cast<float>(order.times);
        const int count = recipe.Amount() * order.times;
        if (recipe.station == kNoItem) {
            Spend("making", 5 + seconds);
        } else {
            Spend("making", 8);
            double& until = busy[recipe.station];
            until = std::max(until, Now()) + seconds;
            auto& [inside, done] = cooking[order.makes];
            inside = count + (done > Now() ? inside : 0);
            done = until;
        }
        store[order.makes] += count;
        OnItemCrafted(
            {{}, blueprint, order.makes, static_cast<std::uint32_t>(count), recipe.station == kNoItem});
    }
    bool CanMakeNow(const Order& order) {
        return order.ready &&
               (order.recipe ? std::ranges::all_of(order.recipe->materials,
                                                   [&](const ItemAmountRow& row) {
                                                       return Done(row.item) >=
                                                              static_cast<int>(row.amount) * order.times;
                                                   })
                             : Done(order.makes) > 0);
    }
    void Reckon() {
        std::map<std::string, Yield> seen;
        for (const auto& [name, place] : places)
            if (place.there)
                seen[name] = Lies(name);
        ways.Reckon(seen, stations);
    }
    const Yield& Lies(const std::string& name) const {
        const Place& place = places.at(name);
        const bool renewed =
            place.wild ? lastWild != name : place.reload > 0 && Now() - place.entered > place.reload;
        return renewed || place.left.things.empty() ? place.fresh : place.left;
    }
    // Until all of it lies at home.
    void Obtain(const std::map<ItemName, int>& goals, const Recipe* also = nullptr, int times = 0) {
        constexpr int patience = 80;
        if (here == "Home")
            Unload();
        for (int trip = 0; trip < patience && !HasFatalFailure(); ++trip) {
            GoHome();
            Reckon();
            Plan plan{store, {}, stations, {}};
            for (const auto& [item, count] : goals)
                Need(plan, item, count);
            if (also)
                NeedToMake(plan, *also, times);
            for (const Order& order : plan.orders)
                if (plan.lacking.empty() || CanMakeNow(order)) {
                    Make(order);
                    if (order.recipe == also)
                        also = nullptr;
                }
            if (plan.lacking.empty())
                return;
            wanted = plan.lacking;
            Trip();
        }
        ADD_FAILURE() << "he doesn't get it in " << patience << " trips";
    }
    void Trip() {
        std::string best;
        float most = 0;
        for (const auto& [name, place] : places) {
            if (!place.there)
                continue;
            const Yield& yield = Lies(name);
            float gain = 0, seconds = yield.fare + 1;
            for (const auto& [item, count] : wanted)
                if (const auto found = yield.things.find(item); found != yield.things.end()) {
                    const float part = std::min(1.f, static_cast<float>(count) / found->second);
                    gain += part * found->second * ways.Price(item);
                    seconds += part * yield.seconds.at(item);
                }
            if (gain / seconds > most) {
                most = gain / seconds;
                best = name;
            }
        }
        if (most == 0 && places.contains("Pinery") && !lost) { // the woods fill up while he is elsewhere
            lost = true;
            return GoTo(lastWild == "Pinery" ? "FarCliffs" : "Pinery");
        }
        lost = false;
        std::string all;
        for (const auto& [item, count] : wanted)
            all += fmt::format(" {} {}", rt::EnumName(item), count);
        ASSERT_GT(most, 0) << "nobody knows where to find" << all;
        GoTo(best);
        Gather();
        if (here == "Home") {
            places[here].left = Survey();
            Unload();
        }
    }
    void GainLevel(int level) { // by felling trees
        while (Hub().LVL < level && !HasFatalFailure()) {
            GoHome();
            Reckon();
            constexpr int all = 1000;
            wanted = {{ItemName::Resources_PineLogs, all}, {ItemName::Resources_OakLogs, all}};
            enough = level;
            Trip();
            enough = kNoLimit;
        }
        GoHome();
    }
    void Fetch(const std::map<ItemName, int>& goals) { // into his bag
        Obtain(goals);
        for (const auto& [item, count] : goals) {
            Pay(item, count);
            Give(item, static_cast<std::uint32_t>(count));
        }
    }
    void Bring(const std::map<ItemName, int>& goals, const std::string& scene) {
        Fetch(goals);
        brings = true;
        Go(scene);
        brings = false;
    }
};

} // namespace game
