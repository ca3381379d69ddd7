#include "characters/falling_object.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(FallingObject)

Routine FallingObject::Sink() {
    co_await Seconds{7};
    for (float depth = 1.5f; depth > 0;) {
        const float step = Time().delta * 0.05f;
        object->transform.SetPosition(object->transform.Position() - object->transform.Up() * step);
        depth -= step;
        co_await NextFrame{};
    }
    Destroy(object);
}

} // namespace game
