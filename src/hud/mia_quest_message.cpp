// What Mia says over the radio: types itself out while the world all but stands still. The first tap
// completes a message, the next one goes on; so does Enter. She answers what the hero has just remarked, so
// she lets the player read that first, and whatever window is open.
#include "characters/hunted.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "hero/hero_auto_play.hpp"
#include "hud/menu_exit.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {
using namespace rt;

class MiaQuestMessage : public Component {
public:
    static constexpr float timeScale = 0.001f;
    static constexpr float aLetter = 1 / 60.f; // seconds; no slower where frames take longer
    static constexpr double aRemark = 3;       // seconds to read it
    static constexpr double aMoment = 1 / 3.;  // in which a finger still comes for the next message

    Ref<Canvas> objectUI; // the rest of the HUD, hidden meanwhile
    Ref<Panel> panel;
    Ref<Text> MiaQuestText;
    Ref<Image> signs;  // of the voice, pulsing with it
    Ref<Object> next;  // shown when all is said
    Ref<Object> after; // unseen in her frame's place: no tap too many uses what lay beneath
    Ref<AudioSource> voice;

    void TapNextMessage() {
        // Seconds: such taps were meant for what she speaks over, and so are those that follow them at once.
        constexpr double early = 0.5, atOnce = 0.3, most = 1.5;
        const double now = Time().unscaledNow, since = now - std::exchange(tapped_, now),
                     spoken = now - began_;
        if (!panel->shown || spoken < early || (hasty_ && since < atOnce && spoken < most))
            return;
        hasty_ = false;
        constexpr double late = 0.5; // seconds: such a tap was still meant to complete the message
        if (typed_ < message_.size()) {
            Type(message_.size());
            saidAll_ = -late;
        } else if (MiaQuests::Instance && Time().unscaledNow - saidAll_ > late) {
            MiaQuests::Instance->ShowNextMessage();
        }
    }

    void OnCreate() override {
        MiaQuests::Said.Add(*this, [this](const std::string& message) { Begin(message); });
        MiaQuests::FellSilent.Add(*this, [this] {
            message_.clear();
            Listen(false);
        });
        for (auto* told : {&News::Urgent, &News::Meanwhile})
            told->Add(*this, [this](const std::string&) {
                if (message_.empty() || begun_ == Time().frame)
                    remarked_ = Time().now;
            });
    }
    void OnUpdate() override {
        const auto* hero = Hunted::Instance.Get();
        // The dead hear the rest when they live again; the back key closes no message that is unread.
        const bool waits =
            !message_.empty() && !panel->shown &&
            (begun_ == Time().frame || Time().now - remarked_ < aRemark || MenuExit::AnyOpen());
        Listen(!message_.empty() && !waits && !(hero && hero->IsDead()));
        after->SetActive(!panel->shown && Time().unscaledNow - ended_ < aMoment);
        if (!panel->shown)
            return;
        if (Input::KeyDown("Return"))
            TapNextMessage();
        if (typed_ < message_.size()) {
            due_ += Time().unscaledDelta / aLetter;
            const auto letters = std::max<std::size_t>(1, static_cast<std::size_t>(due_));
            due_ = std::max(0.f, due_ - static_cast<float>(letters));
            for (std::size_t i = 0; i < letters && typed_ < message_.size(); ++i)
                Type(typed_ + 1);
            saidAll_ = Time().unscaledNow;
        }
        const double pulse = typed_ < message_.size() ? std::sin(Time().unscaledNow * 14) : 1;
        signs->colour.a = 0.65f + 0.35f * static_cast<float>(pulse);
    }
    void OnDisable() override { Listen(false); }
    void OnDestroy() override { Listen(false); }
    DESCRIBE(MiaQuestMessage, (Component), objectUI, panel, MiaQuestText, signs, next, after, voice,
             TapNextMessage)

private:
    void Begin(const std::string& message) {
        message_ = message;
        begun_ = Time().frame;
        due_ = 0;
        Type(0);
        if (voice && panel->shown)
            voice->Play();
        if (auto* byHimself = TheHero::Get<HeroAutoPlay>())
            byHimself->DisableAuto();
    }
    // The rest stands there unseen, so that no word jumps to the next line.
    void Type(std::size_t length) {
        while (length < message_.size() && (static_cast<unsigned char>(message_[length]) & 0xc0) == 0x80)
            ++length; // within a letter
        typed_ = length;
        MiaQuestText->SetText(message_.substr(0, length) + "<color=#00000000>" + message_.substr(length) +
                              "</color>");
        next->SetActive(length == message_.size());
    }
    void Listen(bool on) {
        if (on) // whoever else had stopped the time may have let it go on
            Time().scale = std::min(Time().scale, timeScale);
        if (!panel || on == panel->shown)
            return;
        on ? panel->Show() : panel->Hide();
        began_ = Time().unscaledNow;
        hasty_ = on;
        if (on && voice)
            voice->Play();
        if (objectUI)
            objectUI->SetEnabled(!on);
        if (on)
            return;
        Time().scale = 1;
        ended_ = Time().unscaledNow;
    }

    std::string message_;
    std::size_t typed_ = 0;      // bytes of it
    float due_ = 0;              // letters, a part of one
    std::uint64_t begun_ = 0;    // the frame
    double remarked_ = -aRemark; // game time
    double began_ = 0;           // to speak, real time
    double tapped_ = 0;          // last, real time
    bool hasty_ = false;         // he hasn't paused since she began
    double ended_ = -aMoment;
    double saidAll_ = 0; // by itself, real time
};
REGISTER_COMPONENT(MiaQuestMessage)

} // namespace game
