#include "hero/under_finger.hpp"

#include "characters/base_character_controller.hpp"
#include "core/the_hero.hpp"
#include "hero/hero_work.hpp"
#include "hero/mark_over.hpp"
#include "hero/sight_line.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/location_settings.hpp"
#include "locations/puzzles/locked_door_object.hpp"
#include "locations/see_through.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/render.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// Whom a door or a fence holds back keeps nobody from his work, nor does who has yet to notice him.
bool HunterIsNear() {
    constexpr float near = 15; // metres of way
    return LocationSettings::Instance &&
           std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, [](const auto& enemy) {
               return enemy && enemy->hunter.Hunts() && enemy->DistanceToPlayer < near;
           });
}

// Whoever runs for his life means the way past a tree, a rock or a plant; a door or a box he opens.
bool Usable(const IInteractable& thing, const HeroWork& work) {
    const InteractionType type = thing.GetInteractionType();
    if (HunterIsNear() && (HeroWork::TakesBlows(type) || type == InteractionType::PickUp))
        return false;
    return type != InteractionType::InteractingELock && thing.TakesTaps() && thing.CanInteract() &&
           ObjectOf(thing).Active() &&
           std::ranges::find(work.InteractionTag, ObjectOf(thing).Tag()) != work.InteractionTag.end();
}

// Of a tree that is seen through only the foot counts: above it the ground behind is meant. A wrecked bus is
// searched from either side.
static IInteractable* Struck(const RayHit& hit, const HeroWork& work) { // he may lack the tool for it
    constexpr float foot = 0.8f;                                        // metres
    auto* thing = hit.collider->object->GetInParents<IInteractable>();
    if (!thing || !Usable(*thing, work))
        return nullptr;
    const auto* crown = ObjectOf(*thing).GetInChildren<SeeThrough>();
    const bool through = crown && crown->IsThin() && thing->GetInteractionType() != InteractionType::Chest &&
                         hit.point.y > ObjectOf(*thing).transform.Position().y + foot;
    return through ? nullptr : thing;
}

// Metres. A body lies where its limbs do, and those of great creatures far from its middle.
static float Away(const Object& thing, const RayHit& hit) {
    const auto* box = thing.Get<BoxTrigger>();
    const auto* body = box && box->isLoot ? thing.GetInParents<SkinnedRenderer>() : nullptr;
    const bool touched = body && hit.collider->object->GetInParents<SkinnedRenderer>() == body;
    return touched ? 0 : glm::distance(thing.transform.Position(), hit.point);
}

// A body, bush or closed door has no shape of its own to hit; a tree or a rock has. Bodies lie about in
// every fight.
static IInteractable* Beside(const RayHit& hit, HeroWork& work) {
    if (!LocationSettings::Instance || hit.collider->object->GetInParents<IInteractable>())
        return nullptr;
    IInteractable* nearest = nullptr;
    float beside = 1.2f; // metres
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        if (!thing || !Usable(*thing, work) || HeroWork::TakesBlows(thing->GetInteractionType()) ||
            (HunterIsNear() && thing->GetInteractionType() == InteractionType::Chest))
            continue;
        const float distance = Away(ObjectOf(*thing), hit);
        if (distance < beside && work.CanInteract(*thing)) {
            beside = distance;
            nearest = thing.Get();
        }
    }
    return nearest;
}

static bool IsBody(const IInteractable& thing) {
    const auto* box = ObjectOf(thing).Get<BoxTrigger>();
    return box && box->isLoot;
}

// The ground that is seen over a bush lies far behind it, and a wall may hide half a chest.
static IInteractable* DrawnAt(Vec3 from, Vec3 direction, float before, HeroWork& work) {
    constexpr float widest = 3; // metres: what a cable or a house covers is mostly something else
    constexpr float behind = 3; // a wall as high as a room
    constexpr float overATable = 1.3f;
    const Vec3 here = work.object->transform.Position();
    IInteractable* nearest = nullptr;
    float closest = before + behind;
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        if (!thing || !Usable(*thing, work) || HeroWork::TakesBlows(thing->GetInteractionType()) ||
            dynamic_cast<const DoorObject*>(thing.Get()) ||
            (HunterIsNear() && thing->GetInteractionType() == InteractionType::Chest))
            continue;
        const auto* look = ObjectOf(*thing).GetInChildren<MeshRenderer>();
        if (!look)
            continue;
        const Bounds box = look->WorldBounds();
        const float enters = Enters(box, from, direction);
        const bool hidden = enters > before;
        if (enters < closest && std::max(box.Size().x, box.Size().z) < widest &&
            (!hidden || (thing->GetInteractionType() == InteractionType::Chest &&
                         IsOpen(here, ObjectOf(*thing).transform.Position(), overATable))) &&
            work.CanInteract(*thing)) {
            nearest = thing.Get();
            closest = enters;
        }
    }
    return nearest;
}

