// Marks on the ground follow its slope, or hills and roads would bury half of them.
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>
#include <optional>

namespace game {
using namespace rt;

namespace {

// The hilly ground of a place; bunkers have none.
struct Land {
    const Transform& at;
    const std::string& mesh;

    static std::optional<Land> Find() {
        for (const WalkableMesh* ground : FindAll<WalkableMesh>()) {
            const auto* land = ground->object->Get<MeshRenderer>();
            if (land && land->mesh.name.starts_with("ground"))
                return Land{ground->object->transform, land->mesh.name};
        }
        return {};
    }
    Vec3 Under(Vec3 place) const {
        const Vec3 there = at.ToLocal(place);
        place.y = at.ToWorld({there.x, GroundHeight(there.x, there.z, mesh), there.z}).y;
        return place;
    }
};

} // namespace

class LiesOnGround : public Component {
public:
    float above = 0.07f;    // metres
    float from = 0, to = 1; // the ends of the mark, along its own z

    void OnStart() override {
        const auto land = Land::Find();
        if (!land)
            return;
        const auto laid = [&](float x, float z) {
            return land->Under(object->transform.ToWorld({x, 0, z})) + kUp * above;
        };
        const Vec3 start = laid(0, from), end = laid(0, to), left = laid(-0.4f, from),
                   right = laid(0.4f, from);
        const Vec3 up = glm::cross(end - start, right - left);
        object->transform.SetPosition(start);
        object->transform.SetRotation(LookRotation(end - start, up));
    }
    DESCRIBE(LiesOnGround, (Component), above, from, to)
};
REGISTER_COMPONENT(LiesOnGround)

// The same for a ring that comes and goes with whoever threatens to strike there. Stands on its sprite.
class RingOnGround : public Component {
public:
    void OnCreate() override {
        at_ = object->transform.LocalPosition();
        level_ = object->transform.LocalRotation();
    }
    void OnLateUpdate() override {
        constexpr float aFloor = 0.2f; // metres: he stands on something flat
        Transform& ring = object->transform;
        ring.SetLocal(at_, level_, ring.LocalScale());
        const auto* sprite = object->Get<SpriteRenderer>();
        const auto land = sprite ? Land::Find() : std::nullopt;
        const Vec3 middle = ring.Position(), ground = land ? land->Under(middle) : middle;
        if (!land || middle.y - ground.y > aFloor)
            return;
        const float far = sprite->size.x / 2 * ring.Scale().x;
        const Vec3 left = land->Under(middle - kRight * far), right = land->Under(middle + kRight * far),
                   near = land->Under(middle - kForward * far), back = land->Under(middle + kForward * far);
        const float around = (left.y + right.y + near.y + back.y) / 4;
        ring.SetPosition(middle + kUp * std::max(0.f, around - ground.y));
        ring.SetRotation(LookRotation(-glm::cross(back - near, right - left), kForward));
    }
    DESCRIBE(RingOnGround, (Component))

private:
    Vec3 at_{0}; // as its template lays it, on a floor
    Quat level_{1, 0, 0, 0};
};
REGISTER_COMPONENT(RingOnGround)

} // namespace game
