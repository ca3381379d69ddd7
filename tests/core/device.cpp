/*
 * Gives a test an empty folder with an open store, a clock set to a fixed moment and a copy of the
 * log, and undoes all but the folder at the end.
 */
#include "core/device.hpp"

#include "core/player_prefs_x.hpp"
#include "core/saving.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/log.hpp"

#include <filesystem>

Device::Device() : folder(rt::Files::DataDirectory() + "/device") {
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    rt::ValueStore::Open(folder);
    rt::TrustedClock::Set(rt::DateTime::Of(2030, 5, 1, 12, 0, 0, rt::DateTime::Kind::Utc));
    // The sink holds a pointer to this device, so the destructor must take it out.
    sink_ = rt::Log::AddSink([this](rt::Log::Level, const std::string& line) { log += line + "\n"; });
}

Device::~Device() {
    rt::Log::RemoveSink(sink_);
    rt::TrustedClock::Release();
    rt::ValueStore::Close();
}

void Device::Restart() {
    // Opening again reads the disk: values set after the last save are lost.
    rt::ValueStore::Open(folder);
}

void Device::Save() {
    game::PlayerPrefsExtend::Save();
}

void Device::TellStory(bool on) {
    game::PlayerPrefsX::SetBool("MiaQuestsOn", on);
    game::PlayerPrefsExtend::Save();
}
