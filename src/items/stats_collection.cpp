/*
 * Holds the player's stats and turns the effects of items into changes of them. SetAll sorts the
 * effects, Set picks the kind of change, and the Stat carries it out. Changes of the current value
 * pass through the keeper if there is one, while those of the greatest value are made directly.
 * Each setter notes the current value first, so that Finish can tell whether it really changed.
 */
#include "items/stats_collection.hpp"

#include "core/kellbrook_logger.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "items/stat_definition.hpp"

#include <algorithm>

namespace game {

Stat::Stat(const StatDefinition& of)
    : definition(of), currentValueRaw(of.baseValue), currentMaxValueRaw(of.maxValue) {}

float Stat::currentValue() const {
    return std::min(currentValueNotClamped(), currentMaxValue());
}

// Cuts what lies above the greatest value: 130 with a limit of 100 becomes 100. The excess can be
// taken from the raw number as it is, because currentFactor stays 1.
void Stat::Finish(float before, bool fireEvents) {
    if (const float excess = currentValueNotClamped() - currentMaxValue(); excess > 0)
        currentValueRaw -= excess;
    if (fireEvents && currentValue() != before)
        OnValueChanged(*this);
}

// Sets the value without asking the keeper. The keeper's answer must come this way, or it would be
// sent to him again.
void Stat::Show(float value, bool fireEvents) {
    const float before = currentValue();
    currentValueRaw = value;
    Finish(before, fireEvents);
}

void Stat::SetMaxValueRaw(float value, bool increaseCurrent, bool fireEvents) {
    const float before = currentValue();
    // Adds the difference between the new and old greatest value, so it must run before the new
    // one is stored. Raising 100 to 120 at factor 1 turns a current 60 into 80; lowering it again
    // takes the 20 back.
    if (increaseCurrent)
        currentValueRaw += currentFactorMax * value - currentMaxValue();
    currentMaxValueRaw = value;
    Finish(before, fireEvents);
}

void Stat::SetFactorMax(float value, bool increaseCurrent, bool fireEvents) {
    const float before = currentValue();
    // The same for the factor: a raw 100 going from factor 1 to 1.2 adds 20.
    if (increaseCurrent)
        currentValueRaw += currentMaxValueRaw * value - currentMaxValue();
    currentFactorMax = value;
    Finish(before, fireEvents);
}

// Experience is a number apart from the current value, but a change of it raises the same signal.
void Stat::SetExperience(float value, bool fireEvents) {
    if (std::exchange(experience, value) != value && fireEvents)
        OnValueChanged(*this);
}

// Each Stat refers to its definition in the database, so that list must stay in place as long as
// the collection lives.
StatsCollection::StatsCollection() {
    for (const StatDefinition& stat : ItemManager::database().statDefinitions)
        if (stat.category != "Item")
            stats_.emplace_back(stat);
}

Stat* StatsCollection::Get(std::string_view category, std::string_view statName) {
    const auto found = std::ranges::find_if(stats_, [&](const Stat& stat) {
        return stat.definition.statName == statName && stat.definition.category == category;
    });
    return found == stats_.end() ? nullptr : &*found;
}

Stat* StatsCollection::Get(const StatDefinition& stat) {
    return Get(stat.category, stat.statName);
}

// An effect without a stat falls into the second pass, where Set passes it over.
void StatsCollection::SetAll(const std::vector<StatDecorator>& stats, float multiplier, bool fireEvents) {
    for (const bool first : {true, false}) // radiation limits the health that the same thing brings
        for (const StatDecorator& decorator : stats)
            if ((decorator.stat && decorator.stat->statName == StatNames::Radiation) == first)
                Set(decorator, multiplier, fireEvents);
}

void StatsCollection::Set(const StatDecorator& decorator, float m, bool fireEvents) {
    Stat* stat = decorator.stat ? Get(*decorator.stat) : nullptr;
    if (!stat)
        return;
    const float f = decorator.floatValue();
    switch (decorator.actionEffect) {
    // A factor counts by its distance from 1, so that it can be taken back: 1.2 adds 0.2 to the
    // factor when put on and subtracts 0.2 with a multiplier of -1.
    case ActionEffect::Add:
        return decorator.isFactor ? stat->ChangeFactorMax((f - 1) * m, true, fireEvents)
                                  : stat->ChangeMaxValueRaw(f * m, true, fireEvents);
    case ActionEffect::AddExperience:
        return decorator.isFactor ? stat->SetExperience(stat->currentExperience() * f * m, fireEvents)
                                  : stat->ChangeExperience(f * m, fireEvents);
    case ActionEffect::Restore:
    case ActionEffect::Decrease: {
        // A factor is measured against the current value: restoring by 1.5 at 40 adds 20. Without
        // one the number itself is the change.
        const float change = decorator.isFactor ? stat->currentValue() * (f - 1) * m : f * m;
        const float sign = decorator.actionEffect == ActionEffect::Restore ? 1.f : -1.f;
        return stat->ChangeCurrentValueRaw(sign * change, fireEvents);
    }
    }
    // Every case above returns, so only an effect that none of them names gets here.
    KellbrookLogger::LogWarning("Action effect{} not found.", static_cast<int>(decorator.actionEffect));
}

} // namespace game
