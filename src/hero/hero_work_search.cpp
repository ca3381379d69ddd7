// What he would use now: the nearest that he can reach, has the tool for, and room for what it gives.
#include "characters/ragdoll_die.hpp"
#include "characters/resource_controller.hpp"
#include "core/game_scenes.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_tools.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "items/full_bag.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "locations/doors/portal_enter.hpp"
#include "locations/i_mechanism.hpp"
#include "locations/location_settings.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/scene_change.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// A bench or a terminal serves again and again; a plant or a body only once.
static bool Serves(const IInteractable& thing) {
    const InteractionType type = thing.GetInteractionType();
    return type == InteractionType::Interacting || type == InteractionType::InteractingELock ||
           ObjectOf(thing).Tag() == "Bench";
}

static std::ptrdiff_t LeftIn(const BoxTrigger& box) {
    const auto& items = box.items();
    return std::ssize(items) - std::ranges::count(items, nullptr);
}

// How much lies in a body of his own; 0 in all else.
static std::ptrdiff_t LeftOnHisBody(const Object& thing) {
    const auto* box = thing.Get<BoxTrigger>();
    return box && box->IsHisBody() ? LeftIn(*box) : 0;
}

// Metres that a box which he has looked into counts as farther away: what he left there he has left, unless
// the story still marks it, or it is a body at his feet. At home they keep his things.
static float Farther(const IInteractable& thing, float distance) {
    constexpr float looked = 3;
    const Object& its = ObjectOf(thing);
    const auto* box = its.Get<BoxTrigger>();
    const bool atHisFeet =
        box && box->isLoot && distance <= thing.GetMaximumInteractionDistance() && LeftIn(*box) > 0;
    const bool done = box && !box->firstCheck && ActiveSceneName() != GameScenes::home && !atHisFeet &&
                      LeftOnHisBody(its) == 0 && distance >= HeroWork::MarkedFrom(thing);
    return done ? looked : 0;
}

// A door at hand that nobody can open now. Who means it is told why, and not led out beside it.
static const DoorObject* ShutForNow(Vec3 here) {
    constexpr float atHand = 2; // metres
    for (const DoorObject* door : FindAll<DoorObject>())
        if (!door->whyShut.empty() && !door->IsOpen() && !door->CanInteract() &&
            glm::distance(door->object->transform.Position(), here) < atHand)
            return door;
    return nullptr;
}

static bool HasFurnitureBehind(const IInteractable& wall) { // so it is left alone
    const auto* kept = ObjectOf(wall).Get<IMechanism>();
    return wall.GetInteractionType() == InteractionType::WreckingWalls && !wall.CanInteract() && kept &&
           !kept->IsBroken();
}

bool HeroWork::InAStroke() const {
    return InteractionFlag() && object->Get<PlayerMovementController>()->State == CharacterState::Interacting;
}

void HeroWork::FindInteractable() {
    const bool byHimself = ByHimself();
    if (InAStroke() || ((LockInteractionTarget() || IsMovingToInteract()) && !byHimself))
        return ShowInteractionIcon();
    struct Candidate {
        float distance; // how far it seems, if he can go straight there
        float farther;  // than it is
        IInteractable* thing;
        Object* object;
    };
    static std::vector<Candidate> candidates; // kept for its memory
    candidates.clear();
    auto& all = LocationSettings::Instance->Interactables;
    std::erase_if(all, [](auto& thing) { return !thing; });
    const Vec3 here = object->transform.Position();
    for (const auto& listed : all) {
        IInteractable& thing = *listed;
        Object& its = ObjectOf(thing);
        const float distance = glm::distance(here, its.transform.Position());
        if (distance < resourcesSearchRange && its.Active() && MayUse(thing) &&
            std::ranges::find(InteractionTag, its.Tag()) != InteractionTag.end()) {
            const bool leadsOut = its.Get<PortalEnter>(); // what else is in reach comes first
            if (leadsOut && ShutForNow(here))
                continue;
            const float left = leadsOut ? 3 : Farther(thing, distance),
                        farther = byHimself || left > 0 ? left : -Inviting(thing);
            candidates.push_back({distance + farther, farther, &thing, &its});
        }
    }
    std::ranges::sort(candidates, {}, &Candidate::distance);
    if (const Wish wished = byHimself ? HeroAutoPlay::Wished() : Wish())
        std::ranges::stable_partition(candidates, [&](const Candidate& one) { return wished(*one.thing); });

    const bool heap = !candidates.empty() && LeftOnHisBody(*candidates.front().object) > 0;
    if (heap) {                   // of it, the fullest
        constexpr float wide = 3; // metres from the nearest
        const float reach = candidates.front().distance + wide;
        std::ranges::stable_sort(candidates, std::greater(), [reach](const Candidate& one) {
            return one.distance < reach ? LeftOnHisBody(*one.object) : 0;
        });
    }

    const Ref<Object> former = interactionTarget;
    interactionTarget = nullptr;
    noRoomForIt_ = noRoomForWish = false;
    if (!candidates.empty())
        candidates.front().thing->ResetInventoryCheck();
    float nearest = resourcesSearchRange; // by the way there: a fence or a wall may lie between
    for (const Candidate& candidate : candidates) {
        const bool first = byHimself || heap;
        if (!first && candidate.distance >= nearest)
            break;
        if (!Suits(*candidate.thing))
            continue;
        constexpr float detour = 4; // metres: what lies behind a wall isn't meant
        const float way = first ? 0 : HowFar(*candidate.thing), away = way + candidate.farther;
        if (!first && (away >= nearest || way > candidate.distance - candidate.farther + detour))
            continue;
        interactionTarget = candidate.object;
        nearest = away;
        if (first)
            break;
    }
    if (former && former != interactionTarget)
        if (auto* thing = former->Get<IInteractable>())
            ResourceController::Mark(thing->GetResourceController(), false);
    if (interactionTarget)
        ResourceController::Mark(interactionTarget->Get<IInteractable>()->GetResourceController(), true);
    ShowInteractionIcon();
}

