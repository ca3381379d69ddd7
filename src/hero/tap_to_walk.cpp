// Sends the hero where the ground is tapped, or to the thing there, which he opens, picks up or works at.
#include "hero/tap_to_walk.hpp"

#include "core/news.hpp"
#include "hero/dangers.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/lookout.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/sight_line.hpp"
#include "hero/under_finger.hpp"
#include "inventory/ui_window.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/doorway.hpp"
#include "locations/location_settings.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(MarkOver)

Area LettersOnScreen(const Text& line) {
    const UiRect& rect = *line.object->Get<UiRect>();
    Area area = rect.OnScreen();
    const float empty = 1 - std::min(1.f, line.PreferredWidth() / rect.Size().x);
    const float aside = 0.5f * empty * area.Size().x;
    area.min.x += aside;
    area.max.x -= aside;
    return area;
}

class TapToWalk : public Component {
public:
    void OnUpdate() override {
        const auto* hero = object->Get<PlayerMainCharacterController>();
        if (!hero)
            return;
        auto& work = hero->Work();
        if (hero->IsBuilding())
            beyond_.reset(); // he stays where he is
        if (beyond_)
            GoOnThroughTheDoor(work);
        if (led_)
            LookOut(*hero);
        if (object->Get<PlayerMovementController>()->movementVector() != Vec3(0)) {
            lacksTool_ = false;
            goal_ = {};
            awaited_ = {};
        }
        if (holds_)
            HoldOn();
        if (leads_)
            LeadOn(*hero);
        if (awaited_ && !Waits())
            GoTo(*std::exchange(awaited_, {}));
        // Real seconds: a tap in the middle of a blow counts after it, but not after what is said meanwhile.
        constexpr double soon = 2;
        const bool taps = Input::PointerDown() && !PointerOverInterface(Input::Pointer()) && !MeansTheSame();
        if (taps) {
            const Camera* camera = Camera::Main();
            tap_ = Tap{Input::Pointer(), Time().unscaledNow + soon,
                       camera ? EnemyUnder(camera->ScreenRay(Input::Pointer())) : nullptr};
            awaited_ = {};
        }
        if (!tap_)
            return;
        auto& movement = *object->Get<PlayerMovementController>();
        const bool steered = movement.SteeredTo() != Vec3(0);
        const bool busy = IsBusy(movement);
        if (Visitor::IsArriving && taps)
            if (const Camera* camera = Camera::Main())
                if (const MarkOver* mark = MarkAt(tap_->pixel, *camera))
                    GoTo(Marked(*mark));
        if (!LocationSettings::Instance || hero->IsBuilding() || Visitor::IsArriving ||
            Time().unscaledNow > tap_->until)
            tap_.reset();
        if (tap_ && taps) { // he does no more by himself, and this blow is the last
            hero->AutoPlay().DisableAuto();
            if (busy) {
                work.StopInteract();
                hero->Fight().StopMovingToEnemy();
            }
        }
        const Camera* camera = Camera::Main();
        if (!tap_ || busy || !camera || (steered && tap_->place))
            return;
        const Tap tap = *std::exchange(tap_, {});
        Answer(*hero, tap.place ? Vec2(camera->WorldToScreen(*tap.place)) : tap.pixel, tap.enemy.Get(),
               *camera);
        // The key by which he came is still down, and ends what was begun: he goes there once it is up.
        if (steered && !IsBusy(movement) &&
            (led_ || IsSentToUse(*object) || hero->Fight().IsMovingToAttack())) {
            constexpr double after = 1; // real seconds
            const auto ray = camera->ScreenRay(tap.pixel);
            const auto seen = Seen(ray.from, ray.direction);
            tap_ = Tap{tap.pixel, Time().unscaledNow + after, tap.enemy,
                       ray.from + ray.direction * (seen ? seen->distance : kSightReach)};
        }
    }
    // What the player means by a tap there, or on this enemy.
    void Answer(const PlayerMainCharacterController& hero, Vec2 pixel, BaseCharacterController* enemy,
                const Camera& camera) {
        HeroWork& work = hero.Work();
        led_ = false;
        const Ref<Object> goal = std::exchange(goal_, {});
        // Whoever stands under the name of the way out: who runs there only taps it once more.
        const MarkOver* mark = MarkAt(pixel, camera);
        if (mark && (!mark->givesWay || (mark->letters && &Marked(*mark) == goal.Get())))
            return GoTo(Marked(*mark));
        const auto ray = camera.ScreenRay(pixel);
        // Dead by now: the player tapped it once more in the last blow.
        if (enemy && (enemy->IsDead() || hero.Fight().StrikeAt(*enemy)))
            return beyond_.reset();
        const DoorObject* refuses = nullptr;
        IInteractable* thing = ThingUnder(ray, work, refuses);
        if (thing && mark && !thing->CheckInventory()) // his bag is full: that is why he leaves
            thing = nullptr;
        if (!thing && refuses && !refuses->whyShut.empty())
            return News::Urgent(Locale::TextOr(refuses->whyShut, ""));
        if (!thing && mark)
            return GoTo(Marked(*mark));
        if (!thing && refuses) // it may wait for him to stand before it
            return GoTo(*refuses->object);
        const std::string lacks = thing ? "" : LackingToolUnder(ray, work);
        if (!lacks.empty())
            News::Urgent(lacks); // he only walks there
        Go(hero, thing, thing ? std::nullopt : GroundUnder(ray, work));
        lacksTool_ = !lacks.empty() && !HunterIsNear();
        if (!thing)
            leads_ = Time().now + 0.4;
    }
    void GoTo(Object& marked) {
        if (Waits()) {
            awaited_ = marked;
            object->Get<HeroWork>()->StopInteract(); // this blow is the last
            return;
        }
        const auto& hero = *object->Get<PlayerMainCharacterController>();
        if (auto* enemy = marked.Get<BaseCharacterController>();
            enemy && (enemy == hero.Fight().enemyTargetCharacterController.Get() || enemy->hunter.Hunts()) &&
            hero.Fight().StrikeAt(*enemy))
            return beyond_.reset();
        auto* thing = marked.Get<IInteractable>();
        const bool wall = thing && thing->GetInteractionType() == InteractionType::WreckingWalls;
        // To a wall it only leads: there he reads what it takes, and its noise is another tap's.
        if (thing && !(wall ? thing->CanInteract() && !HunterIsNear() && hero.Work().IsAtHand(*thing)
                            : Usable(*thing, hero.Work()) && hero.Work().CanInteract(*thing)))
            thing = nullptr;
        const Vec3 here = object->transform.Position(), place = marked.transform.Position();
        auto ground = NearestWalkable(place, 3);
        if (const auto* used = marked.Get<IInteractable>()) // a door, say, that opens by itself: on his side
            for (const InteractionPoint& spot : used->GetInteractionPositions())
                if (const auto front =
                        spot.InteractionPosition
                            ? NearestWalkable(spot.InteractionPosition->transform.Position(), 0.5f)
                            : std::nullopt;
                    front && Leads(here, *front))
                    ground = front;
        if (wall && glm::distance(here, place) > 1) {
            const Vec3 aside = glm::normalize(here - place);
            ground = NearestWalkable(place + aside, 3); // on his side of it, unless that is shut off
            if (const auto other = NearestWalkable(place - aside, 1);
                ground && !Leads(here, *ground) && other && Leads(here, *other))
                ground = other;
        }
        Go(hero, thing, ground, true);
        goal_ = marked;
        led_ = true;
        lookout_.SetOut(hero);
    }
    bool IsLed() const { return leads_.has_value(); }
    bool WillUse() const { return lacksTool_ || (beyond_ && beyond_->thing); }
    // Where a mark leads him; the player taps it again if he means it.
    void HoldOn() {
        holds_ = led_ && IsHurtAt(object->transform.Position()); // first he gets past that
        if (holds_ || !std::exchange(led_, false))
            return;
        beyond_.reset();
        object->Get<HeroWork>()->StopMovingToInteractable();
        object->Get<PlayerMovementController>()->Stop();
    }
    DESCRIBE(TapToWalk, (Component), HoldOn)

private:
    void LookOut(const PlayerMainCharacterController& hero) {
        auto& movement = *object->Get<PlayerMovementController>();
        const bool walks = movement.State == CharacterState::Moving && movement.movementVector() == Vec3(0) &&
                           !hero.Fight().IsMovingToAttack() && !hero.AutoPlay().AutoFlag();
        if (!walks) {
            led_ = beyond_.has_value(); // he opens a door
            return;
        }
        if (!holds_ && lookout_.Halts(hero))
            HoldOn();
    }
    bool led_ = false;       // by a mark, not by the eyes of the player
    Ref<Object> goal_;       // what it stands for, until the player taps something else or steers
    bool lacksTool_ = false; // for what he was sent to
    bool holds_ = false;     // as soon as nothing hurts him
    Lookout lookout_;

