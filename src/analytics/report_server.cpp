/*
 * Keeps reports as JSON texts in a queue and posts them in lists, one request at a time. Send
 * appends and calls Post, which marks the first underWay_ reports as being sent; Answered removes
 * them or leaves them for another try, then calls Post again. What is still queued at destruction
 * goes to a file, which the next constructor reads back.
 */
#include "analytics/report_server.hpp"

#include "runtime/scene/world.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"

#include <nlohmann/json.hpp>

#include <sstream>

namespace game {
using namespace rt;
using Json = nlohmann::ordered_json;

namespace {

std::string Unsent() {
    return Files::DataDirectory() + "/unsent_reports";
}

} // namespace

ReportServer::ReportServer(std::string address) : address_(std::move(address)) {
    std::istringstream unsent(Files::Read(Unsent()).value_or(""));
    // Lines that aren't whole JSON are skipped, since one of them would spoil the entire list it
    // is posted in.
    for (std::string report; waiting_.size() < mostWaiting && std::getline(unsent, report);)
        if (Json::accept(report))
            waiting_.push_back(report);
    // The file goes once it is read, or the same reports would be loaded again at the next start.
    ForgetUnsent();
}

ReportServer::~ReportServer() {
    // The request's callback holds this object, so it is ended first. Its reports are still in the
    // queue and are saved with the rest.
    request_.Abort();
    std::string unsent;
    for (const std::string& report : waiting_)
        unsent += report + "\n";
    if (!unsent.empty())
        Files::Write(Unsent(), unsent);
}

void ReportServer::ForgetUnsent() {
    Files::Remove(Unsent());
}

void ReportServer::Send(Stream stream, const std::string& name, const Parameters& parameters) {
    if (waiting_.size() < mostWaiting) {
        // Indexed by Stream, so the order must match that enum.
        constexpr const char* streams[] = {"events", "attribution", "social"};
        Json values = Json::object();
        for (const auto& [key, value] : parameters)
            std::visit([&](const auto& plain) { values[key] = plain; }, value);
        const Json report{{"stream", streams[static_cast<int>(stream)]},
                          {"name", name},
                          {"time", TrustedClock::Seconds()},
                          {"parameters", values}};
        // Without indentation a report stays on one line, as the file of unsent ones needs. Broken
        // UTF-8 is replaced instead of throwing.
        waiting_.push_back(report.dump(-1, ' ', false, Json::error_handler_t::replace));
    }
    Post();
}

void ReportServer::Post() {
    constexpr std::size_t atOnce = 50;
    // No timer ends the pause: the first Send after nextTry_ starts the posting again.
    if (underWay_ || waiting_.empty() || Time().unscaledNow < nextTry_)
        return;
    std::string body;
    // The counter is also the mark that a request is under way. With 120 waiting, lists of 50, 50
    // and 20 go out.
    for (; underWay_ < std::min(waiting_.size(), atOnce); ++underWay_)
        body += (underWay_ ? "," : "[") + waiting_[underWay_];
    request_ = Http::Post(address_, body + "]", [this](const Http::Answer& answer) { Answered(answer); });
}

void ReportServer::Answered(const Http::Answer& answer) {
    // Reset first, or the Post below would take the request for unfinished.
    const std::size_t sent = std::exchange(underWay_, 0);
    const bool later = answer.status == 408 || answer.status == 429; // too slow, or too many at once
    const bool refused = answer.status >= 400 && answer.status < 500 && !later; // it would refuse them again
    // New reports join only at the end, so the first ones are still those that were sent. A 400
    // drops them, a 503 keeps them; both start the pause.
    if (answer.Ok() || refused)
        waiting_.erase(waiting_.begin(), waiting_.begin() + static_cast<std::ptrdiff_t>(sent));
    if (!answer.Ok())
        nextTry_ = Time().unscaledNow + pause;
    Post();
}

} // namespace game
