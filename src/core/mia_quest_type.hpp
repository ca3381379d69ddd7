#pragma once

#include <boost/describe/enum.hpp>

namespace game {

// What a step of the story asks for.
enum class MiaQuestType {
    None,
    Pickup,
    Craft,
    CheckMail,
    CutDownTrees,
    HarvestStoneNodes,
    CompleteQuestAdventurer = 14,
    ExchangeWithTrader
};
BOOST_DESCRIBE_ENUM(MiaQuestType, None, Pickup, Craft, CheckMail, CutDownTrees, HarvestStoneNodes,
                    CompleteQuestAdventurer, ExchangeWithTrader)

} // namespace game
