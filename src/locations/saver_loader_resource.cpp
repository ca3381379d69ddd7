// What is left of a tree, rock or plant, and how it differs from others of its kind.
#include "locations/resource_node.hpp"
#include "locations/saved_values.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// Writes and reads the same three keys. Each is applied on its own, so a missing or damaged one
// leaves that feature as the object already has it.
class SaverLoaderResource : public SaverLoaderObjectBase {
public:
    std::string SavedDataJson() override {
        ValuesToSave values;
        if (const auto* node = object->Get<ResourceNode>())
            values.Add("HitCount", node->HitCount);
        values.Add("Size", object->transform.LocalScale().y);
        if (const auto* model = object->GetInChildren<MeshRenderer>())
            values.Add("Tint", Vec3(model->tint.r, model->tint.g, model->tint.b));
        return values.ToJson();
    }

    void LoadData(const std::string& data) override {
        const SavedValues values(data);
        auto* node = object->Get<ResourceNode>();
        // The count that the node has at loading is the ceiling: with 5, a stored 9 gives 5 and a
        // stored 0 gives 1, so one blow is always left.
        if (int hits = 0; node && values.Read("HitCount", hits))
            node->HitCount = std::clamp(hits, 1, node->HitCount);
        // The saved height serves for all three axes, held between 0.1 and 10.
        if (float size = 1; values.Read("Size", size))
            object->transform.SetLocalScale(Vec3(std::clamp(size, 0.1f, 10.f)));
        auto* model = object->GetInChildren<MeshRenderer>();
        // Alpha isn't saved: a model that was thinned at the time comes back opaque.
        if (Vec3 tint; model && values.Read("Tint", tint))
            model->tint = {tint.x, tint.y, tint.z, 1};
    }
    DESCRIBE(SaverLoaderResource, (SaverLoaderObjectBase))
};
REGISTER_COMPONENT(SaverLoaderResource)

} // namespace game
