#pragma once

#include "runtime/scene/component.hpp"

namespace game {

// Game to hunt: it never strikes, so the hero leaves it alone while somebody is after him.
class Prey : public rt::Component {
public:
    DESCRIBE(Prey, (rt::Component))
};

} // namespace game
