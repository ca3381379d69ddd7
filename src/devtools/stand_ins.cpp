// Things that a finger drags about, in place of those who attack a base and those who clear it up.
#include "building/building_assistant.hpp"
#include "building/ruin.hpp"
#include "items/crafting_blueprint.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/particles.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

namespace {

// What the enemy and the cleaner share: they follow the finger across the ground at an unchanged
// height, and ask the same question before they touch a building.
class DraggedStandIn : public Component, public PointerHandler {
public:
    float distance = 18; // of what the finger touches, from the camera
    Vec3 startPosition{0};

    void SetStartPos() { object->transform.SetPosition(startPosition); }
    bool Drags() const override { return true; }
    bool DragsAtOnce() const override { return true; }
    void OnDrag(const PointerEvent& event) override {
        const Camera* camera = Camera::Main();
        if (!camera)
            return;
        const Camera::Ray ray = camera->ScreenRay(event.position);
        const float ahead = glm::dot(ray.direction, camera->object->transform.Forward());
        // The distance counts straight ahead of the camera, while the ray may run aslant. Dividing
        // by the cosine between them makes up for it: with a distance of 18 and a cosine of 0.5
        // the point lies 36 along the ray.
        const Vec3 under = ray.from + ray.direction * (distance / ahead);
        object->transform.SetPosition({under.x, object->transform.Position().y, under.z});
    }
    DESCRIBE(DraggedStandIn, (Component), distance, startPosition, SetStartPos)

protected:
    // False also for no item, no blueprint or no BuildingAssistant. Callers rely on that and must
    // ask this first, before they use the item or the Instance.
    static bool CanBeRuined(const BuildingItem* item) {
        const CraftingBlueprint* blueprint = item ? item->BuildingInventoryItem() : nullptr;
        return BuildingAssistant::Instance && blueprint && blueprint->isCanBeRuined;
    }
};

// Breaks whatever of the base it touches.
class EnemyTestController : public DraggedStandIn {
public:
    // The fire burns only while the finger is down, whatever the particles were set to before.
    void OnStart() override { ToggleFire(false); }
    void ToggleFire(bool isShow) {
        for (Particles* particles : object->GetAllInChildren<Particles>(true))
            particles->SetEmission(isShow);
    }
    void OnPointerDown(const PointerEvent&) override { ToggleFire(true); }
    void OnPointerUp(const PointerEvent&) override { ToggleFire(false); }
    void OnTriggerEnter(Collider& other) override {
        // The collider may sit on a part of the building, so its controller is looked for upwards.
        // Things that are no building leave the item null, which CanBeRuined turns down.
        auto* wall = other.object->GetInParents<BuildingController>();
        BuildingItem* item = wall ? wall->buildingItem : nullptr;
        // What has no durability left is already broken and takes no more damage.
        if (CanBeRuined(item) && item->durability > 0)
            BuildingAssistant::Instance->BringDamageBuilding(*item, 5000);
    }
    DESCRIBE(EnemyTestController, (DraggedStandIn), ToggleFire)
};
REGISTER_COMPONENT(EnemyTestController)

// Takes away the ruins that it touches.
class CleanerTestController : public DraggedStandIn {
public:
    void OnStart() override {
        const Vec3 at = object->transform.Position();
        Log::Info("({}, {}, {})", at.x, at.y, at.z);
    }
    void OnUpdate() override { // nothing of a ruin is solid, so none can be touched
        // Stores the present version of the transform and compares it with the one from the last
        // update, so that the search through all ruins is skipped while nothing has moved.
        if (std::exchange(place_, object->transform.Version()) == object->transform.Version())
            return;
        const Collider& own = *object->Get<Collider>();
        for (const auto* ruin : FindAll<BuildingDestroyedController>()) {
            const BuildingItem* item = ruin->building ? ruin->building->buildingItem : nullptr;
            const Vec3 lies = ruin->object->transform.Position();
            // A ruin counts as touched when its position lies less than 0.5 from the nearest point
            // of the cleaner's own collider. CanBeRuined stands before the durability because the
            // item may be null.
            if (glm::distance(own.ClosestPoint(lies), lies) < 0.5f && CanBeRuined(item) &&
                item->durability <= 0)
                BuildingAssistant::Instance->RemoveDestroyedObject(*item);
        }
    }
    DESCRIBE(CleanerTestController, (DraggedStandIn))

private:
    unsigned place_ = 0;
};
REGISTER_COMPONENT(CleanerTestController)

// Walks to where the player taps.
class RobotTestController : public Component {
public:
    Ref<NavAgent> agent;
    void MoveToLocation(Vec3 place) {
        agent->SetDestination(place);
        // An agent that was stopped has to be released, or the new destination alone would not set
        // it going.
        agent->SetStopped(false);
    }
    // Replaces whatever agent was set from outside by the one on this object. If there is none,
    // taps are ignored.
    void OnCreate() override { agent = object->Get<NavAgent>(); }
    void OnUpdate() override {
        const Camera* camera = Input::PointerDown() && agent ? Camera::Main() : nullptr;
        if (!camera)
            return;
        const Camera::Ray ray = camera->ScreenRay(Input::Pointer());
        // A tap that meets nothing within 100 units leaves the old destination as it is.
        if (const auto hit = CastRay(ray.from, ray.direction, 100))
            MoveToLocation(hit->point);
    }
    DESCRIBE(RobotTestController, (Component), agent)
};
REGISTER_COMPONENT(RobotTestController)

} // namespace
} // namespace game
