// A field of an object that clips move, found by its path.
#pragma once

#include "runtime/animation/key_curve.hpp"
#include "runtime/scene/object.hpp"

namespace rt {

// "Lid:transform.euler", "Flame:Light.intensity", "Flame:active"; without an object part it is the animated
// one's own. Of transform there are position, euler and scale, relative to the parent.
class MovedField {
public:
    MovedField(Object& root, const std::string& path); // says in the log what can't be found
    // Moves the field `share` of the way from what it is now to the curve's value.
    void Write(const KeyCurve& curve, float time, float share);

private:
    enum class Place { None, Position, Euler, Scale, Active, Field };
    bool FindField(std::string_view path);

    Place place_ = Place::None;
    Ref<Object> object_;
    Ref<Component> component_;
    std::vector<const Field*> way_; // through records
};

} // namespace rt
