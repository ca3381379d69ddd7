// Whoever does nothing but what the story's guide tells him gets through it.
#include "app/obedient_player.hpp"
#include "building/building_assistant.hpp"
#include "building/building_model.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "core/visited_place.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/item_crafted.hpp"
#include "crafting/transport_trigger.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/building/ui_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "quests/errands/quest.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "runtime/math/random.hpp"

#include <fmt/ranges.h>

using namespace game;

namespace {

// Three suites send a player who obeys the guide through stretches of the story by calling
// PlaySteps, then judge what that call left behind: the lists stalls, turnBacks and inVain and the
// number of journeys. Guide plays long stretches as they come. GuideAfter first puts him into a
// changed state through the arrange hook, and GuideInSpiteOf breaks in on the way through the
// mishap hook. The free functions between the suites bring those states about, and the tables pair
// them with steps. A hook has to be set before PlaySteps is called, since nothing after that call
// would run it.
struct Steps {
    int first, last, seed;
};

// TEST_P needs a fixture that is a testing::Test and also carries the parameter; the first half
// comes in through ObedientPlayer.
struct Guide : ObedientPlayer, testing::WithParamInterface<Steps> {};

} // namespace

TEST_P(Guide, LeadsOnWithoutTurningBackAndHardlyEverInVain) {
    const auto [first, last, seed] = GetParam();
    PlaySteps(first, last, seed);
    // The whole list is joined into the message, so one failed run shows where he got stuck each
    // time, not just the first time.
    EXPECT_TRUE(stalls.empty()) << fmt::format("{}", fmt::join(stalls, "\n"));
    EXPECT_TRUE(turnBacks.empty()) << fmt::format("{}", fmt::join(turnBacks, "\n"));
    // The division rounds up: no journeys allow no vain one, 1 to 20 allow one, and 21 allow two,
    // as (21 + 19) / 20 is 2.
    EXPECT_LE(static_cast<int>(inVain.size()), (journeys + 19) / 20) // one in twenty
        << fmt::format("of {}:\n{}", journeys, fmt::join(inVain, "\n"));
}

// A range includes both its ends, and each is played with two seeds. Steps 36 to 38 lie in none of
// them.
INSTANTIATE_TEST_SUITE_P(Story, Guide,
                         testing::Values(Steps{14, 35, 1}, Steps{14, 35, 2}, Steps{39, 53, 1},
                                         Steps{39, 53, 2}, Steps{54, 62, 1}, Steps{54, 62, 2}));

namespace {

// Shared by the helpers that hand him the tools and the one that loads them, so that both speak of
// the same pair.
constexpr std::array kTools{ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting};

// What he has had, or done, before.
struct Before {
    // Shown by PrintTo when GoogleTest names the parameter, so it should tell the rows apart.
    const char* name;
    // The step is played alone, as both first and last. The journeys are an exact number, so a
    // shorter way fails the test as well as a longer one.
    int step, journeys;
    // A plain function pointer, so a row can name a free function; a lambda that captures
    // something would not fit.
    void (*arrange)(ObedientPlayer& player);
};
// GoogleTest finds this by argument-dependent lookup, so it has to stay in the namespace of
// Before. Without it a failure would show the bytes of the struct.
void PrintTo(const Before& one, std::ostream* to) {
    *to << one.name;
}

// By the time he is back it is another house, and his things have come by mail.
void DieWithHisTools(ObedientPlayer& player) {
    // He goes to the house first and gets the tools there, so that he holds them when he dies in
    // it.
    player.KillAndGo(kTipOff, DifficultyType::None);
    for (const ItemName tool : kTools)
        ObedientPlayer::Give(tool, 1);
    PlayerMainCharacterController::Instance->Die();
    AfterDeath::GoHome();
    player.Play(2);
}

// In a box at home lies some of what they are made of.
void DieWithHisToolsAndKeepScrapMetal(ObedientPlayer& player) {
    DieWithHisTools(player);
    // He is home again by now, which is where the woodpile stands; the lookup has to come after
    // the death.
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.firstCheck = false;
    // SetItems puts this list in place of what the box held, so the five pieces are its whole
    // contents.
    woodpile.SetItems({NewItem(ItemName::Resources_ScrapMetal, 5)});
}

void LoadHisMotorcycle(ObedientPlayer& player) {
    // The motorcycle has to stand there before the loop looks for its TransportTrigger.
    player.Place(ItemName::VehiclesCompleted_MotoCompleted);
    // Should the motorcycle refuse a tool, the test says so here, and not just later through a
    // wrong number of journeys.
    for (const ItemName tool : kTools)
        EXPECT_TRUE(rt::FindFirst<TransportTrigger>()->Materials().AddItem(NewItem(tool)));
}

void CutTheSafeOpen(ObedientPlayer& player) {
    player.KillAndGo("Locations", DifficultyType::None); // there the house appears
    player.KillAndGo(kTipOff, DifficultyType::None);
    ObedientPlayer::OpenTheSafe();
    // He ends at home, so the step begins there with the safe already open behind him.
    player.KillAndGo("Level01", DifficultyType::None);
}

void MendThePump(ObedientPlayer& player) {
    player.KillAndGo("TentTown", DifficultyType::None);
    // Whatever is broken in TentTown is mended, the pump among it; stations in working order are
    // left alone.
    for (CraftObject* station : rt::FindAll<CraftObject>())
        if (station->IsBroken())
            station->Repaired();
    player.KillAndGo("Level01", DifficultyType::None);
}

struct GuideAfter : ObedientPlayer, testing::WithParamInterface<Before> {};

} // namespace

