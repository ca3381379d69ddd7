#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/object.hpp"

#include <optional>

namespace rt {
class Text;
class UiRect;
} // namespace rt

namespace game {

// A picture at the screen's edge that points at something in the world, with nothing to show while that is in
// view.
class OffScreenIndicator : public rt::Component {
public:
    static constexpr int order = 195; // the camera and the map have moved

    rt::Ref<rt::Object> target;
    std::optional<rt::Vec3> mark;                   // what hangs over it, by which the player sees it
    rt::Ref<rt::UiRect> alsoSeen;                   // beyond the parent no panel hides a mark here either
    rt::Ref<rt::Text> words;                        // the target's own: it stands beside them
    std::optional<rt::Vec3> along;                  // the way there goes by this place: it points that way
    rt::Asset<rt::Sprite> arrow;                    // its tip is at the top
    rt::Ref<rt::Object> icon;                       // upon it, always upright
    float left = 0, top = 0, right = 0, bottom = 0; // of the parent, kept free
    // It covers none of these when they point the same way.
    std::vector<rt::Ref<OffScreenIndicator>> others;
    std::string panels;       // their tag. Given one, a target is in view wherever none of them covers it
    rt::Ref<rt::UiRect> sign; // with panels: what tells the player that it is this; it has to be in view too

    bool Points() const; // the target is out of view

    void OnLateUpdate() override;
    DESCRIBE(OffScreenIndicator, (rt::Component), target, others, arrow, icon, alsoSeen, left, top, right,
             bottom)
};

} // namespace game
