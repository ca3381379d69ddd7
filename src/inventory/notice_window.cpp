#include "inventory/notice_window.hpp"

#include "inventory/ui_window.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/storage/value_store.hpp"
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
        Add("<color=#FACD5AFF>" + notice.title() + "</color>\n" + notice.message(), notice.duration);
    });
    rt::ValueStore::refused.Add(*this, [this](bool refuses) { TellOfDisk(refuses); });
    if (rt::ValueStore::Refused())
        TellOfDisk(true);
}

void NoticeWindow::TellOfDisk(bool refuses) {
    Add(Locale::TextOr(refuses ? "Notices/diskRefuses" : "Notices/diskTakesAgain", ""), 8);
}

void NoticeWindow::Add(const std::string& message, float seconds) {
    if (message.empty() || std::ranges::find(waiting_, message, &News::text) != waiting_.end())
        return;
    waiting_.push_back({message, seconds});
    if (waiting_.size() == 1)
        ShowNext();
}

void NoticeWindow::ShowNext() {
    if (waiting_.empty())
        return window->Hide();
    text->SetText(waiting_.front().text);
    until_ = Time().unscaledNow + waiting_.front().seconds;
    // Over the title of an open window, on its left, where there is nothing to press; else below his health.
    const bool overTitle = UIWindow::PlayerInputBlocked();
    auto& place = *window->object->Get<UiRect>();
    place.anchorMin.x = place.anchorMax.x = place.pivot.x = overTitle ? 0 : 0.5f;
    place.position = overTitle ? Vec2(4, -21) : Vec2(0, -52);
    place.size.x = overTitle ? 330 : 360;
    window->Show();
}

void NoticeWindow::OnUpdate() {
    if (waiting_.empty() || Time().unscaledNow < until_)
        return;
    waiting_.pop_front();
    ShowNext();
}

} // namespace game
