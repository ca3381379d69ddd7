/*
 * Puts a hero with chosen clothes and weapon into a scene and plays out fights there in simulated
 * time, adding up seconds, lost health and blows. The constructor starts the scene and dresses
 * him; Fight and Hold then decide again and again what he does next and leave the passing of time
 * to Step. Step alone adds to `seconds`, by which both loops are limited, and it also heals him,
 * counts wear and replaces a broken weapon. Play by itself moves the world but none of these sums.
 */
#include "app/fighting_hero.hpp"

#include "app/places.hpp"
#include "core/player_state.hpp"
#include "core/travel_state.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/red_ring.hpp"
#include "enemies/slam_attack.hpp"
#include "hero/hero_fight.hpp"
#include "hero/player_movement_controller.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"
#include "locations/traps/shoot_area.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "worldmap/location_exit.hpp"

#include <algorithm>
#include <set>

namespace game {

// Counted from the start of each Fight or Hold, so FightAll may spend this long on every enemy.
static constexpr float kLongest = 200; // seconds of one fight

static ItemPtr PutOn(ItemName one) {
    const ItemPtr item = NewItem(one);
    InventoryManager::AddItem(item);
    item->Use();
    return item;
}

// The order matters: the seed is set before the scene starts, so that what the start draws follows
// from it, and the scene runs for a second before he is dressed.
FightingHero::FightingHero(const std::string& scene, DifficultyType difficulty, Gear with, std::uint64_t seed)
    : gear(std::move(with)) {
    UseSceneFiles(world);
    rt::Random::Seed(seed);
    InventoryItemBase::ForgetUses(); // of the fight before
    app::StartIn(scene);
    TravelState::Instance->SetCurrentLocation(scene);
    TravelState::Instance->difficulty = difficulty;
    Play(1);
    for (const ItemName one : gear.clothes)
        PutOn(one);
    TakeWeapon();
    for (const LocationExit* way : rt::FindAll<LocationExit>()) // he stays
        way->object->SetActive(false);
    Play(0.5f);
}

// Also called by Step when a weapon is gone, so he gets a new one of the same kind each time.
// `reach_` only grows: a weapon with a range of 1.5 leaves it at 2.
void FightingHero::TakeWeapon() {
    if (gear.weapon == kNoItem)
        return;
    const ItemPtr item = PutOn(gear.weapon);
    left_ = item->MaxDurability();
    reach_ = std::max(reach_, item->definition.FindStat(StatNames::AttackRange)->floatValue());
}

// Whole frames only, so a remainder is rounded up: Play(0.05f) runs two frames, at 0 and 0.033.
void FightingHero::Play(float time) {
    for (float t = 0; t < time; t += 1.0f / 30)
        world.Frame(1.0f / 30);
}

void FightingHero::SendOthersAway() {
    for (const auto* one : rt::FindAll<EnemyMovementController>())
        one->object->SetActive(false);
}

// The template must exist and carry both controllers, since neither is checked for null. The
// creature is turned by 180 degrees to face back along the z axis, towards him.
BaseCharacterController& FightingHero::Meet(const std::string& creature) {
    const rt::Vec3 here = Hero().object->transform.Position();
    rt::Object& made =
        Instantiate(*rt::LoadTemplate("Enemy/" + creature), here + rt::Vec3(0, 0, 5), rt::FromYaw(180));
    made.Get<EnemyMovementController>()->HasTakenDamage = true;
    Play(0.05f);
    return *made.Get<BaseCharacterController>();
}

// In a straight line, height included, not along the way he would have to walk.
float FightingHero::Away(const rt::Component& one) {
    return glm::distance(one.object->transform.Position(), Hero().object->transform.Position());
}

// Null when nobody is left alive, which is what ends FightAll and Hold.
EnemyCharacterController* FightingHero::Nearest() {
    EnemyCharacterController* nearest = nullptr;
    for (auto* one : rt::FindAll<EnemyCharacterController>())
        if (!one->IsDead() && (!nearest || Away(*one) < Away(*nearest)))
            nearest = one;
    return nearest;
}

void FightingHero::Step() {
    constexpr float often = 1.0f / 15, hurt = 40, firstAid = 60;
    PlayerState& state = *PlayerState::Instance;
    const float before = state.HP;
    Play(often);
    seconds += often;
    // Taken before the first aid below, or healing would hide the damage: from 50 down to 35 adds
    // 15, and only then does he go up to 95.
    lost += std::max(0.f, before - state.HP);
    if (state.HP < hurt && !Hero().IsDead())
        state.SaveHP(state.HP + firstAid, false);
    if (gear.weapon == kNoItem)
        return;
    const ItemPtr held = InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
    const int left = held ? held->MaxDurability() - held->durability : 0;
    // `durability` counts wear upwards. If 40 were left and now 38 are, two blows struck; when the
    // weapon has broken, `left` is 0 and all that remained counts.
    blows += std::exchange(left_, left) - left;
    if (!held)
        TakeWeapon(); // it broke
}

// To the nearest spot where no slam and no rocket will land.
bool FightingHero::StepAside() {
    // He leaves sooner than he settles, so that he doesn't dither at the edge. With a ring of 2 m
    // he moves off at 2.2 m from its centre, but only to a place at least 2.6 m away.
    constexpr float least = 0.3f, well = 0.6f, step = 0.8f; // metres
    std::vector<std::pair<rt::Vec3, float>> marked;
    for (const auto* slam : rt::FindAll<SlamAttack>())
        if (slam->AreaVisualizer->Active())
            marked.emplace_back(slam->object->transform.Position(),
                                RadiusOfRing(*slam->SpriteAreaVisualizer));
    for (const auto* shots : rt::FindAll<ShootAreaSettings>())
        if (shots->Area && shots->Area->Active())
            for (const rt::Object* mark : shots->Area->Children())
                marked.emplace_back(mark->transform.Position(),
                                    RadiusOfRing(*mark->GetInChildren<rt::SpriteRenderer>()));
    // With nothing marked every place is free, and he stays where he is.
    const auto isFree = [&](rt::Vec3 place, float spare) {
        return std::ranges::none_of(
            marked, [&](const auto& one) { return glm::distance(one.first, place) < one.second + spare; });
    };
    const rt::Vec3 here = Hero().object->transform.Position();
    if (isFree(here, least))
        return false;
    Hero().StopAttack();
    // Ring by ring outwards, in twelve directions each. MoveTo comes last in the condition, so he
    // sets out only for a free spot, and a refusal lets the search go on.
    for (float far = step; far < 8; far += step)
        for (float turn = 0; turn < 360; turn += 30)
            if (const auto there = rt::NearestWalkable(here + rt::FromYaw(turn) * rt::Vec3(0, 0, far), 0.3f);
                there && isFree(*there, well) &&
                Hero().object->Get<PlayerMovementController>()->MoveTo(*there, 0.1f))
                return true;
    return false;
}

void FightingHero::Fight(BaseCharacterController& enemy) {
    // Held by a Ref and tested on every round, since the enemy's object may be gone before the
    // fight is over.
    const rt::Ref<BaseCharacterController> it = &enemy;
    auto& legs = *Hero().object->Get<PlayerMovementController>();
    for (const float end = seconds + kLongest; it && !it->IsDead() && !Hero().IsDead() && seconds < end;
         Step()) {
        // `continue` still runs Step, so stepping aside takes time like anything else.
        if (stepsAside && StepAside())
            continue;
        const rt::Vec3 there = it->object->transform.Position();
        if (Hero().Fight().enemyTarget)
            Hero().Attack(true, true);
        else if (legs.State != CharacterState::Moving && !legs.MoveTo(there, 2)) {
            const auto beside = rt::NearestWalkable(there, 3); // behind a door
            if (!beside)
                break;
            Hero().object->Get<rt::NavAgent>()->Warp(*beside);
        }
    }
    Hero().StopAttack();
}

void FightingHero::FightAll() {
    std::set<EnemyCharacterController*> tried;
    // An enemy that outlived its fight comes up as the nearest again; the failed insert then ends
    // the loop instead of fighting it forever.
    for (auto* next = Nearest(); next && !Hero().IsDead() && tried.insert(next).second; next = Nearest())
        Fight(*next);
}

// He isn't sent anywhere here: he strikes only at a target within `reach_` and otherwise lets go
// of the button.
void FightingHero::Hold() {
    for (const float end = seconds + kLongest; Nearest() && !Hero().IsDead() && seconds < end; Step()) {
        const auto* near = Hero().Fight().enemyTargetCharacterController.Get();
        if (near && Away(*near) < reach_)
            Hero().Attack(true, true);
        else
            Hero().StopAttack();
    }
    Hero().StopAttack();
}

} // namespace game
