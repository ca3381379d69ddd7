#pragma once

#include "core/stored_value.hpp"
#include "runtime/scene/world.hpp"

namespace game::rpg {

class CharacterSystem;

inline constexpr StoredValue<std::string> kPlayedLast{"PlayerTemp"}; // his name

// Writes its character into the store and reads him back. His keys are a field's name, "_" and his own name.
class PlayerSave : public rt::Component {
public:
    rt::Ref<CharacterSystem> character;
    std::string Prefix; // comes after his name in the keys

    static std::vector<std::string> Characters(); // the names of all that are registered

    bool NewCharacter(const std::string& Name); // false for a name that is taken or can't be one
    bool Save();
    bool Load();            // false when nothing is stored under his name
    bool RemoveCharacter(); // takes him off the list; what is stored of him stays
    int LoadIndexModel(const std::string& name) const;
    void GenCodetData(const std::string& namesave) const;

    void OnCreate() override;
    DESCRIBE(PlayerSave, (rt::Component), Prefix)

private:
    std::string Suffix() const;
    void SaveItems(const std::string& s) const;
    void LoadItems(const std::string& s);
};

} // namespace game::rpg
