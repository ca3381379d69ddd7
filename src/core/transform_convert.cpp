/*
 * Writes a place as ten numbers and builds an object from such a text. Both directions must keep
 * the same order, in which the rotation's w comes before its x.
 */
#include "core/transform_convert.hpp"

#include "runtime/scene/world.hpp"
#include "runtime/text/format.hpp"

#include <algorithm>

namespace game::TransformConvert {
using namespace rt;

std::string TransformToString(const Transform& place) {
    const Vec3 at = place.Position(), scale = place.Scale();
    const Quat turn = place.Rotation();
    std::string text = "T";
    for (const float number : {at.x, at.y, at.z, turn.w, turn.x, turn.y, turn.z, scale.x, scale.y, scale.z})
        text += "_" + FormatFloat(number);
    return text;
}

Object* StringToTransform(std::string_view text) {
    if (!text.starts_with("T_"))
        return nullptr;
    text.remove_prefix(2);
    float n[10];
    // Each turn cuts one number off the front. The tenth may have no underscore behind it, so the
    // end of the text serves as its separator. Whatever follows a tenth underscore is ignored.
    for (float& number : n) {
        const auto end = std::min(text.find('_'), text.size());
        const auto parsed = ParseFloat(text.substr(0, end));
        if (!parsed)
            return nullptr;
        number = *parsed;
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    // Created only once all ten numbers are read, so a damaged text leaves no stray object behind.
    Object& object = Create("Transform");
    object.transform.SetPosition({n[0], n[1], n[2]});
    object.transform.SetRotation(Quat(n[3], n[4], n[5], n[6]));
    object.transform.SetScale({n[7], n[8], n[9]});
    return &object;
}

} // namespace game::TransformConvert
