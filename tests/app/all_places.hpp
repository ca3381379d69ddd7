// The places that the hero can come into, also those that content gains later.
#pragma once

#include "runtime/storage/files.hpp"

#include <filesystem>
#include <string>
#include <vector>

inline std::vector<std::string> AllPlaces() {
    std::vector<std::string> scenes;
    for (const std::string& file : rt::Content::List("scenes")) {
        const std::string text = *rt::Content::Read(file);
        if (text.find("\"LocationSettings\"") != text.npos || text.find("\"Locations/Place\"") != text.npos)
            scenes.push_back(std::filesystem::path(file).stem().string());
    }
    return scenes;
}
