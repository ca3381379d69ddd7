/*
 * Takes a pooled text from its showing back to reuse. The object's active state alone says whether
 * it is free: switching it on plays the animation and schedules ReturnToPool, which switches it
 * off again.
 */
#include "effects/floating_text_my.hpp"

#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(FloatingTextMy)

void FloatingTextMy::SetText(const std::string& text, bool notChangeColor) {
    if (!damageText)
        return;
    damageText->SetText(text);
    // "+50" gets colorAdd, "50" and "-50" get colorInc; with notChangeColor the colour of the last
    // showing stays.
    if (!notChangeColor)
        damageText->colour = text.starts_with('+') ? colorAdd : colorInc;
}

void FloatingTextMy::OnEnable() {
    if (animator) {
        animator->SetTrigger("Play");
        // The count of clips is taken as seconds and kept, so later showings do not ask again
        // unless it was 0.
        if (delay == 0)
            delay = static_cast<float>(animator->PlayingClips());
    }
    CallLater("ReturnToPool", delay);
}

void FloatingTextMy::OnDisable() {
    CancelCalls("ReturnToPool"); // or the next showing would end early
}

void FloatingTextMy::ReturnToPool() {
    object->SetActive(false);
}

void FloatingTextPool::Fill(const Object& prefab, Object& parent, int count) {
    for (int i = 0; i < count; ++i) {
        Object& copy = Instantiate(prefab, &parent);
        copy.SetActive(false);
        if (auto* text = copy.Get<FloatingTextMy>())
            texts_.emplace_back(text);
    }
}

FloatingTextMy* FloatingTextPool::Free() const {
    // Takes the first free one in the order of creation and skips references whose text was
    // destroyed.
    for (const Ref<FloatingTextMy>& text : texts_)
        if (text && !text->object->ActiveSelf())
            return text.Get();
    return nullptr;
}

} // namespace game
