#pragma once

#include "runtime/scene/object.hpp"
#include "store/offer.hpp"

namespace rt {
class Button;
class GridLayout;
class LocalisedText;
class Panel;
class Text;
} // namespace rt

namespace game {

// Says once that an offer has come, and sells it. Closed, it is gone; the offer waits in the shop.
class OfferPopup : public rt::Component {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::LocalisedText> OfferLocalizeHeader, OfferLocalizeMessage;
    rt::Ref<rt::Text> timer, discountText, price, note;
    rt::Ref<rt::GridLayout> items;
    rt::Ref<rt::Object> itemTemplate;
    rt::Ref<rt::Button> buyButton;
    rt::Ref<rt::Object> coin; // beside a price in gold

    static void Open(const Offer& offer); // when those before it are closed

    struct Decision {
        std::string offer; // its English name
        bool buys = false;
    };
    static inline rt::Signal<const Decision&> Decided; // closed; after that, when it was, bought

    void Buy();
    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(OfferPopup, (rt::Component), window, OfferLocalizeHeader, OfferLocalizeMessage, timer,
             discountText, price, note, items, itemTemplate, buyButton, coin, Buy)

private:
    void Fill(const Offer& offer);
    std::string name_, packID_;
    Pack pack_ = Pack::_unknown;
    int timeOfDead_ = 0;
    bool opened_ = false, asked_ = false, paidGold_ = false;
};

} // namespace game
