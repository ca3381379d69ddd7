// Sends the hero where the ground is tapped, or to the thing there, which he opens, picks up or works at.
#include "hero/tap_to_walk.hpp"

#include "characters/hunted.hpp"
#include "core/news.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/doorway.hpp"
#include "locations/location_settings.hpp"
#include "locations/puzzles/locked_door_object.hpp"
#include "locations/see_through.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/render.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(MarkOver)

class TapToWalk : public Component {
public:
    float reach = 200; // metres from the camera

    void OnUpdate() override {
        const auto* hero = object->Get<PlayerMainCharacterController>();
        if (!hero)
            return;
        auto& work = hero->Work();
        if (beyond_)
            GoOnThroughTheDoor(work);
        if (leads_)
            LeadOn(*hero);
        // Real seconds: a tap in the middle of a blow counts after it, but not after what is said meanwhile.
        constexpr double soon = 2;
        const bool taps = Input::PointerDown() && !PointerOverInterface(Input::Pointer());
        if (taps)
            tap_ = Tap{Input::Pointer(), Time().unscaledNow + soon};
        if (!tap_)
            return;
        auto& movement = *object->Get<PlayerMovementController>();
        const bool busy = movement.State != CharacterState::Idle && movement.State != CharacterState::Moving;
        if (hero->IsBuilding() || Visitor::IsArriving || Time().unscaledNow > tap_->until)
            tap_.reset();
        if (tap_ && taps) { // he does no more by himself, and this blow at a tree is the last
            hero->AutoPlay().DisableAuto();
            if (busy)
                work.StopInteract();
        }
        if (!tap_ || busy)
            return;
        const Vec2 pixel = std::exchange(tap_, {})->pixel;
        const Camera* camera = Camera::Main();
        if (!camera)
            return;
        const MarkOver* mark = MarkAt(pixel, *camera);
        if (mark && !mark->givesWay)
            return GoTo(Marked(*mark));
        const auto ray = camera->ScreenRay(pixel);
        if (const Object* enemy = hero->Fight().enemyTarget.Get();
            enemy && MeetsBody(enemy->transform.Position(), ray.from, ray.direction))
            return Strike(*hero);
        const auto hit = Seen(ray.from, ray.direction);
        IInteractable* thing = TreeAt(ray.from, ray.direction, hit ? hit->distance : reach, work);
        if (!thing && hit)
            thing = Struck(*hit, work);
        if (!thing)
            thing = BodyAt(ray.from, ray.direction, work);
        if (!thing)
            thing = DrawnAt(ray.from, ray.direction, hit ? hit->distance : reach, work);
        if (!thing && hit)
            thing = Beside(*hit, work);
        const DoorObject* refuses = nullptr;
        if (!thing)
            thing = DoorAt(ray.from, ray.direction, work, refuses);
        if (!thing && refuses)
            return News::Urgent(Locale::TextOr(refuses->whyShut, ""));
        if (!thing && mark)
            return GoTo(Marked(*mark));
        Go(*hero, thing, thing ? std::nullopt : GroundAt(hit, ray.from, ray.direction));
        if (!thing)
            leads_ = Time().now + 0.4;
    }
    void GoTo(Object& marked) {
        const auto& hero = *object->Get<PlayerMainCharacterController>();
        if (&marked == hero.Fight().enemyTarget.Get())
            return Strike(hero);
        auto* thing = marked.Get<IInteractable>();
        if (thing && !(Usable(*thing, hero.Work()) && hero.Work().CanInteract(*thing)))
            thing = nullptr;
        Go(hero, thing, NearestWalkable(marked.transform.Position(), 3), true);
    }
    void GoTo(Vec3 ground) {
        Go(*object->Get<PlayerMainCharacterController>(), nullptr, NearestWalkable(ground, 3));
    }
    bool WillUse() const { return beyond_ && beyond_->thing; }
    DESCRIBE(TapToWalk, (Component), reach)

private:
    // Once: nobody is sent up to an infected only to be bitten.
    void Strike(const PlayerMainCharacterController& hero) {
        beyond_.reset();
        hero.Fight().Attack(true, true);
        hero.Fight().StopAttack();
    }

