// Everything in the game can be come by and is good for something.
#include "characters/worn_clothes.hpp"
#include "core/device.hpp"
#include "core/item_names.hpp"
#include "core/transport.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/learning.hpp"
#include "crafting/transport_trigger.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <set>

using namespace game;
using enum ItemName;
using rt::Content::List, rt::Content::Read;

namespace {

// Works on the raw text of the files, without parsing them. The fields go into the pattern as
// alternatives, and no quote is asked for in front of them, so a field also matches the end of a
// longer key. A value that is no ItemName is passed over, and the set keeps one of each name.
std::set<ItemName> NamedIn(std::initializer_list<const char*> folders, const char* fields) {
    std::set<ItemName> named;
    const std::regex names(fmt::format(R"rx((?:{})": "([^"]+)")rx", fields));
    for (const char* folder : folders)
        for (const std::string& file : List(folder)) {
            // Has to be a variable of its own: the matches below point into this text, so it must
            // live as long as they do.
            const std::string text = *Read(file);
            for (std::sregex_iterator match(text.begin(), text.end(), names), end; match != end; ++match)
                if (const auto item = rt::EnumFrom<ItemName>((*match)[1].str()))
                    named.insert(*item);
        }
    return named;
}

// What trees, rocks, plants, creatures and boxes give.
std::set<ItemName> Found() {
    std::set<ItemName> found =
        NamedIn({"loot", "templates", "scenes"}, "LootItem|pickupItem|pickupSeeds|item");
    found.insert(Resources_EmptyBottle); // left when the water is drunk
    return found;
}

// Looks through the content as it is mounted.
class Uses {
public:
    std::vector<std::string> faults; // a line each: the file, the thing, what is wrong

    // The order matters. All recipes are reckoned first, because LookAt asks what is made and what
    // is taken, and either set would be incomplete halfway through. Retired recipes are left out,
    // so they neither make a thing nor give it a use.
    Uses() {
        database_.Load();
        for (const CraftingCategory& category : database_.craftingCategories)
            for (const CraftingBlueprint& recipe : category.blueprints)
                if (!recipe.retired)
                    Reckon(recipe);
        for (const ItemDefinition& item : database_.items)
            LookAt(item);
        LookAtWeapons();
        LookAtCreatures();
    }

private:
    // The value of the enum is the index, so the categories in the database must stand in the
    // order of BlueprintCategory.
    const std::vector<CraftingBlueprint>& Recipes(BlueprintCategory of) const {
        return database_.craftingCategories[static_cast<std::size_t>(of)].blueprints;
    }
    void Reckon(const CraftingBlueprint& recipe) {
        for (const ItemAmountRow& made : recipe.resultItems)
            made_.insert(made.item);
        for (const ItemAmountRow& needed : recipe.requiredItems)
            taken_.insert(needed.item);
    }

    // Decides first whether the thing can be had at all, then whether it is any use. What is not
    // made, sold or found is left without a fault, since only things that reach the player are
    // judged here.
    void LookAt(const ItemDefinition& item) {
        const auto name = static_cast<ItemName>(item.ID);
        const std::string category = item.category ? item.category->name : "";
        // Being marked as sellable is not enough: the thing must also carry a price in coins or be
        // made by a recipe.
        const bool sold = item.isSellable && (item.FindStat(StatNames::Coins) || made_.contains(name));
        // Trash may be useless, but only as long as nobody makes it. With a recipe it is judged
        // like the rest.
        const bool rubbish = category == "Trash" && !made_.contains(name);
        if (rubbish || !(made_.contains(name) || sold || found_.contains(name)))
            return;
        // One reason is enough. Stands comes last and is reached only if the others fail, which
        // matters because it may write to soonest_: a station already excused by an earlier reason
        // is not entered there.
        const bool useful = item.kind != ItemKind::Plain || taken_.contains(name) || asked_.contains(name) ||
                            doors_.contains(name) || item.FindStat(StatNames::CountRepair) ||
                            (category == "Tuning" && !WornMesh(item).empty()) || Stands(name);
        if (!useful)
            Fault(name, "is good for nothing");
    }

