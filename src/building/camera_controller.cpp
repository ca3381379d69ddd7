/*
 * Moves the home camera and turns touches into taps and drags while the player builds. OnUpdate
 * settles where a touch began and how it ended, and OnLateUpdate drags or follows once per frame.
 * Changes of mode run as routines, which would fight with following, so isFollowTarget goes off
 * before a glide to a building place and comes on only when the way back is done. StopTouch also
 * blocks new taps, and CameraMover allows them again at its end.
 */
#include "building/camera_controller.hpp"

#include "building/building_assistant.hpp"
#include "building/building_controller.hpp"
#include "core/the_hero.hpp"
#include "core/ui_assistant.hpp"
#include "items/crafting_blueprint.hpp"
#include "locations/location_settings.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(CameraController)

static constexpr float kSight = 100;          // metres
// Shared by the glide and the turn of a change of mode, so that both end together.
static constexpr float kSecondsOfView = 0.5f; // from one mode to the other

static bool Building() {
    return BuildingAssistant::Instance && BuildingAssistant::Instance->isBuildingMode;
}

bool CameraController::IsPointerOverUIObject() {
    return PointerOverInterface(Input::Pointer());
}

void CameraController::OnCreate() {
    if (!Instance)
        Instance = this;
}

void CameraController::OnStart() {
    if (!target)
        target = TheHero::object;
    object->transform.SetPosition(Followed());
    startCameraPosition_ = object->transform.Position();
    // The rotation given in the scene is the normal view, and both modes are worked out from it.
    // It has to be read before anything turns the camera.
    normalView_ = object->transform.Euler();
    isFollowTarget = isCanUseClick = true;
}

Vec3 CameraController::Followed() const {
    return target ? target->transform.Position() + offset : object->transform.Position();
}

void CameraController::StopTouch() {
    isCanUseClick = isMouseDown_ = isDraging_ = false;
}

// --- the finger, while the player builds

// Where a finger comes down settles whether it means a button: by the time it lifts, that may be gone.
void CameraController::OnUpdate() {
    if (!Building() || Input::Touches().empty())
        return;
    const Input::Phase phase = Input::Touches().front().phase;
    if (phase == Input::Phase::Began) {
        meansLand_ = !IsPointerOverUIObject();
        // Stays set only if this touch is the next tap of the same series, so that MouseUp ignores
        // the second half of a double tap. A fresh tap clears it.
        clicked_ = clicked_ && TappedAgain();
    }
    if (!isCanUseClick || !meansLand_)
        return;
    if (phase == Input::Phase::Began) {
        isMouseDown_ = true;
        MouseDown();
    } else if (phase == Input::Phase::Ended || phase == Input::Phase::Cancelled) {
        // Has to run before isMouseDown_ is cleared and before MouseUp, which takes the touch for
        // a tap unless isDraging_ is set.
        FollowFinger(); // a swipe may be faster than a frame
        isMouseDown_ = false;
        if (phase == Input::Phase::Ended)
            MouseUp();
        isDraging_ = false;
    }
}

void CameraController::MouseDown() {
    isDraging_ = false;
    startTouch_ = Input::Pointer();
    startCameraPosition_ = object->transform.Position();
}

void CameraController::MouseUp() {
    // The order matters: clicked_ is set only by a real tap in building mode, never by the end of
    // a drag.
    if (!isDraging_ && Building() && !std::exchange(clicked_, true))
        BuildingClick();
}

void CameraController::CameraDrag() {
    // Measured from where the finger came down, and added to where the camera stood then, so
    // nothing adds up from frame to frame. With dragSpeed 100, a swipe of 200 pixels to the right
    // moves the camera 2 metres to its left, and the land seems to follow the finger. Only the yaw
    // is used, which keeps the height.
    const Vec2 swipe = Input::Pointer() - startTouch_;
    const Vec3 way = FromYaw(object->transform.Yaw()) * Vec3(-swipe.x, 0, -swipe.y) / float(dragSpeed);
    Vec3 place = startCameraPosition_ + way;
    place.x = std::clamp(place.x, -21.f, 35.f); // the land of the base
    place.z = std::clamp(place.z, -34.f, 23.f);
    object->transform.SetPosition(place);
}

