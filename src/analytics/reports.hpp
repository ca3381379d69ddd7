#pragma once

#include <string>
#include <utility>
#include <variant>
#include <vector>

namespace game {

// Whoever is told of the play, in three streams of the same happenings, each with names of its own.
enum class Stream { Events, Attribution, Social };

using ReportValue = std::variant<std::string, bool, int, float>;
using Parameters = std::vector<std::pair<std::string, ReportValue>>; // their order counts

class Reports {
public:
    virtual ~Reports() = default;
    virtual void Send(Stream stream, const std::string& name, const Parameters& parameters) = 0;
};

} // namespace game
