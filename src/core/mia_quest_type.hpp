/*
 * Names the kinds of task that a story step can set and describes them to Boost.Describe, so that
 * code can go from a value to its name and back.
 */
#pragma once

#include <boost/describe/enum.hpp>

namespace game {

// What a step of the story asks for.
enum class MiaQuestType {
    // The values count up from 0, so a value-initialised MiaQuestType is None. Add new kinds at
    // the end to leave the numbers of the others as they are.
    None,
    Pickup,
    Craft,
    CheckMail,
    CutDownTrees,
    HarvestStoneNodes,
    FindPlace,
    Building,
    VisitArea,
    Kill_Bloodless,
    Kill_Zikhtel,
    Kill_All,
    LootContainers,
    ItemsInInventory,
    CompleteQuestAdventurer,
    ExchangeWithTrader,
    BuildingRadio,
    CraftInPlant,
    RepairOilPump,
    RepairGenerator,
    FindPasswordBunker,
    CompleteQuestsRaiders,
    Raid,
    RaidersShare,
    UpdateRadio,
    // The three floors follow one another as 25, 26 and 27, apart from the general Kill_All, which
    // is 11.
    Kill_All_floor1,
    Kill_All_floor2,
    Kill_All_floor3,
    Kill_turrel
};
// Must be kept in step with the enum by hand: the compiler catches a name that doesn't exist, but
// not one that was forgotten here, which then can't be found by name.
BOOST_DESCRIBE_ENUM(MiaQuestType, None, Pickup, Craft, CheckMail, CutDownTrees, HarvestStoneNodes, FindPlace,
                    Building, VisitArea, Kill_Bloodless, Kill_Zikhtel, Kill_All, LootContainers,
                    ItemsInInventory, CompleteQuestAdventurer, ExchangeWithTrader, BuildingRadio,
                    CraftInPlant, RepairOilPump, RepairGenerator, FindPasswordBunker, CompleteQuestsRaiders,
                    Raid, RaidersShare, UpdateRadio, Kill_All_floor1, Kill_All_floor2, Kill_All_floor3,
                    Kill_turrel)

} // namespace game
