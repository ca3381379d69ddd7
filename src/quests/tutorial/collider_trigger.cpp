/*
 * Turns boxes and doors into stations of the first steps: each gets a trigger around it, and the
 * player's coming, going and emptying of the box are passed on to Tutorial4BunkerStarting.
 * Progress is stored under the object's name, so renaming an object loses it and two of the same
 * name share it. OnStart reads it before anything reacts, and the glow follows the interaction
 * flag. As long as the door is shut, coming near also puts back what is missing from the box.
 */
#include "quests/tutorial/collider_trigger.hpp"

#include "core/item_names.hpp"
#include "core/player_prefs_x.hpp"
#include "inventory/box_trigger.hpp"
#include "items/inventory_manager.hpp"
#include "locations/doors/door_object.hpp"
#include "quests/tutorial/tutorial4_bunker_starting.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/particles.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ColliderTrigger)

void ColliderTrigger::ReadProgress() {
    // The name completes the key: an object called "Medecine" reads "interaction_Medecine".
    interaction = PlayerPrefsX::GetBool(interactionKey + Name());
    showMessage = PlayerPrefsX::GetBool(showMessageKey + Name());
    taskDone = PlayerPrefsX::GetBool(taskDoneKey + Name());
    Glow();
}

void ColliderTrigger::Glow() const {
    for (Particles* effect : object->GetAllInChildren<Particles>())
        interaction ? effect->Stop() : effect->Play();
}

void ColliderTrigger::OnStart() {
    ReadProgress();
    auto& reach = object->Add<CapsuleCollider>();
    reach.trigger = true;
    reach.radius = 1.5f;
    reach.height = 3;
    if (auto* box = object->Get<BoxTrigger>())
        box->OnEmpty.Add(*this, [this] { OnEmptyLoot(); });
}

void ColliderTrigger::OnTriggerEnter(Collider& other) {
    if (other.object->Tag() != "Player" || !Tutorial4BunkerStarting::Instance)
        return;
    isInRange = true;
    // Comes before ReachTarget, so that the box is filled again by the time the tutorial reacts.
    BringBack();
    Tutorial4BunkerStarting::Instance->ReachTarget(*this);
}

void ColliderTrigger::OnTriggerExit(Collider& other) {
    if (other.object->Tag() != "Player" || !Tutorial4BunkerStarting::Instance)
        return;
    isInRange = false;
    Tutorial4BunkerStarting::Instance->AllArrowOff();
    if (Name() == "ColliderTriggerExitRoom" && !showMessage &&
        InventoryManager::GetItemCount(ItemName::CardAccess_SkiptoCSector) > 0) {
        Tutorial4BunkerStarting::I2Message("Item_Desc2/Item_70", Name());
        showMessage = true;
    }
}

// Counts what he carries together with what lies in the box and adds only the difference. If 3 are
// wanted, he has 1 and the box holds 1, a stack of 1 is put in front. An open door ends this, and
// a box in use is left alone.
void ColliderTrigger::BringBack() const {
    auto* box = object->Get<BoxTrigger>();
    if (!box || !door || door->IsOpen() || box->InUse())
        return;
    for (const ItemInit& wanted : box->content) {
        std::uint32_t has = InventoryManager::GetItemCount(wanted.item);
        for (const ItemPtr& item : box->items())
            if (item && item->ID() == wanted.item)
                has += item->currentStackSize;
        // Also keeps the subtraction below from going under zero when he has more than is wanted.
        if (has >= wanted.amount)
            continue;
        ItemInit missing = wanted;
        missing.amount -= has;
        ItemList items = box->items();
        items.insert(items.begin(), missing.Create());
        box->SetItems(std::move(items));
    }
}

// The flag has to be set before Glow, which reads it to stop the effects.
void ColliderTrigger::Used() {
    interaction = true;
    PlayerPrefsX::SetBool(interactionKey + Name(), true);
    Glow();
}

// Flags are set and stored first, so the tutorial finds them up to date when it is told. Emptying
// "Medecine" counts as used but not as done.
void ColliderTrigger::OnEmptyLoot() {
    if (Name() != "Medecine") { // that is to be applied
        taskDone = true;
        PlayerPrefsX::SetBool(taskDoneKey + Name(), true);
    }
    Used();
    if (Tutorial4BunkerStarting::Instance)
        Tutorial4BunkerStarting::Instance->OnEmpptyLootEvent(*this);
}

} // namespace game
