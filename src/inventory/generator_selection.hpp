#pragma once

#include "runtime/scene/object.hpp"

#include <string>
#include <vector>

namespace game {

class BoxTrigger;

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

} // namespace game
