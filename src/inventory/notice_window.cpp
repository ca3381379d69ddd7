#include "inventory/notice_window.hpp"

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
        Add("<color=#FACD5AFF>" + notice.title() + "</color>\n" + notice.message());
    });
}

void NoticeWindow::Add(const std::string& message) {
    if (message.empty() || std::ranges::find(waiting_, message) != waiting_.end())
        return;
    waiting_.push_back(message);
    if (waiting_.size() == 1)
        ShowNext();
}

void NoticeWindow::ShowNext() {
    if (waiting_.empty())
        return window->Hide();
    text->SetText(waiting_.front());
    until_ = Time().unscaledNow + 2.5;
    window->Show();
}

void NoticeWindow::OnUpdate() {
    if (waiting_.empty() || Time().unscaledNow < until_)
        return;
    waiting_.pop_front();
    ShowNext();
}

} // namespace game
