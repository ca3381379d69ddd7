/*
 * Keeps the bag of a character, ItemSlots, and what he wears, ItemsEquiped, with one entry for
 * each point in ItemEmbedSlot. EquipItem() and UnEquipItem() change the entry and the model at a
 * point; OnUpdate() reads the entries in each frame and writes damage, defence and weapon into
 * CharacterStatus. InventoryRangeOption() fires the missiles of the ranged weapons worn.
 * OnCreate() has to come first, since the others index ItemsEquiped by point.
 */
#include "rpglayer/items/character_inventory.hpp"

#include "rpglayer/character/character_attack.hpp"
#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/enemies/missile_base.hpp"
#include "rpglayer/text_lists.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/render/sprite.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

REGISTER_COMPONENT(CharacterInventory)
REGISTER_COMPONENT(ItemManager)
REGISTER_COMPONENT(ItemInventory)

// Marks a point of the body where something can be worn.
class ItemEmbedSlot : public Component {
public:
    Ref<Object> Item;
    bool Active = false;
    DESCRIBE(ItemEmbedSlot, (Component), Item, Active)
};
REGISTER_COMPONENT(ItemEmbedSlot)

const ItemCollector* ItemManager::Find(int index) const {
    return index >= 0 && static_cast<std::size_t>(index) < Items.size()
               ? &Items[static_cast<std::size_t>(index)]
               : nullptr;
}

void CharacterInventory::OnCreate() {
    characterSystem = object->Get<CharacterSystem>();
    itemManager = FindFirst<ItemManager>();
    ItemsEquiped.clear();
    // Each point gets an entry even when nothing is worn, because the other methods use the
    // entries without a check for null.
    for (std::size_t i = 0; i < ItemEmbedSlot.size(); ++i)
        ItemsEquiped.push_back(std::make_shared<ItemSlot>());
}

void CharacterInventory::OnStart() {
    // Has to be kept before the first OnUpdate(), which overwrites these same fields with those of
    // the weapon.
    if (const auto* status = object->Get<CharacterStatus>())
        bareHands_ = {status->PrimaryWeaponType, status->PrimaryWeaponDistance, status->SoundLaunch, {}};
    if (const auto* attack = object->Get<CharacterAttack>())
        bareHands_.hit = attack->SoundHit;
}

// --- the bag

ItemSlotRef CharacterInventory::First(int itemIndex) const {
    const auto found = std::ranges::find_if(ItemSlots, [&](auto& slot) { return slot->Index == itemIndex; });
    return found == ItemSlots.end() ? nullptr : *found;
}

void CharacterInventory::AddItem(int itemIndex, int num) {
    if (const auto known = First(itemIndex)) {
        known->Num += num;
        return;
    }
    // Only an item new to the bag is put on at once; more of a known one just raises its number.
    // Things that cannot be worn pass through EquipItem() without effect.
    ItemSlots.push_back(std::make_shared<ItemSlot>(ItemSlot{itemIndex, num, true}));
    EquipItem(ItemSlots.back());
}

void CharacterInventory::Drop(const ItemSlotRef& slot) {
    // Compares references, so another slot with the same Index stays.
    std::erase(ItemSlots, slot);
}

void CharacterInventory::RemoveItem(int itemIndex, int num) {
    Log::Info("Remove");
    const auto slot = First(itemIndex);
    if (!slot)
        return;
    const bool worn = CheckEquiped(slot);
    // Taking more than there is empties the slot: 3 less 5 is -2, and it leaves the bag.
    if (slot->Num >= 1 && (slot->Num -= num) <= 0)
        Drop(slot);
    if (worn)
        UnEquipItem(slot);
}

// The slot is taken by value so that it outlives Drop(), even if the caller passed an element of
// ItemSlots itself; UnEquipItem() still needs it afterwards.
void CharacterInventory::RemoveItem(ItemSlotRef item, int num) {
    if (!item)
        return;
    const bool worn = CheckEquiped(item);
    // Takes the whole num or nothing: of 3 pieces, a request for 5 leaves 3, while one for 3
    // leaves none and drops the slot.
    if (item->Num >= num)
        item->Num -= num;
    if (item->Num <= 0)
        Drop(item);
    if (worn)
        UnEquipItem(item);
}

void CharacterInventory::RemoveAllItem() {
    for (const auto& slot : ItemSlots)
        if (CheckEquiped(slot))
            UnEquipItem(slot);
    ItemSlots.clear();
}

