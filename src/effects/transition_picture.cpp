#include "runtime/scene/object.hpp"

namespace game {
using namespace rt;

struct TransitionPicture : Component { // covers the screen while the hero changes floors
    DESCRIBE(TransitionPicture, (Component))
};
REGISTER_COMPONENT(TransitionPicture)

} // namespace game
