// Points from the edge of the screen at the nearest box with a thing that a quest asks for, or at what the
// hero lost here when he died.
#include "core/the_hero.hpp"
#include "hero/mark_over.hpp"
#include "inventory/box_trigger.hpp"
#include "quests/errands/quest.hpp"
#include "quests/guide/nearby.hpp"
#include "runtime/scene/content.hpp"
#include "worldmap/arrow_to.hpp"

#include <algorithm>

namespace game {
using namespace rt;

static bool HoldsHisThings(const BoxTrigger& box) {
    return box.IsHisBody() &&
           std::ranges::any_of(box.items(), [](const ItemPtr& item) { return item != nullptr; });
}

class WayToBox : public ArrowTo {
public:
    void OnStart() override {
        ArrowTo::OnStart();
        mark_ = Instantiate(*LoadTemplate("Locations/GoalMark"));
        mark_->SetActive(false);
        CallEvery("Look", 0, 0.5f);
    }
    void OnLateUpdate() override {
        ArrowTo::OnLateUpdate();
        const Object* goal = arrow->target.Get();
        mark_->SetActive(goal && sought_ && HoldsHisThings(*sought_));
        arrow->mark.reset();
        if (mark_->Active())
            mark_->transform.SetPosition(*(arrow->mark = goal->transform.Position() + kUp * 1.6f));
    }
    void Look() {
        const bool seeks = Quest::Instance && Quest::Instance->SeeksHere();
        std::vector<BoxTrigger*> boxes = FindAll<BoxTrigger>();
        std::erase_if(boxes, [seeks](const BoxTrigger* box) {
            return !(seeks && box->markArrows && box->markArrows->Active()) && !HoldsHisThings(*box);
        });
        const auto nearest = std::ranges::min_element(boxes, {}, [](const BoxTrigger* box) {
            const Vec3 hero = TheHero::object ? TheHero::object->transform.Position() : Vec3(0);
            return glm::distance(box->object->transform.Position(), hero);
        });
        sought_ = nearest == boxes.end() ? nullptr : *nearest;
        Object* box = sought_ ? sought_->object : nullptr;
        Object* first = box ? Nearby::WiredCar({box}) : nullptr; // it has to blow up
        if (box && !first)
            first = Nearby::PortalTo(*box);
        arrow->target = first ? first : box;
        mark_->Get<MarkOver>()->thing = arrow->target;
    }
    DESCRIBE(WayToBox, (ArrowTo), Look)

private:
    Ref<BoxTrigger> sought_;
    Ref<Object> mark_; // over what he lost, or over what comes first on the way there
};
REGISTER_COMPONENT(WayToBox)

} // namespace game