static constexpr float kAFewSteps = 2.5f; // metres

// Each wall that falls calls the infected: no press that was meant for something else may begin one. He
// stands right before it and looks at it, unless it is a door, and has gone there since he used anything
// else. To the door that the story has marked he goes a few steps, as to all that it marks.
bool HeroWork::MeansWall(const IInteractable& wall) const {
    if (&ObjectOf(wall) == begun_.Get())
        return true;
    const float away = glm::distance(wall.GetObjectPoint().Position(), object->transform.Position());
    const bool markedDoor = wall.TakesTaps() && MarkedFrom(wall) > 0 && away < kAFewSteps;
    if ((!IsAtHand(wall) && !markedDoor) || hasJustUsed_)
        return false;
    if (wall.TakesTaps())
        return true;
    constexpr float overABed = 0.6f; // metres
    const Transform& his = object->transform;
    const auto met = CastRay(his.Position() + kUp * overABed, his.Rotation() * kForward,
                             wall.GetMaximumInteractionDistance(), kGivesCover);
    return met && met->collider->object->GetInParents<IInteractable>() == &wall;
}

// By himself he only gathers.
bool HeroWork::MayUse(IInteractable& interactable) const {
    const InteractionType type = interactable.GetInteractionType();
    const bool storesThings =
        type == InteractionType::Chest && ActiveSceneName() == GameScenes::home && !ByHimself() &&
        glm::distance(interactable.GetObjectPoint().Position(), object->transform.Position()) <
            kAFewSteps; // an empty chest in the yard too
    // He may still have to find something in a box that he has emptied.
    const bool marked = MarkedFrom(interactable) > 0;
    if ((!interactable.Offered() && !storesThings && !marked) ||
        (type == InteractionType::WreckingWalls && !MeansWall(interactable)))
        return false;
    // Nobody is led back to what he has left in a box.
    const auto* box = ObjectOf(interactable).Get<BoxTrigger>();
    if (box && !box->firstCheck && !IsAtHand(interactable) && !marked)
        return false;
    return !ByHimself() || type == InteractionType::PickUp || type == InteractionType::Mining ||
           type == InteractionType::Felling;
}

bool HeroWork::Suits(IInteractable& interactable) {
    if (ByHimself() && !interactable.CheckInventory()) {
        auto& byHimself = *object->Get<HeroAutoPlay>();
        byHimself.ReportFullBag();
        noRoomForWish = noRoomForWish || (interactable.CanInteract() && byHimself.IsSentFor(interactable));
        return false;
    }
    if (!interactable.CanInteract() || !CanInteract(interactable) ||
        object->Get<HeroAutoPlay>()->LeavesInPlace(interactable))
        return false;
    const bool room = interactable.CheckInventory();
    noRoomForIt_ |= !room;
    return room && Reaches(interactable);
}

bool HeroWork::Reaches(const IInteractable& interactable) const {
    Object* lookAt = nullptr;
    return StandsAt(interactable, lookAt) || WayTo(interactable);
}

bool HeroWork::IsAtHand(const IInteractable& interactable) const {
    return glm::distance(interactable.GetObjectPoint().Position(), object->transform.Position()) <=
           interactable.GetMaximumInteractionDistance();
}