TEST_P(GuideAfter, AsksForNothingTwice) {
    const Before& before = GetParam();
    int made = 0;
    // The listener holds a reference to the local counter, so it must be removed before this
    // function ends. The checks below are EXPECTs, which do not return early, so the removal is
    // reached even when one fails.
    const int listening = OnItemCrafted.Add([&made](const auto&) { ++made; });
    // The hook takes no arguments, so the lambda binds the row's function to this player.
    arrange = [&] { before.arrange(*this); };
    PlaySteps(before.step, before.step, 1);
    EXPECT_EQ(journeys, before.journeys);
    // What he has had before must not be made again: a single crafted item during the step is one
    // too many.
    EXPECT_EQ(made, 0);
    EXPECT_TRUE(stalls.empty()) << fmt::format("{}", fmt::join(stalls, "\n"));
    EXPECT_TRUE(turnBacks.empty()) << fmt::format("{}", fmt::join(turnBacks, "\n"));
    // Stricter than in Guide, which forgives one vain journey in twenty: over a single step none
    // is allowed.
    EXPECT_TRUE(inVain.empty()) << fmt::format("{}", fmt::join(inVain, "\n"));
    OnItemCrafted.Remove(listening);
}

// Four rows share step 58 and differ in what it still costs: three journeys after a death, two
// when the tools are on the motorcycle or the safe is open. A change to the guide's route shows up
// in these numbers.
INSTANTIATE_TEST_SUITE_P(Story, GuideAfter,
                         testing::Values(Before{"death in the house of the tip", 58, 3, DieWithHisTools},
                                         Before{"the same, and scrap metal at home", 58, 3,
                                                DieWithHisToolsAndKeepScrapMetal},
                                         Before{"tools on the motorcycle", 58, 2, LoadHisMotorcycle},
                                         Before{"safe cut open", 58, 2, CutTheSafeOpen},
                                         Before{"pump mended", 45, 1, MendThePump}));