    void Go(const PlayerMainCharacterController& hero, IInteractable* thing, std::optional<Vec3> ground,
            bool whereverItLeads = false) {
        if (!thing && !ground)
            return;
        if (!thing)
            ground = BesideStrokes(*ground);
        auto& movement = *object->Get<PlayerMovementController>();
        hero.Fight().StopMovingToEnemy();
        hero.Work().StopMovingToInteractable();
        movement.OnDestinationReached.Clear();
        beyond_.reset();
        lacksTool_ = false;
        const bool shutOff = thing && !hero.Work().Reaches(*thing);
        std::vector<Vec3> goals = shutOff ? hero.Work().PlacesAt(*thing) : std::vector<Vec3>();
        if (!thing)
            goals = {*ground};
        const auto doorway = shutOff  ? hero.Work().BeforeItsDoor(*thing)
                             : !thing ? Doorway::Between(object->transform.Position(), *ground)
                                      : std::nullopt;
        if (doorway && movement.MoveTo(*doorway, 0.1f)) {
            beyond_ = Beyond{thing ? *doorway : *ground, thing, Time().now + 20, true};
            return;
        }
        for (const Vec3 goal : goals)
            if (DoorObject* door = DoorBefore(goal, whereverItLeads, hero.Work());
                door && door != dynamic_cast<DoorObject*>(thing)) {
                hero.Work().Use(*door);
                beyond_ = Beyond{goal, thing, Time().now + 20};
                return;
            }
        if (thing)
            hero.Work().Use(*thing);
        else if (!movement.MoveTo(*ground, 0.1f) && !Leads(object->transform.Position(), *ground))
            News::Urgent(Locale::TextOr("HUD/NoWayThere", "I can't get there"));
    }

