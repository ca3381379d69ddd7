#pragma once

#include "runtime/scene/component.hpp"

#include <map>
#include <string>
#include <string_view>

namespace game {

// Keeps an object's own state in the text of its location: its health, what is left of it, how it looks.
class SaverLoaderObjectBase : public rt::Component {
public:
    bool notSave = false; // the location is stored without this object

    virtual std::string SavedDataJson() { return ""; } // "": nothing to keep
    // Before the start of the object. May throw when the text is damaged.
    virtual void LoadData(const std::string& data) { (void)data; }

    using Table = std::map<std::string, std::string>;
    // {"items": [{"key": "...", "value": "..."}]}. Throws when the text is anything else or gives a key
    // twice.
    static Table FromJson(std::string_view json);

    DESCRIBE(SaverLoaderObjectBase, (rt::Component), notSave)
};

} // namespace game
