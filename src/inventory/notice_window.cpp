/*
 * Shows a queue of short notices in one panel. Signals about items and about the value store put
 * notices in through Add, and using an item takes back what was told about it. Whenever the front
 * notice changes, ShowFirst starts its time and shows the panel, or hides it when none is left.
 */
#include "inventory/notice_window.hpp"

#include "inventory/ui_window.hpp"
#include "items/inventory_item_base.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(NoticeWindow)

void NoticeWindow::OnCreate() {
    if (!Instance)
        Instance = this;
}

void NoticeWindow::OnStart() {
    InventoryNoticeMessage::Shown.Add(*this, [this](const InventoryNoticeMessage& notice) {
        Add(notice.title(), notice.message(), notice.duration);
    });
    // He was told to wait, and now it works.
    InventoryItemBase::Used.Add(*this,
                                [this](const InventoryItemBase& item) { TakeBack(item.nameLocalize()); });
    rt::ValueStore::refused.Add(*this, [this](bool refuses) { TellOfDisk(refuses); });
    // A refusal may have been signalled before this window was listening, so the present state is
    // asked for as well.
    if (rt::ValueStore::Refused())
        TellOfDisk(true);
}

void NoticeWindow::TellOfDisk(bool refuses) {
    Add("", Locale::TextOr(refuses ? "Notices/diskRefuses" : "Notices/diskTakesAgain", ""), 8);
}

void NoticeWindow::Add(const std::string& about, const std::string& message, float seconds) {
    // Either a matching name or a matching text is enough. Two notices without a name match too,
    // so the news that the disk takes again replaces the refusal. An exact repeat changes nothing
    // and doesn't prolong the time.
    const auto same = std::ranges::find_if(
        waiting_, [&](const News& told) { return told.about == about || told.message == message; });
    if (same == waiting_.end()) {
        waiting_.push_back({about, message, seconds});
        if (waiting_.size() == 1)
            ShowFirst();
    } else if (same->about != about || same->message != message) {
        *same = {about, message, seconds};
        if (same == waiting_.begin())
            ShowFirst();
    }
}

void NoticeWindow::TakeBack(const std::string& about) {
    // Asked before erasing, since afterwards another notice may stand at the front. If a later one
    // is taken back, the shown one keeps its time.
    const bool isShown = !waiting_.empty() && waiting_.front().about == about;
    std::erase_if(waiting_, [&](const News& told) { return told.about == about; });
    if (isShown)
        ShowFirst();
}

void NoticeWindow::ShowFirst() {
    if (waiting_.empty())
        return window->Hide();
    // The time starts when a notice reaches the front, so waiting in the queue costs it nothing.
    until_ = Time().unscaledNow + waiting_.front().seconds;
    FindRoom();
    window->Show();
}

// In one line along the lower edge while a window is open: none reaches down there.
void NoticeWindow::FindRoom() {
    const auto& [about, message, seconds] = waiting_.front();
    const bool isWindowOpen = UIWindow::PlayerInputBlocked();
    const std::string all = about.empty() ? message : "<color=#FACD5AFF>" + about + "</color>\n" + message;
    text->SetText(isWindowOpen ? Replace(all, "\n", "   ") : all);
    auto& place = *window->object->Get<UiRect>();
    // With both anchors and the pivot on the same edge, the position is the distance from that
    // edge: `top` of -62 hangs the notice 62 below the upper one.
    place.anchorMin.y = place.anchorMax.y = place.pivot.y = isWindowOpen ? 0 : 1;
    place.position.y = isWindowOpen ? 0 : top;
    // A text 300 wide gets a line of 340; from 900 on the width stays at 940.
    place.size = isWindowOpen ? Vec2(std::min(940.f, text->PreferredWidth() + 40), 20) : Vec2(360, 50);
}

void NoticeWindow::OnUpdate() {
    if (waiting_.empty())
        return;
    // Done on each update, as a window may open or close while the notice stands.
    FindRoom();
    if (Time().unscaledNow < until_)
        return;
    waiting_.pop_front();
    ShowFirst();
}

} // namespace game
