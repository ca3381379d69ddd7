/*
 * Lets a dead body lie for 7 seconds, then sinks it 1.5 m at 0.05 m a second, which takes another
 * 30. The loot is left just before the body is destroyed, while its container can still be read.
 */
#include "characters/falling_object.hpp"

#include "inventory/dropped_item.hpp"
#include "items/item_storage.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(FallingObject)

static constexpr float kDepth = 1.5f; // metres

void FallingObject::LeaveLoot() const {
    const auto* box = object->GetInChildren<ItemContainer>();
    ItemList left = box ? box->items() : ItemList();
    // Without the empty slots, a container that holds nothing leaves no sack.
    std::erase(left, nullptr);
    // With no walkable ground near, the sack goes up by the depth the body has sunk.
    if (!left.empty())
        LeaveSack(std::move(left), NearestWalkable(object->transform.Position(), 3)
                                       .value_or(object->transform.Position() + kUp * kDepth));
}

Routine FallingObject::Sink() {
    co_await Seconds{7};
    for (float depth = kDepth; depth > 0;) {
        const float step = Time().delta * 0.05f;
        object->transform.SetPosition(object->transform.Position() - object->transform.Up() * step);
        depth -= step;
        co_await NextFrame{};
    }
    LeaveLoot();
    Destroy(object);
}

} // namespace game