    // The picture follows him, so that the ground under a held finger always lies ahead, also under the quick
    // slots and signs over which the finger passes.
    void LeadOn(const PlayerMainCharacterController& hero) {
        const Camera* camera = Camera::Main();
        if (!camera || !Input::PointerHeld() || UIWindow::PlayerInputBlocked() || hero.IsBuilding()) {
            leads_.reset();
            return;
        }
        auto& movement = *object->Get<PlayerMovementController>();
        if (Time().now < *leads_ ||
            (movement.State != CharacterState::Idle && movement.State != CharacterState::Moving))
            return;
        leads_ = Time().now + 0.2;
        if (const auto ground = GroundUnder(camera->ScreenRay(Input::Pointer()), hero.Work())) {
            const Vec3 goal = BesideStrokes(*ground);
            movement.MoveTo(Doorway::Between(object->transform.Position(), goal).value_or(goal), 0.1f);
        }
    }
    std::optional<double> leads_; // from then on, if the finger still lies on the ground

    static Object& Marked(const MarkOver& mark) { return mark.thing ? *mark.thing : *mark.object->Parent(); }

    static bool Covers(const MarkOver& mark, Vec2 pixel, const Camera& camera) {
        const Vec3 middle = mark.object->transform.Position(), seen = camera.WorldToScreen(middle);
        if (seen.z <= 0)
            return false;
        if (mark.letters)
            return LettersOnScreen(*mark.letters).Contains(pixel);
        // As far away as its middle: what lies behind the camera is seen anywhere.
        const Vec3 rim = camera.WorldToScreen(middle + camera.object->transform.Right() * mark.size);
        return glm::distance(pixel, Vec2(seen)) < glm::distance(Vec2(rim), Vec2(seen));
    }
    static const MarkOver* MarkAt(Vec2 pixel, const Camera& camera) {
        std::vector<MarkOver*> marks = FindAll<MarkOver>();
        std::ranges::stable_partition(marks, [](const MarkOver* mark) { return !mark->givesWay; });
        const auto found =
            std::ranges::find_if(marks, [&](const MarkOver* mark) { return Covers(*mark, pixel, camera); });
        return found == marks.end() ? nullptr : *found;
    }

