// The whole store as one record: the text of it travels to the cloud and to other devices.
#pragma once

#include "runtime/scene/describe.hpp"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace game {

struct KeyValuePairOfStringString {
    std::string Key, Value;
    DESCRIBE(KeyValuePairOfStringString, (), Key, Value)
};
struct KeyValuePairOfStringSingle {
    std::string Key;
    float Value = 0;
    DESCRIBE(KeyValuePairOfStringSingle, (), Key, Value)
};
struct KeyValuePairOfStringInt32 {
    std::string Key;
    int Value = 0;
    DESCRIBE(KeyValuePairOfStringInt32, (), Key, Value)
};

struct DataPlayerPerfs {
    int timeOfSave = 0; // seconds since 1970
    std::string buildingData;
    std::vector<KeyValuePairOfStringString> listSting;
    std::vector<KeyValuePairOfStringSingle> listFloat;
    std::vector<KeyValuePairOfStringInt32> listInt;
    DESCRIBE(DataPlayerPerfs, (), timeOfSave, buildingData, listSting, listFloat, listInt)

    static DataPlayerPerfs CreateCurrentState(); // also flushes the store; throws when that is out of reach

    // With preSaveLocal the open containers and the location are saved too; the next snapshot holds them.
    std::string SerializeToXML(bool preSaveLocal) const;
    // None for a text that is damaged, cut or holds what no game writes.
    static std::optional<DataPlayerPerfs> CreateFromXML(std::string_view dataGPGXML);

    // Puts this record in place of the device's state, on the disk too. False, with everything as it was,
    // when that fails.
    bool RewritePlayerPerfs() const;

    static bool IsLocationLoaded(); // else a snapshot taken now would lack the location's objects
};

} // namespace game