// By how many metres it seems nearer than it is: at hand comes first what he is breaking open, then what the
// story has marked or what lay in the former, then a box or body that he hasn't searched, then what he faces,
// then what can be used for more. After a fight the dead who lie a few steps off come before trees.
float HeroWork::Inviting(const IInteractable& interactable) const {
    const Vec3 here = object->transform.Position();
    const bool atHand = IsAtHand(interactable);
    if (atHand && &ObjectOf(interactable) == begun_.Get())
        return 100;
    const float away = glm::distance(interactable.GetObjectPoint().Position(), here);
    if (away < MarkedFrom(interactable))
        return 50;
    const auto* box = ObjectOf(interactable).Get<BoxTrigger>();
    const bool unsearched = box ? box->firstCheck // or still shut
                                : interactable.GetInteractionType() == InteractionType::WreckingInterior;
    if (away < 3 && unsearched && begun_ &&
        glm::distance(begun_->transform.Position(), interactable.GetObjectPoint().Position()) < kWithin)
        return 50;              // what he has just broken open
    constexpr float aFight = 5; // metres: so far apart its dead lie
    if (!atHand)
        return unsearched && box && box->isLoot && away < aFight ? 12 : 0;
    constexpr float ahead = 0.5f; // cosine: 60 degrees to each side
    const Vec3 way = interactable.GetObjectPoint().Position() - here;
    const Vec3 flat{way.x, 0, way.z}, looks = object->transform.Rotation() * kForward;
    const bool faced = glm::dot(flat, looks) >= ahead * glm::length(flat);
    const bool door = interactable.GetInteractionType() == InteractionType::WreckingWalls &&
                      interactable.TakesTaps(); // rather than the wall beside it
    return (unsearched ? 9.f : 0.f) + (door ? 5.f : 0.f) + (faced ? 4.f : 0.f) +
           (Serves(interactable) ? 2.f : 0.f);
}

float HeroWork::HowFar(const IInteractable& interactable) const {
    Object* lookAt = nullptr;
    const Vec3 here = object->transform.Position(), there = ObjectOf(interactable).transform.Position();
    if (StandsAt(interactable, lookAt))
        return glm::distance(here, there);
    const auto way = WayTo(interactable);
    return way ? FindPath(here, way->goal).Length() + glm::distance(way->goal, there) : resourcesSearchRange;
}

void HeroWork::ShowInteractionIcon() {
    Asset<Sprite> icon;
    if (auto* thing = interactionTarget ? interactionTarget->Get<IInteractable>() : nullptr;
        thing && IsAtHand(*thing)) {
        CanInteract(*thing); // since then others may have been tested
        const Instrument* tool = object->Get<HeroTools>()->Find(interactionCheckInstrument);
        icon = tool ? ItemManager::database()[tool->InstrumentBase].icon : thing->GetInteractionIcon();
    }
    WorkSeen(icon);
}

void HeroWork::DeselectAllObjects() {
    if (!LocationSettings::Instance)
        return;
    auto& all = LocationSettings::Instance->Interactables;
    std::erase_if(all, [](auto& thing) { return !thing; });
    for (const auto& thing : all)
        ResourceController::Mark(thing->GetResourceController(), false);
}

// --- why there is nothing

std::string HeroWork::WhyNothingToUse() const {
    if (noRoomForIt_)
        return FullBagText();
    if (const DoorObject* door = ShutForNow(object->transform.Position()))
        return Locale::TextOr(door->whyShut, "");
    const std::string lacks = LacksToolFor([this](const IInteractable& thing) { return IsAtHand(thing); });
    if (!lacks.empty())
        return lacks;
    const bool wall = std::ranges::any_of(LocationSettings::Instance->Interactables, [&](const auto& thing) {
        return thing && HasFurnitureBehind(*thing) && IsAtHand(*thing);
    });
    return wall
               ? Locale::TextOr("HUD/FurnitureBehind", "Furniture stands right behind this wall: try another")
               : Locale::TextOr("HUD/NothingNear", "Nothing to use here");
}

std::string HeroWork::LacksToolFor(const Wish& among) const {
    const auto& tools = *object->Get<HeroTools>();
    IInteractable* nearest = nullptr;
    float distance = 0;
    for (const auto& thing : LocationSettings::Instance->Interactables) {
        RequiredInstrument carried{};
        if (!thing || !ObjectOf(*thing).Active() || !thing->CanInteract() || !thing->Offered() ||
            !among(*thing) || tools.CanInteract(*thing, carried))
            continue;
        const float away = glm::distance(thing->GetObjectPoint().Position(), object->transform.Position()) -
                           Inviting(*thing); // as he would choose it with the tool
        if (!nearest || away < distance) {
            distance = away;
            nearest = thing.Get();
        }
    }
    // Its list begins with the simplest tool that will do.
    const Instrument* tool = nearest ? tools.Find(nearest->GetRequiredInstruments().front()) : nullptr;
    if (!tool)
        return {};
    return Locale::Fill(Locale::TextOr("HUD/NeedsTool", "You need a tool for this: {[tool]}"), "tool",
                        ItemManager::database()[tool->InstrumentBase].nameLocalize());
}

} // namespace game
