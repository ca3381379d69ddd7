// The templates a world has read.
#pragma once

#include "runtime/scene/world.hpp"

#include <unordered_map>

namespace rt {

class TemplateShelf : public System {
public:
    TemplateShelf(); // reports to the log

    // What a field may point at: also a template that is being read.
    Object* Find(std::string_view path);
    // What can be copied; none for a template that holds itself.
    Object* FindWhole(std::string_view path);

    static std::string Tidy(std::string_view path); // "\" becomes "/"
    static std::string FileOf(std::string_view path);

    bool thorough = false;                          // see ContentReader
    std::function<void(const std::string&)> report; // hears of faults in templates

private:
    struct Entry {
        Object* root = nullptr; // lives as long as the world
        bool whole = false;
    };
    Entry Read(const std::string& path);
    std::unordered_map<std::string, Entry> entries_;
};

} // namespace rt
