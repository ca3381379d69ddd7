#include "worldmap/location_exit.hpp"

#include "building/building_assistant.hpp"
#include "characters/base_movement_controller.hpp"
#include "core/first_steps.hpp"
#include "core/game_scenes.hpp"
#include "core/move_hero.hpp"
#include "core/saving.hpp"
#include "core/stored_value.hpp"
#include "core/this_place.hpp"
#include "core/travel_state.hpp"
#include "core/visited_place.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_work.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/tap_to_walk.hpp"
#include "inventory/ui_window.hpp"
#include "locations/container_object.hpp"
#include "locations/interaction_progress_ui.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/visitor.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

constexpr StoredValue<bool> kAskedToStay{"isShowedLocationExitMess"};

bool HeldBack() {
    return ActiveSceneName() == GameScenes::home && BuildingAssistant::Instance &&
           BuildingAssistant::Instance->GetAllBuldingsCount() == 0 && kNeverLeftHome.Get();
}

bool IsHero(const Object* object) {
    return object && object->Tag() == "Player";
}

const bool answered = ThisPlace::LeadsOut.Answer([](Vec3 spot) {
    constexpr float aStep = 2; // metres
    return std::ranges::any_of(FindAll<LocationExit>(), [spot](const LocationExit* exit) {
        const auto* way = exit->object->Get<Collider>();
        return way && glm::distance(way->ClosestPoint(spot), spot) < aStep;
    });
});

} // namespace

REGISTER_COMPONENT(LocationExit)

void LocationExit::Block(bool blocked) {
    if (navMeshObstacle)
        navMeshObstacle->SetEnabled(blocked);
}

void LocationExit::OffNavmeshObstacleOnWalls() {
    for (const auto& wall : walls)
        if (wall)
            wall->SetEnabled(false);
}

void LocationExit::OnStart() {
    Block(HeldBack());
    AfterDeath::Revived.Add(*this, [this] { strayed_ = true; }); // he may have fallen in the way out
}

static bool HasAnErrand() {
    return Visitor::Instance && Visitor::Instance->HasAnErrand();
}

void LocationExit::OnTriggerEnter(Collider& other) {
    if (!IsHero(other.object) || Visitor::IsArriving)
        return;
    if (strayed_ = HasAnErrand(); strayed_)
        return;
    stood_ = 0;
    if (!HeldBack()) {
        if (stay <= 0)
            ExitFromLocation();
        return;
    }
    if (kAskedToStay.Get())
        return;
    BuildingAssistant::Instance->ShowBuildingExitLocationPopup();
    kAskedToStay.Set(true);
    Block(true);
    if (auto* mover = other.object->Get<BaseMovementController>()) // should he stay
        mover->MoveTo(object->transform.Position() - 2.5f * object->transform.Forward(), 0.3f);
}

// He stands there for the sake of something else: a search, a window, the base he builds.
static bool IsBusy(const Object& hero) {
    const auto* work = hero.Get<HeroWork>();
    const auto* searched =
        work ? dynamic_cast<const ContainerObject*>(work->interactionObject.Get()) : nullptr;
    const auto* builder = hero.Get<PlayerMainCharacterController>();
    return UIWindow::PlayerInputBlocked() || (searched && searched->Searching()) ||
           (builder && builder->IsBuilding());
}

// Whoever has no way to go has arrived there.
static bool EndsIn(const Object& exit, const NavAgent* walk) {
    constexpr float touches = 0.5f; // metres
    const auto* way = exit.Get<Collider>();
    if (!way || !walk || !walk->HasPath())
        return true;
    const Vec3 end = walk->CurrentPath().corners.back();
    return glm::distance(way->ClosestPoint(end), end) < touches;
}