    // Built, it does something, or its list says that it only looks nice.
    bool Stands(ItemName name) {
        using Types = CraftingBlueprint::ConstructionTypes;
        // The first recipe in use that builds the thing settles the answer, so the order of the
        // lists counts when a thing is in two of them.
        for (const BlueprintCategory list :
             {BlueprintCategory::Building, BlueprintCategory::Furniture, BlueprintCategory::Mechanism})
            for (const CraftingBlueprint& built : Recipes(list)) {
                // Every recipe in these lists must have a result, because the first one is read
                // before anything else is checked.
                if (built.resultItems.front().item != name || built.retired)
                    continue;
                // Furniture that is put together from parts is judged by the whole: a mechanism
                // with the same assembled name has to work. The part itself needs no template for
                // this.
                if (list == BlueprintCategory::Furniture && built.isCanAssembled)
                    return std::ranges::any_of(
                        Recipes(BlueprintCategory::Mechanism), [&](const CraftingBlueprint& whole) {
                            return whole.assembledName == built.assembledName && Works(whole);
                        });
                return built.constructionType == Types::Floor ||
                       built.constructionType == Types::Construction || built.isBox || built.isDefenceFurn ||
                       built.blueprintCategory == CraftingBlueprint::BlueprintCategory::Decoration ||
                       Works(built);
            }
        return false;
    }
    bool Works(const CraftingBlueprint& built) {
        // The template is found by the name of the item. Without one, thing is null and each
        // question below comes out as no.
        const rt::Object* thing =
            rt::LoadTemplate("Built/" + std::string(rt::EnumName(built.resultItems.front().item)));
        if (const auto* vehicle = thing ? thing->Get<TransportTrigger>() : nullptr)
            return vehicle->transport == Transport::Moto; // no way of the map knows another one
        if (const auto* station = thing ? thing->Get<CraftingLayout>() : nullptr)
            return MakesMore(*station);
        // Vehicles and stations have been answered above by stricter rules. For anything else a
        // trigger of any kind will do.
        return thing && thing->Get<TriggerBase>();
    }
    // Than the stations before it: something else, or the same sooner.
    bool MakesMore(const CraftingLayout& station) {
        // Depends on what was asked before, since soonest_ is kept between calls. The same station
        // asked twice would say no the second time, having nothing new to offer against its own
        // times.
        bool more = false;
        for (const CraftingBlueprint& recipe : Recipes(station.craftingCategory))
            for (const ItemAmountRow& made : recipe.resultItems) {
                // Leaves an entry that is already there as it is and points to it, so
                // before->second is still the old time in the next line.
                const auto [before, isNew] = soonest_.emplace(made.item, recipe.craftingTimeDuration);
                // For example, the first station to make a thing in 30 seconds adds something. A
                // second one that also needs 30 does not, while one that needs 20 does, and 20 is
                // then the time to beat. There is no early return, so that all recipes of the
                // station are entered.
                more |= isNew || recipe.craftingTimeDuration < before->second;
                before->second = std::min(before->second, recipe.craftingTimeDuration);
            }
        return more;
    }

    // Who shoots is hardly bitten, so guns are only measured by guns.
    void LookAtWeapons() {
        // A stat that the item lacks counts as 0, so a thing without an attack or an attack speed
        // does no harm at all.
        const auto stat = [&](const CraftingBlueprint& recipe, const char* name) {
            const auto* found = database_[recipe.resultItems.front().item].FindStat(name);
            return found ? found->floatValue() : 0;
        };
        // A range above 3 makes it a gun. Below, guns are compared with guns and the rest with the
        // rest.
        const auto shoots = [&](const CraftingBlueprint& one) {
            return stat(one, StatNames::AttackRange) > 3;
        };
        const auto harm = [&](const CraftingBlueprint& one) {
            return stat(one, StatNames::Attack) * stat(one, StatNames::AttackSpeed);
        };
        // Compares each weapon with all that are learned at a lower level. The levels must differ,
        // so none is measured against itself. Equal harm is a fault too: 20 at a speed of 1.5
        // gives 30 and does not beat 30 at a speed of 1. Weapons that cost no points are not
        // judged, though others are measured by them. One that loses to several gets a line for
        // each.
        for (const CraftingBlueprint& one : Recipes(BlueprintCategory::Weapons))
            for (const CraftingBlueprint& before : Recipes(BlueprintCategory::Weapons))
                if (one.accessPoints > 0 && before.accessLevel < one.accessLevel &&
                    shoots(one) == shoots(before) && harm(one) <= harm(before))
                    Fault(one.resultItems.front().item,
                          "does no more harm a second than " +
                              std::string(rt::EnumName(before.resultItems.front().item)) +
                              ", which he learns earlier");
    }

