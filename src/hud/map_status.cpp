/*
 * Runs the HUD over the world map: counters, gold, a panel of news and the question for a rating.
 * Counters and gold are drawn at the start and again when a listener hears of a change. News is
 * only stored when it arrives; the update tells it one piece at a time, urgent before the rest,
 * and lets each be read before the next of the ordinary ones. The buttons hand over to the store,
 * the quests and other windows.
 */
#include "hud/map_status.hpp"

#include "core/event_manager.hpp"
#include "core/game.hpp"
#include "core/in_turn.hpp"
#include "core/messenger.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "core/presses.hpp"
#include "hud/hud_windows.hpp"
#include "hud/menu_exit.hpp"
#include "hud/rate_game.hpp"
#include "inventory/inventory_main.hpp"
#include "inventory/inventory_window.hpp"
#include "inventory/notice_window.hpp"
#include "items/mails.hpp"
#include "quests/errands/quest.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/web_page.hpp"
#include "worldmap/events/instantiate_locations.hpp"

#include <utility>

namespace game {
using namespace rt;

REGISTER_COMPONENT(MapStatus)

void MapStatus::OnCreate() {
    if (!InventoryMain::Instance) // the map was opened without the main menu
        Instantiate(*LoadTemplate("Interface/Inventory"));
    Instance = this;
    News::Urgent.Add(*this, [this](const std::string& news) {
        urgent_ = news;
        // Ends the reading time of the present text, so that urgent news needn't wait for it.
        read_ = 0;
    });
    News::Meanwhile.Add(*this, [this](const std::string& news) { news_.push_back(news); });
    InstantiateLocations::NothingNew.Add(*this, [this] { OpenRateGameWindow(); });
}

void MapStatus::OnStart() {
    // The listeners below only hear of later changes, so the present values are drawn first.
    ShowCounters();
    ShowGold();
    Messenger<>::AddListener<&MapStatus::ShowGold>(MapEvents::UPDATE_COIN_ENERGY, *this);
    Mails::Changed.Add(*this, [this] { ShowCounters(); });
    Quest::Changed.Add(*this, [this] { ShowCounters(); });
    EventManager::StartListening<&MapStatus::ShowCounters>(Events::ChangeCountBlueprintsNotLearning, *this);
    // However it is closed, he has declined; unless he has just agreed.
    rateGameWindow->hiddenEvent.Add(*this, [] { RateGame::Decline(PlayerState::Instance->LVL); });
    if (InventoryWindow::Instance)
        InventoryWindow::Instance->RestartTinctureTimers();
    if (NoticeWindow::Instance) {
        // The text's parent is the panel. Notices start 6 units past its height: at y -20 and 60
        // high, top becomes -86.
        const UiRect& news = *message->object->Parent()->Get<UiRect>();
        NoticeWindow::Instance->top = news.position.y - news.size.y - 6;
    }
}

void MapStatus::ShowCounters() {
    HudWindows::ShowCounters(shopCounter, questCounterAll);
    HudWindows::ShowBlueprints(blueprintsCounter);
}

void MapStatus::ShowGold() {
    if (const PlayerState* player = PlayerState::Instance.Get())
        moneyText->SetText(std::to_string(static_cast<int>(player->gold)));
}

void MapStatus::OnUpdate() {
    const bool waits = !urgent_.empty() || !news_.empty();
    if (!waits || Time().now < read_ || MenuExit::AnyOpen()) // a window lies over what it tells
        return;
    // Emptied as it is told, or it would be told again and block the queue; the ordinary news
    // keeps its place meanwhile.
    if (!urgent_.empty())
        return Tell(std::exchange(urgent_, ""));
    Tell(news_.front());
    news_.pop_front();
}

void MapStatus::Tell(const std::string& news) {
    constexpr double seconds = 9.6; // that the panel is shown
    read_ = Time().now + seconds;
    message->SetText(news);
    if (auto* panel = message->object->GetInParents<Animator>())
        panel->SetTrigger("show");
}

// --- buttons

void MapStatus::OnStore() {
    Game::OpeningStore("Basket button", "");
}
void MapStatus::OnGoldStore() {
    Game::OpeningStore("Gold button", "coins");
}
void MapStatus::OnQuest() {
    Quest::OpenListWnd(ToggleType::Quest);
}
void MapStatus::OnCraftWnd() {
    HudWindows::Crafting();
}
void MapStatus::OnBagWnd() {
    HudWindows::Bag();
}
void MapStatus::OnRulesWnd() {
    Presses::Made(Press::Rules);
}

// --- the question for a rating

void MapStatus::OpenRateGameWindow() {
    if (rateGameWindow && PlayerState::Instance && RateGame::Due(PlayerState::Instance->LVL) &&
        !StorePage().empty())
        InTurn::Show(*rateGameWindow);
}
// Hiding sets off the listener from OnStart, which counts this as a refusal.
void MapStatus::OffRateGameWindow() {
    rateGameWindow->Hide();
}
// Agree must come before Hide: the listener on hiddenEvent calls Decline, which leaves things
// alone only once the agreement is stored.
void MapStatus::OnRateGame() {
    OpenWebPage(StorePage());
    RateGame::Agree();
    rateGameWindow->Hide();
}

} // namespace game
