// Keeps what lies in the collection, box or station of its object in the store. The hub saves all of them
// when the game pauses, ends or changes scene.
#pragma once

#include "core/items_looting.hpp"
#include "runtime/scene/component.hpp"

namespace game {

class ItemCollectionBase;
class ItemContainer;

class ObjectSaverLoader : public rt::Component {
public:
    static constexpr int order = 50; // loads when all collections stand

    void OnStart() override {
        if (_saveName.empty()) // else somebody needed it earlier
            Load();
    }
    virtual void Save(); // into the store; the caller flushes
    void Load();         // the collection of this object, once the equipment is loaded: a worn bag makes room

    const std::string& saveName() const { return _saveName; } // the key; "" saves nothing
    static std::string NewSuffix(); // no two objects get the same, also when many are named within a second
    bool HoldsThePlayersThings() const; // his bag, what he wears, his quick slots
    // Gives a box or station without a usable name one that no other has.
    void SetUniqueName();
    // What lay in a placed object under that name.
    void LoadBuiltObject(const std::string& uniqueName);

    void SaveCraftingProgress(int seconds);
    int LoadCraftingProgress() const; // 0: none

    static std::string GetNameItemsCollection(std::string name); // as keys write it
    // What lies in a saved box, or in a station (materials, then results), without opening it.
    static std::vector<ItemsLooting> GetSaved(const std::string& uniqueName, bool isBox);
    // Takes units out of the first stack of that item and size; 0 or less, or all of them, takes the stack.
    // False: there is none.
    static bool CutItemFromSaved(const std::string& uniqueName, ItemName item, int itemAmount,
                                 int amountToTake, bool isBox);

    DESCRIBE(ObjectSaverLoader, (rt::Component), Save, Load)

private:
    void LoadCollection(ItemCollectionBase& collection);
    void LoadContainer(ItemContainer& container) const;
    std::string CraftingDatKey() const;

    std::string _saveName;
    bool isNamed_ = false; // before, a station is empty only because nothing was loaded into it yet
};

} // namespace game