void CameraController::BuildingClick() {
    const Camera* camera = Camera::Main();
    if (!camera)
        return;
    const auto ray = camera->ScreenRay(Input::Pointer());
    const bool places = BuildingAssistant::Instance->currentBlueprint;
    // With a blueprint in hand the ray meets only cells, so things already standing don't catch
    // the tap. Without one it looks for those things instead.
    const auto hit = CastRay(ray.from, ray.direction, kSight, LayerBit(places ? kLayerCells : defaulLayer));
    if (!hit)
        return;
    if (places) {
        if (auto* cell = hit->collider->object->GetInParents<CellController>())
            cell->SelectObject(hit->point, false, false);
    } else if (auto* placed = hit->collider->object->GetInParents<BuildingController>()) {
        placed->SelectObject();
    }
}

void CameraController::FollowFinger() {
    constexpr float tap = 12; // pixels that a finger or a mouse may slip
    if (!isMouseDown_ || !Building())
        return;
    // Once a drag, it stays one until the touch ends, even if the finger comes back to its start.
    // Otherwise such a swipe would choose something on lifting.
    isDraging_ = isDraging_ || glm::distance(Input::Pointer(), startTouch_) > tap;
    if (isDraging_)
        CameraDrag();
}

void CameraController::OnLateUpdate() {
    FollowFinger();
    if (isFollowTarget)
        object->transform.SetPosition(Followed());
}

// --- modes and glides

// Where he stands, or his house when that is out of view: walls and doors stand only there. Before he has
// one, the middle of the yard: from in there, and from beyond his land.
Vec3 CameraController::WhereToBuild() const {
    constexpr float inView = 9; // metres
    // Followed adds the offset, so this takes it off again to get the ground position. With no
    // target it is the camera's own place less the offset.
    const Vec3 hero = Followed() - offset;
    Vec3 nearest = hero;
    float away = 0;
    for (const BuildingController* part : FindAll<BuildingController>()) {
        const CraftingBlueprint* made =
            part->buildingItem ? part->buildingItem->BuildingInventoryItem() : nullptr;
        const Vec3 place = part->object->transform.Position();
        if (!made || made->constructionType != CraftingBlueprint::ConstructionTypes::Floor ||
            !BuildingAssistant::Instance->model()->grid.Find(part->buildingItem->cellJ,
                                                             part->buildingItem->cellI))
            continue; // old saves may hold some that lie outside the base, at its corner
        // While away is 0 no floor has been found yet, and the first one is taken at whatever
        // distance. Later ones must be nearer.
        if (const float distance = glm::distance(place, hero); away == 0 || distance < away) {
            away = distance;
            nearest = {place.x, hero.y, place.z};
        }
    }
    const LocationSettings* place = LocationSettings::Instance.Get();
    if (away == 0 && place && place->PlayerSpawnPosition) { // his first house belongs inside the fence
        constexpr float yard = 12;                          // metres
        const Vec3 middle = place->PlayerSpawnPosition->transform.Position();
        // A hero 5 metres from the spawn point gets the middle, and so does one off the land. One
        // 20 metres away but on the land builds where he stands.
        if (glm::distance(middle, hero) < yard || !BuildingAssistant::Instance->IsOnLand(hero))
            return {middle.x, hero.y, middle.z};
    }
    // With the nearest floor 6 metres away the camera stays over the hero, with 15 it goes to that
    // floor. The height is the hero's in both cases.
    return away > inView ? nearest : hero;
}

void CameraController::SetBuildingMode(bool isAutoBuild) {
    StopAllRoutines(); // the last mode's glide may still run
    isCanUseClick = true;
    // Left on, OnLateUpdate would put the camera back over the hero in each frame.
    isFollowTarget = false;
    const Vec3 place = WhereToBuild() + offset + buildingOffset, view = normalView_ + buildingOffsetRotation;
    if (isAutoBuild) {
        object->transform.SetPosition(place);
        object->transform.SetEuler(view);
    } else {
        Glide(place, kSecondsOfView, false);
        StartRoutine(Turn(FromEuler(view)));
    }
}

