// From lamps and sky to the numbers that light a frame.
#pragma once

#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/gl/frame_block.hpp"
#include "runtime/render/gl/lamps.hpp"

namespace rt {

inline Vec3 Rgb(const Colour& colour) {
    return {colour.r, colour.g, colour.b};
}

Sky SkyNow(const std::vector<Environment*>& environments); // of the first; a usual noon without one
Vec3 FocusOf(const Camera& camera);                        // the ground that it looks at
float ShadowReach(const Camera& camera);                   // metres around it that need shadows
gl::FrameBlock FrameNumbers(const Sky& sky);
gl::Lamps NearestLamps(const std::vector<Light*>& lights, Vec3 focus); // those that light the picture

} // namespace rt
