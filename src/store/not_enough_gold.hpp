#pragma once

#include "runtime/scene/object.hpp"

#include <string>

namespace rt {
class Panel;
class Text;
class UiRect;
} // namespace rt

namespace game {

// Says what is missing and where gold is earned. Where gold is sold it names the smallest pack that is
// enough.
class NotEnoughGold : public rt::Component {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Text> description, price;
    rt::Ref<rt::Object> buyButton;
    rt::Ref<rt::UiRect> closeButton; // in the middle when it stands alone

    void FillInfo(int cost);
    void BuyGold();
    static std::string PackFor(int gold); // the key of that pack; none is large enough: the largest

    DESCRIBE(NotEnoughGold, (rt::Component), window, description, price, buyButton, closeButton, BuyGold)

private:
    std::string ID_;
};

} // namespace game