    struct Tap {
        Vec2 pixel;
        double until;
        Ref<BaseCharacterController> enemy{}; // that stood there: it walks on while he can't answer
        std::optional<Vec3> place{};          // that lay there, when the picture has moved since
    };
    // As the first of several taps there, which has sent him to something: the picture has moved with him.
    // Whoever walks by many taps means the ground.
    bool MeansTheSame() {
        const Camera* camera = Camera::Main();
        const bool goesThere = led_ || IsSentToUse(*object) || object->Get<HeroFight>()->IsMovingToAttack() ||
                               (tap_ && tap_->place) || IsBusy(*object->Get<PlayerMovementController>());
        const bool again = TappedAgain();
        hasSent_ = !again || (hasSent_ && goesThere);
        return again && hasSent_ && camera && !EnemyUnder(camera->ScreenRay(Input::Pointer()));
    }
    bool hasSent_ = false; // the first of these taps
    std::optional<Tap> tap_;
    Ref<Object> awaited_; // marked, and tapped before he could walk
    bool Waits() const {  // he arrives, or strikes a tree
        return Visitor::IsArriving ||
               object->Get<PlayerMovementController>()->State == CharacterState::Interacting;
    }

    // A shut door opens only when he stands before it, so that he walks there first.
    struct Beyond {
        Vec3 goal;
        Ref<IInteractable> thing;
        double until; // he has given up, or somebody holds him up
        bool opensByItself = false;
        std::optional<double> stands{}; // since then, before the last door on the way
    };
    std::optional<Beyond> beyond_;

    static bool IsBusy(const PlayerMovementController& movement) {
        return movement.State != CharacterState::Idle && movement.State != CharacterState::Moving;
    }
    static bool Leads(Vec3 from, Vec3 to) { return FindPath(from, to).status == PathStatus::Complete; }

    void GoOnThroughTheDoor(HeroWork& work) {
        auto& movement = *object->Get<PlayerMovementController>();
        const bool steered = movement.movementVector() != Vec3(0);
        // By a button: to a door that opens by itself he only walks.
        const bool sentElsewhere = beyond_->opensByItself && (work.IsMovingToInteract() || IsBusy(movement));
        if (steered || sentElsewhere || movement.IsDead() || Time().now > beyond_->until) {
            beyond_.reset();
            return;
        }
        const Vec3 here = object->transform.Position();
        if (movement.State != CharacterState::Idle)
            return;
        if (beyond_->thing ? !work.Reaches(*beyond_->thing) : !Leads(here, beyond_->goal)) {
            constexpr float there = 0.5f; // metres: this one is about to open
            const auto next =
                beyond_->thing ? work.BeforeItsDoor(*beyond_->thing) : Doorway::Between(here, beyond_->goal);
            constexpr double opened = 2; // seconds: by then it has, and something else is in the way
            if (next && glm::distance(here, *next) > there) {
                movement.MoveTo(*next, 0.1f);
            } else if (beyond_->opensByItself && !beyond_->stands) {
                beyond_->stands = Time().now;
            } else if (beyond_->stands && Time().now - *beyond_->stands > opened) {
                beyond_.reset();
                News::Urgent(Locale::TextOr("HUD/NoWayThere", "I can't get there"));
            }
            return;
        }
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
            if (door->IsOpen() || door->Jams() || !door->MeshObstracle || !Usable(*door, work) ||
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
};
REGISTER_COMPONENT(TapToWalk)

bool IsSentToUse(const Object& hero) {
    const auto* feet = hero.Get<TapToWalk>();
    const auto* work = hero.Get<HeroWork>();
    return (feet && feet->WillUse()) || (work && work->IsMovingToInteract());
}

bool IsLed(const Object& hero) {
    const auto* feet = hero.Get<TapToWalk>();
    return feet && feet->IsLed();
}

void GoTo(Object& thing) {
    auto* hero = PlayerMainCharacterController::Instance.Get();
    if (auto* feet = hero ? hero->object->Get<TapToWalk>() : nullptr)
        feet->GoTo(thing);
}

} // namespace game
