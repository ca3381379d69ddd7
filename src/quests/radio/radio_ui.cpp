/*
 * Runs the radio's window, from the finger on the dial to the lines of text. Finger or tap turns
 * the dial, GenerateMessage looks up the station at the new angle, and Say shows its message.
 * Messages come back through the Shown signal to AddMessage, which fills the rows, so Say never
 * touches them itself. numMsg_save remembers the station being heard, so that small turns within
 * its range don't repeat it.
 */
#include "quests/radio/radio_ui.hpp"

#include "core/player_name.hpp"
#include "core/shops_state.hpp"
#include "crafting/recipe_item.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "locations/puzzles/radio_message.hpp"
#include "quests/raiders/raider_dialog.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_settings.hpp"

#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(RadioUI)
REGISTER_COMPONENT(RadioMessageUI)

namespace {

InventoryRadioMessage From(const std::string& who, const char* what, const char* type = "") {
    return {"Radio_Popup/" + who + "_Title", std::string("Radio_Popup/") + what, true, 1, type};
}

std::string PlayerName() {
    const std::string name = kPlayerName.Get();
    return name.empty() ? Locale::TextOr("Radio_Popup/Nobody", ":)") : name;
}

void SayOne(std::vector<InventoryRadioMessage>& ofThese) {
    ofThese[static_cast<std::size_t>(Random::Int(0, static_cast<int>(ofThese.size())))].Show({PlayerName()});
}

} // namespace

// The last two raider messages don't clear, so Accepted adds them below the call instead of
// replacing it.
RadioUI::RadioUI()
    : traderMsg{From("Trader", "Trader_Msg1", "Trader"), From("Trader", "Trader_Msg2", "Trader")},
      carAccidentMsg{From("CarAccident", "CarAccident_Msg1"), From("CarAccident", "CarAccident_Msg2")},
      planeCrashMsg{From("PlaneCrash", "PlaneCrash_Msg1"), From("PlaneCrash", "PlaneCrash_Msg2")},
      emptyMsg(From("Empty", "Empty_Msg")), adventureMsg(From("Adventure", "Adventure_Msg")),
      humanitarianMsg(From("Humanitarian", "Humanitarian_Msg")),
      bunkerPasswMsg("Radio_Popup/GetMessage_Desc_Label", "Radio_Popup/Description_Label"),
      raiderMsg(From("Raider", "Raider_Msg")), raiderMsg2("{0}", "Radio_Popup/Raider_Msg2", false, 2),
      raiderMsg3("Radio_Popup/Raider_Title", "Radio_Popup/Raider_Msg3", false) {}

void RadioUI::OnCreate() {
    Instance = this;
    // Listens to the signal rather than to Say, so a radio message shown from elsewhere is written
    // down too.
    InventoryRadioMessage::Shown.Add(*this,
                                     [this](const InventoryRadioMessage& message) { AddMessage(message); });
    _window->OnShow.Add(*this, [this] { OnShown(); });
    _window->OnHide.Add(*this, [this] { OnHidden(); });
}

void RadioUI::OnStart() {
    CallEvery("FollowStations", 0, 5);
}

void RadioUI::FollowStations() {
    RadioStations::ForgetOldNews();
    RadioStations::FollowRaiders();
}

// --- the window

void RadioUI::OnShown() {
    open_ = true;
    FollowStations(); // the goal may have sent him here this very second
    // At 0 no station lies, the first begins at 40; that is why noise and numMsg_save 0 are the
    // right state to start with.
    tuning->object->transform.SetLocalRotation(FromEuler({0, 0, 0}));
    sought_.reset();
    emptyMsg.Show();
    numMsg_save = 0;
    acceptButton->object->SetActive(false);
    AudioSettings::Instance().SetMixerSound(Radio_interference.Get());
    Radio_interference->volume = 1;
    Radio_interference->Play();
    // Read before it is changed, since OnHidden has to give this value back.
    dragThreshold_ = DragThreshold();
    SetDragThreshold(2);
}

void RadioUI::OnHidden() {
    // Both hiding and disabling end here. Without the flag, a disable with the window closed would
    // set a threshold that was saved long ago, or the initial 0.
    if (!std::exchange(open_, false))
        return;
    Radio_interference->Stop();
    SetDragThreshold(dragThreshold_);
}

void RadioUI::OnDisable() {
    OnHidden();
}

// --- the dial

float RadioUI::Tuned() const {
    // The angle may come back negative, while the stations are laid out from 0 to 360: -90 becomes
    // 270.
    const float turn = tuning->object->transform.LocalEuler().z;
    return turn < 0 ? turn + 360 : turn;
}

void RadioUI::OnUpdate() {
    if (open_)
        FollowFinger();
}

// It turns from wherever it stands, as if it were held there.
void RadioUI::FollowFinger() {
    const Vec2 finger(Input::Axis("Radio_Horizontal"), Input::Axis("Radio_Vertical"));
    if (std::abs(finger.x) < 0.1f && std::abs(finger.y) < 0.1f) {
        // The finger has just let go. After a mere tap the dial sets out for the mark; after a
        // drag it stays where it was left.
        if (std::exchange(saveRadioAvg, false) && tapped_)
            sought_ = RadioStations::MarkAt(ang_save);
        return TurnToMark();
    }
    const float angle = glm::degrees(std::atan2(finger.x, finger.y)); // clockwise from the top
    // The first frame of a touch only takes hold and stops a turn under way. With the finger at 90
    // and the dial at 40, 130 is held; moving the finger to 80 then turns the dial to 50.
    if (!std::exchange(saveRadioAvg, true)) {
        sought_.reset();
        ang_save = angle + Tuned(); // the place on the dial under the finger
        constexpr float knob = 0.5f;
        // Near the centre there is no mark to tap, so a touch there drags at once.
        tapped_ = glm::length(finger) > knob;
        return;
    }
    constexpr float trembles = 4;
    // The remainder matters where the finger's angle jumps from 179 to -179: the difference of 358
    // counts as 2, and the touch stays a tap.
    if (tapped_ && std::abs(std::remainder(ang_save - angle - Tuned(), 360.f)) < trembles)
        return;
    tapped_ = false;
    tuning->object->transform.SetLocalRotation(FromEuler({0, 0, ang_save - angle}));
    GenerateMessage();
}

