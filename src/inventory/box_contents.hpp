// What lies in a box from the beginning, and which of several boxes stands there.
#pragma once

#include "inventory/box_trigger.hpp"

namespace game {

// Fixed contents on the first visit of a place.
class BoxInit : public rt::Component {
public:
    std::vector<ItemInit> itemsArray;
    void OnStart() override;
    DESCRIBE(BoxInit, (rt::Component), itemsArray)

protected:
    void Fill() const;
};

// On every visit.
class BoxInitReplace : public BoxInit {
public:
    void OnStart() override { Fill(); }
    DESCRIBE(BoxInitReplace, (BoxInit))
};

// Adds at every visit what is missing.
class ChestRestock : public rt::Component {
public:
    std::vector<ItemName> Items;
    std::vector<ItemName> NeedAddItems(const BoxTrigger& box) const;
    void OnStart() override;
    DESCRIBE(ChestRestock, (rt::Component), Items)
};

// One of several boxes stands there; which, is chosen once and stays so for as long as the place is kept.
class GeneratorSelection : public rt::Component {
public:
    std::vector<rt::Ref<BoxTrigger>> LootOptions;
    bool IsFirst = true;
    int BigBoxNumber = 0;   // the option that is always chosen; 0: by chance
    std::string UniqueName; // of the chosen box, unique in the whole game
    rt::Ref<BoxTrigger> CurrentLoot;

    void EnableRandomGenerator(); // never the first of several
    void EnableLoot();
    void DisableLoot();
    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(GeneratorSelection, (rt::Component), LootOptions, IsFirst, BigBoxNumber, UniqueName, EnableLoot,
             DisableLoot)

private:
    void Choose(int option);
};

// What a creature leaves: it lies hidden in it until it dies.
class MonsterLootObject : public rt::Component {
public:
    void EnableLoot();
    void OnStart() override;
    void OnDisable() override;
    DESCRIBE(MonsterLootObject, (rt::Component), EnableLoot)
};

} // namespace game
