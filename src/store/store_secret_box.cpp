/*
 * Tempts the player in the shop and runs the prize wheel behind it. ShowAds asks for a video, or
 * opens the wheel at once when a spin is owed; OpenRewardSecretBox fills it, Spin and Stop lead
 * turn_ on, and OnLateUpdate lets Move turn the wheel while its window is shown. Stop draws and
 * gives the prize first; Land merely rolls to it. A filled wheelPack_ stands for a prize still to
 * be drawn: Win empties it, so that a spin pays once, whether he stops the wheel, closes the
 * window or quits.
 */
#include "store/store_secret_box.hpp"

#include "core/item_names.hpp"
#include "core/saving.hpp"
#include "inventory/info_box.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"
#include "store/ad_manager.hpp"
#include "store/store.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(WheelItem)
REGISTER_COMPONENT(StoreSecretBox)

namespace {

constexpr float kField = 36, kFullSpeed = 200; // degrees, and degrees a second

// The step must not be negative, or the bounds of the clamp would cross.
float Approach(float from, float to, float step) {
    return from + std::clamp(to - from, -step, step);
}

} // namespace

void WheelItem::Show(const StoreItem& thing) {
    const ItemDefinition& item = ItemManager::database()[thing.item];
    icon->sprite = item.icon;
    counter->SetText(thing.number > 1 ? "x" + std::to_string(thing.number) : "");
    if (itemName)
        itemName->SetText(item.nameLocalize());
    if (winMarker)
        winMarker->SetActive(false);
}

// --- on the shelf

void StoreSecretBox::OnCreate() {
    Instance = this;
    rewardSecretBox->hiddenEvent.Add(*this, [this] { OnClosed(); });
}

void StoreSecretBox::OpenSecretBox() {
    // RareThings must not return more than it is asked for: its size indexes rareItems.
    const std::vector<ItemName> things = PrizeWheel::RareThings(rareItems.size());
    for (std::size_t i = 0; i < things.size(); ++i)
        rareItems[i]->Show(things[i], "");
}

void StoreSecretBox::ShowAds() {
    // An owed spin comes first: it needs no other video and doesn't wait for the timer.
    if (PrizeWheel::kOwed.Get())
        return OpenRewardSecretBox();
    if (!AdManager::Supported() || SecretBoxTimer::totalTime() > 0)
        return;
    AdManager::Instance->SecretBoxVideo();
    SecretBoxTimer::OnStartTimer();
    VideoAsked();
}

void StoreSecretBox::OnLateUpdate() {
    const Store& store = *Store::Instance;
    const bool tempts =
        AdManager::Supported() && store.mainMenuStore->Visible() && store.categories.front()->on;
    // Must come before SetActive: a box still hidden here is just coming into view, so the things
    // change once and not on each frame.
    if (tempts && !secretBox->ActiveSelf())
        OpenSecretBox();
    secretBox->SetActive(tempts);
    if (tempts) {
        const bool owed = PrizeWheel::kOwed.Get();
        const double left = owed ? 0 : SecretBoxTimer::totalTime();
        freeButton->GetInChildren<LocalisedText>(true)->SetTerm(owed ? "Wheel/Spin" : "Wheel/Watch");
        freeButton->SetActive(left <= 0);
        timer->SetActive(left > 0);
        timerText->SetText(Locale::Fill(Locale::TextOr("Wheel/Again", "Next spin in {[time]}"), "time",
                                        SecretBoxTimer::Text(left)));
    }
    if (rewardSecretBox->shown)
        Move();
    rays->transform.SetLocalRotation(FromEuler({0, 0, static_cast<float>(Time().unscaledNow * 14)}));
}

// --- the wheel

void StoreSecretBox::OpenRewardSecretBox() {
    // Must come before the mark is set, as Win forgets kOwed and would wipe out the new spin.
    GetPrize(); // of a spin before, if he has not turned it
    PrizeWheel::kOwed.Set(true);
    wheelPack_ = PrizeWheel::Fields();
    for (StoreItem& field : wheelPack_)
        if (field.item == ItemName::Money_Gold)
            field.number = prizeGold;
    for (std::size_t i = 0; i < std::min(wheelItems.size(), wheelPack_.size()); ++i)
        wheelItems[i]->Show(wheelPack_[i]);
    about->SetTerm("Wheel/About");
    turn_ = Turn::Stands;
    // Starts with a field at the top, for instance 36 x 3 = 108 degrees. While the window isn't
    // shown yet, the jump makes no click.
    TurnTo(kField * static_cast<float>(Random::Int(0, 10)));
    spinButton->Show();
    stopButton->Hide();
    skipButton->Hide();
    rewardSecretBox->Show();
}

void StoreSecretBox::Spin() {
    if (turn_ != Turn::Stands || wheelPack_.empty())
        return;
    turn_ = Turn::Starts;
    speed_ = 0;
    spinButton->Hide();
    SpinStarted();
}

void StoreSecretBox::Stop() {
    if (turn_ != Turn::Free)
        return;
    turn_ = Turn::Lands;
    stopButton->Hide();
    skipButton->Show();
    about->SetTerm("Wheel/Lands");
    // Win sets target_, which landing_ needs below. Prize and save come before the roll, so
    // leaving during it loses nothing.
    winItem_ = Win();
    PrizeWheel::Give(winItem_);
    PlayerPrefsExtend::Save();
    // Whole turns are dropped unseen: -500 becomes -140 + 360 = 220. For field 3 landing_ is 108 -
    // 1440 = -1332, so 1552 degrees are left, a little over four turns, in the direction the wheel
    // already has.
    angle_ = std::fmod(angle_, 360.f) + 360;
    landing_ = kField * static_cast<float>(target_) - 4 * 360;
}

