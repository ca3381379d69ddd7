// What the check of content says of some files only, a fault a line: the game's own faults are told by
// GameContent, once.
#pragma once

#include "runtime/scene/content.hpp"

#include <algorithm>
#include <initializer_list>
#include <string>

inline std::string FaultsIn(std::initializer_list<std::string_view> files) {
    std::string all;
    for (const std::string& fault : rt::CheckContent())
        if (std::ranges::any_of(files, [&](std::string_view file) { return fault.starts_with(file); }))
            all += fault + "\n";
    return all;
}
