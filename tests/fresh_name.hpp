// A broken file is told once in the life of the program, so a test that runs again needs new names.
#pragma once

#include <string>

inline std::string FreshName(const std::string& name) {
    static int count = 0;
    return name + "_" + std::to_string(++count);
}
