// A device of its own: an empty data folder with a store, and a clock that stands still.
#pragma once

#include "core/player_prefs_extend.hpp"
#include "core/player_prefs_x.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "runtime/text/log.hpp"

#include <gtest/gtest.h>

#include <filesystem>

class Device {
public:
    Device() {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        rt::ValueStore::Open(folder);
        rt::TrustedClock::Set(rt::DateTime::Of(2030, 5, 1, 12, 0, 0, rt::DateTime::Kind::Utc));
        sink_ = rt::Log::AddSink([this](rt::Log::Level, const std::string& line) { log += line + "\n"; });
    }
    ~Device() {
        rt::Log::RemoveSink(sink_);
        rt::TrustedClock::Release();
        rt::ValueStore::Close();
    }
    // The program is killed and started again.
    void Restart() { rt::ValueStore::Open(folder); }
    static void TellStory(bool on) {
        game::PlayerPrefsX::SetBool("MiaQuestsOn", on);
        game::PlayerPrefsExtend::Save();
    }
    bool Logged(const std::string& text) const { return log.find(text) != log.npos; }

    const std::string folder = rt::Files::DataDirectory() + "/device";
    std::string log;

private:
    int sink_;
};

// Nobody speaks on the radio at home, so that nothing stands still meanwhile.
struct QuietDevice : Device {
    QuietDevice() { TellStory(false); }
};
