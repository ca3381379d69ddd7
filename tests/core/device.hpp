// A device of its own: an empty data folder with a store, and a clock that stands still.
#pragma once

#include <gtest/gtest.h>

#include <string>

class Device {
public:
    Device();
    ~Device();
    void Restart();     // the program is killed and started again
    static void Save(); // what it holds is on the disk
    static void TellStory(bool on);
    bool Logged(const std::string& text) const { return log.find(text) != log.npos; }

    const std::string folder;
    std::string log;

private:
    int sink_;
};

// Nobody speaks on the radio at home, so that nothing stands still meanwhile.
struct QuietDevice : Device {
    QuietDevice() { TellStory(false); }
};
