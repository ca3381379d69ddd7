#pragma once

#include "runtime/scene/world.hpp"

namespace game {

// One of each in the game; found in the scenes when first asked for.
template<class T> class ManagerBase : public rt::Component {
public:
    static T* instance() {
        if (!instance_ && rt::World::Exists())
            instance_ = rt::FindFirst<T>(true);
        return instance_.Get();
    }

private:
    static inline rt::Ref<T> instance_;
};

} // namespace game
