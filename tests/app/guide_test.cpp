// Whoever does nothing but what the story's guide tells him gets through it.
#include "app/obedient_player.hpp"
#include "building/anothers_wall_object.hpp"
#include "core/difficulty_type.hpp"
#include "core/item_names.hpp"
#include "crafting/craft_object.hpp"
#include "crafting/item_crafted.hpp"
#include "crafting/transport_trigger.hpp"
#include "hero/after_death.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "locations/broken_containers.hpp"
#include "quests/story/find.hpp"

#include <fmt/ranges.h>

using namespace game;

namespace {

struct Steps {
    int first, last, seed;
};

struct Guide : ObedientPlayer, testing::WithParamInterface<Steps> {};

} // namespace

TEST_P(Guide, LeadsOnWithoutTurningBackAndHardlyEverInVain) {
    const auto [first, last, seed] = GetParam();
    PlaySteps(first, last, seed);
    EXPECT_TRUE(stalls.empty()) << fmt::format("{}", fmt::join(stalls, "\n"));
    EXPECT_TRUE(turnBacks.empty()) << fmt::format("{}", fmt::join(turnBacks, "\n"));
    EXPECT_LE(static_cast<int>(inVain.size()), (journeys + 19) / 20) // one in twenty
        << fmt::format("of {}:\n{}", journeys, fmt::join(inVain, "\n"));
}

INSTANTIATE_TEST_SUITE_P(Story, Guide,
                         testing::Values(Steps{14, 35, 1}, Steps{14, 35, 2}, Steps{39, 53, 1},
                                         Steps{39, 53, 2}, Steps{54, 62, 1}, Steps{54, 62, 2}));

namespace {

constexpr std::array kTools{ItemName::Resources_AngleGrinder, ItemName::Resources_GasCutting};

// What he has had, or done, before.
struct Before {
    const char* name;
    int step, journeys;
    void (*arrange)(ObedientPlayer& player);
};
void PrintTo(const Before& one, std::ostream* to) {
    *to << one.name;
}

void DieWithHisTools(ObedientPlayer& player) {
    player.KillAndGo(kTipOff, DifficultyType::None);
    for (const ItemName tool : kTools)
        ObedientPlayer::Give(tool, 1);
    PlayerMainCharacterController::Instance->Die();
    AfterDeath::GoHome();
    player.Play(2);
}

void LoadHisMotorcycle(ObedientPlayer& player) {
    player.Place(ItemName::VehiclesCompleted_MotoCompleted);
    for (const ItemName tool : kTools)
        EXPECT_TRUE(rt::FindFirst<TransportTrigger>()->Materials().AddItem(NewItem(tool)));
}

void CutTheSafeOpen(ObedientPlayer& player) {
    player.KillAndGo("Locations", DifficultyType::None); // there the house appears
    player.KillAndGo(kTipOff, DifficultyType::None);
    for (AnothersWallObject* wall : rt::FindAll<AnothersWallObject>())
        while (wall->object->Name().starts_with("Steel_door") && !wall->IsBroken())
            ObedientPlayer::Work(*wall);
    const rt::Ref<BreakableContainerObject> safe = StillToFind(58)->Get<BreakableContainerObject>();
    while (safe && safe->HitCount > 0)
        ObedientPlayer::Work(*safe);
    player.KillAndGo("Level01", DifficultyType::None);
}

void MendThePump(ObedientPlayer& player) {
    player.KillAndGo("TentTown", DifficultyType::None);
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
    const int listening = OnItemCrafted.Add([&made](const auto&) { ++made; });
    arrange = [&] { before.arrange(*this); };
    PlaySteps(before.step, before.step, 1);
    EXPECT_EQ(journeys, before.journeys);
    EXPECT_EQ(made, 0);
    EXPECT_TRUE(stalls.empty()) << fmt::format("{}", fmt::join(stalls, "\n"));
    EXPECT_TRUE(turnBacks.empty()) << fmt::format("{}", fmt::join(turnBacks, "\n"));
    EXPECT_TRUE(inVain.empty()) << fmt::format("{}", fmt::join(inVain, "\n"));
    OnItemCrafted.Remove(listening);
}

INSTANTIATE_TEST_SUITE_P(Story, GuideAfter,
                         testing::Values(Before{"death in the house of the tip", 58, 2, DieWithHisTools},
                                         Before{"tools on the motorcycle", 58, 2, LoadHisMotorcycle},
                                         Before{"safe cut open", 58, 2, CutTheSafeOpen},
                                         Before{"pump mended", 45, 1, MendThePump}));
