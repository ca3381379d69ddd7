#pragma once

#include <boost/describe/enum.hpp>

namespace game {

// What a step of the story asks for.
enum class MiaQuestType { None, Pickup, Craft, CheckMail, CutDownTrees, HarvestStoneNodes };
BOOST_DESCRIBE_ENUM(MiaQuestType, None, Pickup, Craft, CheckMail, CutDownTrees, HarvestStoneNodes)

} // namespace game
