#pragma once

#include <boost/describe/enum.hpp>

namespace game {

// What the hero travels with.
enum class Transport { Moto, CrossCountryVehicle, HangGlider, None };
BOOST_DESCRIBE_ENUM(Transport, Moto, CrossCountryVehicle, HangGlider, None)

} // namespace game
