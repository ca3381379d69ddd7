/*
 * Turns what happens in play into reports for three streams: events, attribution and social.
 * Callers use the static Report, which works through the instance that Begin sets and does nothing
 * without one. Send looks up the names and values for that kind of report and builds a list of
 * parameters for each stream, and SendTo hands each list to reports_. Some reports also change the
 * places, the way to the map or the building flags that later reports read, so what happens before
 * and after sending must keep its order.
 */
#include "analytics/analytics_manager.hpp"

#include "analytics/report_server.hpp"
#include "core/difficulty_type.hpp"
#include "core/exception_extention.hpp"
#include "core/game_scenes.hpp"
#include "core/location_name.hpp"
#include "core/player_state.hpp"
#include "core/travel_state.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/services/social.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/log.hpp"
#include "start/config.hpp"
#include "store/store.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(AnalyticsManager)

namespace {

// Takes text, a float or an int. A bool would make std::get throw, so bools have to be turned into
// words first, as ValueOf does for single values.
std::string TextOf(const ReportValue& value) {
    if (const auto* text = std::get_if<std::string>(&value))
        return *text;
    if (const auto* price = std::get_if<float>(&value))
        return FormatFloat(*price);
    return std::to_string(std::get<int>(value));
}

} // namespace

// Without an address Begin is not called here, so Instance is not set and Report returns at once.
void AnalyticsManager::OnCreate() {
    if (const std::string address = Config::ReportAddress(); !address.empty())
        Begin(std::make_unique<ReportServer>(address));
    else
        ReportServer::ForgetUnsent();
}

// The sender is stored first, since TellOfStart reports through it. The object outlives changes of
// scene, and with it the start time and the places.
void AnalyticsManager::Begin(std::unique_ptr<Reports> to) {
    reports_ = std::move(to);
    Instance = this;
    KeepAcrossScenes(*object);
    dateStart_ = TrustedClock::UtcNow().ticks;
    StartRoutine(TellOfStart());
}

Routine AnalyticsManager::TellOfStart() {
    if (!Social::Initialised())
        Social::Start();
    co_await Until{Social::Initialised};
    SendTo(Stream::Social, "call:activate_app", {});
}

void AnalyticsManager::OnPause(bool paused) {
    if (paused)
        ReportLifeTime();
}

