// Trees and walls that would hide the hero from the player, or whom he fights, thin out while one of them is
// behind or in them.
#pragma once

#include "runtime/scene/component.hpp"

#include <optional>

namespace game {

class SeeThrough : public rt::Component {
public:
    rt::Vec3 size{3, 5, 3}; // metres, standing on the object's place
    bool narrows = false;   // toward its top
    float thinned = 0.3f;   // what is left of it then

    // How far along a ray it is met; none: the ray misses it, or somebody is seen through it now.
    std::optional<float> Meets(rt::Vec3 from, rt::Vec3 direction) const;
    bool IsThin() const; // somebody is seen through it

    void OnUpdate() override;
    DESCRIBE(SeeThrough, (rt::Component), size, narrows, thinned)

private:
    bool Hides(const rt::Object* somebody) const;
};

} // namespace game
