#include "inventory/dropped_item.hpp"

#include "core/game_scenes.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/item_storage.hpp"
#include "runtime/math/random.hpp"
#include "runtime/scene/content.hpp"

namespace game {
using namespace rt;

static constexpr const char* kSack = "Resource/EnemyLoot/Dropped";

Object* LeaveSack(std::vector<ItemPtr> items, Vec3 place) {
    const Object* sack = LoadTemplate(kSack);
    if (!sack)
        return nullptr;
    Object& made =
        Instantiate(*sack, place, FromYaw(Random::Float(0, 360)), GameScenes::GetParentOfTag("Resource"));
    auto& box = *made.Get<ItemContainer>();
    box.SetUniqueName("Dropped" + ObjectSaverLoader::NewSuffix());
    box.SetItems(std::move(items));
    return &made;
}

} // namespace game
