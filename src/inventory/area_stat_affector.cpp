/*
 * Changes one stat of those inside a trigger volume. OnTriggerEnter puts a guest on the list
 * inside_, OnUpdate changes his stat at each interval, and OnTriggerExit takes him off again.
 * Every change passes through the virtual ChangeStat, where the subclass holds radiation back from
 * a masked hero.
 */
#include "inventory/area_stat_affector.hpp"

#include "items/inventory_manager.hpp"
#include "items/player.hpp"
#include "items/stat_definition.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/physics/physics.hpp"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(AreaStatAffector)
REGISTER_COMPONENT(AreaStatAffectorExtention)

Stat* AreaStatAffector::StatOf(const rt::Collider& other) const {
    auto* player = other.object->GetInChildren<InventoryPlayer>();
    if (!player && other.object->Tag() == "Player") // the hero's things don't hang on his body
        player = PlayerManager::currentInventory();
    return player ? player->stats.Get(stat) : nullptr;
}

void AreaStatAffector::OnTriggerEnter(rt::Collider& other) {
    Stat* entered = Enabled() ? StatOf(other) : nullptr;
    if (!entered)
        return;
    // Listed before the change, so that an exit set off by the change itself finds him.
    inside_.push_back({other});
    if (changeOnEnter)
        ChangeStat(*entered, other, enterChangeAmount);
    OnEnter(other);
}

void AreaStatAffector::OnTriggerExit(rt::Collider& other) {
    const auto left = std::ranges::find(inside_, &other, [](const Guest& g) { return g.collider.Get(); });
    // Whoever came while this was disabled, or was inside when OnDisable emptied the list, gets
    // neither the exit change nor the signal.
    if (left == inside_.end())
        return;
    inside_.erase(left);
    if (Stat* changed = changeOnExit ? StatOf(other) : nullptr)
        ChangeStat(*changed, other, onExitChangeAmount);
    OnExit(other);
}

void AreaStatAffector::OnUpdate() {
    // Guests whose collider is gone are dropped without an exit change.
    std::erase_if(inside_, [](const Guest& guest) { return !guest.collider; });
    for (std::size_t i = 0; i < inside_.size(); ++i) { // a change may end somebody's stay
        inside_[i].sinceChange += rt::Time().delta;
        if (!changeOnStay || inside_[i].sinceChange < onStayChangeInterval)
            continue;
        // The remainder is carried over: with an interval of 1, a change at 1.05 leaves 0.05, and
        // the next is due 0.95 seconds later. One frame makes one change at most.
        inside_[i].sinceChange -= onStayChangeInterval;
        // A copy, since after the change inside_[i] may be somebody else or past the end; it is
        // tested again before OnStay.
        const rt::Ref<rt::Collider> guest = inside_[i].collider;
        if (Stat* changed = StatOf(*guest))
            ChangeStat(*changed, *guest, onStayChangeAmount);
        if (guest)
            OnStay(*guest);
    }
}

void AreaStatAffector::ChangeStat(Stat& changed, rt::Collider& other, float amount) {
    changed.ChangeCurrentValueRaw(amount);
    AudioManager::AudioPlayOneShot(audioClipOnDamage);
    if (particleEffect)
        rt::Instantiate(*particleEffect, other.object->transform.Position() + particleOffset,
                        rt::Quat(1, 0, 0, 0));
}

bool AreaStatAffectorExtention::IsMasked() const {
    const ItemPtr mask = InventoryManager::GetCurrentEquippableItem(EquipmentName::Head);
    return mask && std::ranges::find(excludEquippableItems, mask->ID()) != excludEquippableItems.end();
}

bool AreaStatAffectorExtention::Irradiates() const {
    // Only what is added during a stay counts here, not the amounts for entering or leaving.
    return ActiveAndEnabled() && stat == StatNames::Radiation && onStayChangeAmount > 0 && !IsMasked();
}

void AreaStatAffectorExtention::ChangeStat(Stat& changed, rt::Collider& other, float amount) {
    // With the mask on, the sound and the particles are left out along with the change, but the
    // signals for entering, staying and leaving still go out.
    if (changed.definition.statName != StatNames::Radiation || !IsMasked())
        AreaStatAffector::ChangeStat(changed, other, amount);
}

} // namespace game
