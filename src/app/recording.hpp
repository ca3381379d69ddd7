// What would be heard, written to a file; needs no sound card.
#pragma once

#include <cstdint>
#include <fstream>
#include <string>

namespace app {

class Recording {
public:
    explicit Recording(const std::string& file); // stereo WAV; throws when it can't be written
    ~Recording();
    Recording(const Recording&) = delete;
    Recording& operator=(const Recording&) = delete;

    void Add(float seconds); // after a frame of that length

private:
    void WriteHeader(std::uint32_t bytes);
    std::ofstream file_;
    std::uint32_t bytes_ = 0;
    float due_ = 0; // samples
};

} // namespace app
