// A mesh in the graphics card's memory.
#pragma once

#include "runtime/render/mesh.hpp"

#include <GLES3/gl3.h>

namespace rt::gl {

// One placing of a mesh: the three upper rows of its matrix, and a tint.
struct Instance {
    Vec4 rows[3];
    Vec4 tint;
};

class MeshBuffer {
public:
    explicit MeshBuffer(const MeshData& mesh);
    ~MeshBuffer();
    MeshBuffer(const MeshBuffer&) = delete;
    MeshBuffer& operator=(const MeshBuffer&) = delete;

    // Instances lie in the array buffer that is bound, from byte `offset` on.
    void DrawInstances(std::size_t offset, int count) const;
    void Draw() const;

private:
    GLuint array_ = 0, vertices_ = 0, indices_ = 0;
    GLsizei count_ = 0;
};

} // namespace rt::gl
