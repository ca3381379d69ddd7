#pragma once

namespace rt {

// Sets the cap of frames a second while it lives. Of several the newest holds.
class CappedFrames {
public:
    explicit CappedFrames(int framesPerSecond);
    ~CappedFrames();
    CappedFrames(const CappedFrames&) = delete;
    CappedFrames& operator=(const CappedFrames&) = delete;
};

} // namespace rt
