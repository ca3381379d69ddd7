#pragma once

#include "runtime/scene/component.hpp"

namespace rt {
class UiRect;
}

namespace game {

// A finger beside the one widget that the player needs next.
class TutorialPointer : public rt::Component {
public:
    static constexpr int order = 300; // the widgets have their places

    void PointAt(const rt::UiRect* widget); // none: it goes
    const rt::UiRect* At() const { return widget_.Get(); }

    void OnStart() override { PointAt(widget_.Get()); }
    void OnLateUpdate() override;
    DESCRIBE(TutorialPointer, (rt::Component))

private:
    rt::Vec2 Spot(rt::Vec2 side, float apart) const; // pixels
    void ChooseSide();

    rt::Ref<const rt::UiRect> widget_;
    rt::Vec2 side_{0, 1}; // of the widget, on which it stands
    double looked_ = -1;  // when it chose that
    float radius_ = 0;    // its own, pixels
};

} // namespace game
