#pragma once

#include "store/pack_details.hpp"

namespace rt {
class Button;
class Panel;
class Text;
} // namespace rt

namespace game {

// Opens a box with a flourish, which a touch ends. The things are in the mailbox by then: it only shows them.
class PackOpen : public rt::Component {
public:
    rt::Ref<rt::Panel> window;
    rt::Ref<rt::Text> packName;
    rt::Ref<rt::Object> box, light;
    std::vector<rt::Ref<PackItem>> slots; // for what was in it
    rt::Ref<rt::Object> buttonOpen;       // another one
    rt::Ref<rt::Button> buttonBuy;        // one more
    rt::Ref<rt::Text> where;              // they are now; once all have come out
    float waitingTime = 0.5f,
          itemTime = 0.18f; // seconds until the first thing shows, and from one to the next

    void OpenPack(const std::string& packID);
    // Both once all of this one is out.
    void OpenAnother();
    void BuyOnePack();
    void Skip();

    void OnLateUpdate() override;
    DESCRIBE(PackOpen, (rt::Component), window, packName, box, light, slots, buttonOpen, buttonBuy, where,
             waitingTime, itemTime, OpenAnother, BuyOnePack, Skip)

private:
    bool AllOut() const { return heard_ == things_.size(); } // else he would never see what still comes out
    std::string ID_;
    StoreItems things_;     // none: the box is shut again
    double openedAt_ = 0;   // real time
    std::size_t heard_ = 0; // things that have come out
};

} // namespace game