void StoreSecretBox::Skip() {
    // The next Land finds the wheel in its place and ends the turn as usual.
    if (turn_ == Turn::Lands)
        TurnTo(landing_);
}

void StoreSecretBox::Touch() {
    if (turn_ != Turn::Stands)
        return Skip();
    const auto distance = [](const Ref<WheelItem>& field) {
        return glm::distance(field->icon->object->Get<UiRect>()->OnScreen().Centre(), Input::Pointer());
    };
    // A finger between two icons counts for the nearer one. The size is tested below because there
    // may be more fields than things.
    const std::size_t touched =
        static_cast<std::size_t>(std::ranges::min_element(wheelItems, {}, distance) - wheelItems.begin());
    if (InfoBox* card = InfoBox::For(*object); card && touched < wheelPack_.size())
        card->HandleInfoBox(NewItem(wheelPack_[touched].item), *wheel->Get<UiRect>());
}

StoreItem StoreSecretBox::Win() {
    target_ = PrizeWheel::Draw(wheelPack_);
    // Copied, since the next line empties the list it lies in.
    const StoreItem prize = wheelPack_[target_];
    wheelPack_.clear();
    PrizeWheel::kOwed.Forget();
    if (prize.item != ItemName::Money_Gold)
        SpinStopped(prize);
    return prize;
}

// Does nothing once Win has emptied wheelPack_, so closing, quitting and destroying may all call
// it. Things are cut to one piece, x5 to 1, while gold keeps its number.
void StoreSecretBox::GetPrize() {
    if (wheelPack_.empty())
        return;
    StoreItem prize = Win();
    if (prize.item != ItemName::Money_Gold)
        prize.number = 1;
    PrizeWheel::Give(prize);
}

void StoreSecretBox::OnClosed() {
    GetPrize();
    PlayerPrefsExtend::Save();
    // Either state means that he pressed Stop, so winItem_ is this spin's prize. A spin left
    // earlier is given without the prize window.
    if (turn_ == Turn::Lands || turn_ == Turn::Won)
        ShowPrize();
    turn_ = Turn::Stands;
}

void StoreSecretBox::ShowPrize() {
    winItemObject->Show(winItem_);
    destination->SetTerm(winItem_.item == ItemName::Money_Gold ? "Wheel/InYourPurse" : "Wheel/InYourMail");
    AudioManager::AudioPlayOneShot({.audioClip = winSound});
    TakeRewardWnd->Show();
}

void StoreSecretBox::Move() {
    const float seconds = Time().unscaledDelta;
    switch (turn_) {
    case Turn::Stands:
        return;
    case Turn::Starts:
        // The wheel waits until the button is out of sight.
        if (!spinButton->Visible())
            turn_ = Turn::SpeedsUp;
        return;
    case Turn::SpeedsUp:
        // At 90 degrees a second gained each second, full speed comes after about 2.2 seconds; the
        // stop button shows only then.
        speed_ = Approach(speed_, kFullSpeed, 90 * seconds);
        TurnTo(angle_ - speed_ * seconds);
        if (speed_ < kFullSpeed)
            return;
        turn_ = Turn::Free;
        return stopButton->Show();
    case Turn::Free:
        return TurnTo(angle_ - speed_ * seconds);
    case Turn::Lands:
        return Land(seconds);
    case Turn::Won:
        // The marked field can be seen for a second; hiding the window then leads to OnClosed,
        // which shows the prize.
        if (Time().unscaledNow > landedAt_ + 1)
            rewardSecretBox->Hide();
    }
}

void StoreSecretBox::Land(float seconds) {
    // The wheel wants a third of the way left per second: 60 degrees give 22, and from 594 on it
    // keeps full speed. The 2 lets it arrive instead of creeping ever slower.
    const float wanted = std::min(kFullSpeed, std::abs(angle_ - landing_) / 3 + 2);
    // Speed changes faster the higher it is: by up to 410 a second at 200, by 10 at rest. Without
    // the 5 a resting wheel would never move.
    speed_ = Approach(speed_, wanted, 2 * seconds * (speed_ + 5));
    TurnTo(Approach(angle_, landing_, speed_ * seconds));
    if (angle_ != landing_)
        return;
    turn_ = Turn::Won;
    skipButton->Hide();
    landedAt_ = Time().unscaledNow;
    wheelItems[target_]->winMarker->SetActive(true);
}

// Pins stand between the fields; the pointer gives way to each with a click.
void StoreSecretBox::TurnTo(float angle) {
    // Taken before angle_ is overwritten, to see below whether a pin was passed. The half puts the
    // pins between the fields, at 18, 54 and so on.
    const float before = std::floor(angle_ / kField + 0.5f), place = angle / kField + 0.5f;
    angle_ = angle;
    wheel->transform.SetLocalRotation(FromEuler({0, 0, angle}));
    const float toPin = place - std::floor(place); // falls to 0 where the next pin comes
    // At 20 degrees place is 1.056 and toPin 0.056, so the pointer leans 22 x 0.72, about 16
    // degrees. From a fifth of a field on it hangs straight.
    pointer->transform.SetLocalRotation(FromEuler({0, 0, -22 * std::max(0.f, 1 - toPin * 5)}));
    if (rewardSecretBox->shown && std::floor(place) != before)
        AudioManager::AudioPlayOneShot({.audioClip = "click", .volume = 0.5f, .pitch = 0.8f});
}

} // namespace game
