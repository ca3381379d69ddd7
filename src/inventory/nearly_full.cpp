// Tells a beginner once where things can lie in this place, as soon as his bag has hardly a slot left.
#include "core/news.hpp"
#include "core/stored_value.hpp"
#include "inventory/ui_window.hpp"
#include "items/bag_room.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

static constexpr StoredValue<bool> kTold{"HintNearlyFull"};

class NearlyFull : public Component {
public:
    std::string remark;      // its term
    std::uint32_t slots = 2; // that are free then

    void OnStart() override {
        if (!kTold.Get())
            for (ItemCollectionBase* bag : InventoryManager::GetLootToCollections())
                bag->OnAddedItem.Add(*this, [this](const auto&, std::uint32_t, bool) { changed_ = true; });
    }
    void OnUpdate() override {
        if (!changed_ || UIWindow::PlayerInputBlocked()) // he is still choosing what to take
            return;
        changed_ = false;
        if (FreeSlots() > slots || kTold.Get())
            return;
        kTold.Set(true);
        News::Urgent(Locale::TextOr(remark, ""));
    }
    DESCRIBE(NearlyFull, (Component), remark, slots)

private:
    bool changed_ = false;
};
REGISTER_COMPONENT(NearlyFull)

} // namespace game
