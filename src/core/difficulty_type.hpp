#pragma once

#include <boost/describe/enum.hpp>

namespace game {

// How dangerous a place is.
enum class DifficultyType { Easy, Medium, Hard, None };
BOOST_DESCRIBE_ENUM(DifficultyType, Easy, Medium, Hard, None)

} // namespace game
