// The one thing to do next in the start bunker: a line on the screen, a mark over the place, and an arrow at
// the screen's edge while that is out of view.
#include "hero/hero_work.hpp"
#include "hero/mark_over.hpp"
#include "items/remedy.hpp"
#include "locations/doors/door_object.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/tutorial/collider_trigger.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "quests/tutorial/tutorial_progress.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/render/camera.hpp"
#include "worldmap/arrow_to.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

struct TutorialStep {
    std::string term; // what to do
    Ref<Object> place;
    Ref<DoorObject> door;             // open: it is done
    Ref<ColliderTrigger> target;      // or this one used
    std::vector<Ref<Object>> buttons; // of the HUD, that serve from now on
    bool Done() const { return (door && door->IsOpen()) || (target && target->interaction); }
    DESCRIBE(TutorialStep, (), term, place, door, target, buttons)
};

class NextStep : public ArrowTo {
public:
    static inline Ref<const Object> marked;

    std::vector<TutorialStep> steps;
    Ref<Object> line, mark;
    Ref<LocalisedText> text;
    std::string nextDoor = "Tutorial/Step_NextDoor", takeKnife = "Tutorial/Step_Hold",
                applyRemedy = "Tutorial/Step_Heal";

    void OnStart() override {
        ArrowTo::OnStart();
        if (line)
            line->GetOrAdd<Button>().onClick.listeners.Add(
                *this, [] { Tutorial4BunkerStarting::TakeKnifeInHand(); });
    }
    void OnUpdate() override {
        // Who needs no lessons is still led from door to door, and out by the last step.
        const bool lessons = static_cast<bool>(Tutorial4BunkerStarting::Instance);
        const auto next = std::ranges::find_if(steps, [lessons](const TutorialStep& step) {
            return lessons ? !step.Done() : !step.door || !step.door->IsOpen();
        });
        for (auto step = steps.begin(); step != steps.end(); ++step)
            for (const auto& button : step->buttons)
                button->SetActive(!lessons || step <= next);
        const bool shown = next != steps.end() && kResponseReceived.Get(); // nobody is led before he is asked
        if (line) {
            line->SetActive(shown);
            if (auto* panel = line->Get<Image>()) // else the land behind it is meant
                panel->touchable = Tutorial4BunkerStarting::KnifeWaits();
        }
        const bool heals = lessons && shown && next->target && next->target->Name() == "Medecine" &&
                           Remedy(); // which one of the fallen had
        Object* place = !shown || heals          ? nullptr
                        : !lessons && next->door ? next->door->object
                                                 : next->place.Get();
        marked = place;
        arrow->target = place;
        if (mark)
            mark->SetActive(place);
        if (!shown)
            return;
        const std::string& term = Tutorial4BunkerStarting::KnifeWaits() ? takeKnife
                                  : !lessons && next->door              ? nextDoor
                                  : heals                               ? applyRemedy
                                                                        : next->term;
        if (text && text->term != term)
            text->SetTerm(term);
        if (mark && place) {
            mark->Get<MarkOver>()->thing = place;
            const float sway = 0.12f * static_cast<float>(std::sin(Time().now * 4));
            const Vec3 foot = place->transform.Position(), atRest = foot + kUp * ClearOfLine(foot, 2);
            mark->transform.SetPosition(atRest + kUp * sway);
            arrow->mark = atRest; // else the arrow would flicker
        }
    }
    DESCRIBE(NextStep, (ArrowTo), steps, line, mark, text)

private:
    // How high the mark hangs: where the line would cover it, it comes down below that.
    float ClearOfLine(Vec3 foot, float height) const {
        const Camera* camera = Camera::Main();
        if (!line || !camera)
            return height;
        const auto seen = [&](float up) { return Vec2(camera->WorldToScreen(foot + kUp * up)); };
        const float around = 25 * mark->Get<Canvas>()->Scale(); // its half, and what it sways
        Area covered = line->Get<UiRect>()->OnScreen();
        covered.min -= around;
        covered.max += around;
        const Vec2 at = seen(height);
        return covered.Contains(at) ? height - (at.y - covered.min.y) / (at.y - seen(height - 1).y) : height;
    }
};
REGISTER_COMPONENT(NextStep)

// Trees and plants are many: the mark only stands over the nearest.
const bool marks = HeroWork::MarkedFrom.Answer([](const IInteractable& thing) {
    constexpr float inTheRoom = 4, atHand = 1.5f; // metres
    const Object& its = ObjectOf(thing);
    if (&its == NextStep::marked.Get())
        return inTheRoom;
    const InteractionType type = thing.GetInteractionType();
    const bool one = type != InteractionType::Felling && type != InteractionType::Mining &&
                     type != InteractionType::PickUp;
    return one && &its == NextGoal::Now().thing.Get() ? atHand : 0.f;
});

} // namespace game
