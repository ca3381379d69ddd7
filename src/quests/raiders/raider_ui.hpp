#pragma once

#include "trade/offer_from_bag.hpp"

namespace rt {
class LocalisedText;
class Panel;
class Text;
} // namespace rt

namespace game {

// The window in which the player gives the raiders of what he found: the more it is worth, the better his
// name.
class RaiderUI : public OfferFromBag {
public:
    rt::Ref<rt::Text> description, reputation, reputationAdd;
    rt::Ref<rt::Object> shareButton, noShareButton;
    rt::Ref<rt::Panel> reallySoLittle;       // asks before he gives what makes them angry
    rt::Ref<rt::LocalisedText> nothingMeans; // in the question whether he gives nothing
    int currentReputation = 0;

    static constexpr float coinsForOne = 15; // of worth, for a unit of the steps below
    static constexpr int mostReputation = 5; // for a share, however much it is worth
    static int ReputationFor(float worth);   // in such units
    void OnShareButtonClicked();
    void OnCraftButtonClicked(); // share, whatever follows
    void OnNoShareButtonClicked();

    std::string PriceOf(const InventoryItemBase& item) const override;

    void OnCreate() override;
    void OnLateUpdate() override;
    DESCRIBE(RaiderUI, (OfferFromBag), description, reputation, reputationAdd, shareButton, noShareButton,
             reallySoLittle, nothingMeans, OnShareButtonClicked, OnCraftButtonClicked, OnNoShareButtonClicked)

protected:
    bool Takes(const ItemPtr& item) const override;

private:
    void RepaintLayout();
    static void End(bool content); // whether they are
};

} // namespace game
