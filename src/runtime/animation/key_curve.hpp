// A value over time, given at a few moments.
#pragma once

#include <array>
#include <vector>

namespace rt {

// Smooth between its keys and never beyond them: what is equal in two neighbouring keys stands still between
// them.
class KeyCurve {
public:
    using Value = std::array<float, 5>;
    struct Key {
        float time;
        Value value;
    };

    KeyCurve() = default;
    // `length` above 0 makes it a round: after its end comes the first key again, raised by `drift`.
    explicit KeyCurve(std::vector<Key> keys, float length = 0, Value drift = {});
    Value At(float time) const;
    Value Step(float time) const; // the last key passed, for what can't be in between
    bool Empty() const { return keys_.empty(); }

private:
    std::vector<Key> keys_; // by time; a round is continued by keys before its start and after its end
};

} // namespace rt