void CharacterInventory::UseItem(ItemSlotRef slot) {
    const ItemCollector* item = slot && itemManager ? itemManager->Find(slot->Index) : nullptr;
    // Refused before anything is taken, so an item without a model is not used up.
    if (!item || slot->Num <= 0 || !item->ItemModel)
        return;
    Instantiate(*item->ItemModel, object->transform.Position(), object->transform.Rotation(), object);
    RemoveItem(slot, 1);
}

int CharacterInventory::GetItemNum(int itemIndex) const {
    const auto slot = First(itemIndex);
    return slot ? slot->Num : 0;
}

int CharacterInventory::FindSlotIndexFromItem(int itemIndex) const {
    const auto slot = First(itemIndex);
    // A slot with nothing in it counts as not found.
    return slot && slot->Num >= 1 ? static_cast<int>(std::ranges::find(ItemSlots, slot) - ItemSlots.begin())
                                  : -1;
}

const ItemCollector* CharacterInventory::GetItemFromSlot(int slotIndex) const {
    if (slotIndex < 0 || static_cast<std::size_t>(slotIndex) >= ItemSlots.size() || !itemManager)
        return nullptr;
    const auto& slot = ItemSlots[static_cast<std::size_t>(slotIndex)];
    return slot->Num >= 1 ? itemManager->Find(slot->Index) : nullptr;
}

// --- what is worn

const ItemInventory* CharacterInventory::Wearable(int itemIndex) const {
    // An item can be worn if its model carries an ItemInventory whose point exists here. Callers
    // rely on this check when they index ItemEmbedSlot and ItemsEquiped. The result belongs to the
    // model in the item list, not to the copy on the body.
    const ItemCollector* item = itemManager ? itemManager->Find(itemIndex) : nullptr;
    const auto* worn = item && item->ItemModel ? item->ItemModel->Get<ItemInventory>() : nullptr;
    const bool fits = worn && worn->ItemEmbedSlotIndex >= 0 &&
                      static_cast<std::size_t>(worn->ItemEmbedSlotIndex) < ItemEmbedSlot.size();
    return fits ? worn : nullptr;
}

void CharacterInventory::Bare(std::size_t point) {
    const Object* place = ItemEmbedSlot[point].Get();
    // Goes through a copy of the list, so that destroying a child cannot disturb the loop. A point
    // without an object has nothing to clear.
    for (Object* child : place ? std::vector(place->Children()) : std::vector<Object*>())
        Destroy(child);
}

void CharacterInventory::EquipItem(ItemSlotRef slot) {
    const ItemInventory* worn = slot ? Wearable(slot->Index) : nullptr;
    if (!worn)
        return;
    const auto point = static_cast<std::size_t>(worn->ItemEmbedSlotIndex);
    // Has to precede the new model, which would otherwise be destroyed with the old one.
    Bare(point);
    if (ItemEmbedSlot[point])
        Instantiate(*worn->object, ItemEmbedSlot[point].Get());
    // For an item from the bag this is the same slot and no copy, so Active and Num change in both
    // places at once.
    ItemsEquiped[point] = slot;
    slot->Active = true;
}

void CharacterInventory::EquipItem(int slotIndex) {
    if (slotIndex >= 1 && static_cast<std::size_t>(slotIndex) < ItemSlots.size())
        EquipItem(ItemSlots[static_cast<std::size_t>(slotIndex)]);
}

// Clears the point the item belongs to, whatever is worn there, which is why the removing methods
// ask CheckEquiped() first. The entry keeps its index and only becomes inactive.
void CharacterInventory::UnEquipItem(const ItemSlotRef& slot) {
    const ItemInventory* worn = slot ? Wearable(slot->Index) : nullptr;
    if (!worn)
        return;
    const auto point = static_cast<std::size_t>(worn->ItemEmbedSlotIndex);
    Bare(point);
    ItemsEquiped[point]->Active = false;
}

void CharacterInventory::UnEquipAll() {
    for (std::size_t point = 0; point < ItemEmbedSlot.size(); ++point) {
        Bare(point);
        ItemsEquiped[point]->Active = false;
    }
}

bool CharacterInventory::CheckEquiped(const ItemSlotRef& slot) const {
    const ItemInventory* worn = slot ? Wearable(slot->Index) : nullptr;
    if (!worn)
        return false;
    // Compared by index and not by reference, since slots made by ReadItemEquipCharData() are not
    // those of the bag.
    const ItemSlot& there = *ItemsEquiped[static_cast<std::size_t>(worn->ItemEmbedSlotIndex)];
    return there.Active && there.Index == slot->Index;
}