// How sure it is, from 0 to 1, that he wants to leave. Steered out of the land he does; he may also stand
// there, or be sent there, because of a tap that meant something else, and the player needs time to call him
// back. Who gathers, fights or only comes by has something else in mind.
static float MeansToLeave(const Object& hero, const Object& exit) {
    constexpr float perhaps = 0.5f;
    const auto* mover = hero.Get<BaseMovementController>();
    if (!mover || HasAnErrand() || IsBusy(hero))
        return mover ? 0 : 1;
    const auto* fight = hero.Get<HeroFight>();
    const bool defends = mover->State == CharacterState::Attacking && fight && fight->OnlyStrikesBack();
    if (mover->State == CharacterState::Idle || defends) // he may have run here from them
        return perhaps;
    if (mover->State != CharacterState::Moving)
        return 0;
    const auto* walk = hero.Get<NavAgent>();
    const auto leadsOut = [&](Vec3 way) {
        constexpr float straight = 0.3f; // else he goes along the edge
        return glm::dot(way, exit.transform.Forward()) > straight * glm::length(way);
    };
    if (const Vec3 steered = mover->movementVector(); steered != Vec3(0))
        return leadsOut(steered) ? 1 : 0;
    if (walk && IsLed(hero) && leadsOut(walk->Velocity())) // also where the land goes on behind it
        return 1;
    return EndsIn(exit, walk) ? perhaps : 0;
}

void LocationExit::OnTriggerStay(Collider& other) {
    if (strayed_) { // until the player himself takes a step there
        if (!IsHero(other.object))
            return;
        constexpr float lastStep = 0.3f; // seconds that he may still need to stand still
        led_ = HasAnErrand() ? 0 : led_ + Time().physicsStep;
        const auto* mover = other.object->Get<BaseMovementController>();
        if (mover && mover->State == CharacterState::Moving && led_ > lastStep)
            OnTriggerEnter(other);
        return;
    }
    if (stay <= 0 || flagSaved || !IsHero(other.object) || Visitor::IsArriving || HeldBack())
        return;
    const float sure = MeansToLeave(*other.object, *object);
    stood_ = sure > 0 ? stood_ + sure * Time().physicsStep : 0;
    if (auto* bar = InteractionProgressUI::Instance.Get())
        stood_ > 0 ? bar->Show(other.object->transform.Position() + 2.2f * kUp, stood_ / stay) : bar->Hide();
    const auto* mover = other.object->Get<BaseMovementController>();
    strayed_ = mover && mover->State == CharacterState::Interacting; // as if he had come for what he works at
    if (stood_ >= stay)
        ExitFromLocation();
}

void LocationExit::OnTriggerExit(Collider& other) {
    if (stood_ > 0 && IsHero(other.object) && InteractionProgressUI::Instance)
        InteractionProgressUI::Instance->Hide();
    stood_ = 0;
    if ((IsHero(other.object) || IsHero(other.object->Parent())) && ActiveSceneName() == GameScenes::home &&
        kNeverLeftHome.Get())
        kNeverLeftHome.Set(false);
}

void LocationExit::ExitFromLocation() {
    const auto* hero = PlayerMainCharacterController::Instance.Get();
    const bool fell = hero && hero->IsDead(); // since he used it: a portal takes him a second later
    if (fell || std::exchange(flagSaved, true))
        return;
    TravelState* hub = TravelState::Instance.Get();
    if (!hub)
        return rt::LoadScene(SceneNameTo); // a location opened by itself
    if (LocationSaverLoader::Instance)
        LocationSaverLoader::Instance->SaveLocation("");
    PlayerPrefsExtend::Save();
    const PlayerPrefsExtend::OneCommit together;
    Left(*this);
    TellNextScene();
    MoveHero(SceneToEnter{SceneNameTo, difficulty != DifficultyType::None ? difficulty : hub->difficulty});
    rt::LoadScene("IntermediateScene");
}

void LocationExit::LeaveAnyway() {
    kNeverLeftHome.Set(false);
    ExitFromLocation();
}

void LocationExit::TellNextScene() const {
    if (ChangeNextSceneEnterPosition)
        kBunkerEnter.Set(true);
    const bool out =
        TravelState::Instance->CurrentLocation() == "bunker_03_floor1" && SceneNameTo == "Taun_City";
    const bool laboratory = SceneNameTo == "bunker_03_floor1" || SceneNameTo == "bunker_03_floor2" ||
                            SceneNameTo == "bunker_03_floor3";
    if (laboratory)
        kShowMessageWithLadder.Set(1);
    KeepLaboratory(!out && (ContinueChimLab || kContinueChimLab.Get()), laboratory ? SceneNameTo : "");
    kTurnPortalFxOn.Set(throughPortal);
}

} // namespace game