void CameraController::SetNormalMode() {
    StopAllRoutines();
    // After StopAllRoutines no old glide can allow taps again, so they stay blocked until the new
    // one arrives.
    StopTouch();
    // Starts right above the hero, however far the camera was dragged, so the way down is short:
    // by default from 30 metres over him to 20.
    object->transform.SetPosition(Followed() + buildingOffset);
    Glide(Followed(), kSecondsOfView, true);
    StartRoutine(Turn(FromEuler(normalView_)));
}

void CameraController::SetCentralCell() {
    const auto* camera = object->Get<Camera>();
    if (!camera)
        return;
    const auto ray = camera->ViewportRay({0.5f, 0.6f});
    // Follows the ray to height 0. From 30 metres up with direction.y at -0.6 the quotient is -50,
    // so the point lies 50 lengths of the direction ahead. The camera must not look level, as that
    // would divide by zero.
    const Vec3 ground = ray.from - ray.direction * (ray.from.y / ray.direction.y);
    const auto cells = FindAll<CellController>(); // he may look beyond the last one
    const auto nearest = std::ranges::min_element(cells, {}, [&](const CellController* cell) {
        return glm::distance(cell->object->transform.Position(), ground);
    });
    if (nearest != cells.end())
        (*nearest)->SelectObject(ground, true, true);
}

void CameraController::MoveCameraToPosition(Vec3 pos) {
    StopTouch();
    // Half of the building offset: by default x becomes -8 + 1 = -7, so a thing at x 10 puts the
    // camera at 3. The height keeps the full offset, as in building mode.
    const Vec3 from = offset + buildingOffset * 0.5f;
    Glide({pos.x + from.x, Followed().y + buildingOffset.y, pos.z + from.z}, 0.2f, false);
}

void CameraController::Glide(Vec3 end, float seconds, bool follow) {
    // Stops only the last glide and leaves a running Turn alone. Two glides at once would each set
    // the position.
    glide_.Stop();
    glide_ = StartRoutine(CameraMover(end, seconds, follow));
}

Routine CameraController::CameraMover(Vec3 end, float seconds, bool follow) {
    // The start is read a frame later, so it takes in any move made since the glide was asked for.
    co_await NextFrame{};
    const Vec3 start = object->transform.Position();
    for (float passed = 0; passed < seconds; passed += Time().delta) {
        object->transform.SetPosition(glm::mix(start, end, passed / seconds));
        co_await NextFrame{};
    }
    // The loop ends before its share reaches 1, so the last step is set exactly. Only then may
    // following begin, or it would override the glide.
    object->transform.SetPosition(end);
    isCanUseClick = true;
    isFollowTarget = follow;
}

Routine CameraController::Turn(Quat to) {
    co_await NextFrame{};
    const Quat from = object->transform.Rotation();
    for (float passed = 0; passed < kSecondsOfView; passed += Time().delta) {
        object->transform.SetRotation(glm::slerp(from, to, passed / kSecondsOfView));
        co_await NextFrame{};
    }
    object->transform.SetRotation(to);
}

void CameraController::MoveCameraToVehicle(Vec3 pos) {
    isFollowTarget = false;
    const Vec3 from = object->transform.Position();
    // Keeps the camera's present height, and takes only x and z from the vehicle and the offset.
    StartRoutine(CameraMoverToVehicle(from, Vec3(pos.x, from.y, pos.z) + Vec3(offset.x, 0, offset.z), 4));
}

Routine CameraController::CameraMoverToVehicle(Vec3 start, Vec3 end, float speed) {
    UIAssistant::HideUI();
    isCanUseClick = false;
    for (int way = 0; way < 2; ++way) { // there and back
        const Vec3 goal = way == 0 ? end : start;
        // Each frame covers a share of what is left, so the camera slows down as it nears and
        // never quite arrives, hence the 0.1 metre limit. At speed 4 a frame of 0.05 seconds
        // covers a fifth. The cap at 1 keeps a long frame from overshooting.
        while (glm::distance(object->transform.Position(), goal) > 0.1f) {
            object->transform.SetPosition(
                glm::mix(object->transform.Position(), goal, std::min(1.f, Time().delta * speed)));
            co_await NextFrame{};
        }
        if (way == 0)
            co_await Seconds{0.5f};
    }
    UIAssistant::ShowUI();
    isFollowTarget = true;
}

} // namespace game