// --- as text: "3,7,|True,False,"

std::string CharacterInventory::GetItemEquipCharData() const {
    std::string indices, flags;
    for (const auto& worn : ItemsEquiped) {
        indices += std::to_string(worn->Index) + ",";
        flags += worn->Active ? "True," : "False,";
    }
    return indices + "|" + flags;
}

void CharacterInventory::ReadItemEquipCharData(const std::string& data) {
    const auto lists = Parts(data, '|');
    if (lists.size() < 2)
        return;
    const auto indices = Parts(lists[0], ','), flags = Parts(lists[1], ',');
    // The shortest list sets how many points are read; those beyond it keep what they have.
    for (std::size_t i = 0; i < std::min({indices.size(), flags.size(), ItemEmbedSlot.size()}); ++i) {
        const auto index = ParseInt(indices[i]);
        if (!index || flags[i].empty())
            continue;
        // The slot is made from the text alone, without asking the bag. From "3,7,|True,False,"
        // the first point records item 3 and equips it, the second records 7 as inactive and is
        // cleared.
        ItemsEquiped[i] = std::make_shared<ItemSlot>(ItemSlot{*index, 1, flags[i] == "True"});
        if (ItemsEquiped[i]->Active)
            EquipItem(ItemsEquiped[i]);
        else
            Bare(i);
    }
}

void CharacterInventory::InventoryUpdate(const std::string& data) {
    // Equal data is skipped, since reading it would destroy and rebuild the models for nothing.
    if (data != GetItemEquipCharData())
        ReadItemEquipCharData(data);
}

// --- in a fight

void CharacterInventory::StrikeWith(const Hands& hands) const {
    // Needs a CharacterStatus; OnUpdate() makes sure of it before calling.
    auto& status = *object->Get<CharacterStatus>();
    status.PrimaryWeaponType = hands.type;
    status.PrimaryWeaponDistance = hands.distance;
    status.SoundLaunch = hands.launch;
    if (auto* attack = object->Get<CharacterAttack>())
        attack->SoundHit = hands.hit;
}

void CharacterInventory::OnUpdate() {
    IsArmed = false;
    auto* status = characterSystem ? object->Get<CharacterStatus>() : nullptr;
    if (ItemEmbedSlot.empty() || !itemManager || !status)
        return;
    ItemCount = static_cast<int>(ItemSlots.size());
    // The speed without a weapon; a primary weapon below replaces it.
    status->AttackSpeedInventory = 1;
    int damage = 0, defend = 0;
    // Damage and defence add up over all points, so weapons of 10 and 4 give 14. Speed, type,
    // reach and sounds are not added: with two primary weapons those of the later point stay.
    for (const auto& slot : ItemsEquiped) {
        const ItemInventory* worn = slot->Active ? Wearable(slot->Index) : nullptr;
        if (!worn)
            continue;
        defend += worn->Defend;
        damage += worn->Damage;
        if (!worn->PrimaryWeapon)
            continue;
        IsArmed = true;
        status->AttackSpeedInventory = worn->SpeedAttack;
        StrikeWith({worn->Type, worn->Distance, worn->SoundLaunch, worn->SoundHit});
    }
    // Without this the reach and sounds of a weapon would remain after it is taken off.
    if (!IsArmed)
        StrikeWith(bareHands_);
    status->DamageInventory = damage;
    status->DefendInventory = defend;
}

void CharacterInventory::InventoryRangeOption() {
    for (std::size_t point = 0; point < ItemsEquiped.size(); ++point) {
        const ItemInventory* worn =
            ItemsEquiped[point]->Active ? Wearable(ItemsEquiped[point]->Index) : nullptr;
        if (!worn || !ItemEmbedSlot[point] || worn->Type != WeaponType::Ranged || !worn->Missle)
            continue;
        // It starts at the weapon's point but flies where the character faces, whichever way the
        // weapon is held.
        Object& shot = Instantiate(*worn->Missle, ItemEmbedSlot[point]->transform.Position(),
                                   LookRotation(object->transform.Forward()));
        if (auto* missile = shot.Get<MissileBase>()) {
            // A missile without an owner hits nothing, so this is set right after it is made. Its
            // damage is that of this weapon alone, not the sum in the status.
            missile->Owner = object;
            missile->Damage = worn->Damage;
        }
    }
}

} // namespace game::rpg
