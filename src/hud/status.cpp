/*
 * Fills the bars and figures of the HUD and joins it to the signals that feed it. OnCreate claims
 * the one Instance and subscribes to news, quests, mail, the player's state and the hero; OnStart,
 * which relies on that claim, ties the stat handlers to the hero's stats. After that, values
 * arrive by signal and pass through Fill and Show, which skip widgets that are not set. OnUpdate
 * drives what depends on time: the ticker, the two feeds and the energy figure.
 */
#include "hud/status.hpp"

#include "characters/base_character_controller.hpp"
#include "core/event_manager.hpp"
#include "core/first_steps.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/skills_state.hpp"
#include "core/travel_state.hpp"
#include "hero/player_main_character_controller.hpp"
#include "hud/booster_menu.hpp"
#include "inventory/inventory_main.hpp"
#include "items/mails.hpp"
#include "items/stat_bridge.hpp"
#include "items/stat_definition.hpp"
#include "quests/errands/quest.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "store/rations.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(Status)

namespace {

void Show(const Ref<Text>& text, const std::string& value) {
    if (text)
        text->SetText(value);
}
// The share is kept between 0 and 1: 30 of 120 fills a quarter, 150 of 120 fills the whole bar. A
// maximum of 0 gives an empty bar instead of a division by zero.
void Fill(const Ref<Image>& bar, float value, float most) {
    if (bar)
        bar->filled = most > 0 ? std::clamp(value / most, 0.f, 1.f) : 0;
}
// Cuts the fraction off and does not round: 52.9 becomes "52".
std::string Whole(float value) {
    return std::to_string(static_cast<int>(value));
}

} // namespace

void Status::OnCreate() {
    if (!InventoryMain::Instance) // a place that was opened without the main menu
        Instantiate(*LoadTemplate("Interface/Inventory"));
    // Without the player's state nothing is subscribed and Instance stays unset, which OnStart
    // takes as its sign to do nothing.
    PlayerState* hub = PlayerState::Instance.Get();
    if (!hub)
        return;
    // A second HUD destroys itself before it subscribes to anything, so no message is told twice
    // and the first one keeps its place as Instance.
    if (Instance) {
        Destroy(object);
        return;
    }
    Instance = this;
    News::Urgent.Add(*this, [this](const std::string& text) { AddQuestMessage(text); });
    News::Meanwhile.Add(*this, [this](const std::string& text) { AddMeanwhile(text); });
    News::Settled.Add(*this, [this](const std::string& text) { DropQuestMessage(text); });
    News::Chat.Add(*this, [this](const std::string& text) { AddZombyMessage(text); });
    News::Gained.Add(*this,
                     [this](const std::string& name, std::uint32_t count) { AddItemInfo(name, count); });
    FollowHero();
    // Lies well in the past, so that the pause AddZombyMessage keeps between two messages does not
    // hold back the first.
    rodaMsgTime = TrustedClock::UtcNow().Plus(-600);
    if (ActiveSceneName() != "bunker_starting")
        kFlagTraining.Set(true);
    Quest::Changed.Add(*this, [this] { ShowCounters(); });
    // Quest::Changed tells of later changes only, so the counters are drawn once by hand.
    ShowCounters();
    Mails::Changed.Add(*this, [this] { ShowCounters(); });
    // Step takes its lines from these pools, so they have to be filled before the first OnUpdate.
    ItemInfo.CreatePool();
    EXPInfo.CreatePool();
    CheckEnergyBuff();
    hub->ExperienceAdded.Add(*this, [this](int gained) {
        if (gained > 0)
            AddExpInfo(gained);
    });
    // Gold and reanimators are redrawn when they are saved; hunger, water and the rest come
    // through the handlers of ConnectStats.
    hub->StatSaved.Add(*this, [this](PlayerStat stat, float, bool) {
        if (stat == PlayerStat::Gold)
            CurrencyGoldChange();
        if (stat == PlayerStat::Reanimator)
            SetCountReanimator(PlayerState::Reanimator());
    });
    SetCountReanimator(PlayerState::Reanimator());
    // Notes the moment of the last wound.
    PlayerMainCharacterController::OnDamageTaken.Add(*this, [this] { troubled_ = Time().now; });
    PlayerMainCharacterController::Killed.Add(*this, [this](const std::string& by) { ShowKiller(by); });
    // The hero is dead by now, so the enemy's bar goes before the time he lived is shown.
    AfterDeath::Saved.Add(*this, [this](const std::string& alive) {
        ShowEnemyTargetStat(nullptr);
        ShowTimeAlive(alive);
    });
    AfterDeath::Choose.Add(*this, [this] { ShowDeathPopup(); });
}

void Status::OnStart() {
    // Leaves out a HUD that gave up in OnCreate, whether for want of the player's state or because
    // another was there first.
    if (Instance != this)
        return;
    ConnectStats();
    // There is no target yet, so this hides the enemy's bar until one is seen.
    ShowEnemyTargetStat(nullptr);
    EventManager::StartListening<&Status::OnSetCountBlueprints>(Events::ChangeCountBlueprintsNotLearning,
                                                                *this);
    // The event reports later changes only, so the present count is fetched once here.
    OnSetCountBlueprints();
    static constexpr std::string_view unknownPlaces[] = {"HumanitarianAid", "СarAccident", "PlaneCrash"};
    if (std::ranges::find(unknownPlaces, ActiveSceneName()) != std::end(unknownPlaces))
        AddQuestMessage(Locale::TextOr("EventShowMessage/Message_SeeWhatHere", ""));
    if (BoosterMenu::Instance)
        BoosterMenu::Instance->CheckBoosters();
    Rations::FirstFreeFood();
}

