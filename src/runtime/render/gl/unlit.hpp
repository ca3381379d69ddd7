// What the camera sees, before light falls on it. Each pixel is lit once, however many small faces meet in it
// and whatever is hidden behind: light costs far more than the faces.
#pragma once

#include "runtime/render/gl/lamps.hpp"
#include "runtime/render/gl/program.hpp"
#include "runtime/render/gl/texture.hpp"

#include <memory>

namespace rt::gl {

class Unlit {
public:
    Unlit();
    ~Unlit();
    Unlit(const Unlit&) = delete;
    Unlit& operator=(const Unlit&) = delete;

    void Resize(int width, int height, bool softShadows);
    void Begin() const; // the things of the world are drawn now
    void End() const;   // nothing more is drawn on the lit picture
    // Lights them and leaves the lit picture to be drawn on, with their depth. `unproject`: from clip space
    // to the world, as seen from the eye. The pictures of the sun's and contact shadows are bound. What no
    // thing covers is left for the sky, and nothing is lit in `hidden`.
    void Light(const Target& to, const Mat4& unproject, const std::vector<LitPart>& parts,
               const Area& hidden);
    void DrawOn(const Target& lit); // with the depth of the things

private:
    Program& ProgramFor(const Lamps& lamps); // in use
    void PrepareNext();
    Texture colours_, faces_, depths_;
    bool soft_ = true;
    GLuint id_ = 0, lit_ = 0;
    GLuint litPicture_ = 0;                                    // that `lit_` draws into
    std::map<std::string, std::unique_ptr<Program>> programs_; // by what their text begins with
    std::vector<Lamps> unprepared_;
};

} // namespace rt::gl