// What happens to him on the way, by his own means.
namespace {

struct Mishap {
    const char* name;
    // The steps before the last just lead up to it: the mishap waits until the last one is being
    // played. With 61 and 62, step 61 passes undisturbed.
    int first, last; // steps
    // Asked again and again during the last step until it says yes, so it must be cheap and change
    // nothing.
    bool (*comes)(); // now
    void (*happens)(ObedientPlayer& player);
    // How often it happens in one run. Rows that leave it out get one.
    int times = 1;
};
void PrintTo(const Mishap& one, std::ostream* to) {
    *to << one.name;
}

using enum ItemName;

bool Holds(ItemName item) {
    return InventoryManager::GetItemCount(item) > 0;
}
bool IsIn(const char* scene) {
    return rt::ActiveSceneName() == scene;
}

// The game runs on between the death and the way home, and once more at home, so that PlaySteps
// goes on with a hero who is back.
void Die(ObedientPlayer& player) {
    PlayerMainCharacterController::Instance->Die();
    player.Play(1);
    AfterDeath::GoHome();
    player.Play(2);
}

// Into his box at home.
void Unload(ObedientPlayer& player) {
    // The woodpile is looked up in the home scene, so the journey has to come first; he takes his
    // things along on it.
    player.KillAndGo("Level01", DifficultyType::None);
    player.Play(1);
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.firstCheck = false;
    // SetItems replaces the contents, so the old ones are gathered here first and put back along
    // with his.
    ItemList all = woodpile.items();
    // Empty slots are null in the list. A box of [A, none, B] becomes [A, B], and with C from his
    // bag it ends as [A, B, C].
    std::erase(all, nullptr);
    // Copies go into the box, and they are made before the bag is cleared, while there is still
    // something to copy.
    for (const ItemPtr& one : InventoryManager::GetItemInventory())
        all.push_back(one->Copy());
    InventoryManager::RemoveAllItemsInventory();
    woodpile.SetItems(all);
}

void LeaveHisLogsInTheFire(ObedientPlayer&) {
    const auto stations = rt::FindAll<CraftingLayout>();
    // One star goes through the iterator, the other through the pointer it finds. The bonfire must
    // be in the active scene, for the end of the list is not checked.
    CraftingLayout& fire = **std::ranges::find(stations, "Home bonfire 1", &CraftingLayout::_uniqueName);
    fire.Use();
    // These logs are new ones, laid into the first slot; what he carries stays as it is.
    fire.Materials().SetItem(0, NewItem(Resources_PineLogs, 20));
    fire.UnUse();
}

// It relies on running in the scene where the Engineer's box stands. Its row sees to that by
// striking as soon as he holds the card.
void LayTheCardBack(ObedientPlayer&) {
    InventoryManager::RemoveItem(CardAccess_SkiptoBSector, 1);
    rt::FindObject("Engineer")->Get<BoxTrigger>()->AddItem(CardAccess_SkiptoBSector);
}

// It lies on his body, in another place.
void DieFarAway(ObedientPlayer& player) {
    // The journey comes before the death, so that what he carries goes with him and is lost there,
    // not at home.
    player.KillAndGo("Level03", DifficultyType::Easy);
    Die(player);
}

// And no more of it lies there, till he comes back.
void EatWhatTheAdventurerWants(ObedientPlayer&) {
    // Both the quest and its current errand must exist here; the row's condition checks them
    // first.
    const ItemName food = Quest::Instance->book[*Quest::Instance->Current()].item.index;
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>()) {
        box->firstCheck = false;
        box->SetItems({});
    }
    // The full count is removed, so no remainder can satisfy the errand. It comes after the boxes,
    // but the item was looked up before either.
    InventoryManager::RemoveItem(food, InventoryManager::GetItemCount(food));
}

void DieWithTheBrainsOfWhomHeKilled(ObedientPlayer& player) {
    // Given just before he dies, so that they are among the things he loses with this death.
    ObedientPlayer::Give(Resources_BrainsOfZombies, 5);
    Die(player);
}

// The axe wears out, and the logs that lay about are used up.
void LoseTheAxe(ObedientPlayer&) {
    // The logs on the ground are switched off, not picked up; those in his bag go in the next
    // loop, together with the axe.
    for (const PineLogPickUpObject* log : rt::FindAll<PineLogPickUpObject>())
        log->object->SetActive(false);
    for (const ItemName item : {Weapons_StoneAxe, Resources_PineLogs})
        InventoryManager::RemoveItem(item, InventoryManager::GetItemCount(item));
}

