/*
 * Answers what the player does in the start bunker: it moves one pointer between widgets, opens
 * doors and reports steps through Passed. OnStart rebuilds the state from what is stored, then
 * OnUpdate watches the windows and the stick. Tasks at a place end in CloseRow, usually once a
 * window has closed, and kRows gives their message, door and step. Kills take another path, from
 * EnemyDied through EnemyDeadCountTask to the doors. open_ holds the window in front and decides
 * which hints may show.
 */
#include "quests/tutorial/tutorial4_bunker_starting.hpp"

#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_x.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "hero/hero_fight.hpp"
#include "hero/hero_weapon.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/box_window.hpp"
#include "inventory/card_access_ui.hpp"
#include "inventory/inventory_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/remedy.hpp"
#include "locations/doors/card_access_object.hpp"
#include "locations/visitor.hpp"
#include "quests/tutorial/collider_trigger.hpp"
#include "quests/tutorial/tutorial_progress.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <array>

namespace game {
using namespace rt;

REGISTER_COMPONENT(Tutorial4BunkerStarting)

namespace {

constexpr float kNear = 5; // metres

// What happens when the window closes over something that he has emptied or used.
struct Row {
    // The target is matched with a trigger's Name(). An empty door opens nothing, and CloseRow
    // then wants him to be standing at the place.
    const char *target, *term, *door;
    std::optional<BunkerSteps> step;
};
constexpr std::array<Row, 5> kRows{
    {{"Ak-47", "Item_Desc2/Item_138", "", BunkerSteps::RepairTutorial},
     {"Armor", "Items_Desc/Item_193", "", {}},
     {"Machete", "Item_Desc2/Item_6", "door_1", BunkerSteps::TakeTutorial},
     {"Repare", "Items_Desc/Item_44", "", BunkerSteps::DoorOpenTutorial},
     {"Medecine", "UsefulHints/Hint_6", "door_5", BunkerSteps::HealingTutorial}}};

// Null for a window, path or rectangle that is not there; the pointer takes null as the order to
// hide.
const UiRect* Part(const Component* window, const char* path) {
    const Object* part = window ? window->object->FindPath(path) : nullptr;
    return part ? part->Get<UiRect>() : nullptr;
}

bool BoxHolds(ItemName item) {
    const auto* box = BoxWindow::Instance.Get();
    return box && box->isVisible() && std::ranges::any_of(box->collection->AllItems(), [=](const ItemPtr& i) {
               return i && i->ID() == item;
           });
}

// What waits in the bag to be put on or, until he has healed himself once, applied.
std::optional<ItemName> Waiting(const ColliderTrigger* medicine) {
    // The knife goes before the remedy, so he is armed before he is told to heal himself.
    if (Tutorial4BunkerStarting::KnifeWaits())
        return ItemName::Weapons_BigKnife;
    const ItemPtr remedy = medicine && medicine->taskDone ? nullptr : Remedy();
    if (!remedy)
        return {};
    // The bandage is what he is told to use: a first aid kit that would heal him better is kept.
    const bool bandage = InventoryManager::GetItemCount(ItemName::Heal_Bandage) > 0;
    // With one bandage and a better kit, the bandage is meant although Remedy() may have named the
    // kit. If the bag has nothing of that kind, nothing waits.
    const ItemName meant = bandage ? ItemName::Heal_Bandage : remedy->ID();
    return InventoryManager::FindItemInventory(meant) ? std::optional(meant) : std::nullopt;
}

} // namespace

void Tutorial4BunkerStarting::OnEnable() {
    Instance = this;
}

void Tutorial4BunkerStarting::OnStart() {
    kTutorial.Set(true);
    // Before the doors are reopened below, so that those which open by progress alone cannot be
    // used by hand.
    DoorInteractibleState(false);
    // Whatever he has earned is open, also when the game ended at the worst moment. Infected that are gone
    // count as killed.
    const auto alive = std::ranges::count_if(FindAll<EnemyCharacterController>(),
                                             [](const auto* enemy) { return !enemy->IsDead(); });
    // The larger count wins: with 1 stored and 2 of the 4 still alive, 4 - 2 = 2 kills count and
    // door_2 opens.
    const int kills = std::max(kKilledZomby.Get(), infected - static_cast<int>(alive));
    kKilledZomby.Set(kills);
    // Each count opens its own door, so all up to the last are gone through again, without
    // reporting their steps a second time.
    for (int count = 2; count <= kills; ++count)
        EnemyDeadCountTask(count, false);
    for (ColliderTrigger* target : FindAll<ColliderTrigger>()) {
        if (target->Name() == "Medecine")
            medicine_ = target;
        if (auto* door = target->object->Get<DoorObject>(); door && target->interaction)
            door->OpenDoor();
        // A task that was done but not yet announced is made up for here; CloseRow turns away
        // those not done. One already announced only gets its door back.
        if (!target->showMessage)
            CloseRow(*target, true);
        else if (const auto row = std::ranges::find(kRows, target->Name(), &Row::target); row != kRows.end())
            OpenTheDoor(row->door);
    }
    if (kFirstStart.Get()) {
        PointAt(stick);
        CallLater(
            [] {
                News::Urgent(Locale::TextOr("EventShowMessage/Message_SeeWhatHere", ""));
                Passed(BunkerSteps::StartTutorial);
            },
            32);
    } else
        PointAtWaiting();
    // Added after the doors above have been reopened: OffTheDoorFX would otherwise answer to them
    // too, and store his present position over the place that is read next.
    DoorObject::Opened.Add(*this, [this](DoorObject& door) { OffTheDoorFX(door); });
    // A zero vector stands for no stored place.
    if (const Vec3 place = PlayerPrefsX::GetVector3(kTutorialPlace); place != Vec3(0) && Visitor::Instance)
        Visitor::Instance->PlaceAt(place, nullptr);
}

void Tutorial4BunkerStarting::OnDisable() {
    AllArrowOff();
    // Another one may have taken the place in the meantime, and must keep it.
    if (Instance == this)
        Instance = nullptr;
}

void Tutorial4BunkerStarting::OnUpdate() {
    // First, because the check for the medicine below relies on open_ being up to date.
    FollowWindows();
    // Keys steer as well as the stick.
    const bool walking = std::abs(Input::Axis("Horizontal")) + std::abs(Input::Axis("Vertical")) > 0.1f;
    // Only the first frame of a walk counts. While he stands, the exchange is not reached, and the
    // line below clears walking_ for the next walk.
    if (walking && !std::exchange(walking_, true))
        JoystickPressed();
    walking_ = walking;
    // MedicineTaken sets taskDone, so this holds for one frame only.
    if (!open_ && medicine_ && medicine_->interaction && !medicine_->taskDone && !Remedy())
        MedicineTaken(); // he is hardly hurt, and keeps it for later
}

void Tutorial4BunkerStarting::JoystickPressed() {
    // Each new walk allows the hints for the interact and attack buttons again.
    isInterctionPressed_ = isAttackPressed_ = false;
    kFirstStart.Set(false);
    if (!kHasMoved.Get()) {
        kHasMoved.Set(true);
        Passed(BunkerSteps::MoveTutorial);
    }
    AllArrowOff();
}

// --- the pointer

void Tutorial4BunkerStarting::PointAt(const Ref<UiRect>& widget) {
    if (pointer)
        pointer->PointAt(widget.Get());
}

void Tutorial4BunkerStarting::AllArrowOff() {
    if (pointer)
        pointer->PointAt(nullptr);
}

void Tutorial4BunkerStarting::PointAtWaiting() {
    // The task line takes the knife in hand with one tap, so it is preferred to the bag; a remedy
    // has to be fetched from the bag.
    if (const auto waiting = Waiting(medicine_.Get()))
        PointAt(waiting == ItemName::Weapons_BigKnife && taskLine ? taskLine : bagButton);
}

// He may sort his things, or drag them elsewhere.
void Tutorial4BunkerStarting::FollowItem() {
    if (pointer && pointer->At() &&
        !pointer->At()->object->Active()) // used by a double tap: its button is gone
        return AllArrowOff();
    // Null while the pointer is at a button instead of a slot, which is then left alone.
    const auto* slot = pointer && pointer->At() ? pointer->At()->object->Get<ItemCollectionSlot>() : nullptr;
    if (!shownItem_ || !slot)
        return;
    if (const ItemPtr shown = slot->item(); shown && shown->ID() == *shownItem_)
        return;
    const ItemName item = *shownItem_;
    // Hidden first, since PointAtItem leaves the pointer where it is when no slot shows the item
    // any more.
    AllArrowOff();
    PointAtItem(item);
}

void Tutorial4BunkerStarting::PointAtItem(ItemName item) {
    shownItem_ = item;
    // Other slots may show the same item, so the slot has to belong to the open window and its
    // item to the collection "Inventory".
    for (const ItemCollectionSlot* slot : FindAll<ItemCollectionSlot>()) {
        const ItemPtr shown = slot->item();
        const auto* window = slot->object->GetInParents<Panel>();
        if (shown && shown->ID() == item && window == open_.Get() && shown->itemCollection &&
            shown->itemCollection->collectionName == "Inventory")
            return pointer->PointAt(slot->object->Get<UiRect>());
    }
}

// --- fights

bool Tutorial4BunkerStarting::KnifeWaits() {
    // Any weapon in hand ends the waiting, not just this knife.
    return InventoryManager::FindItemInventory(ItemName::Weapons_BigKnife) &&
           !InventoryManager::GetCurrentEquippableItem(EquipmentName::Weapon);
}

void Tutorial4BunkerStarting::TakeKnifeInHand() {
    if (const ItemPtr knife =
            KnifeWaits() ? InventoryManager::FindItemInventory(ItemName::Weapons_BigKnife) : nullptr)
        knife->Use();
    // Asked again after the use: if the knife still waits, the pointer stays.
    if (Instance && !KnifeWaits())
        Instance->AllArrowOff();
}

void Tutorial4BunkerStarting::DistanceToEnemy(float dist, CharacterState mobState) {
    isEnemyNear = dist < kNear;
    // Only a hint of the fight is taken back when the enemy is far; a pointer at the bag or the
    // stick stays.
    const bool pointed =
        pointer && (pointer->At() == sneakButton.Get() || pointer->At() == attackButton.Get());
    if (!isEnemyNear) {
        if (pointed)
            AllArrowOff();
        return;
    }
    // Once he has attacked, no more hints until JoystickPressed clears the mark.
    if (isAttackPressed_ || open_)
        return;
    const int kills = kKilledZomby.Get();
    const auto* hero = PlayerMovementController::Instance.Get();
    // With 0 or 2 kills the attack button is shown, with 1 nothing. With 3 it is the sneak button
    // while he walks upright and the infected is idle, otherwise attack.
    if (kills == 3 && hero && !hero->isSneaking && mobState == CharacterState::Idle)
        PointAt(sneakButton);
    else if (kills != 1)
        PointAt(attackButton);
}

void Tutorial4BunkerStarting::HideTutorialStart() {
    const auto* hero = PlayerMovementController::Instance.Get();
    if (!hero || !hero->isSneaking) // a press would end it
        PointAt(sneakButton);
}

void Tutorial4BunkerStarting::SneakButtonPressed() {
    AllArrowOff();
    const auto* hero = PlayerMovementController::Instance.Get();
    if (hero && hero->State != CharacterState::Attacking && isEnemyNear)
        PointAt(attackButton);
}

void Tutorial4BunkerStarting::AttackButtonPressed() {
    isAttackPressed_ = true;
    AllArrowOff();
}

void Tutorial4BunkerStarting::EnemyDied() {
    AllArrowOff();
    // Otherwise SneakButtonPressed would point at the attack button because of the dead one.
    isEnemyNear = false;
    const int kills = kKilledZomby.Get() + 1;
    // Stored before the door opens: if the game ends in between, OnStart opens it from the count.
    kKilledZomby.Set(kills);
    EnemyDeadCountTask(kills, true);
}

void Tutorial4BunkerStarting::EnemyDeadCountTask(int count, bool report) {
    // Kills 2 to 4 open door_2 to door_4. The first opens none, as door_1 belongs to the machete's
    // row.
    if (count < 2 || count > 4)
        return;
    OpenTheDoor("door_" + std::to_string(count));
    if (auto* fight = TheHero::Get<HeroFight>(); fight && report)
        fight->StopAttack(); // a held button would carry him into the next one
    // The second kill opens its door without a step of its own; the third reports the fight, the
    // fourth the sneaking.
    if (report && count > 2)
        Passed(count == 3 ? BunkerSteps::FightTutorial : BunkerSteps::SnakeTutorial);
}

// --- doors

void Tutorial4BunkerStarting::OpenTheDoor(const std::string& uniqueName) {
    // Goes through all doors, so several with the same name open together. The empty name of some
    // rows must match none.
    for (BunkerDoorObject* door : FindAll<BunkerDoorObject>())
        if (!uniqueName.empty() && door->_uniqueName == uniqueName)
            door->OpenDoor();
}

void Tutorial4BunkerStarting::DoorInteractibleState(bool usable) {
    // An open door stays unusable even when the others are released.
    for (BunkerDoorObject* door : FindAll<BunkerDoorObject>())
        if (door->object->Name() == autoDoor)
            door->canInteract = usable && !door->IsOpen();
}

void Tutorial4BunkerStarting::OffTheDoorFX(const DoorObject& door) {
    if (door.object->Name() != autoDoor)
        if (auto* target = door.object->Get<ColliderTrigger>())
            target->Used();
    if (dynamic_cast<const CardAccessObject*>(&door))
        Passed(BunkerSteps::AccessCardTutorial);
    // His own position is kept, not the door's; OnStart puts him back there.
    if (TheHero::object)
        PlayerPrefsX::SetVector3(kTutorialPlace, TheHero::object->transform.Position());
    AllArrowOff();
}

void Tutorial4BunkerStarting::InteractButtonPressed() {
    isInterctionPressed_ = true;
    if (pointer && pointer->At() == interactButton.Get())
        AllArrowOff();
}

void Tutorial4BunkerStarting::ReachTarget(const ColliderTrigger& target) {
    // One press of the button silences this until he walks again.
    if (!target.interaction && !isInterctionPressed_ &&
        (target.Name() == "Machete" || target.Name() == "Door_El_Pult_01"))
        PointAt(interactButton);
}

// --- windows

void Tutorial4BunkerStarting::FollowWindows() {
    // One window counts at a time: the box goes before the card reader, and that before the bag.
    Panel* now = nullptr;
    if (BoxWindow::Instance && BoxWindow::Instance->isVisible())
        now = BoxWindow::Instance->window.Get();
    else if (CardAccessUI::Instance && CardAccessUI::Instance->isVisible())
        now = CardAccessUI::Instance->window.Get();
    else if (InventoryWindow::Instance && InventoryWindow::Instance->isVisible())
        now = InventoryWindow::Instance->window.Get();
    if (now == open_.Get()) {
        // With a card in the first slot only the Open button is left to press; until then the
        // pointer follows the item.
        if (now && CardAccessUI::Instance && now == CardAccessUI::Instance->window.Get() &&
            (*CardAccessUI::Instance->collection)[0])
            pointer->PointAt(Part(CardAccessUI::Instance.Get(), "Frame/Open"));
        else if (now)
            FollowItem();
        return;
    }
    const bool closed = static_cast<bool>(open_);
    // Set before the two calls below, which read it. Going straight from one window to another
    // runs both, and UIWindowHide then doesn't point at the HUD.
    open_ = now;
    if (closed)
        UIWindowHide();
    if (now)
        UIWindowShow();
}

void Tutorial4BunkerStarting::UIWindowShow() {
    AllArrowOff();
    // A box with the knife in it comes first: he can't put on what he hasn't taken.
    if (BoxHolds(ItemName::Weapons_BigKnife))
        pointer->PointAt(Part(BoxWindow::Instance.Get(), "Frame/TakeAll"));
    else if (CardAccessUI::Instance && open_ == CardAccessUI::Instance->window)
        PointAtItem(ItemName::CardAccess_SkiptoCSector);
    else if (const auto waiting = Waiting(medicine_.Get());
             waiting && InventoryWindow::Instance && open_ == InventoryWindow::Instance->window)
        PointAtItem(*waiting);
}

void Tutorial4BunkerStarting::UIWindowHide() {
    AllArrowOff();
    for (ColliderTrigger* target : FindAll<ColliderTrigger>())
        CloseRow(*target, target->isInRange);
    // The remedy was used while a window was open, so its row was left until now.
    if (takeMedecine_)
        MedicineTaken();
    if (!open_)
        PointAtWaiting();
}

// What opens a door counts wherever he stands: nobody may be locked in because he stepped back too soon.
void Tutorial4BunkerStarting::CloseRow(ColliderTrigger& target, bool standsThere) {
    const auto row = std::ranges::find(kRows, target.Name(), &Row::target);
    // Machete opens door_1 and counts from anywhere; Armor has no door and counts only within
    // range. showMessage lets each row through once.
    if (row == kRows.end() || !target.taskDone || target.showMessage || (!standsThere && !*row->door))
        return;
    I2Message(row->term, target.Name());
    target.showMessage = true;
    OpenTheDoor(row->door);
    if (row->step)
        Passed(*row->step);
}

void Tutorial4BunkerStarting::I2Message(const std::string& term, const std::string& target) {
    News::Urgent(Locale::TextOr(term, ""));
    // Stored for each target, so that its message isn't shown again after a restart.
    PlayerPrefsX::SetBool(ColliderTrigger::showMessageKey + target, true);
}

void Tutorial4BunkerStarting::OnEmpptyLootEvent(const ColliderTrigger& target) {
    AllArrowOff();
    // Closing the box is what brings UIWindowHide to open door_1, so he is led to that button.
    if (target.Name() == "Machete" && BoxWindow::Instance)
        pointer->PointAt(Part(BoxWindow::Instance.Get(), "Frame/Close"));
}

void Tutorial4BunkerStarting::BagButtonPressed() {
    AllArrowOff();
}

void Tutorial4BunkerStarting::ClickOnItem(ItemName item) {
    const auto* bag = InventoryWindow::Instance.Get();
    const auto waiting = Waiting(medicine_.Get());
    if (!waiting || !bag || open_ != bag->window)
        return;
    // The right item is chosen, so the button that uses it comes next.
    if (item == *waiting)
        pointer->PointAt(bag->chooseButton ? bag->chooseButton->object->Get<UiRect>() : nullptr);
    else // the button would use the wrong thing
        PointAtItem(*waiting);
}

void Tutorial4BunkerStarting::ClickOnUse() {
    AllArrowOff();
}

void Tutorial4BunkerStarting::TakeMedecine() {
    AllArrowOff();
    takeMedecine_ = true;
    // Stored at once, while the trigger's own taskDone waits for MedicineTaken, perhaps until the
    // window closes.
    PlayerPrefsX::SetBool(std::string(ColliderTrigger::taskDoneKey) + "Medecine", true);
    if (!open_) // out of a quick slot
        MedicineTaken();
}

void Tutorial4BunkerStarting::MedicineTaken() {
    takeMedecine_ = false;
    if (!medicine_)
        return;
    // Has to be set before CloseRow, which turns away a task that isn't done. The row then opens
    // door_5 and reports the healing.
    medicine_->taskDone = true;
    CloseRow(*medicine_, true);
}

} // namespace game