void RadioUI::TurnToMark() {
    if (!sought_)
        return;
    // Takes the short way round, at 300 degrees a second of real time. From 350 to 47.5 it is 57.5
    // forward; at 0.02 seconds a frame that is steps of 6, and the tenth lands exactly.
    const float step = 300 * Time().unscaledDelta, way = std::remainder(*sought_ - Tuned(), 360.f);
    tuning->object->transform.SetLocalRotation(FromEuler({0, 0, Tuned() + std::clamp(way, -step, step)}));
    if (std::abs(way) > step)
        return;
    sought_.reset();
    // Asked only on arrival, so stations passed on the way aren't heard.
    GenerateMessage();
}

void RadioUI::GenerateMessage() {
    const auto wave = RadioStations::At(Tuned());
    // A station off the air is kept as 0, not as its number, so it is asked again at the next turn
    // and speaks if it has come on meanwhile.
    if (numMsg_save == (wave ? static_cast<int>(*wave) : 0))
        return;
    acceptButton->object->SetActive(false);
    numMsg_save = 0;
    if (!wave || !RadioStations::OnAir(*wave)) {
        Radio_interference->volume = 1;
        emptyMsg.Show();
    } else {
        numMsg_save = static_cast<int>(*wave);
        Radio_interference->volume = 0;
        // Hearing a station uses up its news, whatever it says.
        RunNotes::RadioMsg(*wave, 0);
        Say(*wave);
    }
}

void RadioUI::Say(RadioWave wave) {
    ShopsState* hub = ShopsState::Instance.Get();
    switch (wave) {
    case RadioWave::Trader:
        // Comes before the message, whose row reads traderBlueprintID from the same hub.
        if (hub)
            hub->AnnounceTrader();
        SayOne(traderMsg);
        break;
    case RadioWave::Adventure:
        adventureMsg.Show();
        break;
    case RadioWave::Humanitarian:
        humanitarianMsg.Show();
        break;
    case RadioWave::CarAccident:
        SayOne(carAccidentMsg);
        break;
    case RadioWave::PlaneCrash:
        SayOne(planeCrashMsg);
        break;
    case RadioWave::BunkerPassword:
        bunkerPasswMsg.Show({RadioMessage::GenereteKeyword()});
        if (MiaQuests::Instance)
            MiaQuests::Instance->CloseQuest("", MiaQuestType::FindPasswordBunker);
        break;
    case RadioWave::Raider:
        raiderMsg.Show();
        // GenerateMessage hides the button again as soon as the dial leaves this station.
        acceptButton->object->SetActive(true);
        break;
    }
}

// Only opens the dialog; its Ok calls Accepted once the raiders are really on their way.
void RadioUI::Accept() {
    if (RaiderDialog::Instance)
        RaiderDialog::Instance->Call();
}

void RadioUI::Accepted() {
    raiderMsg2.Show({PlayerName()});
    raiderMsg3.Show();
    acceptButton->object->SetActive(false);
}

// --- what was heard

void RadioUI::AddMessage(const InventoryRadioMessage& message) {
    // Left out before anything is cleared, so an empty message doesn't wipe what was heard.
    if (message.message().empty())
        return;
    // Measured before the rows change. A player who has scrolled up to read isn't pulled down.
    const bool atEnd = scrollRect->Place().y < 0.05f;
    if (message.clear)
        rows_ = 0;
    Row(*container, *row, rows_++).Get<RadioMessageUI>()->Repaint(message);
    HideRows(*container, rows_);
    // Compared by address, as Show passes the message itself: noise makes no sound, but a copy of
    // emptyMsg would.
    if (&message != &emptyMsg)
        AudioManager::AudioPlayOneShot({onNewMessageAudioClip});
    if (atEnd)
        scrollRect->SetPlace({0, 0});
}

// Rows are used again for other messages, so each property is set every time, also back to its
// plain look.
void RadioMessageUI::Repaint(const InventoryRadioMessage& said) {
    const bool own = said.background == 2;
    title->SetText(said.title());
    title->colour = own ? color2 : color1;
    object->Get<RowLayout>()->left = own ? 74.f : 14.f;
    message->SetText(said.message());
    TraiderItems(said.type == "Trader");
}

void RadioMessageUI::TraiderItems(bool shown) {
    items->SetActive(shown);
    const ShopsState* hub = ShopsState::Instance.Get();
    std::size_t count = 0;
    if (shown && hub)
        for (const CraftingBlueprint& offer : InventoryManager::GetBlueprints(BlueprintCategory::Trader))
            if (offer._ID == hub->traderBlueprintID)
                for (const ItemAmountRow& asked : offer.requiredItems)
                    Row(*items, *item, count++)
                        .Get<RecipeItem>()
                        ->Show(asked.item, asked.amount < 2 ? "" : std::to_string(asked.amount));
    HideRows(*items, count);
}

} // namespace game
