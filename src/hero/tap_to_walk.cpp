// Sends the hero where the ground is tapped, or to the thing there, which he opens, picks up or works at.
#include "hero/tap_to_walk.hpp"

#include "core/news.hpp"
#include "hero/dangers.hpp"
#include "hero/doors_on_way.hpp"
#include "hero/held_finger.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/lookout.hpp"
#include "hero/mark_over.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "hero/sight_line.hpp"
#include "hero/under_finger.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/doorway.hpp"
#include "locations/location_settings.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/pointer.hpp"
#include "runtime/interface/view.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

class TapToWalk : public Component {
public:
    void OnUpdate() override {
        const auto* hero = object->Get<PlayerMainCharacterController>();
        if (!hero)
            return;
        auto& work = hero->Work();
        if (hero->IsBuilding())
            doors_.Forget(); // he stays where he is
        doors_.GoOn(work);
        if (led_)
            LookOut(*hero);
        if (object->Get<PlayerMovementController>()->movementVector() != Vec3(0)) {
            lacksTool_ = false;
            goal_ = {};
            awaited_ = {};
        }
        if (holds_)
            HoldOn();
        finger_.LeadOn(*hero);
        if (awaited_ && !Waits())
            GoTo(*std::exchange(awaited_, {}));
        // Real seconds: a tap in the middle of a blow counts after it, but not after what is said meanwhile.
        constexpr double soon = 2;
        const Camera* camera = Camera::Main();
        const bool touches = camera && Input::PointerDown() && !PointerOverInterface(Input::Pointer());
        auto* enemy = touches ? EnemyUnder(camera->ScreenRay(Input::Pointer())) : nullptr;
        const bool taps = touches && (!MeansTheSame() || enemy);
        if (taps) {
            tap_ = Tap{Input::Pointer(), Time().unscaledNow + soon, enemy};
            awaited_ = {};
        }
        if (!tap_)
            return;
        auto& movement = *object->Get<PlayerMovementController>();
        const bool steered = movement.SteeredTo() != Vec3(0);
        const bool busy = !movement.IsFree();
        if (Visitor::IsArriving && taps)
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
        if (!tap_ || busy || !camera || (steered && tap_->place))
            return;
        const Tap tap = *std::exchange(tap_, {});
        Answer(*hero, tap.place ? Vec2(camera->WorldToScreen(*tap.place)) : tap.pixel, tap.enemy.Get(),
               *camera);
        // The key by which he came is still down, and ends what was begun: he goes there once it is up.
        if (steered && movement.IsFree() &&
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
            return doors_.Forget();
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
            finger_.ComeDown();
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
            return doors_.Forget();
        auto* thing = marked.Get<IInteractable>();
        const bool wall = thing && thing->GetInteractionType() == InteractionType::WreckingWalls;
        const Vec3 here = object->transform.Position(), place = marked.transform.Position();
        auto ground = NearestWalkable(place, 3);
        if (thing) // a door, say, that opens by itself: on his side
            for (const InteractionPoint& spot : thing->GetInteractionPositions())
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
        // To a wall it only leads: there he reads what it takes, and its noise is another tap's.
        if (thing && !(wall ? thing->CanInteract() && !HunterIsNear() && hero.Work().IsAtHand(*thing)
                            : Usable(*thing, hero.Work()) && hero.Work().CanInteract(*thing)))
            thing = nullptr;
        Go(hero, thing, ground, true);
        goal_ = marked;
        led_ = true;
        lookout_.SetOut(hero);
    }
    bool IsLed() const { return finger_.Leads(); }
    bool WillUse() const { return lacksTool_ || doors_.WillUse(); }
    // Where a mark leads him; the player taps it again if he means it.
    void HoldOn() {
        holds_ = led_ && IsHurtAt(object->transform.Position()); // first he gets past that
        if (holds_ || !std::exchange(led_, false))
            return;
        doors_.Forget();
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
            led_ = doors_.GoesThrough(); // he opens a door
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
    DoorsOnWay doors_;
    HeldFinger finger_;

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
        doors_.Forget();
        lacksTool_ = false;
        if (doors_.SetOut(hero.Work(), thing, ground.value_or(Vec3(0)), whereverItLeads))
            return;
        if (thing)
            hero.Work().Use(*thing);
        else if (!movement.MoveTo(*ground, 0.1f) && !Leads(object->transform.Position(), *ground))
            News::Urgent(Locale::TextOr("HUD/NoWayThere", "I can't get there"));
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
        const bool goesThere = led_ || IsSentToUse(*object) || object->Get<HeroFight>()->IsMovingToAttack() ||
                               (tap_ && tap_->place) || !object->Get<PlayerMovementController>()->IsFree();
        const bool again = TappedAgain();
        hasSent_ = !again || (hasSent_ && goesThere);
        return again && hasSent_;
    }
    bool hasSent_ = false; // the first of these taps
    std::optional<Tap> tap_;
    Ref<Object> awaited_; // marked, and tapped before he could walk
    bool Waits() const {  // he arrives, or strikes a tree
        return Visitor::IsArriving ||
               object->Get<PlayerMovementController>()->State == CharacterState::Interacting;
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
