#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
class Text;
} // namespace rt

namespace game {

// One pooled text: free while its object is inactive. Switched on, it plays its movement once and is free
// again.
class FloatingTextMy : public rt::Component {
public:
    rt::Ref<rt::Animator> animator;
    rt::Ref<rt::Text> damageText;
    rt::Colour colorAdd, colorInc; // for texts that begin with "+", and for all others
    float delay = 0;               // seconds on the screen; 0: one for each clip that plays

    void SetText(const std::string& text, bool notChangeColor);
    void ReturnToPool();

    void OnEnable() override;
    void OnDisable() override;
    DESCRIBE(FloatingTextMy, (rt::Component), animator, damageText, colorAdd, colorInc, delay, ReturnToPool)
};

// So many copies of the template, made once and free until they are shown.
class FloatingTextPool {
public:
    void Fill(const rt::Object& prefab, rt::Object& parent, int count);
    FloatingTextMy* Free() const; // none: all are busy
    bool Empty() const { return texts_.empty(); }

private:
    std::vector<rt::Ref<FloatingTextMy>> texts_;
};

} // namespace game
