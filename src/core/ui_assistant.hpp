// Asks for windows and for the HUD, whoever has them: who asks need not know, and without them nothing
// happens.
#pragma once

#include "core/messenger.hpp"
#include "runtime/scene/ref.hpp"

#include <optional>

namespace rt {
class Object;
}

namespace game {

namespace UIEvent {
// The text under which a message is sent. Its arguments are set by the sender below: OPEN_WINDOW
// goes out with a window and a bool, CLOSE_WINDOW with a window, OPEN_BUILDING_WND with a bool and
// an optional page, and what goes through Send carries nothing. A new name in this list needs its
// own asterisk, or it would be declared as a single char.
inline constexpr const char *OPEN_WINDOW = "OPEN_WINDOW", *CLOSE_WINDOW = "CLOSE_WINDOW",
                            *OPEN_BUILDING_WND = "OPEN_BUILDING_WND",
                            *CLOSE_BUILDING_WND = "CLOSE_BUILDING_WND",
                            *OPEN_CONFIRM_BUILDING_WND = "OPEN_CONFIRM_BUILDING_WND",
                            *CLOSE_CONFIRM_BUILDING_WND = "CLOSE_CONFIRM_BUILDING_WND",
                            *OPEN_MANAGE_BUILDING_WND = "OPEN_MANAGE_BUILDING_WND",
                            *CLOSE_MANAGE_BUILDING_WND = "CLOSE_MANAGE_BUILDING_WND",
                            *OPEN_MANAGE_FURNITURE_WND = "OPEN_MANAGE_FURNITURE_WND",
                            *CLOSE_MANAGE_FURNITURE_WND = "CLOSE_MANAGE_FURNITURE_WND",
                            *UNCHECK_ALL_INVENTORY_ITEM_TOGGLE = "UNCHECK_ALL_INVENTORY_ITEM_TOGGLE",
                            *UPDATE_BUILDING_HINT = "UPDATE_BUILDING_HINT", *SHOW_UI = "SHOW_UI",
                            *HIDE_UI = "HIDE_UI";
}

namespace BuildingEvent { // things for the base were spent, came or went; another piece was chosen
// None of the functions below sends these three; code that reports such a change broadcasts the
// name itself.
inline constexpr const char *UPDATE_REQUIRED_INVENTORY_ITEM = "UPDATE_REQUIRED_INVENTORY_ITEM",
                            *UPDATE_FURNITURE_ITEMS = "UPDATE_FURNITURE_ITEMS",
                            *UPDATE_BUILDING_IMPROVE_INF = "UPDATE_BUILDING_IMPROVE_INF";
}

namespace UIAssistant {

// For events without arguments. DONT_REQUIRE_LISTENER is what lets a request pass quietly when
// nobody has subscribed.
inline void Send(const char* event) {
    Messenger<>::Broadcast(event, DONT_REQUIRE_LISTENER);
}
inline void HideUI() { // also while the camera shows something
    Send(UIEvent::HIDE_UI);
}
inline void ShowUI() {
    Send(UIEvent::SHOW_UI);
}
// The template arguments are written out so that the message has exactly the types Ref and bool,
// in this order; a change here has to be matched where OPEN_WINDOW is listened to.
inline void OpenWnd(rt::Ref<rt::Object> window, bool isCloseOthers) {
    Messenger<rt::Ref<rt::Object>, bool>::Broadcast(UIEvent::OPEN_WINDOW, window, isCloseOthers,
                                                    DONT_REQUIRE_LISTENER);
}
// Carries the window alone, so it goes through another Messenger type than OpenWnd does.
inline void CloseWnd(rt::Ref<rt::Object> window) {
    Messenger<rt::Ref<rt::Object>>::Broadcast(UIEvent::CLOSE_WINDOW, window, DONT_REQUIRE_LISTENER);
}
// page: of the building window, by its number; none: the first one.
inline void OpenBuildingWnd(bool isAutoBuild, std::optional<int> page) {
    // The page travels as an optional even when there is none, so the message has the same two
    // arguments with and without a page.
    Messenger<bool, std::optional<int>>::Broadcast(UIEvent::OPEN_BUILDING_WND, isAutoBuild, page,
                                                   DONT_REQUIRE_LISTENER);
}
inline void CloseBuildingWnd() {
    Send(UIEvent::CLOSE_BUILDING_WND);
}
inline void OpenConfirmBuildingWnd() {
    Send(UIEvent::OPEN_CONFIRM_BUILDING_WND);
}
inline void CloseConfirmBuildingWnd() {
    Send(UIEvent::CLOSE_CONFIRM_BUILDING_WND);
}
inline void OpenManageBuildingWnd() {
    Send(UIEvent::OPEN_MANAGE_BUILDING_WND);
}
inline void CloseManageBuildingWnd() {
    Send(UIEvent::CLOSE_MANAGE_BUILDING_WND);
}
inline void OpenManageFurnitureWnd() {
    Send(UIEvent::OPEN_MANAGE_FURNITURE_WND);
}
inline void CloseManageFurnitureWnd() {
    Send(UIEvent::CLOSE_MANAGE_FURNITURE_WND);
}

} // namespace UIAssistant

} // namespace game
