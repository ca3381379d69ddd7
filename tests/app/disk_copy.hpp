// All that lies on a device's disk at one moment: what a kill of the program would leave there.
#pragma once

#include "core/device.hpp"
#include "runtime/storage/value_store.hpp"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>

class DiskCopy {
public:
    explicit DiskCopy(const Device& device) {
        for (const auto& entry : std::filesystem::directory_iterator(device.folder))
            if (entry.is_regular_file()) {
                std::ifstream file(entry.path(), std::ios::binary);
                files_[entry.path().filename()] = {std::istreambuf_iterator<char>(file), {}};
            }
    }
    // The program is started from it. Nothing of the one that was killed may live any more.
    void StartFrom(Device& device) const {
        rt::ValueStore::Close();
        std::filesystem::remove_all(device.folder);
        std::filesystem::create_directories(device.folder);
        for (const auto& [name, held] : files_)
            std::ofstream(device.folder + "/" + name, std::ios::binary) << held;
        device.Restart();
    }
    bool operator==(const DiskCopy&) const = default;

private:
    std::map<std::string, std::string> files_;
};
