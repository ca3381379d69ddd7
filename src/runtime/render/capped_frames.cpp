/*
 * Keeps a list of wishes for the frame cap and applies the last one whenever a wish comes or goes.
 */
#include "runtime/render/capped_frames.hpp"

#include "runtime/render/screen.hpp"

#include <vector>

namespace rt {
namespace {

struct Cap {
    const CappedFrames* setBy;
    int framesPerSecond;
};
std::vector<Cap> caps; // the first is from before

} // namespace

CappedFrames::CappedFrames(int framesPerSecond) {
    if (caps.empty())
        caps.push_back({nullptr, Screen::FrameCap()});
    caps.push_back({this, framesPerSecond});
    Screen::SetFrameCap(framesPerSecond);
}

CappedFrames::~CappedFrames() {
    // Objects may go in any order. The first entry has no owner, so it stays and back() is valid.
    std::erase_if(caps, [this](const Cap& cap) { return cap.setBy == this; });
    Screen::SetFrameCap(caps.back().framesPerSecond);
}

} // namespace rt
