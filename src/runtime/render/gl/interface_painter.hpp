// Puts the interface's draw lists on the screen.
#pragma once

#include "runtime/render/gl/letters.hpp"
#include "runtime/render/gl/program.hpp"
#include "runtime/render/gl/sprite_textures.hpp"

struct ImDrawData;
struct ImDrawCmd;

namespace rt::gl {

class InterfacePainter {
public:
    InterfacePainter(SpriteTextures& textures, Letters& letters);
    ~InterfacePainter();
    int Draw(const ImDrawData& data, int width, int height); // returns its draw calls

private:
    void UsePicture(void* id);
    SpriteTextures& textures_;
    Letters& letters_;
    Program program_, plain_;
    GLuint array_ = 0, corners_ = 0, indices_ = 0;
};

} // namespace rt::gl
