#pragma once

#include <boost/describe/enum.hpp>

namespace game {

enum class LocationName { Unknown = -1, GlobalMap, Home };
enum class DifficultyType { Easy, Medium, Hard, None };
BOOST_DESCRIBE_ENUM(DifficultyType, Easy, Medium, Hard, None)

} // namespace game
