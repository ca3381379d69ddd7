// The renderer itself: OpenGL ES 3.0. Made once a context is current; without it nothing is drawn.
#pragma once

#include "runtime/scene/world.hpp"

#include <string>

struct ImDrawData;

namespace rt {

struct Area;
struct Sprite;

class Graphics : public System {
public:
    Graphics();
    ~Graphics() override;
    void Start(); // needs a current context; from now on OnDraw draws
    bool Started() const { return state_ != nullptr; }
    void OnDraw() override;
    void Draw(const ImDrawData& interface,
              const Area& hidden);             // on top of this frame's world, unseen in `hidden`
    void Prepare(const Sprite& sprite);        // a large picture costs time: now, not when first drawn
    void Forget(const Sprite& sprite);         // and room: until it is drawn again
    bool SavePicture(const std::string& file); // of the last frame, as .png or .jpg
    int DrawCalls() const;

private:
    struct State;
    std::unique_ptr<State> state_;
};

} // namespace rt
