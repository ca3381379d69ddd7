/*
 * Runs a fight in a locked room: the door's opening calls StartFight, which sends the barrier in,
 * makes the mutant from its template and starts Watch. OnTriggerExit shuts the door once hero and
 * mutant are both inside, and Watch waits for the death that opens it again and sends the barrier
 * back. They share bossDead, which OnEnable has to read from storage before OnStart uses it; once
 * it is true, no new fight begins.
 */
#include "enemies/boss_fight/mutant_bunker01_fight.hpp"

#include "core/news.hpp"
#include "core/stored_value.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/doors/hidden_room.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(Mutant_Bunker01_Fight)
REGISTER_COMPONENT(BossCharacterController)

static constexpr StoredValue<bool> kBossIsDead{"BossIsDead"}, kSuspend{"Suspend"};

void Mutant_Bunker01_Fight::OnEnable() {
    bossDead = kBossIsDead.Get();
    suspend = kSuspend.Get();
}

void Mutant_Bunker01_Fight::OnStart() {
    SetTrigger(false);
    if (BossSpawnPoint)
        BossSpawnPoint->SetActive(!bossDead); // whom he hears through the door
    if (!bossDead)                            // the place may have brought the door back open
        CallLater([this] { ResetRoom(); }, 0);
}

void Mutant_Bunker01_Fight::OnDisable() {
    if (LazersObject && LazerStartObject)
        LazersObject->transform.SetPosition(LazerStartObject->transform.Position());
    suspend = false;
    kBossIsDead.Set(bossDead);
    kSuspend.Set(suspend);
}

// --- the fight

void Mutant_Bunker01_Fight::StartFight() {
    if (bossDead)
        return;
    // The volume listens from an opening of the door until the hero is shut in or the mutant is
    // dead.
    SetTrigger(true);
    StartLazerMove();
    // Opening the door again while the mutant lives makes no second one; just the barrier starts
    // anew.
    if (!bossInstance && BossObject && BossSpawnPoint) {
        const Transform& point = BossSpawnPoint->transform;
        bossInstance = &Instantiate(*BossObject, point.Position(), point.Rotation());
        bossController = bossInstance->Get<EnemyCharacterController>();
        bossController->OnDeath.Add(*this, [this] { // at once: the game may end before he leaves
            bossDead = true;
            kBossIsDead.Set(true);
        });
        watch_ = StartRoutine(Watch());
    }
    if (LazerControll)
        LazerControll->LazerShow();
}

bool Mutant_Bunker01_Fight::IsInside(Vec3 place) const {
    return HiddenRoom::Covers(PlaneTop, place);
}

void Mutant_Bunker01_Fight::OnTriggerExit(Collider& other) {
    auto* door = object->Get<DoorObject>();
    const bool both = bossInstance && IsInside(bossInstance->transform.Position()) &&
                      IsInside(other.object->transform.Position());
    if (other.object->Tag() != "Player" || !door || bossDead || !both)
        return; // with the mutant lured out, nobody could open again
    // Switched off before the door shuts, so that later exits don't shut it again; the next
    // StartFight turns it back on.
    SetTrigger(false);
    door->CloseTheDoor();
    door->canInteract = false;
    door->whyShut = "Bunker/ShutIn";
}

void Mutant_Bunker01_Fight::SetTrigger(bool on) const {
    if (auto* volume = object->Get<BoxCollider>())
        volume->SetEnabled(on);
}

Routine Mutant_Bunker01_Fight::Watch() {
    co_await Seconds{1};
    // Ends on the mutant's death and also when its reference goes empty; bossDead tells the two
    // apart below.
    while (bossController && bossController->Health > 0) {
        auto* gate = object->Get<DoorObject>();
        if (gate && !gate->IsOpen() && TheHero::object && !IsInside(TheHero::object->transform.Position()))
            gate->canInteract = true; // a drone has carried him out
        co_await PhysicsStep{};
    }
    if (!bossDead)
        co_return; // taken away
    CallLazersBack();
    bossInstance = nullptr;
    SetTrigger(false);
    if (auto* door = object->Get<DoorObject>())
        door->OpenDoorNoSound();
    News::Urgent(Locale::TextOr("Bunker/BeamsRollBack", "The beams roll back to the door"));
}

void Mutant_Bunker01_Fight::DespawnBoss() {
    if (bossInstance)
        Destroy(bossInstance.Get());
    bossInstance = nullptr;
}

void Mutant_Bunker01_Fight::ResetRoom() {
    CallLazersBack();
    bossInstance = nullptr;
    if (auto* door = object->Get<DoorObject>()) {
        door->CloseDoor();
        door->canInteract = true;
        LayHisThingsBefore(*door);
    }
    // A second later the door is asked again, so the cover isn't laid over a room that has been
    // opened meanwhile.
    CallLater(
        [this] {
            const auto* door = object->Get<DoorObject>();
            if (PlaneTop && door && !door->IsOpen())
                PlaneTop->SetActive(true);
        },
        1);
}

// The mutant is whole again, and would shut him in with bare hands.
void Mutant_Bunker01_Fight::LayHisThingsBefore(const DoorObject& door) const {
    // The side of the door that lies in the room is passed over; of several outside, the last one
    // wins.
    for (const BoxTrigger* box : FindAll<BoxTrigger>())
        if (box->IsHisBody() && IsInside(box->object->transform.Position()))
            for (const InteractionPoint& side : door.GetInteractionPositions())
                if (const Vec3 spot = side.InteractionPosition->transform.Position(); !IsInside(spot))
                    box->object->transform.SetPosition(spot);
}

// --- the barrier

Routine Mutant_Bunker01_Fight::Sweep(float toX) {
    constexpr float duration = 6; // seconds
    Transform& barrier = LazersObject->transform;
    // The signed way fixes both speed and end, so a sweep of any length takes about six seconds.
    // From x = 10 to 4 it is -6, one unit a second downwards; the product in the loop is 36 at
    // first and turns negative once x falls below 4. With no way to go, the loop never runs.
    const float way = toX - barrier.Position().x;
    while ((toX - barrier.Position().x) * way > 0) {
        barrier.SetPosition(barrier.Position() + Vec3(way / duration * Time().physicsStep, 0, 0));
        co_await PhysicsStep{};
    }
}

void Mutant_Bunker01_Fight::SweepTo(const Ref<Object>& point) {
    // The running sweep has to end first, or two would push the barrier at once. Called back
    // halfway, it starts from where it stands.
    sweep_.Stop();
    if (LazersObject && point)
        sweep_ = StartRoutine(Sweep(point->transform.Position().x));
}

void Mutant_Bunker01_Fight::StartLazerMove() {
    SweepTo(LazerStopObject);
}

void Mutant_Bunker01_Fight::CallLazersBack() {
    SweepTo(LazerStartObject);
    if (LazerControll)
        LazerControll->LazerReset();
}

// --- its blows

void BossCharacterController::Hit() {
    // Without a hero or a movement controller there is no range to measure, and the blow does
    // nothing.
    const Object* hero = TheHero::object.Get();
    if (hero && movementController &&
        glm::distance(hero->transform.Position(), object->transform.Position()) <=
            movementController->CloseAttackRange)
        EnemyCharacterController::Hit();
}

} // namespace game
