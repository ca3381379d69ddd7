#pragma once

#include <string_view>

namespace rt::gl {

extern const std::string_view kFrameText; // comes before the texts below
// Defines choose the variant: SKIN (else instances), DEPTH (shadow picture), CONTACT (seen from above), PLAIN
// (unlit), CLEAR (transparent), PLACE (the fragment asks for its place in the world),
// HARD (edges of shadows).
extern const std::string_view kKeptText, kWorldVertex, kLightText, kWorldFragment;
extern const std::string_view kLightVertex, kLightInputs, kLightFragment; // with kLightText after the inputs
extern const std::string_view kDepthFragment, kContactFragment;
extern const std::string_view kWaterFragment; // with PLACE

} // namespace rt::gl
