// Moments in the store: local time, written in one way whatever the player's language.
#pragma once

#include "runtime/services/clock.hpp"

#include <optional>
#include <string>

namespace game::QuestDate {

std::optional<rt::DateTime> Read(const std::string& key); // none also for a text that is no date
void Write(const std::string& key, const rt::DateTime& local);
void WriteIn(const std::string& key, double seconds); // so long from now
void Forget(const std::string& key);

// Seconds until then, below 0 once it has passed; none without a date. One that lies more than `most` ahead
// can only come of a changed clock, and becomes `instead`.
std::optional<double> SecondsLeft(const std::string& key, double most, double instead);

} // namespace game::QuestDate
