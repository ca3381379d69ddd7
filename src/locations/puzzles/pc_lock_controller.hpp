#pragma once

#include "locations/doors/door_pc_lock.hpp"
#include "runtime/audio/audio.hpp"

namespace rt {
class Button;
class Image;
class LocalisedText;
class Text;
} // namespace rt

namespace game {

// A terminal that types its pages: a greeting, then a grid of signs with eight words in it, of which one is
// the password, then the control of the door. Shut while it is locked, it goes on counting.
class PCLockController : public rt::Component {
public:
    std::vector<rt::Ref<rt::Object>> Windows; // the pages
    rt::Ref<rt::Object> WordContainer;        // above the texts of the grid; at least ten
    rt::Ref<rt::Text> accessMessage, HintMessage;
    rt::Ref<rt::Object> PortalObject; // comes to life with the door
    rt::Ref<rt::Object> BlockWindow;  // over the grid while it is locked
    rt::Ref<DoorPCLock> Door;
    int RefreshTime = 120; // seconds that it stays locked, and after which it starts over
    int AttemtCount = 3;
    int currentWindow = 0, attemptCount = 3, rightWorldIndex = 0;
    int time = 120;    // seconds left of the lock
    int closeTime = 0; // when the player turned away
    std::vector<rt::Ref<rt::Text>> enterText, wordsForSelection;

    void ShowNextWindow();
    void CheckAnswer(rt::Object& cell);
    void CloseTime();
    void ToggleDoorOnClick();
    void TypeOut(const std::vector<rt::Ref<rt::Text>>& texts, float delay, bool together);
    bool Typing() const { return !typed_.empty(); }

    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    DESCRIBE(PCLockController, (rt::Component), Windows, WordContainer, accessMessage, HintMessage,
             PortalObject, BlockWindow, Door, RefreshTime, AttemtCount, ShowNextWindow, ToggleDoorOnClick)

private:
    void ShowPage(int page);
    void TellOfDoor();
    void StartOver();
    void Initialise();
    void WordsInit();
    void ShowAttempts();
    bool Solved() const { return solved_ || currentWindow == 2; }
    rt::Routine Hum(); // once it has come on
    rt::Routine Success();
    rt::Routine LockedFor();
    rt::Routine Pulse(rt::Ref<rt::Image> cell);

    rt::Ref<rt::AudioSource> audioSource_;
    struct Typed {
        rt::Ref<rt::Text> text;
        std::string whole, shown;
        double begin; // game time
        float delay;  // seconds a letter
    };
    std::vector<Typed> typed_;
    double nextClick_ = 0;
    bool isInit_ = false, solved_ = false, locked_ = false;
};

// The last page: its button gives way to the one that works the door.
class WarningWindowView : public rt::Component {
public:
    rt::Ref<rt::Button> DoorControl, ToggleDoorState;
    rt::Ref<rt::LocalisedText> ToggleDoorText, DoorState;

    void Reveal();
    DESCRIBE(WarningWindowView, (rt::Component), DoorControl, ToggleDoorState, ToggleDoorText, DoorState,
             Reveal)
};

} // namespace game
