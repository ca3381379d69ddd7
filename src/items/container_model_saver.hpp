// Keeps a collection as a JSON list, under a key of its own. For things whose slots are not to be written one
// by one; an object has either this or an ObjectSaverLoader.
#pragma once

#include "runtime/scene/component.hpp"

namespace game {

struct ItemSerializationModel {
    int itemID = -1; // -1: an empty slot
    std::uint32_t amount = 0;
    int durability = 0;
    std::string collectionName;
    DESCRIBE(ItemSerializationModel, (), itemID, amount, durability, collectionName)
};

struct ItemContainerSerializationModel {
    std::vector<ItemSerializationModel> items;
    float gold = 0;
    DESCRIBE(ItemContainerSerializationModel, (), items, gold)
};

class ContainerModelSaver : public rt::Component {
public:
    static constexpr int order = 50;

    static std::string KeyOfCollection(const std::string& name); // "Hoardwell_Collection_my_box"
    static std::string KeyOfContainer(const std::string& name);
    // Throws when nothing is stored there or the text is damaged.
    static ItemContainerSerializationModel Read(const std::string& key);

    void Save();
    void Load();
    void OnStart() override;
    void OnPause(bool paused) override;
    void OnQuit() override { Save(); }
    DESCRIBE(ContainerModelSaver, (rt::Component), Save, Load)

private:
    std::string Key() const;
};

} // namespace game