void Status::OnUpdate() {
    ReadInPeace();
    StateHeroShow();
    ItemInfo.Step(Time().delta);
    EXPInfo.Step(Time().delta);
    // energyShown_ starts at -1, so the first reading is written unless it is -1 itself; after
    // that the text is set only when the whole number changes.
    if (TravelState* hub = TravelState::Instance.Get())
        if (const int energy = hub->EnergyInt(); std::exchange(energyShown_, energy) != energy)
            Show(energyText, std::to_string(energy) + "/100");
}

// --- how the hero fares

void Status::ConnectStats() {
    // Connects a handler and calls it at once with the present value, so the bars are right before
    // anything changes. A stat that the player lacks is passed over, and its bar stays as it was.
    const auto follow = [this](const char* name, auto handler) {
        if (Stat* stat = PlayersStat(name)) {
            stat->OnValueChanged.Add(*this, handler);
            handler(*stat);
        }
    };
    follow(StatNames::HP, [this](const Stat& stat) { StatHPChanged(stat); });
    follow(StatNames::Experience, [this](const Stat&) { StatExpChanged(); });
    follow(StatNames::Level, [this](const Stat&) { StatLVLChanged(); });
    follow(StatNames::Hunger, [this](const Stat& stat) { StatHungerChanged(stat); });
    follow(StatNames::Water, [this](const Stat& stat) { StatWaterChanged(stat); });
    // At an empty bar the value handlers fall silent, so the suffering itself has to renew both
    // warnings. WarnOf drops the one that does not apply.
    PlayerState::Suffers.Add(*this, [this](const Suffering&) { // an empty bar changes no more
        WarnOf(StateHeroEnum::Hungry);
        WarnOf(StateHeroEnum::Thirsty);
    });
    CurrencyGoldChange();
}

// Health below 0 reads as 0: a value of -3 of 100 gives "0/100".
std::string Status::HealthText(const Stat& stat) {
    return Whole(std::max(0.f, stat.currentValue())) + "/" + Whole(stat.currentMaxValue());
}

void Status::StatHPChanged(const Stat& stat) {
    Fill(sliderHp, std::max(0.f, stat.currentValue()), stat.currentMaxValue());
    Show(textHp, HealthText(stat));
}

void Status::StatExpChanged() {
    const PlayerState* hub = PlayerState::Instance.Get();
    // The stat only gives the signal; the figures come from PlayerState, so without it the bar is
    // left alone.
    if (!hub)
        return;
    const int all = hub->ExperienceForLevel();
    Fill(ExperienceSlider, static_cast<float>(hub->Experience), static_cast<float>(all));
    Show(textExperience, std::to_string(hub->Experience) + "/" + std::to_string(all));
}

void Status::StatLVLChanged() {
    if (const PlayerState* hub = PlayerState::Instance.Get())
        Show(LVLText, std::to_string(hub->LVL));
    // The bar of experience is measured against ExperienceForLevel, so a new level may change it
    // even when the experience stays the same.
    StatExpChanged();
}

void Status::StatHungerChanged(const Stat& stat) {
    Fill(sliderHunger, stat.currentValue(), stat.currentMaxValue());
    Show(textHunger, Whole(std::max(0.f, stat.currentValue())));
    // Each change puts the warning in the queue or takes it out, depending on how hungry he is
    // now.
    WarnOf(StateHeroEnum::Hungry);
}

void Status::StatWaterChanged(const Stat& stat) {
    Fill(sliderWater, stat.currentValue(), stat.currentMaxValue());
    Show(textWater, Whole(std::max(0.f, stat.currentValue())));
    WarnOf(StateHeroEnum::Thirsty);
}

void Status::StatResearchPointChanged() {
    // Points are shown only while there are blueprints left to learn. Otherwise they count as 0,
    // which hides both the number and its background.
    const bool learns = PlayerState::Instance && SkillsState::GetCountBlueprintsNotLearning() > 0;
    const int points = learns ? PlayerState::Instance->points : 0;
    if (ResearchPointsbackground)
        ResearchPointsbackground->SetEnabled(points > 0);
    Show(ResearchPoints, points > 0 ? std::to_string(points) : "");
}

void Status::CurrencyGoldChange() {
    if (PlayerState::Instance)
        Show(moneyText, FormatFloat(PlayerState::Instance->gold));
}

bool Status::IsEnemyTargetVisible() const {
    return enemyBar && enemyBar->Active();
}

void Status::ShowEnemyTargetStat(const BaseCharacterController* target) {
    if (!enemyBar)
        return;
    // The bar is switched before the texts are filled, and for no target or a dead one the method
    // ends here, so a null target is never read below.
    const bool shown = target && !target->IsDead();
    enemyBar->SetActive(shown);
    if (!shown)
        return;
    std::string name = target->Name();
    static constexpr std::string_view copied = "(Clone)";
    // Removes each mark that instantiating a template leaves in the name: "Wolf(Clone)(Clone)"
    // becomes "Wolf".
    for (std::size_t at; (at = name.find(copied)) != name.npos;)
        name.erase(at, copied.size());
    Show(enemyName, name);
    Fill(sliderHpEnemy, static_cast<float>(target->Health), static_cast<float>(target->StartHealth));
    Show(textHpEnemy, std::to_string(target->Health) + "/" + std::to_string(target->StartHealth));
}

} // namespace game
