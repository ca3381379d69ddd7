// Content files that stay in memory once read.
#pragma once

#include "runtime/storage/files.hpp"
#include "runtime/text/json.hpp"
#include "runtime/text/log.hpp"

#include <map>
#include <memory>
#include <stdexcept>
#include <string>

namespace rt {

inline std::string AssetFile(const char* folder, const std::string& name) {
    return std::string(folder) + "/" + name + ".json";
}

// Reads FOLDER/NAME.json once and keeps what `parse(text, T&)` makes of it; none, said once in the log, when
// the file is missing or that throws.
template<class T, class F> const T* LoadOnce(const char* folder, const std::string& name, F&& parse) {
    static std::map<std::string, std::unique_ptr<T>> loaded;
    const auto [entry, isNew] = loaded.try_emplace(name);
    if (!isNew)
        return entry->second.get();
    const std::string file = AssetFile(folder, name);
    try {
        const auto text = Content::Read(file);
        if (!text)
            throw std::runtime_error("no such file");
        auto asset = std::make_unique<T>();
        parse(*text, *asset);
        entry->second = std::move(asset);
    } catch (const std::exception& e) {
        Log::Error("{}: {}", file, e.what());
    }
    return entry->second.get();
}

// The same for a described record.
template<class T> const T* LoadRecordOnce(const char* folder, const std::string& name) {
    return LoadOnce<T>(folder, name, [](const std::string& text, T& record) {
        std::string error;
        if (!FromJson(text, record, &error))
            throw std::runtime_error(error);
    });
}

} // namespace rt
