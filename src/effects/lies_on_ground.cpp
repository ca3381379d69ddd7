// Marks on the ground follow its slope, or hills and roads would bury half of them.
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/mesh.hpp"
#include "runtime/render/render.hpp"

namespace game {
using namespace rt;

class LiesOnGround : public Component {
public:
    float above = 0.07f;    // metres
    float from = 0, to = 1; // the ends of the mark, along its own z

    void OnStart() override {
        for (const WalkableMesh* ground : FindAll<WalkableMesh>()) {
            const auto* land = ground->object->Get<MeshRenderer>();
            if (!land || !land->mesh.name.starts_with("ground"))
                continue;
            const Transform& at = ground->object->transform;
            const auto laid = [&](float x, float z) {
                Vec3 place = object->transform.ToWorld({x, 0, z});
                const Vec3 there = at.ToLocal(place);
                place.y =
                    at.ToWorld({there.x, GroundHeight(there.x, there.z, land->mesh.name), there.z}).y + above;
                return place;
            };
            const Vec3 start = laid(0, from), end = laid(0, to), left = laid(-0.4f, from),
                       right = laid(0.4f, from);
            const Vec3 up = glm::cross(end - start, right - left);
            object->transform.SetPosition(start);
            object->transform.SetRotation(LookRotation(end - start, up));
            return;
        }
    }
    DESCRIBE(LiesOnGround, (Component), above, from, to)
};
REGISTER_COMPONENT(LiesOnGround)

} // namespace game
