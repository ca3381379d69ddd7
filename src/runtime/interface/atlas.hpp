// Letters and the corners of plates as pixels, drawn when first needed at exactly the size they are shown at.
// They share one texture, so that a screen takes few draw calls.
#pragma once

#include "runtime/interface/font.hpp"
#include "runtime/interface/round_corner.hpp"

#include <imgui/imgui.h>

#include <map>
#include <unordered_map>
#include <vector>

namespace rt {

class Atlas {
public:
    Atlas(); // needs an ImGui context

    struct Picture {
        ImVec2 from, to;             // texture
        float left = 0, top = 0;     // pixels from the foot of the letter, y down
        float width = 0, height = 0; // 0: nothing to see
    };
    // `shift` is the part of a pixel that the pen stands beside a whole one. With an `outline`, in pixels,
    // the picture is what lies under the letter to give it one.
    const Picture& Get(const Font& font, char32_t letter, float pixels, float shift, float outline);
    const Picture& Get(const RoundCorner& corner);

    // True once after it ran full and began anew: what this frame has drawn so far shows wrong letters.
    bool Restarted();

private:
    struct Row { // of pictures of about one height
        int top, height, filled;
    };
    void Clear();
    Picture Room(int width, int height);                 // where a new one has room
    unsigned char* Pixels(const Picture& picture) const; // its first
    ImFontAtlas& fonts_;
    int left_ = 0, top_ = 0, width_ = 0, height_ = 0; // our part of the texture
    std::vector<Row> rows_;
    bool restarted_ = false;
    std::unordered_map<std::uint64_t, Picture> letters_;
    std::map<RoundCorner, Picture> corners_;
};

} // namespace rt