    void Go(const PlayerMainCharacterController& hero, IInteractable* thing, std::optional<Vec3> ground,
            bool whereverItLeads = false) {
        if (!thing && !ground)
            return;
        auto& movement = *object->Get<PlayerMovementController>();
        hero.Fight().StopMovingToEnemy();
        hero.Work().StopMovingToInteractable();
        movement.OnDestinationReached.Clear();
        beyond_.reset();
        const auto goal = thing ? NearestWalkable(ObjectOf(*thing).transform.Position(), 1.5f) : ground;
        if (const auto door = goal ? Doorway::Between(object->transform.Position(), *goal) : std::nullopt;
            door && movement.MoveTo(*door, 0.1f)) {
            beyond_ = Beyond{*goal, thing, Time().now + 20};
            return;
        }
        if (DoorObject* door = goal ? DoorBefore(*goal, whereverItLeads, hero.Work()) : nullptr;
            door && door != dynamic_cast<DoorObject*>(thing)) {
            hero.Work().Use(*door);
            beyond_ = Beyond{*goal, thing, Time().now + 20};
            return;
        }
        if (thing)
            hero.Work().Use(*thing);
        else if (!movement.MoveTo(*ground, 0.1f) && !Leads(object->transform.Position(), *ground))
            News::Urgent(Locale::TextOr("HUD/NoWayThere", "I can't get there"));
    }

    // The picture follows him, so that the ground under a held finger always lies ahead.
    void LeadOn(const PlayerMainCharacterController& hero) {
        const Camera* camera = Camera::Main();
        if (!camera || !Input::PointerHeld() || PointerOverInterface(Input::Pointer()) || hero.IsBuilding()) {
            leads_.reset();
            return;
        }
        auto& movement = *object->Get<PlayerMovementController>();
        if (Time().now < *leads_ ||
            (movement.State != CharacterState::Idle && movement.State != CharacterState::Moving))
            return;
        leads_ = Time().now + 0.2;
        const auto ray = camera->ScreenRay(Input::Pointer());
        if (const auto ground = GroundAt(Seen(ray.from, ray.direction), ray.from, ray.direction))
            movement.MoveTo(*ground, 0.1f);
    }
    std::optional<double> leads_; // from then on, if the finger still lies on the ground

    static Object& Marked(const MarkOver& mark) { return mark.thing ? *mark.thing : *mark.object->Parent(); }

    static bool Covers(const MarkOver& mark, Vec2 pixel, const Camera& camera) {
        const Vec3 middle = mark.object->transform.Position(), seen = camera.WorldToScreen(middle);
        if (seen.z <= 0)
            return false;
        if (mark.letters) {
            const UiRect& line = *mark.letters->object->Get<UiRect>();
            const Area area = line.OnScreen();
            const float drawn = std::min(1.f, mark.letters->PreferredWidth() / line.Size().x);
            return area.Contains(pixel) &&
                   std::abs(pixel.x - area.Centre().x) <= 0.5f * drawn * area.Size().x;
        }
        // As far away as its middle: what lies behind the camera is seen anywhere.
        const Vec3 rim = camera.WorldToScreen(middle + camera.object->transform.Right() * mark.size);
        return glm::distance(pixel, Vec2(seen)) < glm::distance(Vec2(rim), Vec2(seen));
    }
    static const MarkOver* MarkAt(Vec2 pixel, const Camera& camera) {
        const std::vector<MarkOver*> marks = FindAll<MarkOver>();
        const auto found =
            std::ranges::find_if(marks, [&](const MarkOver* mark) { return Covers(*mark, pixel, camera); });
        return found == marks.end() ? nullptr : *found;
    }

    struct Tap {
        Vec2 pixel;
        double until;
    };
    std::optional<Tap> tap_;

    // A shut door opens only when he stands before it, so that he walks there first.
    struct Beyond {
        Vec3 goal;
        Ref<IInteractable> thing;
        double until; // he has given up, or somebody holds him up
    };
    std::optional<Beyond> beyond_;

    static bool Leads(Vec3 from, Vec3 to) { return FindPath(from, to).status == PathStatus::Complete; }

    void GoOnThroughTheDoor(HeroWork& work) {
        auto& movement = *object->Get<PlayerMovementController>();
        const bool steered = movement.movementVector() != Vec3(0);
        if (steered || movement.IsDead() || Time().now > beyond_->until) {
            beyond_.reset();
            return;
        }
        if (movement.State != CharacterState::Idle || !Leads(object->transform.Position(), beyond_->goal))
            return;
        const Beyond beyond = *beyond_;
        beyond_.reset();
        if (beyond.thing)
            work.Use(*beyond.thing);
        else
            movement.MoveTo(beyond.goal, 0.1f);
    }

