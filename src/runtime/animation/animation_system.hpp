// Moves all animators and clip players once a frame.
#pragma once

#include "runtime/animation/animation.hpp"

namespace rt {

class AnimationSystem : public System {
public:
    void OnAnimate(float dt) override;
    void Add(Animator& animator) { animators_.push_back(&animator); }
    void Add(ClipPlayer& player) { players_.push_back(&player); }
    void Remove(Component& component);

private:
    template<class T> void Advance(std::vector<T*>& all, float dt);
    // From OnEnable to OnDisable. What leaves during a frame leaves a gap until the next one.
    std::vector<Animator*> animators_;
    std::vector<ClipPlayer*> players_;
};

} // namespace rt