// A trunk is thin, and the crown that the player taps stands over ground far behind it.
static IInteractable* TreeAt(Vec3 from, Vec3 direction, float before, HeroWork& work) {
    IInteractable* nearest = nullptr;
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        if (!thing || thing->GetInteractionType() != InteractionType::Felling || !Usable(*thing, work))
            continue;
        const auto* crown = ObjectOf(*thing).GetInChildren<SeeThrough>();
        const auto along = crown ? crown->Meets(from, direction) : std::nullopt;
        if (along && *along < before && work.CanInteract(*thing)) {
            nearest = thing.Get();
            before = *along;
        }
    }
    return nearest;
}

// How far along the ray: so stands the head of somebody, over ground far behind him.
std::optional<float> MeetsBody(const Camera::Ray& ray, Vec3 foot, float height) {
    const auto& [from, direction] = ray;
    constexpr float width = 0.4f, man = 1.9f; // metres
    const Vec2 flat(direction.x, direction.z), way(foot.x - from.x, foot.z - from.z);
    const float along = glm::dot(way, flat) / std::max(glm::dot(flat, flat), 1e-4f);
    const float up = from.y + direction.y * along - foot.y;
    const bool meets =
        along > 0 && up > 0 && up < std::max(height, man) && glm::distance(flat * along, way) < width;
    return meets ? std::optional(along) : std::nullopt;
}

static const MeshData* BodyOf(const BaseCharacterController& enemy) {
    const auto* look = enemy.object->Get<SkinnedRenderer>();
    return look ? look->mesh.Get() : nullptr;
}

static std::optional<float> MeetsMiddle(const Camera::Ray& ray, const BaseCharacterController& enemy) {
    const MeshData* body = BodyOf(enemy);
    const Transform& place = enemy.object->transform;
    return MeetsBody(ray, place.Position(), body ? body->max.y * place.Scale().y : 0);
}

// Of what stands rooted, a gun on its column: whatever is drawn but the plate on which one walks.
static std::optional<float> MeetsParts(const Camera::Ray& ray, const Object& rooted) {
    constexpr float plate = 0.3f; // metres
    std::optional<float> nearest;
    for (const MeshRenderer* part : rooted.GetAllInChildren<MeshRenderer>())
        if (const auto along = part->Meets(ray.from, ray.direction);
            along && (!nearest || *along < *nearest) &&
            ray.from.y + ray.direction.y * *along > rooted.transform.Position().y + plate)
            nearest = along;
    return nearest;
}

// Great creatures are broader than a man, and beasts longer.
static std::optional<float> MeetsRest(const Camera::Ray& ray, const BaseCharacterController& enemy) {
    const MeshData* body = BodyOf(enemy);
    if (!body)
        return MeetsParts(ray, *enemy.object);
    const Transform& place = enemy.object->transform;
    const Vec3 eye = place.ToLocal(ray.from);
    const float enters = Enters({body->min, body->max}, eye, place.ToLocal(ray.from + ray.direction) - eye);
    return enters < kNever ? std::optional(enters) : std::nullopt;
}

static Vec3 VelocityOf(const Object& one) {
    const auto* agent = one.Get<NavAgent>();
    return agent ? agent->Velocity() : Vec3(0);
}

// A hand comes late after whoever runs at the hero, and the picture moves with him.
static std::optional<float> MetJustNow(const Camera::Ray& ray, const BaseCharacterController& enemy) {
    if (!enemy.hunter.Hunts() || !TheHero::object)
        return std::nullopt;
    const Vec3 moves = VelocityOf(*enemy.object) - VelocityOf(*TheHero::object);
    for (const float ago : {0.1f, 0.2f}) // seconds
        if (const auto along = MeetsBody(ray, enemy.object->transform.Position() - moves * ago))
            return along;
    return std::nullopt;
}

BaseCharacterController* EnemyUnder(const Camera::Ray& ray) {
    if (!LocationSettings::Instance)
        return nullptr;
    // Somebody may stand at a great one's side.
    for (const auto meets : {MeetsMiddle, MeetsRest, MetJustNow}) {
        BaseCharacterController* nearest = nullptr;
        float closest = kSightReach;
        for (const auto& enemy : LocationSettings::Instance->EnemyBaseControllers)
            if (const auto along = enemy && !enemy->IsDead() ? meets(ray, *enemy) : std::nullopt;
                along && *along < closest) {
                nearest = enemy.Get();
                closest = *along;
            }
        if (nearest)
            return nearest;
    }
    return nullptr;
}