    // That he has to open first. Nobody is sent into a room that he hasn't seen because of a tap on its dark.
    DoorObject* DoorBefore(Vec3 goal, bool whereverItLeads, HeroWork& work) const {
        const Vec3 here = object->transform.Position();
        if (Leads(here, goal))
            return nullptr;
        for (DoorObject* door : FindAll<DoorObject>()) {
            const bool unseen = std::ranges::any_of(
                door->hiddenRoomObjects, [](const auto& cover) { return cover && cover->Active(); });
            if (door->IsOpen() || !door->MeshObstracle || !Usable(*door, work) ||
                (unseen && !whereverItLeads))
                continue;
            const Vec3 aside = door->object->transform.Forward() * 0.9f; // clear of its leaves
            const auto front = NearestWalkable(door->object->transform.Position() + aside, 0.5f),
                       back = NearestWalkable(door->object->transform.Position() - aside, 0.5f);
            if (front && back &&
                ((Leads(here, *front) && Leads(*back, goal)) || (Leads(here, *back) && Leads(*front, goal))))
                return door;
        }
        return nullptr;
    }

    // Whom a door or a fence holds back keeps nobody from his work.
    static bool IsHunted(const HeroWork& work) {
        constexpr float near = 15; // metres of way
        return work.object->Get<Hunted>()->HuntingEnemiesCount > 0 && LocationSettings::Instance &&
               std::ranges::any_of(LocationSettings::Instance->EnemyBaseControllers, [](const auto& enemy) {
                   return enemy && !enemy->IsDead() && enemy->DistanceToPlayer < near;
               });
    }

    // Whoever runs for his life means the way past a tree, a rock or a plant; a door or a box he opens.
    static bool Usable(const IInteractable& thing, const HeroWork& work) {
        const InteractionType type = thing.GetInteractionType();
        if (IsHunted(work) && (HeroWork::TakesBlows(type) || type == InteractionType::PickUp))
            return false;
        return (type == InteractionType::Chest || type == InteractionType::PickUp ||
                type == InteractionType::Mining || type == InteractionType::Felling ||
                type == InteractionType::Interacting || type == InteractionType::WreckingInterior ||
                type == InteractionType::None) &&
               thing.CanInteract() && ObjectOf(thing).Active() &&
               std::ranges::find(work.InteractionTag, ObjectOf(thing).Tag()) != work.InteractionTag.end();
    }

    // What the finger lies on. A wall that thins out before the hero is looked through.
    std::optional<RayHit> Seen(Vec3 from, Vec3 direction) const {
        const auto looksThrough = [](const Object& met) {
            const auto* wall = met.GetInParents<SeeThrough>();
            return wall && wall->IsThin() && !met.GetInParents<IInteractable>();
        };
        constexpr float aHair = 0.01f; // metres: a ray doesn't meet what it begins in
        float gone = 0;
        auto hit = CastRay(from, direction, reach);
        while (hit && looksThrough(*hit->collider->object)) {
            gone += hit->distance + aHair;
            hit = CastRay(from + direction * gone, direction, reach - gone);
        }
        if (hit)
            hit->distance += gone;
        return hit;
    }

