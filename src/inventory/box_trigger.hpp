#pragma once

#include "core/hook.hpp"
#include "inventory/item_init.hpp"
#include "inventory/trigger_base.hpp"
#include "items/item_storage.hpp"
#include "runtime/scene/world.hpp"

namespace rt {
class Object;
class Panel;
} // namespace rt

namespace game {

class Player;

// A box, chest or corpse with items in it.
class BoxTrigger : public TriggerBase, public ItemContainer {
public:
    static constexpr int order = -10; // before what fills it
    std::string _uniqueName;          // by which it is saved
    std::string title = "Box/Title";  // the text over its window
    int BoxSize = 9;                  // places; more when more lies in it
    std::vector<ItemInit> content;    // from the scene file
    float gold = 0;
    bool isGenDynamic = false; // made while the game ran
    bool isLoot = false;       // of a killed creature
    bool notSaveWhenEmpty = false;
    bool destroyWhenEmpty = false;
    bool firstCheck = true;         // nobody has searched it yet
    rt::Ref<rt::Object> markArrows; // shown while an item of the current quest lies in it

    rt::Signal<ItemPtr, ItemName, std::uint32_t, std::uint32_t> OnBoxedItem; // taken out: id, slot, amount
    rt::Signal<> OnEmpty;

    static inline rt::Signal<const BoxTrigger&> Closed; // the player has looked into it
    static inline Hook<bool(ItemName item)> IsWanted;   // a running quest looks for it here

    std::string uniqueName() const override { return _uniqueName; }
    void SetUniqueName(const std::string& name) override { _uniqueName = name; }
    const ItemList& items() const override;
    void SetItems(ItemList items) override;
    void AddItem(ItemName item); // one, into the first free place or a new one
    bool Holds(ItemName item) const;
    bool IsHisBody() const; // a dead hero's, with what he carried
    void SearchingForQuestItem();
    void ShowOnMap() const; // unless he has searched and emptied it

    rt::Panel* window() const override;
    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(BoxTrigger, (TriggerBase), _uniqueName, title, BoxSize, content, gold, isGenDynamic, isLoot,
             notSaveWhenEmpty, destroyWhenEmpty, firstCheck, markArrows)

protected:
    void OnTriggerUsed(Player& player) override;
    void OnTriggerUnUsed() override;

private:
    ItemCollectionBase* Shown() const; // the window's collection, while it shows this box
    void TakenOut(const ItemPtr& item, std::uint32_t slot, std::uint32_t amount);

    mutable ItemList _items;
    std::string tagWhileFull_; // of an emptied body; it gets it back with whatever is laid in
};

} // namespace game