void AnalyticsManager::ReportLifeTime() const {
    const std::int64_t seconds = (TrustedClock::UtcNow().ticks - dateStart_) / kTicksASecond;
    // Whole days are dropped from the hours: 90,061 seconds, a day and 1:01:01, is told as H 1 : M
    // 1 : S 1.
    Report(Reported::GameplayLifeTime,
           {fmt::format("H {0} : M {1} : S {2}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60)});
}

// --- where he is

std::string AnalyticsManager::GetLocation() const {
    return ActiveSceneName() == GameScenes::map ? "Map" : GetLocationVisited();
}
std::string AnalyticsManager::GetLocationVisited() const {
    return location1.empty() ? "Home" : location1;
}
std::string AnalyticsManager::GetLocationLeft() const {
    // An empty answer means that no journey began here, and Report then drops the reports about
    // journeys.
    if (location2 == "MainMenu" || location2 == "bunker_starting")
        return "";
    return location2.empty() ? "Home" : location2;
}

// --- reports

void AnalyticsManager::Report(Reported what, std::vector<ReportValue> told) {
    AnalyticsManager* hub = Instance.Get();
    if (!hub)
        return;
    const bool ofJourney = what == Reported::ChangeLocation || what == Reported::MapTransportUse;
    // Leaves before any state changes, so the places are not shifted for a journey that isn't
    // reported.
    if (ofJourney && hub->GetLocationLeft().empty())
        return;
    // The first piece placed since the menu opened sends the menu's own report first, while the
    // flag says that something was built. That inner call clears the flag again, and closing the
    // menu here keeps later pieces from repeating it.
    if (what == Reported::PlacingBuildingItem) {
        hub->buildSomething_ = true;
        if (hub->buildingMenuIsOpen)
            Report(Reported::BuildingMenuOpen);
        hub->buildingMenuIsOpen = false;
    }

    hub->Send(what, told);

    if (what == Reported::BuildingMenuOpen)
        hub->buildSomething_ = false;
    // Shifted only after sending, because the report still needs the old places. With "Forest"
    // visited and nothing left it tells Home_Forest; afterwards Forest is the place left and the
    // empty location1 stands for Home.
    if (what == Reported::MapTransportUse)
        hub->location2 = std::exchange(hub->location1, "");
    if (what == Reported::MapOpen || what == Reported::MapLocationVisit) {
        hub->mapWay = "Enter";
        hub->mapWayPrice = 0;
    }
}

void AnalyticsManager::Send(Reported what, const std::vector<ReportValue>& told) {
    // The table is read by the number of the enum, so its rows must keep the order of Reported.
    const ReportedNames& names = AllReported()[static_cast<std::size_t>(what)];
    Parameters event, attribution, social;
    for (const ReportedValue& one : names.values) {
        const ReportValue value = ValueOf(one, told);
        // Only this kind is left out when empty; other values are sent even without text.
        if (one.from == ReportedValue::FirstIfAny && TextOf(value).empty())
            continue;
        // A value goes only to the streams that have a name for it. Attribution gets everything as
        // text, while the other two keep the value's type.
        if (one.event)
            event.emplace_back(one.event, value);
        if (one.attribution)
            attribution.emplace_back(one.attribution, TextOf(value));
        if (one.social)
            social.emplace_back(one.social, value);
    }
    SendTo(Stream::Events, names.event, event);
    SendTo(Stream::Attribution, names.attribution, attribution);
    SendTo(Stream::Social, names.social, social);
}

// One stream's failure is nothing to the others, nor to the play.
void AnalyticsManager::SendTo(Stream stream, const std::string& name, const Parameters& parameters) const {
    // These go past the try block, so an exception from one of them reaches the caller.
    if (name.starts_with("call:"))
        return reports_->Send(stream, name, parameters);
    try {
        reports_->Send(stream, name, parameters);
    } catch (const std::exception& error) {
        // Must keep the order of Stream: events, attribution, social.
        constexpr const char* messages[] = {"Analytics CustomEvent error!", "AF TrackRichEvent error!",
                                            "FB LogAppEvent error!"};
        ExceptionExtention::ShowException(messages[static_cast<int>(stream)], error);
    }
}

ReportValue AnalyticsManager::ValueOf(const ReportedValue& value,
                                      const std::vector<ReportValue>& told) const {
    // A bool chooses between the two words of the entry. Anything else fills the {0} of its text,
    // so 5 with "level {0}" gives "level 5", or passes with its type unchanged if there is no
    // text. Too few values make at() throw before anything is sent.
    const auto given = [&](std::size_t index) -> ReportValue {
        if (const bool* yes = std::get_if<bool>(&told.at(index)))
            return *yes ? value.text : value.no;
        return value.text ? Replace(value.text, "{0}", TextOf(told[index])) : told[index];
    };
    switch (value.from) {
    case ReportedValue::First:
    case ReportedValue::FirstIfAny:
        return given(0);
    case ReportedValue::Second:
        return given(1);
    case ReportedValue::Third:
        return given(2);
    case ReportedValue::Fourth:
        return given(3);
    case ReportedValue::Fifth:
        return given(4);
    case ReportedValue::FirstAndSecond:
        return TextOf(told.at(0)) + "_" + TextOf(told.at(1));
    case ReportedValue::LeftAndVisited:
        return GetLocationLeft() + "_" + GetLocationVisited();
    case ReportedValue::WayAndPrice:
        return mapWay + "_" + std::to_string(mapWayPrice);
    case ReportedValue::Fixed:
        return value.text;
    case ReportedValue::Version:
        return Config::AppVersion();
    case ReportedValue::Level:
        return PlayerState::Instance ? PlayerState::Instance->LVL : 1;
    case ReportedValue::Difficulty:
        // Sent as the number of the enum, with None standing in while there is no travel state.
        return static_cast<int>(TravelState::Instance ? TravelState::Instance->difficulty
                                                      : DifficultyType::None);
    case ReportedValue::Location:
        return GetLocation();
    case ReportedValue::Left:
        return GetLocationLeft();
    case ReportedValue::Visited:
        return GetLocationVisited();
    case ReportedValue::RunPrice:
        return runPrice;
    case ReportedValue::ItemSource:
        return currentItemSource;
    case ReportedValue::Section:
        return Store::Instance ? Store::Instance->GetCategory() : "";
    case ReportedValue::Built:
        // Tells whether something was placed since the last menu report, which is why Report
        // clears the flag only after sending.
        return buildSomething_ ? value.text : value.no;
    }
    return "";
}

} // namespace game
