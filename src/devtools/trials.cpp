// Small trials of what the runtime can do, and readouts.
#include "enemies/spawn_point_controller.hpp"
#include "inventory/loot_generator.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/material.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

namespace {

// Shows frames per second and milliseconds on the Text of its own object, both worked out from one
// smoothed frame time.
class FPSDisplay : public Component {
public:
    float msec = 0, fps = 0, deltaTime = 0; // of a frame, smoothed
    Ref<Text> fpsText;
    void OnStart() override { fpsText = object->Get<Text>(); }
    void OnUpdate() override {
        // Moves a tenth of the way towards the last frame: from 0.020 s, a frame of 0.030 s gives
        // 0.021 s, shown as 48 fps 21.0 ms. It begins at 0, so the first readings are far too
        // high: a first frame of 0.020 s shows 500 fps.
        deltaTime += (Time().unscaledDelta - deltaTime) * 0.1f;
        if (deltaTime <= 0)
            return;
        msec = deltaTime * 1000;
        fps = 1 / deltaTime;
        fpsText->SetText(fmt::format("{:.0f} fps {:.1f} ms", fps, msec));
    }
    DESCRIBE(FPSDisplay, (Component))
};
REGISTER_COMPONENT(FPSDisplay)

// Q turns it by a quarter around a point, softly.
class RotateExample : public Component {
public:
    Ref<Object> el, rotatePoint;
    void OnUpdate() override {
        if (!Input::KeyDown("Q"))
            return;
        Log::Info("Q");
        StartRoutine(TurnByQuarter());
    }
    DESCRIBE(RotateExample, (Component), el, rotatePoint)

private:
    void Turn(float part) {
        el->transform.TurnAround(rotatePoint->transform.LocalPosition(), kUp, 90 * part);
    }
    Routine TurnByQuarter() {
        co_await Seconds{0};
        float turned = 0;
        for (float progress = 0; progress < 1;) {
            // A whole turn takes a quarter of a second. The last step may pass 1, but smoothstep
            // holds its result at 1, so the parts add up to exactly 90 degrees.
            progress += Time().delta * 4;
            const float now = glm::smoothstep(0.f, 1.f, progress);
            // Turn adds to the present position, so it gets only what is new since the last frame.
            // From progress 0.5 to 0.75 the softened value goes from 0.5 to about 0.84, a turn of
            // some 31 degrees.
            Turn(now - turned);
            turned = now;
            co_await NextFrame{};
        }
    }
};
REGISTER_COMPONENT(RotateExample)

// Shows a mixture of two materials.
class Test : public Component {
public:
    Asset<Material> material1, material2;
    Ref<Renderer> rend;
    float Lerp = 0.5f;
    void OnStart() override {
        rend = object->Get<Renderer>();
        rend->material = material1;
    }
    void OnUpdate() override {
        const Colour &from = material1->tint, &to = material2->tint;
        // The renderer wears material1, so its tint has to be a factor on that material's own.
        // From 0.5 to 1 with Lerp 0.5 the mixture is 0.75 and the factor 1.5. A channel that is 0
        // can't be scaled up and gets 1, which also avoids dividing by 0. Only the tints are
        // mixed; all else stays that of material1.
        const auto mix = [this](float a, float b) { return a > 0 ? glm::mix(a, b, Lerp) / a : 1; };
        rend->tint = {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
    }
    DESCRIBE(Test, (Component), material1, material2, rend, Lerp)
};
REGISTER_COMPONENT(Test)

// Green once the spawn point above it is free, else red.
class FreeSign : public Component {
public:
    void OnUpdate() override {
        // The sign has to lie under a SpawnPointController and carry a Renderer of its own, as
        // both are used at once.
        const auto* point = object->GetInParents<SpawnPointController>();
        object->Get<Renderer>()->tint =
            point->AreaFree() ? Colour{0.4f, 1, 0.4f, 1} : Colour{1, 0.3f, 0.2f, 1};
    }
    DESCRIBE(FreeSign, (Component))
};
REGISTER_COMPONENT(FreeSign)

// Lists who and what of a place's first floor may hold loot.
class FillTheTable : public Component {
public:
    std::vector<std::string> firstFloor;
    void OnStart() override {
        // Waits before looking round, so that enemies and boxes which appear shortly after the
        // start are listed too.
        CallLater([this] { Fill(); }, 5);
    }
    DESCRIBE(FillTheTable, (Component), firstFloor)

private:
    void Fill() {
        // Cuts the mark of a copy, so "Box(Clone)" is listed as "Box". Names are added behind
        // those already in firstFloor, and one that occurs on several objects is listed as often.
        for (const Object* enemy : FindTagged("Enemy"))
            firstFloor.push_back(Replace(enemy->Name(), "(Clone)", ""));
        for (const auto* box : FindAll<InventoryItemPercentageLootGenerator>())
            firstFloor.push_back(Replace(box->object->Name(), "(Clone)", ""));
        Log::Info("==========First Floor=============");
        for (const std::string& name : firstFloor)
            Log::Info("{}", name);
    }
};
REGISTER_COMPONENT(FillTheTable)

} // namespace
} // namespace game
