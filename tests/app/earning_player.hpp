// A player who wins all that he needs: he walks over the map, gathers, fells, mines, searches boxes and
// bodies, makes and builds. Boxes hold what the game draws. Two things are reckoned, not played: how long
// each deed takes him, as measured with the hero at work, and what a fight costs.
#pragma once

#include "app/things_here.hpp"
#include "app/whole_story.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "items/inventory_item_base.hpp"

#include <functional>

namespace game {

class FindWayToLocation;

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
    void EndTheEvening(); // until the next day

    // --- over the map
    static std::string Above(const std::string& place) { return place.substr(0, place.find('*')); }
    static FindWayToLocation* On(const std::string& scene, DifficultyType difficulty);
    void OpenMap();
    void LookForPlaces();                                                             // that are on it now
    static std::pair<float, int> Way(const std::string& from, const std::string& to); // seconds, energy
    // Too tired to run, he watches the game's tips, and pays once they are over.
    void Rest(const std::string& from, const std::string& to);
    void Go(const std::string& scene, DifficultyType difficulty = DifficultyType::None);
    void Enter(const std::string& scene, DifficultyType difficulty, int reload);
    void GoDown();
    void GoTo(const std::string& place);
    void GoHome() { GoTo("Home"); }
    void Unload(); // into his boxes

    // --- in a place
    // Whoever would notice him there has to be fought first.
    void WalkTo(rt::Vec3 to);
    // All infected, or those of a kind.
    void Clear(
        const std::string& kind = "", const std::function<bool()>& enough = [] { return false; });
    void Wear(ItemName gear, float blows);
    // After docs/balance.md: toe to toe, he strikes and is struck until it lies there; the great ones slam
    // too, and who shoots is struck half as often. Who would lose nearly all steps back from each blow, and
    // takes twice as long.
    void Fight(LootCharacterController& enemy);
    bool Use(ItemName item, std::uint32_t count);
    void Heal();
    void Found(ItemName item, std::uint32_t count);
    // Throws away what is worth least, if it is worth less.
    void MakeRoomFor(const InventoryItemBase& item);
    void TakeFrom(BoxTrigger& box);
    void SearchAll();
    void Take(Thing& thing);
    // All that is wanted of what lies here, the best worth his steps first.
    void Gather();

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
    void Need(Plan& plan, ItemName item, int count) const;
    void NeedToMake(Plan& plan, const Recipe& recipe, int times) const;
    int Done(ItemName item); // of those in store, not in a station any more
    void Pay(ItemName item, int count);
    void Make(const Order& order);
    bool CanMakeNow(const Order& order);
    void Reckon();
    const Yield& Lies(const std::string& name) const;
    // Until all of it lies at home.
    void Obtain(const std::map<ItemName, int>& goals, const Recipe* also = nullptr, int times = 0);
    void Trip();
    void GainLevel(int level);                        // by felling trees
    void Fetch(const std::map<ItemName, int>& goals); // into his bag
    void Bring(const std::map<ItemName, int>& goals, const std::string& scene);
};

} // namespace game
