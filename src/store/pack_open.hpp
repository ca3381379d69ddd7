#pragma once

#include "store/pack_details.hpp"

namespace rt {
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
    rt::Ref<rt::Object> where;            // they are now; once all have come out
    float waitingTime = 0.5f,
          itemTime = 0.18f; // seconds until the first thing shows, and from one to the next

    void OpenPack(const std::string& packID);
    void OpenAnother(); // once all of this one is out
    void Skip();

    void OnLateUpdate() override;
    DESCRIBE(PackOpen, (rt::Component), window, packName, box, light, slots, buttonOpen, where, waitingTime,
             itemTime, OpenAnother, Skip)

private:
    std::string ID_;
    StoreItems things_;
    double openedAt_ = 0;   // real time
    std::size_t heard_ = 0; // things that have come out
};

} // namespace game
