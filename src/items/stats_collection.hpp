// The player's stats. Their names and definitions: stat_definition.hpp.
#pragma once

#include "runtime/scene/signal.hpp"

#include <deque>
#include <functional>
#include <string_view>
#include <vector>

namespace game {

struct StatDecorator;
struct StatDefinition;

// Current and greatest value, each a raw number times a factor. The current one never lies above the
// greatest, but may fall below 0.
class Stat {
public:
    explicit Stat(const StatDefinition& of);

    const StatDefinition& definition;
    rt::Signal<Stat&> OnValueChanged; // only when the current value really changed
    // Keeps the value when it isn't the stat's own: a change goes to him, and he answers by Show.
    std::function<void(float value, bool fireEvents)> keeper;

    float currentValue() const;
    float currentValueNotClamped() const { return currentValueRaw * currentFactor; }
    float currentMaxValue() const { return currentMaxValueRaw * currentFactorMax; }
    float currentExperience() const { return experience; }

    void SetCurrentValueRaw(float value, bool fireEvents = true) {
        keeper ? keeper(value, fireEvents) : Show(value, fireEvents);
    }
    void Show(float value, bool fireEvents);
    void ChangeCurrentValueRaw(float by, bool fireEvents = true) {
        SetCurrentValueRaw(currentValueRaw + by, fireEvents);
    }
    // With increaseCurrent the current value grows as much as the greatest.
    void SetMaxValueRaw(float value, bool increaseCurrent, bool fireEvents = true);
    void ChangeMaxValueRaw(float by, bool increaseCurrent, bool fireEvents = true) {
        SetMaxValueRaw(currentMaxValueRaw + by, increaseCurrent, fireEvents);
    }
    void SetFactorMax(float value, bool increaseCurrent, bool fireEvents = true);
    void ChangeFactorMax(float by, bool increaseCurrent, bool fireEvents = true) {
        SetFactorMax(currentFactorMax + by, increaseCurrent, fireEvents);
    }
    void SetExperience(float value, bool fireEvents = true);
    void ChangeExperience(float by, bool fireEvents = true) { SetExperience(experience + by, fireEvents); }

private:
    void Finish(float before, bool fireEvents);
    float currentFactor = 1, currentFactorMax = 1;
    float currentValueRaw, currentMaxValueRaw;
    float experience = 0;
};

class StatsCollection {
public:
    StatsCollection(); // one of each stat that players have
    Stat* Get(std::string_view category, std::string_view statName);
    Stat* Get(const StatDefinition& stat);
    Stat* Get(std::string_view statName) { return Get("Player", statName); }

    // What an item does to the player; stats he does not have are passed over.
    void SetAll(const std::vector<StatDecorator>& stats, float multiplier, bool fireEvents = true);

    StatsCollection(const StatsCollection&) = delete;
    StatsCollection& operator=(const StatsCollection&) = delete;

private:
    void Set(const StatDecorator& decorator, float multiplier, bool fireEvents);
    std::deque<Stat> stats_; // listeners keep a reference
};

} // namespace game
