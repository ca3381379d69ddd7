/*
 * Keeps a widget over an object of the world, or parks it above its parent sheet. FollowerCard
 * does the placing in each late update and asks its subclass through Follows whether to follow at
 * all. PlayerImageUITransform looks for its target at creation, at start, every two seconds and
 * after a location event.
 */
#include "effects/follower_card.hpp"

#include "core/event_manager.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/camera.hpp"

#include <algorithm>
#include <utility>

namespace game {
using namespace rt;

REGISTER_COMPONENT(PlayerImageUITransform)

void FollowerCard::OnLateUpdate() {
    auto* own = object->Get<UiRect>();
    const auto* sheet = object->Parent() ? object->Parent()->Get<UiRect>() : nullptr;
    const Camera* camera = Camera::Main();
    if (!own || !sheet)
        return;
    // Asked before child is tested, because Follows may replace child.
    const bool follows = Follows();
    // With nothing to follow the widget stays where it was; parking it needs neither child nor
    // camera.
    if (follows && (!child || !camera))
        return;
    // Wholly above the upper edge, also in a window that is hardly wider than high.
    const Vec2 aside{0, std::max(400.f, sheet->Size().y / 2 + own->Size().y)};
    // Not following yields z = 0 and so shares the branch for places behind the camera. A sheet
    // 1080 high and a card 100 high give aside = max(400, 540 + 100) = 640.
    const Vec3 pixel = follows ? camera->WorldToScreen(child->transform.Position()) : Vec3(0);
    if (pixel.z <= 0) // away from it, or behind the camera
        own->position = aside;
    else if (const auto place = sheet->ScreenToLocal(Vec2(pixel)))
        GivesWay(*place) ? void(own->position = aside) : own->SetLocalPosition(*place);
}

void PlayerImageUITransform::FindChild() {
    if (Object* anchor = FindObject("PlayerImage"); anchor && anchor->Active())
        child = anchor;
}

void PlayerImageUITransform::OnCreate() {
    Instance = this;
    FindChild();
}

void PlayerImageUITransform::OnStart() {
    FindChild();
    CallEvery("FindChild", 2, 2);
    EventManager::StartListening<&PlayerImageUITransform::HeIsElsewhere>(Events::Vector2CurrentLoc, *this);
}

bool PlayerImageUITransform::Follows() {
    if (TestActive())
        return false;
    // The request is cleared as it is read, so one event causes one search. While the window is
    // open the return above keeps it pending.
    if (std::exchange(RecalcParentLock, false))
        FindChild();
    return true;
}

} // namespace game
