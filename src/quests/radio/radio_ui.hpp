#pragma once

#include "inventory/ui_window.hpp"
#include "quests/radio/inventory_radio_message.hpp"
#include "quests/radio/radio_stations.hpp"
#include "runtime/audio/audio.hpp"

namespace rt {
class Button;
class ScrollView;
class Text;
class UiRect;
} // namespace rt

namespace game {

// The window of the radio at home: a dial that follows the finger, and what is heard there.
class RadioUI : public rt::Component {
public:
    static inline rt::Ref<RadioUI> Instance;
    rt::Ref<UIWindow> _window;
    rt::Ref<rt::Object> container, row; // what was heard last; what a line of it looks like
    rt::Ref<rt::ScrollView> scrollRect;
    rt::Ref<rt::UiRect> tuning; // the dial: its turn is the place on the band
    rt::Ref<rt::Button> acceptButton;
    rt::Asset<rt::Sound> onNewMessageAudioClip;
    rt::Ref<rt::AudioSource> Radio_interference; // the noise between the stations

    std::vector<InventoryRadioMessage> traderMsg, carAccidentMsg, planeCrashMsg; // one of them by chance
    InventoryRadioMessage emptyMsg, adventureMsg, humanitarianMsg, bunkerPasswMsg, raiderMsg, raiderMsg2,
        raiderMsg3;

    RadioUI();
    float Tuned() const; // degrees, 0 to 360
    void GenerateMessage();
    void AddMessage(const InventoryRadioMessage& message);
    void Accept(); // the raiders' offer: they say more
    void Accepted();
    void FollowStations(); // what is on the air changes while this lives

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDisable() override;
    DESCRIBE(RadioUI, (rt::Component), _window, container, row, scrollRect, tuning, acceptButton,
             onNewMessageAudioClip, Radio_interference, Accept, FollowStations)

private:
    void OnShown();
    void OnHidden();
    void FollowFinger();
    void TurnToMark();
    void Say(RadioWave wave);

    int numMsg_save = 0;          // the wave heard last; 0: noise, or one that is silent
    float ang_save = 0;           // from the dial to the finger that turns it
    bool saveRadioAvg = false;    // a finger turns it
    bool tapped_ = false;         // or has only touched a mark so far
    std::optional<float> sought_; // it turns there by itself
    std::size_t rows_ = 0;
    bool open_ = false;
    float dragThreshold_ = 0; // of all other windows
};

// A line of what was heard.
class RadioMessageUI : public rt::Component {
public:
    rt::Ref<rt::Text> title, message;
    rt::Colour color1, color2;       // of the title: others, and the player
    rt::Ref<rt::Object> items, item; // what the trader takes

    void Repaint(const InventoryRadioMessage& said);
    DESCRIBE(RadioMessageUI, (rt::Component), title, message, color1, color2, items, item)

private:
    void TraiderItems(bool shown);
};

} // namespace game
