// Writes down what is reported, a line each: `social fb_shop_open: fb_location="Home", fb_level=1`.
#pragma once

#include "analytics/analytics_manager.hpp"
#include "runtime/scene/world.hpp"

#include <fmt/format.h>

class WrittenReports : public game::Reports {
public:
    explicit WrittenReports(std::vector<std::string>& lines) : lines_(lines) {}
    void Send(game::Stream stream, const std::string& name, const game::Parameters& parameters) override {
        // Indexed by the value of Stream, so the names must stand in the order of that enum.
        constexpr const char* streams[] = {"events", "attribution", "social"};
        std::string line = fmt::format("{} {}:", streams[static_cast<int>(stream)], name);
        for (const auto& [key, value] : parameters) {
            // The line ends with a colon just before the first parameter, which gets a space.
            // Later ones follow a quote or a number and get a comma.
            line += (line.ends_with(':') ? " " : ", ") + key + "=";
            if (const auto* text = std::get_if<std::string>(&value))
                line += '"' + *text + '"';
            else if (const auto* number = std::get_if<int>(&value))
                line += std::to_string(*number);
            else
                line += fmt::format("{}", std::get<float>(value));
        }
        lines_.push_back(line);
    }

    // Needs a living world, since the manager is created in its scene. The returned reference is
    // valid as long as that object.
    static game::AnalyticsManager& Begin(std::vector<std::string>& lines) {
        auto& hub = rt::Create("Analytics").Add<game::AnalyticsManager>();
        hub.Begin(std::make_unique<WrittenReports>(lines));
        return hub;
    }

private:
    // Not owned: the vector has to outlive the manager that holds this writer.
    std::vector<std::string>& lines_;
};
