#pragma once

#include "runtime/scene/component.hpp"
#include "runtime/services/http.hpp"

#include <memory>

namespace game {

// Sends all that is logged to an address of the makers, up to ten lines at a time: ADDRESS?p=LINE____LINE.
// Without an address nothing is kept.
class RemoteLogger : public rt::Component {
public:
    std::string url; // "": as the settings say

    void SendLog();
    static std::string UrlEncode(const std::string& text); // by UTF-16 units

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    DESCRIBE(RemoteLogger, (rt::Component), url)

private:
    struct Lines;
    std::shared_ptr<Lines> log_; // other threads may still log while this is destroyed
    rt::Http::Request request_;
    bool sema_ = false; // it is under way
    int sink_ = 0;
};

} // namespace game
