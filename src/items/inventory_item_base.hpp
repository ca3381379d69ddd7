// One stack of items, as it lies in a bag or box. It belongs to whoever holds the pointer; `itemCollection`
// and `index` name the one collection that owns it, also while a window shows it elsewhere.
#pragma once

#include "core/item_name.hpp"
#include "runtime/scene/signal.hpp"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace game {

class ItemCollectionBase;
class InventoryItemBase;
struct ItemDefinition;
struct ItemState;
using ItemPtr = std::shared_ptr<InventoryItemBase>;
using ItemList = std::vector<ItemPtr>;

// A new stack, in no collection yet; none for an unknown id.
ItemPtr NewItem(ItemName item, std::uint32_t amount = 1);
ItemPtr NewItem(const ItemState& kept); // the stack that was kept

class InventoryItemBase : public std::enable_shared_from_this<InventoryItemBase> {
public:
    explicit InventoryItemBase(const ItemDefinition& of);
    virtual ~InventoryItemBase() = default;

    const ItemDefinition& definition;
    int durability = 0; // wear: 0 is new, it rises up to MaxDurability()
    int repair = 0;     // wear by repairs, up to maxRepair
    int maxRepair;
    std::uint32_t maxStackSize;
    std::uint32_t currentStackSize = 1;
    rt::Ref<ItemCollectionBase> itemCollection; // none: loose
    std::uint32_t index = 0;                    // slot in it

    ItemName ID() const;
    const std::string& name() const;
    std::string nameLocalize() const;
    std::string description() const;
    std::optional<std::string> description2() const;
    std::string categoryNameLocalize() const;
    const std::string& categoryName() const; // "" without a category

    int MaxDurability() const;          // 100 for items that never wear
    float DurabilityPercentage() const; // 1 is new, 0 used up
    void ChangeDurability(int value);   // below 0 wears it; at the limit it breaks and leaves its collection
    float Coins() const;                // worth of a unit
    int ReputationCoins() const;
    int CountRepair() const;
    bool IsRepairKit() const { return CountRepair() > 0; }

    // Times are seconds since the scene was loaded. The time of the last use is shared by a category, or by
    // all items of this kind.
    float cooldownTime() const;
    float rodaUsageTime() const;
    void SetRodaUsageTime(float time);
    bool isInCooldown() const;
    float cooldownFactor() const; // part of the cooldown that is over
    bool isInCooldown2() const;   // the second after each use
    float cooldownFactor2() const;
    static void ForgetUses();

    // The same kind of item; with checkLocation also in the same slot.
    bool Equals(const InventoryItemBase& other, bool checkLocation = false) const;
    ItemState State() const; // all that is kept of it: NewItem makes it again
    ItemPtr Copy() const;    // loose, with the same stack and wear

    static inline std::vector<std::function<bool(const InventoryItemBase&)>> customUseConditionals;
    bool VerifyCustomUseConditionals() const;
    static inline rt::Signal<const InventoryItemBase&> Used; // by the player, who may use it

    virtual bool CanUse() const; // says why not
    // The amount used; below 0: refused. The base only asks whether it may be used.
    virtual int Use();
    virtual void NotifyItemUsed(std::uint32_t amount, bool alsoNotifyCollection);
    bool PickupItem(); // into the player's collections; it stays where it is when that is refused
    bool Drop();       // out of its collection, for good; the collection has to allow it
};

} // namespace game