// It wears out in the Far cliffs, where he has used up the stones that lay about.
void BreakThePickaxe(ObedientPlayer& player) {
    // The name is set before Level03 is entered, so that the scene starts as this place.
    kLocName.Set("FarCliffs");
    player.KillAndGo("Level03", DifficultyType::Easy);
    // The stones are worked like any others, so he gets their yield; the last loop takes it from
    // him along with the pickaxe.
    for (PickUpObject* stones : rt::FindAll<PickUpObject>())
        if (stones->pickupItem == Resources_Limestone)
            ObedientPlayer::Work(*stones);
    // The game runs on before the bag is cleared, so that limestone from the work just done is in
    // it by then.
    player.Play(1);
    for (const ItemName item : {Weapons_StonePickaxe, Resources_Limestone})
        InventoryManager::RemoveItem(item, InventoryManager::GetItemCount(item));
}

// At home it grows back in a day.
void UseUpAllFibre(ObedientPlayer& player) {
    // Just the plants in the active scene are worked, which is home at step 8. Their fibre is
    // thrown away below, so neither ground nor bag has any left.
    for (PickUpObject* plant : rt::FindAll<PickUpObject>())
        if (plant->pickupItem == Resources_VegetableFiber)
            ObedientPlayer::Work(*plant);
    player.Play(1);
    InventoryManager::RemoveItem(Resources_VegetableFiber,
                                 InventoryManager::GetItemCount(Resources_VegetableFiber));
}

void KeepOneFibreOfAll(ObedientPlayer& player) {
    UseUpAllFibre(player);
    BoxTrigger& woodpile = *rt::FindObject("Woodpile")->Get<BoxTrigger>();
    woodpile.firstCheck = false;
    // AddItem leaves the rest of the box as it is. The one fibre is added after the bag was
    // cleared, or it would not be the last.
    woodpile.AddItem(Resources_VegetableFiber);
}

void ThrowHisBenchAway(ObedientPlayer&) {
    BuildingAssistant& base = *BuildingAssistant::Instance;
    // Taken by reference, as the bench selected below must be the real entry and not one in a
    // copied list.
    auto& built = BuildingModel::Instance->GetAllBuildingItems();
    BuildingItem& bench = *std::ranges::find(built, "Furniture_CarpentryTable", &BuildingItem::blueprintName);
    rt::FindFirst<UIController>()->EnterBuildingMode();
    base.SelectBuildedItem(bench, {}, rt::Vec3(1));
    // This moves the bench from the yard into his bag. Just then can the last line throw it away,
    // so the order matters.
    base.PutBackInInventoryCurrentBuildingItemGameObject();
    base.HideBuildingMode();
    InventoryManager::RemoveItem(Furniture_CarpentryTable, 1);
}

// Below the yard lies what the raiders want.
void DieInTheBunkerWithTheirThings(ObedientPlayer& player) {
    player.KillAndGo("bunker_01_floor1", DifficultyType::None);
    const QuestBook& book = RaiderQuests::Instance->book;
    // He gets the full amount for each running task that asks for items: a task for three of a
    // thing gives him three. Tasks of other kinds, and those not running, are passed over.
    for (const int i : book.Numbers())
        if (book[i].Running() && book[i].type == QuestType::TakeItem)
            ObedientPlayer::Give(book[i].item.index, static_cast<std::uint32_t>(book[i].count));
    Die(player);
}

void EmptyTheOtherLaboratory(ObedientPlayer& player) {
    // The boxes are looked up in the active scene, so he has to be on that floor while they are
    // emptied; afterwards he is sent home.
    player.KillAndGo("bunker_01_floor1", DifficultyType::None);
    for (BoxTrigger* box : rt::FindAll<BoxTrigger>()) {
        box->firstCheck = false;
        box->SetItems({});
    }
    player.KillAndGo("Level01", DifficultyType::None);
}

void ComeBackToTheLaboratoryWhenItIsNew(ObedientPlayer& player) {
    EmptyTheOtherLaboratory(player);
    // The clock moves on after the boxes were emptied, so the laboratory has been left for that
    // long when he comes near it again.
    rt::TrustedClock::Advance(90000);
    player.KillAndGo("Locations", DifficultyType::None);
}

