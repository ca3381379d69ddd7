#pragma once

#include "analytics/reported.hpp"
#include "analytics/reports.hpp"
#include "runtime/scene/component.hpp"

#include <memory>

namespace game {

// Reports what players do, if the settings name an address for it; without one there is none of it, and
// nothing is gathered. It lives from the program's start across all scenes: what is known of a journey is
// written in one place and read in the next. Nobody who plays calls it: the *_reports.cpp beside it listen.
class AnalyticsManager : public rt::Component {
public:
    static inline rt::Ref<AnalyticsManager> Instance;

    std::string currentItemSource;    // where the things come from that he handles
    bool buildingMenuIsOpen = false;  // and nothing was placed since
    std::string location1, location2; // the place he visits, the one he left last; "": home
    std::string mapWay = "Enter";     // how he came over the map: "Walk", "Run", "Moto"
    int mapWayPrice = 0;              // energy or fuel
    int runPrice = 0;                 // gold, for fresh energy

    // What is told with it, in the order in which reported.cpp counts it: First, Second...
    static void Report(Reported what, std::vector<ReportValue> told = {});

    std::string GetLocation() const;
    std::string GetLocationVisited() const;
    std::string GetLocationLeft() const; // "": nowhere that counts

    void Begin(std::unique_ptr<Reports> to);

    void OnCreate() override;
    void OnPause(bool paused) override;
    void OnQuit() override { ReportLifeTime(); }
    DESCRIBE(AnalyticsManager, (rt::Component))

private:
    void Send(Reported what, const std::vector<ReportValue>& told);
    void SendTo(Stream stream, const std::string& name, const Parameters& parameters) const;
    ReportValue ValueOf(const ReportedValue& value, const std::vector<ReportValue>& told) const;
    void ReportLifeTime() const;
    rt::Routine TellOfStart();

    std::unique_ptr<Reports> reports_;
    std::int64_t dateStart_ = 0;  // ticks
    bool buildSomething_ = false; // since the building window was last reported
};

} // namespace game
