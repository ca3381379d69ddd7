// A place in the world as one text: "T_x_y_z_w_x_y_z_x_y_z" of position, rotation and scale.
#pragma once

#include "runtime/scene/object.hpp"

#include <string>

namespace game::TransformConvert {

std::string TransformToString(const rt::Transform& place);
// A new, empty object at that place; none for a text that is no such place.
rt::Object* StringToTransform(std::string_view transformString);

} // namespace game::TransformConvert
