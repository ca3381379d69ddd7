/*
 * Steps the registered animators, then the clip players, by the frame's time, while events may
 * change both lists.
 */
#include "runtime/animation/animation_system.hpp"

#include <algorithm>

namespace rt {

void AnimationSystem::Remove(Component& component) {
    std::replace_if(
        animators_.begin(), animators_.end(), [&](auto* a) { return a == &component; }, nullptr);
    std::replace_if(
        players_.begin(), players_.end(), [&](auto* p) { return p == &component; }, nullptr);
}

template<class T> void AnimationSystem::Advance(std::vector<T*>& all, float dt) {
    std::erase(all, nullptr);
    // Indices survive a list that grows meanwhile, and n is fixed first, so what joins this list
    // now waits for the next frame.
    for (std::size_t i = 0, n = all.size(); i < n; ++i) // events may add and remove
        if (all[i])
            all[i]->Advance(dt);
}

void AnimationSystem::OnAnimate(float dt) {
    Advance(animators_, dt);
    Advance(players_, dt);
}

} // namespace rt
