// Shows on the HUD's buttons what the hero does by himself or softly until he is told otherwise, and why he
// no longer works by himself: until the player is back, and has read it. Where he is hurt, a tap there heals
// him.
#include "core/the_hero.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/promised.hpp"
#include "items/remedy.hpp"
#include "quests/guide/next_goal.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

class HeroModes : public Component {
public:
    Ref<Object> sneaking, working; // lit on the buttons
    Ref<Object> stopped;           // says why

    void OnCreate() override {
        HeroAutoPlay::Stopped.Add(*this, [this](const std::string& why, const std::string& inWords) {
            if (!stopped)
                return;
            remedy_ = why == "Badly hurt" ? Remedy() : nullptr;
            stopped->GetInChildren<Text>(true)->SetText(
                remedy_ ? Replace(Locale::TextOr("HUD/HealHere", "Badly hurt. Tap here: {0}"), "{0}",
                                  remedy_->nameLocalize())
                        : inWords);
            hurt_ = why == "Badly hurt";
            hasAll_ = why == "Goal gathered";
            restWaits_ = hasAll_ && RestWaits();
            if (restWaits_)
                stopped->GetInChildren<Text>(true)->SetText(
                    Locale::TextOr("HUD/RestWaits", "Enough gathered. For the rest, see the task"));
            stopped->SetActive(!inWords.empty());
            left_ = toRead;
            isBack_ = false;
        });
        PlayerMovementController::Steered.Add(*this, [this] { isBack_ = true; });
    }
    void OnStart() override {
        if (stopped)
            stopped->GetOrAdd<Button>().onClick.listeners.Add(*this, [this] {
                if (remedy_ && remedy_->itemCollection) {
                    if (!Promised::MayBeUsed(*remedy_))
                        return; // it stays to be tapped again
                    remedy_->Use();
                }
                remedy_ = nullptr;
                stopped->SetActive(false);
            });
    }
    void OnUpdate() override {
        const auto* byHimself = TheHero::Get<HeroAutoPlay>();
        const auto* mover = PlayerMovementController::Instance.Get();
        const bool works = byHimself && byHimself->AutoFlag();
        if (sneaking)
            sneaking->SetActive(mover && mover->isSneaking);
        if (working)
            working->SetActive(works);
        isBack_ = isBack_ || Input::PointerDown();
        if (isBack_)
            left_ -= Time().unscaledDelta;
        if (stopped && stopped->Active() &&
            (works || left_ < 0 || (hasAll_ && (HeroAutoPlay::Wished() || RestWaits() != restWaits_)) ||
             (hurt_ && byHimself && !byHimself->IsBadlyHurt())))
            stopped->SetActive(false); // it is no longer so, or was read
    }
    DESCRIBE(HeroModes, (Component), sneaking, working, stopped)

private:
    // The goal takes more than he carries, but nothing to be gathered.
    static bool RestWaits() { return !NextGoal::Now().stored.empty() || !NextGoal::Now().forRepair.empty(); }
    static constexpr float toRead = 5; // seconds
    float left_ = 0;
    bool isBack_ = false;
    ItemPtr remedy_; // that a tap uses
    bool hurt_ = false;
    bool hasAll_ = false; // that the goal took; the next one may lack something
    bool restWaits_ = false;
};
REGISTER_COMPONENT(HeroModes)

} // namespace game
