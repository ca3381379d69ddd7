// Effects that end by themselves.
#include "effects/delete_on_time.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/render/render.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(DeleteOnTime)

// Shows something for a while.
class EffectTime : public Component {
public:
    Ref<Object> disableGo;

    // Calling it again while the timer runs starts the full time anew. It also runs without
    // disableGo, just with nothing to show.
    void StartTimer(float time) {
        timer = time;
        timerStart = true;
        if (disableGo)
            disableGo->SetActive(true);
    }
    void OnUpdate() override {
        // The time is only reduced while the timer runs. Exactly 0 still counts as running: 0.5
        // seconds with frames of 0.25 go to 0.25, 0 and -0.25, and end in the third.
        if (!timerStart || (timer -= Time().delta) >= 0)
            return;
        // Ends once; otherwise an object that somebody else switches on later would be switched
        // off in every frame.
        timerStart = false;
        if (disableGo)
            disableGo->SetActive(false);
    }
    DESCRIBE(EffectTime, (Component), disableGo, StartTimer)

private:
    float timer = 0; // seconds left
    bool timerStart = false;
};
REGISTER_COMPONENT(EffectTime)

// Gone after a while.
class GoneAfter : public Component {
public:
    float seconds = 1;

    // The time is read once and counts from the start, so changing seconds afterwards has no
    // effect.
    void OnStart() override { Destroy(object, seconds); }
    DESCRIBE(GoneAfter, (Component), seconds)
};
REGISTER_COMPONENT(GoneAfter)

// Gone when the clip that plays now has ended.
class DestroyAfterAnimation : public Component {
public:
    void OnEnable() override {
        // The length is asked for once, at the moment of enabling. Without an Animator nothing is
        // scheduled and the object stays.
        if (const auto* animator = object->Get<Animator>())
            Destroy(object, animator->ClipLength());
    }
    DESCRIBE(DestroyAfterAnimation, (Component))
};
REGISTER_COMPONENT(DestroyAfterAnimation)

// A body that fades: its clip moves `_alpha`.
class EffectDying : public Component {
public:
    float _alpha = 1;

    void OnUpdate() override {
        // Gathered in every frame, so meshes added during the fading are included. Only the alpha
        // is written; the rest of the tint stays.
        for (SkinnedRenderer* mesh : object->GetAllInChildren<SkinnedRenderer>())
            mesh->tint.a = _alpha;
    }
    DESCRIBE(EffectDying, (Component), _alpha)
};
REGISTER_COMPONENT(EffectDying)

// Wipes messages that stood there when the screen was left.
class ClearMessages : public Component {
public:
    std::vector<Ref<Object>> ObjectsArray;

    void OnEnable() override {
        for (const auto& message : ObjectsArray) {
            if (!message)
                continue;
            // Stopped first, or a running clip could write its own colours over those set below.
            // This class does not enable it again.
            if (auto* animator = message->Get<Animator>())
                animator->SetEnabled(false);
            for (Graphic* part : message->GetAllInChildren<Graphic>())
                part->colour = {1, 1, 1, 0};
            // An Image has further colours and a shadow besides `colour`, which would stay visible
            // if only that were cleared.
            for (Image* panel : message->GetAllInChildren<Image>()) {
                panel->lower = panel->rim = {1, 1, 1, 0};
                panel->shadow = 0;
            }
        }
    }
    DESCRIBE(ClearMessages, (Component), ObjectsArray)
};
REGISTER_COMPONENT(ClearMessages)

} // namespace game
