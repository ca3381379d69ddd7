// Whoever does nothing but what the story's guide tells him gets through it.
#include "app/obedient_player.hpp"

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
