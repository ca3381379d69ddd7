// A shader program; uniforms are set by name and found once.
#pragma once

#include "runtime/math/math.hpp"

#include <GLES3/gl3.h>

#include <map>
#include <span>
#include <string>
#include <string_view>

namespace rt::gl {

class Program {
public:
    // `defines` come first in both texts: "#define SKIN\n". A fault is told in the log under `name`; such a
    // program draws nothing.
    Program(std::string_view name, std::string_view defines, std::string_view vertex,
            std::string_view fragment);
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    void Use() const { glUseProgram(id_); }
    bool Has(std::string_view uniform) { return Find(uniform) >= 0; }
    // For the program in use. Names that it lacks are passed over.
    void Set(std::string_view uniform, int value) { glUniform1i(Find(uniform), value); }
    void Set(std::string_view uniform, float value) { glUniform1f(Find(uniform), value); }
    void Set(std::string_view uniform, Vec2 value) { glUniform2f(Find(uniform), value.x, value.y); }
    void Set(std::string_view uniform, Vec3 value) { glUniform3f(Find(uniform), value.x, value.y, value.z); }
    void Set(std::string_view uniform, Vec4 value);
    void Set(std::string_view uniform, const Mat4& value) { Set(uniform, std::span(&value, 1)); }
    void Set(std::string_view uniform, std::span<const Mat4> values);
    void Set(std::string_view uniform, std::span<const Vec4> values);
    void Set(std::string_view uniform, std::span<const float> values);
    void SetNumbers(std::string_view uniform, std::span<const float> oneToFour);

private:
    GLint Find(std::string_view uniform);
    GLuint id_ = 0;
    std::map<std::string, GLint, std::less<>> places_;
};

} // namespace rt::gl
