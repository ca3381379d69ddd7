#pragma once

#include "runtime/scene/object.hpp"

namespace game {

// Where the hero is, for all who need to know no more of him.
struct TheHero {
    static inline rt::Ref<rt::Object> object; // none before the first place; kept through all scenes
    template<class T> static T* Get() { return object ? object->Get<T>() : nullptr; } // his component
    static inline rt::Ref<rt::Object> opponent;  // whom he would strike at, near enough to be seen
    static inline rt::Ref<rt::Object> awaitedAt; // where he will stand in the place that is being made
};

} // namespace game