    void LookAtCreatures() {
        // All the text in one string, so that each creature needs only a search and not another
        // round of reading.
        std::string places;
        for (const char* folder : {"scenes", "templates"})
            for (const std::string& file : List(folder))
                if (file != "scenes/Resources.json") // lists all that can be put up again
                    places += *Read(file);
        for (const std::string& file : List("templates/Enemy")) {
            // Cuts off the folder, 16 characters, and the ending, 5 more. The path
            // templates/Enemy/Boar.json has 25, and 25 - 21 leaves the 4 of Boar.
            const std::string name = file.substr(16, file.size() - 21);
            // Looks for both ways of naming a creature. The closing quote belongs to the search:
            // without it a name would also be found at the start of a longer one.
            if (places.find("Enemy/" + name + "\"") == places.npos &&
                places.find("\"path\": \"" + name + "\"") == places.npos)
                faults.push_back(file + ": " + name + " lives nowhere");
        }
    }

    // Finds the file by searching for the quoted name, so that the line tells where to look. An
    // item named in two files gives two lines, and one named in none gives no line at all.
    void Fault(ItemName item, const std::string& what) {
        const std::string name(rt::EnumName(item));
        for (const std::string& file : List("items"))
            if (Read(file)->find('"' + name + '"') != std::string::npos)
                faults.push_back(file + ": " + name + " " + what);
    }

    // Members are built in the order they stand here and destroyed in reverse, so device and world
    // are there before the database and the sets, and outlast them.
    Device device_;
    rt::World world_;
    // A database of its own, loaded in the constructor, and not the one of ItemManager: the second
    // test below changes the content and needs it read afresh.
    ItemDatabase database_;
    std::set<ItemName> made_, found_ = Found(), asked_ = NamedIn({"quests"}, "index"),
                              doors_ = NamedIn({"scenes"}, "AccessCard");
    // By recipes, and by what knows them by name: prices, the hero's death, the tank, locked places.
    std::set<ItemName> taken_{Money_Gold, Heal_Reanimator, Resources_BottleWithGasoline,
                              Resources_AngleGrinder, Resources_GasCutting};
    // The shortest time for each thing among the stations asked so far. MakesMore both reads and
    // lowers it.
    std::map<ItemName, float> soonest_; // seconds
};

} // namespace

// Who makes a meal is no worse off than who eats what goes into it. Brews are drunk against radiation.
TEST(Items, AMealFeedsAsWellAsItsParts) {
    // Adds what is restored and subtracts the rest. Something that restores 10 food and costs 4
    // health is worth 6, and something without any of these stats is worth 0.
    const auto worth = [](ItemName item) { // points of food, water and health
        float sum = 0;
        for (const char* need : {StatNames::Hunger, StatNames::Water, StatNames::HP})
            if (const StatDecorator* change = ItemManager::database()[item].FindStat(need))
                sum += change->actionEffect == ActionEffect::Restore ? change->floatValue()
                                                                     : -change->floatValue();
        return sum;
    };
    int meals = 0;
    for (const CraftingCategory& category : ItemManager::database().craftingCategories)
        for (const CraftingBlueprint& recipe : category.blueprints) {
            const ItemDefinition* made = recipe.resultItems.empty()
                                             ? nullptr
                                             : &ItemManager::database()[recipe.resultItems.front().item];
            if (!made || made->category->name != "Food" || made->FindStat(StatNames::Radiation))
                continue;
            // Counts whole stacks on both sides. Two parts worth 10 each and one worth 0 come to
            // 20, so a recipe that gives two pieces needs at least 10 in each.
            float parts = 0;
            for (const ItemAmountRow& row : recipe.requiredItems)
                parts += worth(row.item) * static_cast<float>(row.amount);
            EXPECT_GE(worth(made->ID) * static_cast<float>(recipe.resultItems.front().amount), parts)
                << rt::EnumName(made->ID);
            ++meals;
        }
    // Without this the test would also pass if no recipe were taken for a meal, for instance after
    // the category was renamed.
    EXPECT_GT(meals, 10);
}

