/*
 * Two enumerations: places, with GlobalMap at 0, and difficulties.
 */
#pragma once

namespace game {

enum class LocationName { Unknown = -1, GlobalMap, Home };
enum class DifficultyType { Easy, Medium, Hard, None };

} // namespace game
