#include "runtime/scene/world.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

namespace {

// Where a piece of loot belongs inside a model.
class ModelLootSwaperAncord : public Component {
    DESCRIBE(ModelLootSwaperAncord, (Component))
};
REGISTER_COMPONENT(ModelLootSwaperAncord)

// Puts the same loot at all those places.
class ModelLootSwaper : public Component {
public:
    Ref<Object> ModelObject, LootObject;
    void SwapModel() {
        Log::Info("Enter");
        const auto anchors = ModelObject->GetAllInChildren<ModelLootSwaperAncord>(true);
        Log::Info("{}", anchors.size());
        for (const ModelLootSwaperAncord* anchor : anchors) {
            Object& loot = Instantiate(*LootObject, ModelObject.Get());
            loot.transform.SetLocalPosition(anchor->object->transform.LocalPosition());
            anchor->object->SetParent(&loot);
        }
    }
    DESCRIBE(ModelLootSwaper, (Component), ModelObject, LootObject, SwapModel)
};
REGISTER_COMPONENT(ModelLootSwaper)

} // namespace
} // namespace game
