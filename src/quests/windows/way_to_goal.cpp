// Shows the way on with the story: an arrow over the next thing, one at the screen's edge while that is out
// of view, and one over the button that serves.
#include "building/anothers_wall_object.hpp"
#include "hero/mark_over.hpp"
#include "locations/bus_hint.hpp"
#include "locations/container_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/tutorial/tutorial_pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"
#include "worldmap/arrow_to.hpp"
#include "worldmap/location_exit.hpp"

#include <cmath>

namespace game {
using namespace rt;

// The first car has arrows of its own, for a time.
static bool LedTo(const Object& goal) {
    const auto* box = goal.Get<ContainerObject>();
    const BusHint* hint = box ? box->BusHintObject.Get() : nullptr;
    return hint &&
           ((hint->HintArrow && hint->HintArrow->Active()) || (hint->BusArrow && hint->BusArrow->Active()));
}

class WayToGoal : public ArrowTo {
public:
    Ref<TutorialPointer> pointer;

    void OnStart() override {
        ArrowTo::OnStart();
        mark_ = Instantiate(*LoadTemplate("Locations/GoalMark"));
        mark_->SetActive(false);
        NextGoal::Changed.Add(*this, [this] { Look(); });
    }
    void OnLateUpdate() override {
        ArrowTo::OnLateUpdate();
        const Object* goal = arrow->target.Get();
        arrow->mark.reset();
        const auto* hinted = goal ? goal->Get<HintedPickUp>() : nullptr;
        const bool marked = hinted && hinted->hintArrow && hinted->hintArrow->Active();
        mark_->SetActive(goal && !marked && !LedTo(*goal));
        if (!goal)
            return;
        const bool high = goal->Get<LocationExit>() || goal->Get<AnothersWallObject>(); // a sign, a roof
        const float height = high ? 3.3f : 2.1f;
        arrow->mark = goal->transform.Position() + kUp * height; // at rest: else the arrow would flicker
        mark_->transform.SetPosition(*arrow->mark +
                                     kUp * 0.12f * static_cast<float>(std::sin(Time().now * 4)));
    }
    void Look() {
        const NextGoal& goal = NextGoal::Now();
        auto& mark = *mark_->Get<MarkOver>();
        arrow->target = mark.thing = goal.thing;
        mark.givesWay = goal.thing && goal.thing->Get<LocationExit>();
        const auto* sign = mark.givesWay ? goal.thing->GetInChildren<MarkOver>() : nullptr;
        arrow->words = sign ? sign->letters : nullptr;
        const Object* shown = goal.button ? object->Parent()->FindPath(goal.button) : nullptr;
        pointer->PointAt(shown ? shown->Get<UiRect>() : nullptr);
    }
    DESCRIBE(WayToGoal, (ArrowTo), pointer)

private:
    Ref<Object> mark_;
};
REGISTER_COMPONENT(WayToGoal)

} // namespace game
