// Values by name, in the order in which they came; but one that comes after others went takes the place that
// was freed last. Rooms are numbered and judged in this order.
#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace game {

template<class T> class RoomMap {
public:
    struct Entry {
        std::string key;
        T value;
    };

    // The one of that name, made when missing.
    T& operator[](const std::string& key) {
        if (T* found = Find(key))
            return *found;
        if (free_.empty())
            return slots_.emplace_back(Entry{key, {}})->value;
        std::optional<Entry>& slot = slots_[free_.back()];
        free_.pop_back();
        return slot.emplace(Entry{key, {}}).value;
    }
    T* Find(const std::string& key) {
        for (auto& slot : slots_)
            if (slot && slot->key == key)
                return &slot->value;
        return nullptr;
    }
    void Remove(const std::string& key) {
        for (std::size_t i = 0; i < slots_.size(); ++i)
            if (slots_[i] && slots_[i]->key == key) {
                slots_[i].reset();
                free_.push_back(i);
                return;
            }
    }
    void Clear() { slots_.clear(), free_.clear(); }
    bool Empty() const { return slots_.size() == free_.size(); }

    // In order. Don't add or remove meanwhile.
    template<class Do> void ForEach(Do act) const {
        for (const auto& slot : slots_)
            if (slot)
                act(slot->key, slot->value);
    }
    std::vector<std::string> Keys() const {
        std::vector<std::string> keys;
        ForEach([&](const std::string& key, const T&) { keys.push_back(key); });
        return keys;
    }

private:
    std::vector<std::optional<Entry>> slots_;
    std::vector<std::size_t> free_;
};

} // namespace game
