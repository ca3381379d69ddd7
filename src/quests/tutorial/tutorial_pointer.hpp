#pragma once

#include "runtime/scene/component.hpp"

namespace rt {
class UiRect;
}

namespace game {

// A finger over the one widget that the player needs next.
class TutorialPointer : public rt::Component {
public:
    static constexpr int order = 300; // the widgets have their places

    void PointAt(const rt::UiRect* widget); // none: it goes
    const rt::UiRect* At() const { return widget_.Get(); }

    void OnStart() override { PointAt(widget_.Get()); }
    void OnLateUpdate() override;
    DESCRIBE(TutorialPointer, (rt::Component))

private:
    rt::Ref<const rt::UiRect> widget_;
};

} // namespace game
