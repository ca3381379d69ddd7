#pragma once

#include "analytics/reports.hpp"
#include "runtime/services/http.hpp"

#include <deque>

namespace game {

// Posts reports to an address, several at a time: a JSON list, in which each has its "stream", "name",
// "time" (seconds since 1970) and "parameters". Nobody waits for it. What it could not hand over by the
// game's end goes out at the next start; a report whose answer got lost may come twice.
class ReportServer : public Reports {
public:
    static constexpr std::size_t mostWaiting = 500; // what comes while so many wait is lost
    static constexpr double pause = 60;             // seconds, after a try that failed

    explicit ReportServer(std::string address);
    ~ReportServer() override;
    void Send(Stream stream, const std::string& name, const Parameters& parameters) override;
    std::size_t Waiting() const { return waiting_.size(); }

    static void ForgetUnsent(); // nobody asks for reports any more

private:
    void Post();
    void Answered(const rt::Http::Answer& answer);

    const std::string address_;
    std::deque<std::string> waiting_; // as JSON
    std::size_t underWay_ = 0;        // the first of them
    double nextTry_ = 0;              // unscaled time
    rt::Http::Request request_;
};

} // namespace game