void DrinkAndThrowAwayWhatItTakes(ObedientPlayer&) {
    for (const ItemName item : {Trash_CapacityWithLiquidNitrogen, Heal_BloodbloomTincture})
        InventoryManager::RemoveItem(item, InventoryManager::GetItemCount(item));
}

void UseUpWhatBothLaboratoriesHeld(ObedientPlayer& player) {
    // His bag first, then the boxes: after both, neither he nor the other laboratory has what is
    // needed.
    DrinkAndThrowAwayWhatItTakes(player);
    EmptyTheOtherLaboratory(player);
}

// They lie nowhere else below the radar station, till it is new.
void ThrowTheChipsAway(ObedientPlayer&) {
    InventoryManager::RemoveItem(Resources_Chip, InventoryManager::GetItemCount(Resources_Chip));
}

// Its door falls shut behind him.
void GoIntoTheArchive(ObedientPlayer& player) {
    player.KillAndGo("CKS_floor1", DifficultyType::None);
    auto& gate = *rt::FindObject("ArchiveGate")->Get<DoorObject>();
    ObedientPlayer::Work(gate);
    // He is set down in the doorway, then three metres past it, with the game running at each
    // stop, so the door notices him both in it and gone. The offset is along the world's z axis,
    // whichever way the gate is turned.
    for (const float beyond : {0.f, 3.f}) { // metres
        auto& feet = *PlayerMainCharacterController::Instance->object->Get<rt::NavAgent>();
        feet.Warp(gate.object->transform.Position() + rt::Vec3(0, 0, beyond));
        player.Play(1);
    }
    // Were the gate still open, he would not be shut in and the row would prove nothing.
    EXPECT_FALSE(gate.IsOpen());
}

void GoToTheMap(ObedientPlayer& player) {
    player.KillAndGo("Locations", DifficultyType::None);
}

// They leave, and call again two days later, while he never looks at the map.
void RejectTheRaidersTasks(ObedientPlayer& player) {
    RaiderQuests::Instance->RaidersQuestsReject();
    player.KillAndGo("Level01", DifficultyType::None);
    // The days pass one by one with the game running after each, so that it can react to a visit
    // or a leaving in between.
    for (int day = 0; day < 3; ++day) {
        rt::TrustedClock::Advance(90000);
        player.Play(6);
    }
}

struct GuideInSpiteOf : ObedientPlayer, testing::WithParamInterface<Mishap> {};

} // namespace

TEST_P(GuideInSpiteOf, LeadsOn) {
    // By chance an infected comes for him and gives up: the star goes to it, and back.
    rt::Random::Seed(1);
    const Mishap& one = GetParam();
    // The row is constant and shared, so the count is kept in a local copy.
    int left = one.times;
    // The hook tells its caller whether something has just happened. It refers to locals of this
    // test, which is sound because PlaySteps returns before they go.
    mishap = [&] {
        // The order spares the row's condition: it is not asked before the last step, nor once the
        // mishap is used up.
        if (left == 0 || Index() != one.last || !one.comes())
            return false;
        // Counted down before the mishap runs, so that a call of the hook from inside it would
        // already find it spent. With two deaths, left goes from 2 to 1 to 0.
        --left;
        one.happens(*this);
        return true;
    };
    PlaySteps(one.first, one.last, 1);
    // Without this a row whose condition is not met would pass as if he had got over the mishap.
    // Vain journeys are not judged here, since a mishap may well cause some.
    EXPECT_EQ(left, 0) << "it never came to that";
    EXPECT_TRUE(stalls.empty()) << fmt::format("{}", fmt::join(stalls, "\n"));
    EXPECT_TRUE(turnBacks.empty()) << fmt::format("{}", fmt::join(turnBacks, "\n"));
}

