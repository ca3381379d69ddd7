// Points from the edge of the screen at the nearest box with a thing that a quest asks for, or at what the
// hero lost here when he died.
#include "core/player_death.hpp"
#include "core/the_hero.hpp"
#include "effects/map_canvas_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "inventory/box_trigger.hpp"
#include "quests/errands/quest.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/content.hpp"
#include "worldmap/off_screen_indicator.hpp"

#include <algorithm>

namespace game {
using namespace rt;

static bool HoldsHisThings(const BoxTrigger& box) {
    return box._uniqueName.starts_with(kHisBody) &&
           std::ranges::any_of(box.items(), [](const ItemPtr& item) { return item != nullptr; });
}

class WayToBox : public Component {
public:
    static constexpr int order = OffScreenIndicator::order + 1; // the arrow is turned, its icon stays upright
    Ref<OffScreenIndicator> arrow;
    Ref<Object> icon;

    void OnStart() override {
        mark_ = Instantiate(*LoadTemplate("Locations/GoalMark"));
        mark_->SetActive(false);
        arrow->object->Get<Button>()->onClick.listeners.Add(*this, [this] {
            if (arrow->target)
                GoTo(*arrow->target);
        });
        CallEvery("Look", 0, 0.5f);
    }
    void OnLateUpdate() override {
        arrow->object->SetActive(static_cast<bool>(arrow->target));
        icon->SetActive(arrow->Points());
        SetTurn(*icon, 0);
        const Object* box = arrow->target.Get();
        const auto* fallen = box ? box->Get<BoxTrigger>() : nullptr;
        mark_->SetActive(fallen && HoldsHisThings(*fallen));
        if (mark_->Active())
            mark_->transform.SetPosition(box->transform.Position() + kUp * 1.6f);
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
        arrow->target = nearest == boxes.end() ? nullptr : (*nearest)->object;
        mark_->Get<MarkOver>()->thing = arrow->target;
    }
    DESCRIBE(WayToBox, (Component), arrow, icon, Look)

private:
    Ref<Object> mark_; // over what he lost
};
REGISTER_COMPONENT(WayToBox)

} // namespace game
