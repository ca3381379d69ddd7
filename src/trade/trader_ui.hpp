#pragma once

#include "crafting/recipe_item.hpp"
#include "trade/deal.hpp"

namespace rt {
class Button;
class Image;
class Panel;
class Text;
} // namespace rt

namespace game {

// What a trader asks for, what the player has of it, and the button that does it.
class TraderUI : public rt::Component {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Object> needs, needItem;
    rt::Ref<RecipeItem> reward;
    rt::Ref<rt::Text> messageText;
    rt::Ref<rt::Image> iconTrader;
    rt::Ref<rt::Button> tradeButton;
    rt::Ref<rt::Text> nameTrader, tradeText;

    void Offer(const Deal& deal) { deal_ = deal; }
    void Trade(); // with nothing left to hand over it asks the same person for more

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(TraderUI, (rt::Component), window, needs, needItem, reward, messageText, iconTrader, tradeButton,
             nameTrader, tradeText, Trade)

protected:
    virtual std::uint32_t Held(ItemName asked) const; // that he may take
    const Deal& deal() const { return deal_; }

private:
    void OnWindowShown();
    bool CanTrade() const;
    Deal deal_;
};

} // namespace game
