// What the developer's window reads, writes and sends.
#include "analytics/statistic_manager.hpp"
#include "building/building_collection.hpp"
#include "devtools/debug_wnd_controller.hpp"
#include "devtools/test_sa_collection.hpp"
#include "runtime/services/http.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"
#include "start/error_report.hpp"

#include <algorithm>

namespace game {
using namespace rt;

void DebugWndController::LoadSA() {
    const TestSACollection found = TestSACollection::Load();
    // With no data the message is all that is shown; the numbers are not listed.
    if (TestSACollection::GetData().empty())
        return DebugLogError(Locale::TextOr("Developer/EmptyList", "The test list is empty"));
    std::string text = TestSACollection::GetData();
    // Line breaks are taken out so that the data runs on as one paragraph, with a blank line
    // between it and the item numbers added below.
    std::erase_if(text, [](char letter) { return letter == '\n' || letter == '\r'; });
    text = Replace(std::move(text), "  ", " ") + "\n\n";
    for (const TestSAItem& item : found.items)
        text += std::to_string(item.num) + " ";
    DebugLog(text);
}

void DebugWndController::AddSA() {
    TestSACollection found = TestSACollection::Load();
    int largest = 0;
    for (const TestSAItem& item : found.items)
        largest = std::max(largest, item.num);
    // The new number is one above the largest, not the count plus one: after 3 and 7 comes 8, so
    // gaps are not filled and no number is given twice. The first item of an empty list gets 1.
    found.items.push_back({found.items.empty() ? 1 : largest + 1});
    try {
        // Saving may throw. The reason is then shown in the window, and the list read above is
        // simply dropped.
        found.Save();
    } catch (const std::exception& fault) {
        DebugLogError(fault.what());
    }
}

void DebugWndController::ShowStatistics() {
    StatisticManager* statistics = StatisticManager::Instance.Get();
    try {
        // Statistics that failed to initialise are treated like none at all, so their database is
        // not touched.
        if (statistics && !statistics->errorInitialize)
            statistics->managerDB.TestShow();
        else
            DebugLogError(Locale::TextOr("Developer/NoStatistics", "There are no statistics"));
    } catch (const std::exception& fault) {
        DebugLogError(fault.what());
    }
}

void DebugWndController::SendCollectionToGoogle() {
    const std::string address = BaseReport();
    if (address.empty()) {
        DebugLogError(
            Locale::TextOr("Developer/NoAddress", "settings.json names no address in errorReports"));
        return;
    }
    // The answer comes through a callback, when the window may already be gone. The Ref is
    // therefore tested before use, and the result goes to the log in either case.
    Http::Get(address, [self = Ref<DebugWndController>(this)](const Http::Answer& answer) {
        Log::Info("{}", answer.Ok() ? "Collection has been sent" : answer.error);
        if (self)
            answer.Ok() ? self->DebugLog("Collection has been sent") : self->DebugLogError(answer.error);
    });
}

} // namespace game
