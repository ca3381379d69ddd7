// A mesh in the graphics card's memory.
#pragma once

#include "runtime/render/gl/mesh_pieces.hpp"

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
    // The same for one instance of something so large that mostly a part of it is seen; `view` from the
    // mesh's own space.
    bool Large() const { return pieces_.size() > 1; }
    void DrawSeen(std::size_t offset, const Mat4& view) const;
    void Draw() const;

private:
    void PointAt(std::size_t offset) const; // instances

    GLuint array_ = 0, vertices_ = 0, indices_ = 0;
    GLsizei count_ = 0;
    GLenum indexType_ = GL_UNSIGNED_INT;
    std::vector<MeshPiece> pieces_; // of a large mesh
};

} // namespace rt::gl
