/*
 * Plays the story as somebody who does just what the guide tells him, and notes where that leads
 * nowhere. PlaySteps prepares each step and hands it to PlayStep, which lets time pass, listens
 * and obeys the present goal until the step asks nothing more. Obeying means travelling on the
 * map, walking to a thing and using it, or crafting. The counts of deeds, boxes and journeys are
 * shared by these methods and tell whether a round has changed anything. Detours, useless journeys
 * and steps that got stuck end up in turnBacks, inVain and stalls.
 */
#include "app/obedient_player.hpp"

#include "building/building_assistant.hpp"
#include "core/item_names.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/visited_place.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "inventory/ui_window.hpp"
#include "items/character_ui.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/player.hpp"
#include "locations/doors/door_object.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/guide/for_raiders.hpp"
#include "quests/place_on_map.hpp"
#include "quests/raiders/raider_quests.hpp"
#include "quests/story/find.hpp"
#include "runtime/math/random.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/events/event_place.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/travel/traveller.hpp"

namespace game {
using namespace rt;

namespace {

bool OnMap() {
    return ActiveSceneName() == "Locations";
}

// Needs a scene with the hero in it; Live therefore leaves off on the map and where there is no
// instance before it comes to this.
PlayerMainCharacterController& Hero() {
    return *PlayerMainCharacterController::Instance;
}

Vec3 At(const Object& thing) {
    return thing.transform.Position();
}

std::string Named(const QuestLocation& place) {
    return fmt::format("{} {}", place.scene, EnumName(place.difficulty));
}

// The rounded place goes with the name, so that two things with the same name count as different
// targets.
std::string Named(const Object* thing) {
    return thing ? fmt::format("{}@{:.0f},{:.0f}", thing->Name(), At(*thing).x, At(*thing).z) : "nothing";
}

// Where he uses it, by the shortest way; else the nearest ground.
std::optional<Vec3> Beside(const Object& thing) {
    // The thing's own points of use are tried first. Only if none can be reached do rings around
    // it follow, at 0 to 3 metres in steps of 45 degrees, and the first ring with a complete way
    // ends the search.
    std::optional<Vec3> nearest;
    float least = 0;
    const auto consider = [&](Vec3 spot) {
        const Vec3 here = At(*Hero().object);
        const auto ground = NearestWalkable(spot, 0.6f);
        const Path way = ground ? FindPath(here, *ground) : Path();
        // Where he already stands the way counts as 0, whatever length the path gives.
        const float metres = ground && glm::distance(here, *ground) < 0.1f ? 0 : way.Length();
        if (way.status == PathStatus::Complete && (!nearest || metres < least)) {
            nearest = ground;
            least = metres;
        }
    };
    if (const auto* used = thing.Get<InteractionObject>())
        for (const InteractionPoint& one : used->InteractionPosition)
            if (one.InteractionPosition)
                consider(At(*one.InteractionPosition));
    for (int away = 0; away <= 3 && !nearest; ++away)
        for (int turn = 0; turn < 360; turn += 45)
            consider(At(thing) + FromYaw(static_cast<float>(turn)) * Vec3(0, 0, away));
    return nearest;
}

} // namespace

const NextGoal& ObedientPlayer::Goal() {
    MiaQuests::Changed(); // it looks again
    return NextGoal::Now();
}

// Plays in slices of half a second and moves the trusted clock along with the game. At least one
// slice is played, and a last one isn't cut: Live(1.2) plays three, which makes 1.5 seconds, while
// Live(0.2) plays 0.2.
void ObedientPlayer::Live(float seconds) {
    for (float t = 0; t == 0 || t < seconds; t += 0.5f) {
        Play(std::min(0.5f, seconds));
        TrustedClock::Advance(std::min(0.5f, seconds));
        PlayerState::Instance->Recover();
        for (CollectionExtender* bag : FindAll<CollectionExtender>(true))
            bag->extendingCollection = nullptr; // else it shrinks again
        auto& bag = *PlayerManager::currentInventory()->inventoryCollections.front();
        bag.Resize(std::max(240u, bag.Size()));
        if (OnMap() || !PlayerMainCharacterController::Instance)
            continue;
        if (Hero().IsDead())
            Hero().Reanimate();
        for (auto* enemy : FindAll<EnemyCharacterController>()) {
            // Only hunters that can reach him and are less than 12 away die by themselves. The
            // others stay, because a step may ask him to fight them.
            const auto* mind = enemy->object->Get<EnemyMovementController>();
            if (!enemy->IsDead() && mind && mind->isHunting && enemy->isPathToPlayerAvailable() &&
                glm::distance(At(*enemy->object), At(*Hero().object)) < 12)
                enemy->Die();
        }
    }
}

bool ObedientPlayer::Speaks() {
    return !OnMap() && WholeStory::Speaks();
}

void ObedientPlayer::Hear() {
    // The bound ends a talk that would go on for ever, so the caller gets control back.
    for (int i = 0; i < 80 && Speaks(); ++i)
        Tap();
}

// --- ways

void ObedientPlayer::Target(const std::string& next) {
    // The same target twice in a row is one target. If he goes to A, then to B and then to A
    // again, the guide has turned him back, and that is noted.
    if (!targets_.empty() && targets_.back() == next)
        return;
    if (targets_.size() > 1 && targets_[targets_.size() - 2] == next)
        turnBacks.push_back(
            fmt::format("step {}: {}, {} and back, in {}", step_, next, targets_.back(), ActiveSceneName()));
    targets_.push_back(next);
}

// Through doors and past what hurts, until he can strike or open it.
bool ObedientPlayer::ReachByTaps(Object& thing) {
    // Held by reference that can be asked whether the thing still exists, since it may be
    // destroyed while he walks.
    const Ref<Object> to = &thing;
    // At most 120 half seconds, so one minute. It ends early with false when somebody speaks or
    // the goal has moved to another thing, and the next round then starts from the new goal.
    for (int i = 0; i < 120; ++i) {
        constexpr float atHand = 2; // metres
        if (!to || Speaks() || !Asks() || Goal().thing.Get() != to.Get())
            return false;
        const Vec3 here = At(*Hero().object);
        const auto beside = Beside(*to);
        if (beside && (glm::distance(here, *beside) < 0.1f || FindPath(here, *beside).Length() < atHand))
            return true;
        if (i == 0 || !Hero().object->Get<NavAgent>()->HasPath()) // he may still be on another way
            GoTo(*to);
        Live(0.5f);
    }
    return false;
}

// Enemies and doors are approached by real taps, since there the way itself matters. To all else
// he is moved along the path in short hops, with a little time played at each, and he stops when
// the goal changes on the way.
bool ObedientPlayer::WalkTo(Object& thing) {
    if (thing.Get<EnemyCharacterController>() || thing.Get<DoorObject>())
        return ReachByTaps(thing);
    const Ref<Object> to = &thing;
    auto& feet = *Hero().object->Get<NavAgent>();
    std::optional<Vec3> goal;
    for (int i = 0; i < 200 && to; ++i) {
        constexpr float second = 3.6f; // metres
        const Vec3 here = At(*Hero().object);
        goal = Beside(*to);
        if (!goal || glm::distance(here, *goal) < second)
            break;
        const Vec3 next = FindPath(here, *goal).corners.at(1);
        // Goes at most 3.6 metres and never past the next corner, so he doesn't cut through walls:
        // a corner 9 metres off gives 0.4 of the way, one 2 metres off is reached at once.
        feet.Warp(here + (next - here) * std::min(1.f, second / glm::distance(here, next)));
        Live(0.1f);
        if (Speaks() || !Asks() || Goal().thing.Get() != to.Get())
            return false;
    }
    const auto there = to ? NearestWalkable(At(*to), 1) : std::nullopt;
    // Counts as shut off also when he can stand beside it but the ground at the thing itself has
    // no complete way, as behind a fence.
    const bool shutOff =
        to && (!goal || (there && FindPath(At(*Hero().object), *there).status != PathStatus::Complete));
    if (Object* gate = shutOff ? FindObject("Gate") : nullptr; gate && gate->Get<DoorObject>()) {
        gate->Get<DoorObject>()->OpenDoor(); // its terminal wants a word
        Play(1);
        goal = Beside(*to);
    }
    // The last resort: any ground within 3 metres, even if no way leads there.
    if (to && !goal)
        goal = NearestWalkable(At(*to), 3);
    if (to && goal)
        feet.Warp(*goal);
    Play(0.1f);
    return static_cast<bool>(to);
}

// Waits up to 15 seconds for the new scene, passing over the one shown in between, and then plays
// on so that it has settled. The name has to be taken before the change begins.
void ObedientPlayer::Await(const std::string& before) {
    for (int i = 0; i < 60 && (ActiveSceneName() == before || ActiveSceneName() == "IntermediateScene"); ++i)
        Play(0.25f);
    Live(1.5f);
}

void ObedientPlayer::Leave(LocationExit& exit) {
    const std::string before = ActiveSceneName();
    // Only an exit to the map ends a visit. The flag is tested after the scene's name, so a door
    // to another part of the place leaves it set. The journey was in vain if no deed has been done
    // since arrival and the step still asks.
    if (exit.SceneNameTo == "Locations" && std::exchange(arrived_, false) && deeds_ == deedsBefore_ &&
        Asks()) {
        ++lost_;
        inVain.push_back(
            fmt::format("step {}: {}, {} boxes searched; {}", step_, sentTo_, searched_, Goal().text));
    }
    exit.ExitFromLocation();
    Await(before);
}

void ObedientPlayer::Travel(const NextGoal& goal) {
    const FindWayToLocation* place = PlaceOnMap(goal.place);
    // The place may not be on the map yet, so he waits and looks again in a later round.
    if (!place || !place->object->Active())
        return Live(20);
    Target(place->nameID);
    if (kLocName.Get() != place->nameID) { // else he is sent back to where he has just been
        Traveller::Instance->Go(*FindWayToLocation::Find(place->nameID), game::Travel::Walk);
        // Makes the journey's elapsed time longer than any way, so that he arrives during the next
        // half second.
        const_cast<Journey*>(Traveller::Instance->Way())->elapsed = 1e6f;
        Play(0.5f);
    }
    ++journeys;
    arrived_ = true;
    // Noted before he enters, because Leave compares with it to see whether the visit brought
    // anything.
    deedsBefore_ = deeds_;
    searched_ = 0;
    sentTo_ = Named(goal.place);
    FindFirst<EnterCurrentLocation>()->LevelEnter();
    Await("Locations");
}

// --- step after step

void ObedientPlayer::Obey() {
    // A copy, because walking and using ask for the goal again and would change it under his
    // hands.
    const NextGoal goal = Goal();
    if (WaitsForLevel(goal.step))
        return PlayerState::Instance->SaveLVL(5, true);
    if (OnMap())
        return Travel(goal);
    if (goal.thing) {
        Target(Named(goal.thing.Get()));
        // The thing is asked for a second time, since it can vanish during the walk.
        if (WalkTo(*goal.thing) && goal.thing) {
            Use(*goal.thing, goal);
            Live(1.2f);
        }
    } else if (goal.button) {
        Craft(goal);
    }
}

// Puts the counts of the step and of the running raider tasks into one text. PlayStep only
// compares it with the one before, so whatever is to count as progress has to appear in it.
std::string ObedientPlayer::Progress() const { // with the step
    const NextGoal& goal = Goal();
    std::string all = fmt::format("{} {}", goal.step.countFact, HasFound(goal.step.index));
    if (!IsForRaiders(goal.step))
        all += fmt::format(" {} {} {}", static_cast<int>(goal.step.type), static_cast<int>(goal.step.brings),
                           goal.step.shortMessage);
    for (const ItemMiaQuest& item : goal.step.items)
        all += fmt::format(" {}", item.countFact);
    if (RaiderQuests* raiders = RaiderQuests::Instance.Get())
        for (const int i : raiders->book.Numbers())
            if (raiders->book[i].Running())
                all += fmt::format(" {}:{}", i, raiders->book[i].countFact);
    return all;
}

std::string ObedientPlayer::Picture() {
    return fmt::format("{} {} {} {} {} {}", ActiveSceneName(), Goal().text, Named(Goal().thing.Get()), deeds_,
                       searched_, Progress());
}

// Goes round until the step asks nothing more or one of the limits below is reached.
void ObedientPlayer::PlayStep(int step) {
    step_ = step;
    targets_.clear();
    arrived_ = false;
    lost_ = 0;
    const int before = journeys;
    std::string progress;
    for (int i = 0, idle = 0;; ++i) {
        Live(i == 0 ? 1.5f : 0.2f); // by then all stand whom she speaks of
        Hear();
        if (!Asks())
            return;
        // The old text is returned while the new one takes its place, and the comparison then
        // reads the new one. In the first round the old text is empty, so that counts as progress,
        // too.
        if (std::exchange(progress, Progress()) != progress)
            Done();
        if (mishap && mishap()) {
            Done();
            // After a mishap he may have to leave with nothing done, and that journey must not
            // count as vain.
            arrived_ = false;
            continue;
        }
        const std::string picture = Picture();
        Obey();
        for (UIWindow* window : FindAll<UIWindow>())
            window->Hide(); // else nobody speaks to him
        // Counts rounds in a row that changed nothing; any change sets it back to 0.
        idle = Asks() && !Speaks() && Picture() == picture ? idle + 1 : 0;
        if (idle > 0)
            Live(20);
        // Gives up after nine idle rounds, which have waited 180 seconds in all, after six
        // journeys in vain, after 40 journeys, or in round 900.
        if (idle == 9 || lost_ == 6 || journeys == before + 40 || i == 900)
            return stalls.push_back(fmt::format("step {} in {}: \"{}\" leads to {}", step, ActiveSceneName(),
                                                Goal().text, Named(Goal().thing.Get())));
    }
}

void ObedientPlayer::Furnish(int before) { // as the steps before have left his home and the raiders
    using enum ItemName;
    // Each piece belongs to the step that has him build it and is placed only if that step is
    // already behind him: before step 30 he gets the bonfire, the box and the table, but not yet
    // the melting plant.
    for (const auto& [since, what] :
         {std::pair(14, Furniture_Bonfire), std::pair(17, Furniture_Box),
          std::pair(28, Furniture_CarpentryTable), std::pair(30, Furniture_MeltingPlant),
          std::pair(35, FurnitureCompleted_RadioCompleted)})
        if (since < before)
            Place(what);
    if (before >= 54) {
        kRaiderStatus.Set(before == 54 ? RaiderStatus::Called : RaiderStatus::SentOut);
        kNextEvent.Set(before == 54 ? kRaiderCamp : kRaidersTarget);
        PlayerPrefsExtend::SetInt(kEventPlaces[kRaiderCamp].Key("ActiveLockSave"), 1);
    }
}

void ObedientPlayer::PlaySteps(int first, int last, int seed) {
    Random::Seed(seed);
    for (const MiaQuest& one : ReadStory()) {
        if (one.index < first || one.index > last)
            continue;
        const int level = one.index < 20   ? 4
                          : one.index < 32 ? 6
                          : one.index < 56 ? 8
                          : one.index < 60 ? 10
                                           : 11;
        // His level is only ever raised, so a higher one from an earlier step stays.
        PlayerState::Instance->SaveLVL(std::max(PlayerState::Instance->LVL, level), true);
        if (one.index == first)
            Furnish(first);
        // Comes after Furnish, so that a test can still change what that has set up.
        if (one.index == first && arrange)
            arrange();
        // Normally a step begins where the one before has ended. Once any step has got stuck that
        // state is of no use, so from then on each one starts from a stored beginning.
        if (one.index == first || !stalls.empty()) {
            kLocName.Set("Home");
            Stored(one.index);
        }
        Hear();
        if (Index() <= one.index) // else he was spared it
            PlayStep(one.index);
    }
}

} // namespace game
