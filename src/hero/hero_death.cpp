// His death, the corpse that holds all he carried, and the two ways back.
#include "characters/gunman.hpp"
#include "core/cloud_save_controller.hpp"
#include "core/game.hpp"
#include "core/game_manager.hpp"
#include "core/offers_condition.hpp"
#include "core/player_death.hpp"
#include "core/saving.hpp"
#include "core/this_place.hpp"
#include "hero/after_death.hpp"
#include "hero/hero_arrival.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_manager.hpp"
#include "locations/location_settings.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/services/clock.hpp"

#include <algorithm>
#include <glm/gtx/closest_point.hpp>

namespace game {
using namespace rt;

namespace {

// Metres. Who sees farther finds him anywhere.
float Sight(const BaseCharacterController& enemy) {
    constexpr float margin = 3, most = 20;
    const auto* mover = enemy.object->Get<BaseMovementController>();
    return std::min(most, mover ? mover->SightRange() : 0) + margin;
}

// 1: he who stands there doesn't see him, and needs a few seconds to reach him; ten until the first shot of a
// man with a gun.
float Respite(const BaseCharacterController& enemy, Vec3 from, Vec3 spot) {
    constexpr float few = 4, ten = 10, someSteps = 8; // seconds, and metres
    const auto* gunman = enemy.object->Get<Gunman>();
    const auto* mover = enemy.object->Get<BaseMovementController>();
    const float range = gunman ? gunman->ShotRange() : 0, straight = glm::distance(from, spot),
                speed = mover ? mover->MovingSpeed : 0;
    if (range <= 0)
        return std::min(1.f, straight / std::max({someSteps, few * speed, Sight(enemy)}));
    const float enough = range + ten * speed;
    if (straight >= enough)
        return 1;
    const Path way = FindPath(from, spot);
    return way.status == PathStatus::Complete ? std::min(1.f, way.Length() / enough) : 1;
}

bool InSightOfAGun(const BaseCharacterController& enemy, Vec3 spot) {
    const auto* gunman = enemy.object->Get<Gunman>();
    const Vec3 chest = kUp * 1.25f, way = spot - enemy.StartPosition;
    return gunman && gunman->ShotRange() > 0 && glm::length(way) > 0.01f &&
           !CastRay(enemy.StartPosition + chest, glm::normalize(way), glm::length(way));
}

// 1: he who goes that way doesn't see him.
float Aside(const BaseCharacterController& enemy, const Path& way, Vec3 spot) {
    float nearest = Sight(enemy);
    const float enough = nearest;
    for (std::size_t i = 1; i < way.corners.size(); ++i)
        nearest = std::min(
            nearest, glm::distance(spot, glm::closestPointOnLine(spot, way.corners[i - 1], way.corners[i])));
    return nearest / enough;
}

// He wakes away from whoever stands where he is revived, goes back there or comes past: they fall on him at
// once. And not in the room in which he fell.
Vec3 WhereHeWakes(const LocationSettings& place, Vec3 fell) {
    constexpr float aRoom = 9; // metres
    struct Other {
        const BaseCharacterController& enemy;
        Vec3 here;
        Path wayBack;
    };
    std::vector<Other> others;
    for (const auto& other : place.EnemyBaseControllers)
        if (other && !other->IsDead()) {
            const Vec3 here = other->object->transform.Position();
            others.emplace_back(*other, here, FindPath(here, other->StartPosition));
        }
    const auto peace = [&others](Vec3 spot) {
        std::pair<float, bool> least{1, true};
        for (const auto& [enemy, here, wayBack] : others) {
            least.first = std::min({least.first, Respite(enemy, here, spot),
                                    Respite(enemy, enemy.StartPosition, spot), Aside(enemy, wayBack, spot)});
            least.second = least.second && !InSightOfAGun(enemy, spot);
        }
        return least;
    };
    constexpr std::pair<float, bool> full{1, true};
    const Vec3 middle = place.ReanimatePosition ? place.ReanimatePosition->transform.Position() : fell;
    Vec3 best = middle;
    auto most = peace(middle);
    for (float radius = 8; radius <= 56 && most != full; radius += 6)
        for (float turn = 0; turn < 360 && most != full; turn += 20) {
            const auto spot = NearestWalkable(middle + FromYaw(turn) * kForward * radius, 1);
            const Path way = spot ? FindPath(middle, *spot) : Path{};
            if (way.status != PathStatus::Complete || way.Length() >= 2 * radius || // behind a wall
                glm::distance(*spot, fell) < aRoom || ThisPlace::LeadsOut(*spot))
                continue;
            if (const auto there = peace(*spot); there > most) {
                most = there;
                best = *spot;
            }
        }
    return best;
}

} // namespace

void PlayerMainCharacterController::Die() {
    if (IsDead())
        return;
    {
        // Else a kill would leave his things in his bag and in the corpse, or in neither.
        const PlayerPrefsExtend::OneCommit together;
        kDieCounts.Set(kDieCounts.Get() + 1);
        OffersCondition::SetChargeUnshackled(OffersCondition::ChargeUnshackled() + 1);
        Work().DeselectAllObjects();
        if (AutoPlay().AutoFlag())
            AutoPlay().End("Death", "");
        DropAll();
        Health = 0;
        Movement().SetDead(true);
        if (GameManager* hub = GameManager::Instance.Get())
            TellHub(*hub);
        Game::HidingInventoryWindows(); // what lies open goes back to its box first
        SaveCorpse();
        HeroFell(object->transform.Position());
        AfterDeath::Save();
    }
    CallLater("DeathPopup", 2.5f);
    object->SendMessage("EnableRagdoll", {}, false);
    if (navAgent)
        navAgent->priority = 0;
    CloudSaveController::SaveGame(true);
    OnDeathEvent();
}

void PlayerMainCharacterController::TellHub(GameManager& hub) {
    if (hub.CollectDeadsData == 1)
        hub.SetDeadTime(DeviceNow());
    hub.SaveHP(0, true);
}

// Nothing of what he was doing may go on while he is dead or when he is back.
void PlayerMainCharacterController::DropAll() {
    PlayerMovementController& movement = Movement();
    StopAll();
    CancelCalls();
    EndBuilding();
    object->Get<HeroArrival>()->Break();
    movement.Stop();
    movement.SetWeapon(movement.currentWeaponType.FirstType, movement.currentWeaponType.SecondType, false);
    if (!animator)
        return;
    animator->speed = 1;
    animator->SetTrigger("InstantSwitchTrigger");
}

void PlayerMainCharacterController::DeathPopup() {
    if (!IsDead())
        return;
    if (const LocationSettings* place = LocationSettings::Instance.Get()) {
        if (navAgent)
            navAgent->SetEnabled(false);
        auto* corpse = object->GetInChildren<BoxTrigger>(true);
        const Vec3 fell = corpse ? corpse->object->transform.Position() : Vec3(0);
        object->transform.SetPosition(WhereHeWakes(*place, object->transform.Position()));
        if (corpse) // should he go home, his things wait there
            corpse->object->transform.SetPosition(fell);
        if (navAgent)
            navAgent->SetEnabled(true);
    }
    AfterDeath::Choose();
}

// --- the corpse

ItemPtr PlayerMainCharacterController::CreateItemToSaveCorps(const InventoryItemBase& item) const {
    return item.Copy();
}

void PlayerMainCharacterController::SaveCorpse() {
    auto* box = object->GetInChildren<BoxTrigger>(true);
    if (!box)
        return;
    ItemList carried; // what he wore comes first: so it is put on again
    for (const EquipmentName slot : {EquipmentName::Bag, EquipmentName::Weapon, EquipmentName::Head,
                                     EquipmentName::Body, EquipmentName::Legs, EquipmentName::Boots})
        carried.push_back(InventoryManager::GetCurrentEquippableItem(slot));
    std::ranges::copy(InventoryManager::GetSkillbarItems(), std::back_inserter(carried));
    std::ranges::copy(InventoryManager::GetItemInventory(), std::back_inserter(carried));
    ItemList copies;
    for (const ItemPtr& item : carried)
        if (item)
            copies.push_back(CreateItemToSaveCorps(*item));
    box->firstCheck = !copies.empty();
    box->SetItems(std::move(copies)); // none: nor those of an earlier death
    box->SetUniqueName(std::string(kHisBody) + ObjectSaverLoader::NewSuffix());
    box->object->transform.SetPosition(object->transform.Position());
    box->object->SetActive(true);
}

// --- the ways back

void PlayerMainCharacterController::StandUp() {
    CancelCalls("DeathPopup");
    Movement().SetDead(false);
    for (const BoxTrigger* box : object->GetAllInChildren<BoxTrigger>(true))
        box->object->SetActive(false);
    object->SendMessage("DisableRagdoll", {}, false);
    if (animator)
        animator->Play("GetUp");
    if (navAgent)
        navAgent->priority = 50;
}

void PlayerMainCharacterController::Reanimate() {
    GameManager* hub = GameManager::Instance.Get();
    if (!IsDead())
        return;
    if (hub)
        hub->Recover();
    SetStartHealth();
    kDie.Set(false);
    OffersCondition::SetChargeUnshackled(OffersCondition::ChargeUnshackled() - 1);
    StandUp();
    if (PlayerState::Reanimator() == 0)
        OffersCondition::SetIsUseRodaReanimator(true);
    PlayerPrefsExtend::Save();
    AfterDeath::Revived();
    CloudSaveController::SaveGame(true);
}

void PlayerMainCharacterController::Ressurect() {
    StandUp();
    SetStartHealth();
    OffersCondition::OnPlayerRessurect();
}

} // namespace game
