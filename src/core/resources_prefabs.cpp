// Templates that are read once, before the first location needs them, and stay for the whole run.
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

class ResourcesPrefabs : public Component {
public:
    static inline Ref<ResourcesPrefabs> Instance;
    std::vector<Ref<Object>> prefabs;

    void OnCreate() override {
        if (Instance) {
            Destroy(object);
            return;
        }
        Instance = this;
        KeepAcrossScenes(*object);
    }
    DESCRIBE(ResourcesPrefabs, (Component), prefabs)
};
REGISTER_COMPONENT(ResourcesPrefabs)

} // namespace game