TEST(Items, CanAllBeComeBy) {
    std::set<ItemName> have = Found();
    // Goes round until a whole pass adds nothing, because a recipe may need what a later one
    // makes. There is a first pass since Found is never empty, and an end since the set only grows
    // and the names are limited.
    for (std::size_t before = 0; before != have.size();) {
        before = have.size();
        // Amounts do not matter here, only whether the thing can be had. A recipe that needs
        // nothing counts as possible from the first pass.
        for (const CraftingCategory& category : ItemManager::database().craftingCategories)
            for (const CraftingBlueprint& blueprint : category.blueprints)
                if (!blueprint.retired &&
                    std::ranges::all_of(blueprint.requiredItems,
                                        [&](const ItemAmountRow& row) { return have.contains(row.item); }))
                    for (const ItemAmountRow& made : blueprint.resultItems)
                        have.insert(made.item);
    }
    // Neither found nor made, so the loop above cannot come upon them.
    const std::set<ItemName> bought{Money_Gold, Resources_XpBoosters};
    // Only who has them since earlier versions has them.
    const std::set<ItemName> gone{Furniture_Generator,
                                  Furniture_SolarBattery,
                                  Furniture_CrossCountryVehicle,
                                  Furniture_Hangglider,
                                  CardAccess_SkiptoDSector,
                                  CardAccess_SkiptoFSector,
                                  CardAccess_SkiptoRSector,
                                  CardAccess_SkiptoZSector,
                                  CardAccess_SectorAPass,
                                  CardAccess_SectorZPass,
                                  FurnitureCompleted_GeneratorCompleted,
                                  FurnitureCompleted_SolarBatteryCompleted,
                                  VehiclesCompleted_CrossCountryVehicleCompleted,
                                  VehiclesCompleted_HanggliderCompleted};
    for (const auto& name : rt::NamesOf<ItemName>()) {
        const auto item = static_cast<ItemName>(name.value);
        // Checks both directions. A name outside gone must be within reach, and a name inside it
        // must not be, so a thing that comes back into the game has to be taken off the list.
        EXPECT_EQ(have.contains(item) || bought.contains(item), !gone.contains(item)) << name.text;
    }
}

TEST(Items, AreGoodForSomething) {
    // Compared with an empty list and not just asked whether it is empty, so that a failure prints
    // the lines.
    EXPECT_EQ(Uses().faults, std::vector<std::string>());
}

TEST(Items, GoodForNothingAreNamedWithTheirFile) {
    const std::string folder = rt::Files::DataDirectory() + "/useless";
    // Writes a changed copy under the same relative path in the test's own folder, which covers
    // the original once it is mounted. The original is not touched.
    const auto change = [&](const std::string& file, const std::string& from, const std::string& to) {
        std::string text = *Read(file);
        // If the text is no longer there, the change would do nothing and the missing fault would
        // be hard to explain. The assertion leaves only this lambda, and the test goes on.
        ASSERT_NE(text.find(from), text.npos) << file;
        // Continues behind what was put in, so a replacement that contains the searched text is
        // not replaced again.
        for (std::size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
            text.replace(at, from.size(), to);
        rt::Files::Write(folder + "/" + file, text);
    };
    // Each change takes away one of the reasons that Uses accepts. Here retired recipes come back
    // into use, so that what they build counts as made and has to be good for something.
    change("blueprints/Furniture.json", R"(, "retired": true)", "");
    change("blueprints/Repair.json", "Resources_Trotyl", "Resources_Nails");
    change("templates/Stations/Cooker.json", R"("Cooker")", R"("Bonfire")");
    // Outside the category Tuning, a mesh that can be worn no longer counts as a use.
    change("items/tuning.json", R"("category": "Tuning")", R"("category": "Resources")");
    change("items/weapons.json", R"("Attack": 30, )", R"("Attack": 20, )");
    // With its door asking for another card, the card for A opens nothing. The next change puts
    // the card for Z into the loot, so that it is found without a door to use it on.
    change("scenes/bunker_01_floor1.json", "SkiptoASector", "SkiptoBSector");
    change("loot/locker.json", "SkiptoBSector", "SkiptoZSector");
    change("scenes/Level02.json", R"("Boar")", R"("Deer")");
    // Must come before Uses is built, as that reads the content in its constructor.
    ASSERT_TRUE(rt::Content::Mount(folder));
    std::string all;
    for (const std::string& fault : Uses().faults)
        all += fault + "\n";
    // Comes before the checks, so that the tests after this one get the usual content whatever
    // happens below.
    rt::Content::Unmount(folder);
    // Only asks that each of these is named. Further faults caused by the same changes do no harm.
    for (const char* fault :
         {"items/furniture.json: Furniture_Generator is", "items/furniture.json: Furniture_SolarBattery is",
          "items/furniture.json: Furniture_CrossCountryVehicle is",
          "items/furniture.json: Furniture_Hangglider is", "items/furniture.json: Furniture_Plate is",
          "items/resources.json: Resources_Trotyl is",
          "items/tuning.json: Resources_TuningMotorcycleBones is",
          "items/card_access.json: CardAccess_SkiptoASector is",
          "items/card_access.json: CardAccess_SkiptoZSector is",
          "items/weapons.json: Weapons_Bat does no more harm a second than Weapons_Club",
          "templates/Enemy/Boar.json: Boar lives nowhere"})
        EXPECT_NE(all.find(fault), all.npos) << fault << " is missing from\n" << all;
}
