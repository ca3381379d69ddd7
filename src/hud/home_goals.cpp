// What a beginner does at home, one thing after another, on the panel for goals.
#include "building/building_assistant.hpp"
#include "core/hints_done.hpp"
#include "crafting/craft_object.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_names.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/scene_change.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <array>

namespace game {
using namespace rt;

namespace {

// Either one is enough, so with kHintTree set the goal counts as reached even when no axe is
// carried.
bool HasAxe() {
    return kHintTree.Get() || InventoryManager::GetItemCount(ItemName::Weapons_StoneAxe) > 0;
}
// An axe stands in for the materials: with one, 0 logs and 0 stones still pass. Otherwise it takes
// 3 of both.
bool HasMaterials() {
    return HasAxe() || (InventoryManager::GetItemCount(ItemName::Resources_PineLogs) >= 3 &&
                        InventoryManager::GetItemCount(ItemName::Resources_Limestone) >= 3);
}
// Benches without repairOptions don't count, and a scene without a bench gives false.
bool HasRepaired() {
    return std::ranges::any_of(FindAll<CraftObject>(), [](const CraftObject* bench) {
        return bench->repairOptions && !bench->IsBroken();
    });
}
bool HasBuilt() {
    return BuildingAssistant::Instance && BuildingAssistant::Instance->GetAllBuldingsCount() > 0;
}

struct Goal {
    bool (*reached)();
    const char *term, *otherwise;
};
// The order matters beyond the display: kReached stores a position in this list, so inserting or
// moving a goal changes what a stored number means.
constexpr std::array<Goal, 4> kGoals{{{HasMaterials, "Goals/Gather", "Gather 3 logs and 3 stones"},
                                      {HasAxe, "Goals/Axe", "Craft: make a stone axe"},
                                      {HasBuilt, "Goals/Build", "Build: lay a floor, then walls"},
                                      {HasRepaired, "Goals/Repair", "Find nails and repair the bench"}}};
constexpr StoredValue<int> kReached{"HomeGoalsReached", 0, 0, static_cast<int>(kGoals.size())};

} // namespace

// Moves a stored position through kGoals, looking about twice a second, and shows the first goal
// not yet reached.
class HomeGoals : public Component {
public:
    Ref<Object> panel;
    Ref<Text> text;

    void OnUpdate() override {
        wait_ -= Time().delta;
        if (wait_ > 0 || !panel || !text || ActiveSceneName() != "Level01")
            return;
        wait_ = 0.5f;
        const int before = kReached.Get();
        auto at = static_cast<std::size_t>(before);
        // Goes forward only, from the stored position. With 1 stored, an axe and a floor but no
        // repaired bench, it stops at 3; a floor torn down later doesn't bring the building goal
        // back.
        while (at < kGoals.size() && kGoals[at].reached())
            ++at;
        if (static_cast<int>(at) != before)
            kReached.Set(static_cast<int>(at));
        // At 4 nothing is left to show, and kGoals has no such entry to read.
        panel->SetActive(at < kGoals.size());
        if (at < kGoals.size())
            text->SetText(Locale::TextOr(kGoals[at].term, kGoals[at].otherwise));
    }
    DESCRIBE(HomeGoals, (Component), panel, text)

private:
    float wait_ = 0;
};
REGISTER_COMPONENT(HomeGoals)

} // namespace game
