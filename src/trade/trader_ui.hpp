#pragma once

#include "crafting/recipe_item.hpp"
#include "trade/deal.hpp"

namespace game {

// What a trader asks for, what the player has of it, and the button that does it.
class TraderUI : public rt::Component {
public:
    static inline rt::Ref<TraderUI> Instance;
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Object> needs, needItem;
    rt::Ref<RecipeItem> reward;
    rt::Ref<rt::Text> messageText;
    rt::Ref<rt::Button> tradeButton;

    void Offer(const Deal& deal) { deal_ = deal; }
    void Trade();

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(TraderUI, (rt::Component), window, needs, needItem, reward, messageText, tradeButton, Trade)

private:
    Deal deal_;
};

} // namespace game