    // Of a tree that is seen through only the foot counts: above it the ground behind is meant.
    static IInteractable* Struck(const RayHit& hit, HeroWork& work) {
        constexpr float foot = 0.8f; // metres
        auto* thing = hit.collider->object->GetInParents<IInteractable>();
        if (!thing || !Usable(*thing, work) || !work.CanInteract(*thing))
            return nullptr;
        const auto* crown = ObjectOf(*thing).GetInChildren<SeeThrough>();
        const bool through =
            crown && crown->IsThin() && hit.point.y > ObjectOf(*thing).transform.Position().y + foot;
        return through ? nullptr : thing;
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
                (IsHunted(work) && thing->GetInteractionType() == InteractionType::Chest))
                continue;
            const float distance = glm::distance(ObjectOf(*thing).transform.Position(), hit.point);
            if (distance < beside && work.CanInteract(*thing)) {
                beside = distance;
                nearest = thing.Get();
            }
        }
        return nearest;
    }

    // In the same room as he.
    bool Sees(const IInteractable& thing) const {
        constexpr float eyes = 1.3f; // metres: over a table
        const Vec3 from = object->transform.Position() + kUp * eyes;
        const Vec3 point = ObjectOf(thing).transform.Position();
        const Vec3 way{point.x - from.x, 0, point.z - from.z};
        const float length = glm::length(way);
        return length < 0.1f || !CastRay(from, way / length, length);
    }

    // The ground that is seen over a bush lies far behind it, and a wall may hide half a chest.
    IInteractable* DrawnAt(Vec3 from, Vec3 direction, float before, HeroWork& work) const {
        constexpr float widest = 3; // metres: what a cable or a house covers is mostly something else
        constexpr float behind = 3; // a wall as high as a room
        IInteractable* nearest = nullptr;
        float closest = before + behind;
        if (!LocationSettings::Instance)
            return nullptr;
        for (const auto& thing : LocationSettings::Instance->Interactables) {
            if (!thing || !Usable(*thing, work) || HeroWork::TakesBlows(thing->GetInteractionType()) ||
                dynamic_cast<const DoorObject*>(thing.Get()) ||
                (IsHunted(work) && thing->GetInteractionType() == InteractionType::Chest))
                continue;
            const auto* look = ObjectOf(*thing).GetInChildren<MeshRenderer>();
            if (!look)
                continue;
            const Bounds box = look->WorldBounds();
            float enters = 0, leaves = closest;
            for (int axis = 0; axis < 3; ++axis) {
                const float one = (box.min[axis] - from[axis]) / direction[axis],
                            other = (box.max[axis] - from[axis]) / direction[axis];
                enters = std::max(enters, std::min(one, other));
                leaves = std::min(leaves, std::max(one, other));
            }
            const bool hidden = enters > before;
            if (enters < leaves && std::max(box.Size().x, box.Size().z) < widest &&
                (!hidden || (thing->GetInteractionType() == InteractionType::Chest && Sees(*thing))) &&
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
    static std::optional<float> MeetsBody(Vec3 foot, Vec3 from, Vec3 direction) {
        constexpr float width = 0.4f, height = 1.9f; // metres
        const Vec2 flat(direction.x, direction.z), way(foot.x - from.x, foot.z - from.z);
        const float along = glm::dot(way, flat) / std::max(glm::dot(flat, flat), 1e-4f);
        const float up = from.y + direction.y * along - foot.y;
        const bool meets = along > 0 && up > 0 && up < height && glm::distance(flat * along, way) < width;
        return meets ? std::optional(along) : std::nullopt;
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
            const auto along = MeetsBody(ObjectOf(*thing).transform.Position(), from, direction);
            if (along && (!nearest || *along < closest) && work.CanInteract(*thing)) {
                nearest = thing.Get();
                closest = *along;
            }
        }
        return nearest;
    }

    // The finger passes through the leaves of a shut door, which have no shape either. From within, the room
    // before it is seen through the door, down to its foot. One that nobody can open now says why.
    IInteractable* DoorAt(Vec3 from, Vec3 direction, HeroWork& work, const DoorObject*& refuses) const {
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
            const bool before = eye.z * frame.ToLocal(object->transform.Position()).z > 0;
            if (along <= 0 || std::abs(at.x) >= aside || at.y <= 0 || at.y >= height ||
                !(before || at.y < foot || !look || !look->IsThin()))
                continue;
            if (Usable(*thing, work) && work.CanInteract(*thing))
                return thing.Get();
            if (door && !door->CanInteract() && !door->whyShut.empty())
                refuses = door;
        }
        return nullptr;
    }

    // A wall that was tapped may stand before the floor that is meant, as in a hut seen from above: of the
    // ground before it and behind it, what is nearer to walk to.
    std::optional<Vec3> GroundAt(const std::optional<RayHit>& hit, Vec3 from, Vec3 direction) const {
        const Vec3 here = object->transform.Position();
        const auto before = hit ? NearestWalkable(hit->point, 1) : std::nullopt;
        if (direction.y > -0.01f)
            return before;
        const Vec3 floor = from + direction * ((here.y - from.y) / direction.y);
        if (!before)
            return NearestWalkable(floor, 4);
        const auto behind = hit->point.y > here.y + 0.2f ? NearestWalkable(floor, 0.3f) : std::nullopt;
        const Path there = behind ? FindPath(here, *behind) : Path{};
        const bool nearer =
            there.status == PathStatus::Complete && there.Length() < FindPath(here, *before).Length();
        return nearer ? behind : before;
    }
};
REGISTER_COMPONENT(TapToWalk)

bool IsSentToUse(const Object& hero) {
    const auto* feet = hero.Get<TapToWalk>();
    const auto* work = hero.Get<HeroWork>();
    return (feet && feet->WillUse()) || (work && work->IsMovingToInteract());
}

static TapToWalk* Feet() {
    auto* hero = PlayerMainCharacterController::Instance.Get();
    return hero ? hero->object->Get<TapToWalk>() : nullptr;
}

void GoTo(Object& thing) {
    if (TapToWalk* feet = Feet())
        feet->GoTo(thing);
}

void GoTo(Vec3 ground) {
    if (TapToWalk* feet = Feet())
        feet->GoTo(ground);
}

} // namespace game
