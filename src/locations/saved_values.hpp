// An object's own state as keys and values, the way SaverLoaderObjectBase stores it.
#pragma once

#include "locations/saver_loader_object_base.hpp"
#include "runtime/math/math.hpp"

#include <vector>

namespace game {

class ValuesToSave {
public:
    void Add(std::string key, std::string value);
    void Add(std::string key, int value);
    void Add(std::string key, float value);
    void Add(std::string key, bool value);
    void Add(const std::string& key, rt::Vec3 value); // KEY_x, KEY_y, KEY_z
    std::string ToJson() const;                       // in the order of their adding

private:
    struct Item {
        std::string key, value;
        DESCRIBE(Item, (), key, value)
    };
    std::vector<Item> items;
    DESCRIBE(ValuesToSave, (), items)
};

// Each call leaves the target as it is, and returns false, when the key is missing or its value damaged.
class SavedValues {
public:
    explicit SavedValues(const std::string& data); // "" and "{}" hold none; throws when it is damaged
    bool Empty() const { return values_.empty(); }
    bool Read(const std::string& key, std::string& to) const;
    bool Read(const std::string& key, int& to) const;
    bool Read(const std::string& key, float& to) const;
    bool Read(const std::string& key, bool& to) const;
    bool Read(const std::string& key, rt::Vec3& to) const;

private:
    SaverLoaderObjectBase::Table values_;
};

} // namespace game
