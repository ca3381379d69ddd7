// The one thing to do next in the start bunker: a line on the screen and a mark over the place.
#include "quests/tutorial/collider_trigger.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

struct TutorialStep {
    std::string term; // what to do
    Ref<Object> place;
    Ref<DoorObject> door;        // open: it is done
    Ref<ColliderTrigger> target; // or this one used
    bool Done() const { return (door && door->IsOpen()) || (target && target->interaction); }
    DESCRIBE(TutorialStep, (), term, place, door, target)
};

class NextStep : public Component {
public:
    std::vector<TutorialStep> steps;
    Ref<Object> line, mark;
    Ref<LocalisedText> text;

    void OnUpdate() override {
        // Who needs no lessons is still shown the way out, which is the last step.
        const auto next = Tutorial4BunkerStarting::Instance || steps.empty()
                              ? std::ranges::find_if_not(steps, &TutorialStep::Done)
                              : std::prev(steps.end());
        const bool shown = next != steps.end();
        if (line)
            line->SetActive(shown);
        if (mark)
            mark->SetActive(shown && next->place);
        if (!shown)
            return;
        if (text && text->term != next->term)
            text->SetTerm(next->term);
        if (mark && next->place) {
            const float sway = 0.12f * static_cast<float>(std::sin(Time().now * 4));
            mark->transform.SetPosition(next->place->transform.Position() + Vec3(0, 2 + sway, 0));
        }
    }
    DESCRIBE(NextStep, (Component), steps, line, mark, text)
};
REGISTER_COMPONENT(NextStep)

} // namespace game