// Somebody who only waits for a word.
static IInteractable* BodyAt(Vec3 from, Vec3 direction, HeroWork& work) {
    IInteractable* nearest = nullptr;
    float closest = 0;
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        if (!thing || thing->GetInteractionType() != InteractionType::None || !Usable(*thing, work))
            continue;
        const auto along = MeetsBody({from, direction}, ObjectOf(*thing).transform.Position());
        if (along && (!nearest || *along < closest) && work.CanInteract(*thing)) {
            nearest = thing.Get();
            closest = *along;
        }
    }
    return nearest;
}

// Whatever else the finger may lie on: a plant under its arrow, and the crown of the pine beside it.
static IInteractable* MarkedAt(const Camera::Ray& ray, HeroWork& work) {
    const std::vector<MarkOver*> marks = FindAll<MarkOver>();
    const auto isMarked = [&](const IInteractable& thing) {
        const auto* hinted = dynamic_cast<const HintedPickUp*>(&thing);
        return (hinted && hinted->hintArrow && hinted->hintArrow->Active()) ||
               std::ranges::any_of(
                   marks, [&](const MarkOver* mark) { return mark->thing.Get() == &ObjectOf(thing); });
    };
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables)
        if (thing && MeetsBody(ray, ObjectOf(*thing).transform.Position()) && isMarked(*thing) &&
            Usable(*thing, work) && work.CanInteract(*thing))
            return thing.Get();
    return nullptr;
}

// The finger passes through the leaves of a shut door, which have no shape either. From within, the room
// before it is seen through the door, down to its foot. One that nobody can open now refuses. If something
// else lies under the finger, only a door counts that hides it.
static IInteractable* DoorAt(Vec3 from, Vec3 direction, HeroWork& work, const IInteractable* other,
                             const DoorObject*& refuses) {
    constexpr float aside = 0.8f, height = 2.3f, foot = 1; // metres
    if (!LocationSettings::Instance)
        return nullptr;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        const auto* door = dynamic_cast<const DoorObject*>(thing.Get());
        if (!(door ? !door->IsOpen() && door->MeshObstracle
                   : dynamic_cast<const LockedDoorObject*>(thing.Get()) != nullptr))
            continue;
        const Object& leaves = ObjectOf(*thing);
        const Transform& frame = leaves.transform;
        const Vec3 eye = frame.ToLocal(from), way = frame.ToLocal(from + direction) - eye;
        const float along = std::abs(way.z) > 1e-4f ? -eye.z / way.z : -1;
        const Vec3 at = eye + way * along;
        const auto* look = leaves.GetInChildren<SeeThrough>();
        const bool before = eye.z * frame.ToLocal(work.object->transform.Position()).z > 0;
        const bool hides =
            other && before && eye.z * frame.ToLocal(ObjectOf(*other).transform.Position()).z < 0;
        if (along <= 0 || std::abs(at.x) >= aside || at.y <= 0 || at.y >= height ||
            !(other ? hides : before || at.y < foot || !look || !look->IsThin()))
            continue;
        if (Usable(*thing, work) && work.CanInteract(*thing))
            return thing.Get();
        if (door && !door->CanInteract())
            refuses = door;
    }
    return nullptr;
}

IInteractable* ThingUnder(const Camera::Ray& ray, HeroWork& work, const DoorObject*& refuses) {
    const auto& [from, direction] = ray;
    const auto hit = Seen(from, direction);
    const float before = hit ? hit->distance : kSightReach;
    if (IInteractable* marked = MarkedAt(ray, work))
        return marked;
    IInteractable* thing = nullptr;
    if (hit) // bodies lie about under trees too
        if (IInteractable* body = Beside(*hit, work); body && IsBody(*body))
            thing = body;
    if (!thing)
        thing = TreeAt(from, direction, before, work);
    if (!thing && hit)
        if (IInteractable* struck = Struck(*hit, work); struck && work.CanInteract(*struck))
            thing = struck;
    if (!thing)
        thing = BodyAt(from, direction, work);
    if (!thing)
        thing = DrawnAt(from, direction, before, work);
    if (!thing && hit)
        thing = Beside(*hit, work);
    IInteractable* door = DoorAt(from, direction, work, thing, refuses);
    return door || refuses ? door : thing;
}

std::string LackingToolUnder(const Camera::Ray& ray, const HeroWork& work) {
    const auto hit = Seen(ray.from, ray.direction);
    const IInteractable* struck = hit ? Struck(*hit, work) : nullptr;
    return struck ? work.LacksToolFor([struck](const IInteractable& thing) { return &thing == struck; }) : "";
}

} // namespace game
