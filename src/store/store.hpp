#pragma once

#include "core/hook.hpp"
#include "store/not_enough_gold.hpp"
#include "store/pack_details.hpp"

namespace rt {
class Panel;
class ScrollView;
class Text;
class Toggle;
} // namespace rt

namespace game {

class PackOpen;

// A shelf of the shop, on the object of its tab.
class StoreTab : public rt::Component {
public:
    std::vector<std::string> packs; // keys
    DESCRIBE(StoreTab, (rt::Component), packs)
};

// The trader's window: the shop with its shelves, and the mailbox. It is made anew in each scene; what is
// bought is handed over without it.
class Store : public rt::Component {
public:
    enum Panel { Shop, Mail };
    static constexpr int OFFER_INDEX_TAB = 6;
    static inline rt::Ref<Store> Instance;

    rt::Ref<rt::Panel> mainMenuStore;
    std::vector<rt::Ref<rt::Toggle>> panels, categories;
    std::vector<rt::Ref<rt::Panel>> pages; // of the panels
    rt::Ref<rt::Text> goldText, reanimatorText, mailInfoStore;
    rt::Ref<rt::ScrollView> scroll;
    rt::Ref<rt::Object> goods, packTile;
    rt::Ref<PackDetails> packDetails;
    rt::Ref<PackOpen> packOpen;
    rt::Ref<NotEnoughGold> notEnoughGoldWnd;
    rt::Ref<rt::Panel> spent;      // briefly, what he has got for his gold
    rt::Ref<rt::Object> moneyless; // why half of the shop isn't sold here, and where gold comes from

    static inline rt::Signal<> Closed;
    static inline Hook<std::vector<Ware>()> ActiveOffers; // without any, their tab is hidden

    static bool Prepare();                     // makes the window if this scene has none
    void OpenStore(const std::string& source); // at what is new: an offer, or mail
    void OpenShop(const std::string& source, int category, int currentPanel);
    void OnCoins();
    void OnReanimators(); // tells what they are for
    void TellSpent(const PackData& pack);
    void ShowPack(const std::string& packID);
    std::string GetCategory() const; // the name of the open tab's object

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(Store, (rt::Component), mainMenuStore, panels, categories, pages, goldText, reanimatorText,
             mailInfoStore, scroll, goods, packTile, packDetails, packOpen, notEnoughGoldWnd, spent,
             moneyless, OnCoins, OnReanimators)

private:
    void ShowPanel(int index);
    std::vector<Ware> Wares(int category) const;
    int category_ = 0;
    double spentUntil_ = 0; // real time
};

} // namespace game
