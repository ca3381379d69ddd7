// The two neighbours on the map of the world: who they are, where and in what house each lives.
#pragma once

#include "core/stored_value.hpp"
#include "runtime/scene/world.hpp"

namespace game {

class FindWayToLocation;

inline constexpr StoredValue<bool> kRadioImproved{"isRadioImproved"}; // with it one hears of neighbours

// On the place of one. He is known by his name: all that is kept of his house goes by it.
class NeirbornModelAndName : public rt::Component {
public:
    std::string KeyPrefsName;                             // under which his name is stored
    std::vector<rt::Ref<rt::Object>> NairbornModelsHouse; // he lives in one of them
    int ReloadTimeSeconds = 28800;                        // after which something may have changed there

    FindWayToLocation& Place() const;
    std::string Name() const;
    bool LivesThere() const;
    void MoveIn(const std::string& otherName); // somebody new
    void ClearLockNairb();                     // he leaves, with all that is kept of him
    void ShowHouse() const;
    bool HasChanged() const; // his house, perhaps

    static std::string CreateNewName();
    DESCRIBE(NeirbornModelAndName, (rt::Component), KeyPrefsName, NairbornModelsHouse, ReloadTimeSeconds)

private:
    std::string HouseKey() const { return "NeirbIntHouse" + KeyPrefsName; }
};

class NairborShow : public rt::Component {
public:
    static constexpr int order = -50; // all others find the places where they are, and by their names

    std::vector<rt::Ref<NeirbornModelAndName>> NeirbornGameobject; // two
    std::vector<rt::Vec3> positionForNeirborn;                     // on the map: any two are taken

    void OnStart() override;
    DESCRIBE(NairborShow, (rt::Component), NeirbornGameobject, positionForNeirborn)

private:
    bool Known() const;
    void LetGo() const; // who has built all he wanted, once the hero is elsewhere
    void InstantiateNeirbornLock() const;
};

} // namespace game