// The conditions capture nothing, so they convert to function pointers. A row with the condition
// true strikes as soon as its last step is reached.
INSTANTIATE_TEST_SUITE_P(
    Story, GuideInSpiteOf,
    testing::Values(
        Mishap{"death with what the laboratory takes", 62, 62,
               [] { return Holds(Trash_CapacityWithLiquidNitrogen) && IsIn("Level03"); }, Die},
        Mishap{"death on the lowest floor of the canyon bunker", 61, 62,
               [] { return IsIn("bunker_03_floor1"); }, DieWithTheBrainsOfWhomHeKilled},
        Mishap{"its repair's parts left at home", 62, 62,
               [] { return Holds(Trash_MilitaryMicrocircuit) && IsIn("CKS_floor1"); }, Unload},
        Mishap{"a part for its repair thrown away", 62, 62,
               [] { return Holds(Resources_Chip) && IsIn("CKS_floor1"); }, ThrowTheChipsAway},
        Mishap{"the other laboratory emptied, and a day later", 62, 62, [] { return IsIn("CKS_floor1"); },
               ComeBackToTheLaboratoryWhenItIsNew},
        Mishap{"what the laboratory takes used for something else", 62, 62,
               [] { return Holds(Trash_CapacityWithLiquidNitrogen) && Holds(Heal_BloodbloomTincture); },
               DrinkAndThrowAwayWhatItTakes},
        Mishap{"what the laboratory takes used up in both", 62, 62,
               [] { return Holds(Trash_CapacityWithLiquidNitrogen) && Holds(Heal_BloodbloomTincture); },
               UseUpWhatBothLaboratoriesHeld},
        Mishap{"death with the store's card", 50, 50, [] { return Holds(CardAccess_SkiptoBSector); }, Die},
        Mishap{"the store's card left at home", 50, 50, [] { return Holds(CardAccess_SkiptoBSector); },
               Unload},
        Mishap{"what the adventurer wants eaten where it lay", 23, 23,
               [] {
                   // There may be no Quest object in the scene; an empty optional then stands for
                   // having no errand.
                   const auto errand = Quest::Instance ? Quest::Instance->Current() : std::nullopt;
                   // On the map and at the adventurer's there would be no boxes of the right place
                   // to empty, so it waits for a scene where the food was found.
                   return errand && !IsIn("Adventurer") && !IsIn("Locations") &&
                          Holds(Quest::Instance->book[*errand].item.index);
               },
               EatWhatTheAdventurerWants},
        Mishap{"all fibre used up at home", 8, 8, [] { return true; }, UseUpAllFibre},
        Mishap{"all but one that lies in his chest", 8, 8, [] { return true; }, KeepOneFibreOfAll},
        Mishap{"logs left in the fire", 29, 29, [] { return true; }, LeaveHisLogsInTheFire},
        Mishap{"the store's card laid back into its chest", 50, 50,
               [] { return Holds(CardAccess_SkiptoBSector); }, LayTheCardBack},
        Mishap{"death elsewhere with the bench that he has made", 28, 29,
               [] { return Holds(Furniture_CarpentryTable); }, DieFarAway},
        Mishap{"death with the furnace that he has made", 30, 31,
               [] { return Holds(Furniture_MeltingPlant); }, Die},
        Mishap{"death at home", 31, 31, [] { return Holds(Resources_IronOre) && IsIn("Level01"); }, Die},
        Mishap{"no axe and no log at home", 30, 30, [] { return true; }, LoseTheAxe},
        Mishap{"no pickaxe and no loose stone among the ore", 31, 31, [] { return true; }, BreakThePickaxe},
        Mishap{"his bench thrown away", 30, 30, [] { return true; }, ThrowHisBenchAway},
        Mishap{"death in the bunker with what the raiders want", 54, 54,
               [] { return kRaiderStatus.Get() == RaiderStatus::Working; }, DieInTheBunkerWithTheirThings},
        Mishap{"strong enough for the next place while he looks at the map", 19, 19,
               [] { return IsIn("Level01"); }, GoToTheMap},
        Mishap{"shut in below the radar station", 46, 46, [] { return IsIn("Level01"); }, GoIntoTheArchive},
        Mishap{"left before the bandage is made", 25, 25, [] { return Holds(Resources_PieceofCloth); },
               GoToTheMap},
        Mishap{"a second round with the raiders", 55, 55, [] { return IsIn("Level01"); },
               RejectTheRaidersTasks},
        Mishap{"two deaths with what a grinder takes", 56, 56,
               [] { return IsIn("Level02") && Holds(Resources_ScrapMetal); }, Die, 2}));
