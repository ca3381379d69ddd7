/*
 * Compiles and links shader programs and sets their uniforms by name. Each text is put together
 * from a common head, the caller's defines and the shader itself. The constructor keeps the
 * program only if it links; otherwise the id stays 0 and lookups give -1, so later calls do no
 * harm to the caller. Places of uniforms are kept after the first lookup.
 */
#include "runtime/render/gl/program.hpp"

#include "runtime/text/log.hpp"

#include <glm/gtc/type_ptr.hpp>

#include <array>

namespace rt::gl {
namespace {

// Colours need only half of the numbers' length, which phones work out faster. A driver without a graphics
// card takes three times as long for them, and looks up uniforms anew for every few pixels: NO_CARD tells it.
const std::string& Head() {
    // Worked out once, at the first compile, when an OpenGL context must be current. A missing
    // name counts as a real card.
    static const std::string head = [] {
        const auto* card = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        const std::string_view name = card ? card : "";
        const bool none = name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos ||
                          name.find("SwiftShader") != name.npos;
        return fmt::format("#version 300 es\n{1}#define COLOURP {0}\n"
                           "precision highp float; precision highp int; precision {0} sampler2DShadow;"
                           "precision {0} sampler2D;\n",
                           none ? "highp" : "mediump", none ? "#define NO_CARD\n" : "");
    }();
    return head;
}

// The head comes first because `#version` must open the text. Lengths are passed along, as a
// string_view need not end in a zero.
GLuint Compile(GLenum stage, std::string_view name, std::string_view defines, std::string_view text) {
    const GLuint shader = glCreateShader(stage);
    const std::array<const char*, 3> parts{Head().data(), defines.data(), text.data()};
    const std::array<GLint, 3> lengths{GLint(Head().size()), GLint(defines.size()), GLint(text.size())};
    glShaderSource(shader, 3, parts.data(), lengths.data());
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    // A shader that fails is still returned; linking then fails as well, and the constructor gives
    // up the program.
    if (!good) {
        std::array<char, 2000> reason{};
        glGetShaderInfoLog(shader, reason.size(), nullptr, reason.data());
        Log::Error("shader {}: {}", name, reason.data());
    }
    return shader;
}

} // namespace

Program::Program(std::string_view name, std::string_view defines, std::string_view vertex,
                 std::string_view fragment) {
    const GLuint program = glCreateProgram();
    for (const GLuint shader : {Compile(GL_VERTEX_SHADER, name, defines, vertex),
                                Compile(GL_FRAGMENT_SHADER, name, defines, fragment)}) {
        glAttachShader(program, shader);
        // Only marks the shader: it lives on while it is attached, so linking below still works.
        glDeleteShader(shader); // goes with the program
    }
    glLinkProgram(program);
    GLint good = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &good);
    // `id_` is set on success alone, so Use on a failed program selects program 0.
    if (good) {
        id_ = program;
        return;
    }
    std::array<char, 2000> reason{};
    glGetProgramInfoLog(program, reason.size(), nullptr, reason.data());
    Log::Error("shader {}: {}", name, reason.data());
    glDeleteProgram(program);
}

// OpenGL ignores an id of 0, so a failed program needs no check.
Program::~Program() {
    glDeleteProgram(id_);
}

// A lookup that fails is kept as -1 too, so a name the shader lacks is asked for once. The key is
// only made into a string when it is new, since OpenGL needs one that ends in a zero.
GLint Program::Find(std::string_view uniform) {
    if (!id_)
        return -1;
    if (const auto found = places_.find(uniform); found != places_.end())
        return found->second;
    std::string name(uniform);
    const GLint place = glGetUniformLocation(id_, name.c_str());
    return places_[std::move(name)] = place;
}

// OpenGL ignores a place of -1, which is how unknown names are passed over.
void Program::Set(std::string_view uniform, Vec4 value) {
    glUniform4f(Find(uniform), value.x, value.y, value.z, value.w);
}
// Needs at least one matrix, because the address is taken from the first.
void Program::Set(std::string_view uniform, std::span<const Mat4> values) {
    glUniformMatrix4fv(Find(uniform), GLsizei(values.size()), GL_FALSE, glm::value_ptr(values[0]));
}
// Must not be empty either; SetLamps checks for this before it calls.
void Program::Set(std::string_view uniform, std::span<const Vec4> values) {
    glUniform4fv(Find(uniform), GLsizei(values.size()), glm::value_ptr(values[0]));
}
void Program::Set(std::string_view uniform, std::span<const float> values) {
    glUniform1fv(Find(uniform), GLsizei(values.size()), values.data());
}

// The count picks the call, since OpenGL refuses a value whose size differs from the uniform's
// type. None or more than four set nothing.
void Program::SetNumbers(std::string_view uniform, std::span<const float> v) {
    switch (v.size()) {
    case 1:
        return Set(uniform, v[0]);
    case 2:
        return Set(uniform, Vec2(v[0], v[1]));
    case 3:
        return Set(uniform, Vec3(v[0], v[1], v[2]));
    case 4:
        return Set(uniform, Vec4(v[0], v[1], v[2], v[3]));
    default:
        return;
    }
}

} // namespace rt::gl
