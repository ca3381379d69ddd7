// Letters as pixels, drawn when first needed at exactly the size they are shown at. They share one texture
// with the shapes, so that a screen takes few draw calls.
#pragma once

#include "runtime/interface/font.hpp"

#include <imgui/imgui.h>

#include <unordered_map>

namespace rt {

class Atlas {
public:
    Atlas(); // needs an ImGui context

    struct Picture {
        ImVec2 from, to;     // texture
        float left, top;     // pixels from the foot of the letter, y down
        float width, height; // 0: nothing to see
    };
    // `shift` is the part of a pixel that the pen stands beside a whole one.
    const Picture& Get(const Font& font, char32_t letter, float pixels, float shift);

    // True once after it ran full and began anew: what this frame has drawn so far shows wrong letters.
    bool Restarted();

private:
    void Clear();
    ImFontAtlas& fonts_;
    int left_ = 0, top_ = 0, width_ = 0, height_ = 0; // our part of the texture
    int x_ = 0, y_ = 0, row_ = 0;                     // rows of about one height are filled one after another
    bool restarted_ = false;
    std::unordered_map<std::uint64_t, Picture> pictures_;
};

} // namespace rt
