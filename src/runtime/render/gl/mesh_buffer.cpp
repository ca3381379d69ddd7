/*
 * Uploads a mesh once and draws it whole, in many instances, or only where it is in view. The
 * constructor shares corners, lets large meshes be cut into pieces, and records the vertex fields
 * in a vertex array. Instance fields are pointed anew before each instanced draw, at whatever
 * array buffer the caller has bound.
 */
#include "runtime/render/gl/mesh_buffer.hpp"

#include "runtime/render/frustum.hpp"
#include "runtime/render/gl/shared_corners.hpp"

#include <cstddef>

namespace rt::gl {
namespace {

// Fields 0 to 4 belong to the vertex; 5 to 8 are the three rows and the tint of an Instance.
constexpr GLuint kFirstInstanceField = 5;

const void* At(std::size_t offset) {
    return reinterpret_cast<const void*>(offset);
}

void Field(GLuint place, int numbers, GLenum type, bool unit, std::size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, numbers, type, unit, sizeof(Vertex), At(offset));
}

} // namespace

MeshBuffer::MeshBuffer(const MeshData& mesh) {
    MeshData shared = ShareCorners(mesh);
    // This reorders the indices, so it must come before they are uploaded; the pieces' ranges
    // refer to the new order.
    pieces_ = CutIntoPieces(shared);
    count_ = static_cast<GLsizei>(shared.indices.size());
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(shared.vertices.size() * sizeof(Vertex)), shared.vertices.data(),
                 GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    // With 65535 vertices the highest index is 65534, so 0xFFFF, which can mean a restart, stays
    // unused.
    if (shared.vertices.size() <= 0xFFFF) {
        const std::vector<std::uint16_t> small(shared.indices.begin(), shared.indices.end());
        indexType_ = GL_UNSIGNED_SHORT;
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(small.size() * 2), small.data(), GL_STATIC_DRAW);
    } else {
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(shared.indices.size() * 4), shared.indices.data(),
                     GL_STATIC_DRAW);
    }
    Field(0, 3, GL_FLOAT, false, offsetof(Vertex, position));
    Field(1, 3, GL_FLOAT, false, offsetof(Vertex, normal));
    Field(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, colour));
    // Bones go through the call for whole numbers, as the shader uses them as indices, while
    // weights become 0 to 1. Skinned meshes get no instance fields, so they suit Draw and not the
    // instanced calls.
    if (mesh.skinned) {
        glEnableVertexAttribArray(3);
        glVertexAttribIPointer(3, 4, GL_UNSIGNED_BYTE, sizeof(Vertex), At(offsetof(Vertex, bone)));
        Field(4, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, weight));
        return;
    }
    for (GLuint i = 0; i < 4; ++i) {
        glEnableVertexAttribArray(kFirstInstanceField + i);
        // Moves on once for each instance instead of each vertex.
        glVertexAttribDivisor(kFirstInstanceField + i, 1);
    }
}

MeshBuffer::~MeshBuffer() {
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
}

// Binding the vertex array leaves the array buffer alone, so the caller's instance buffer is the
// one recorded here.
void MeshBuffer::PointAt(std::size_t offset) const {
    glBindVertexArray(array_);
    for (GLuint i = 0; i < 4; ++i)
        glVertexAttribPointer(kFirstInstanceField + i, 4, GL_FLOAT, GL_FALSE, sizeof(Instance),
                              At(offset + i * sizeof(Vec4)));
}

void MeshBuffer::DrawInstances(std::size_t offset, int count) const {
    PointAt(offset);
    glDrawElementsInstanced(GL_TRIANGLES, count_, indexType_, nullptr, count);
}

// The frustum is in the mesh's own space, so the pieces' spheres are tested as they are. A mesh
// without pieces draws nothing here: ask Large first.
void MeshBuffer::DrawSeen(std::size_t offset, const Mat4& view) const {
    PointAt(offset);
    const Frustum frustum(view);
    const std::size_t size = indexType_ == GL_UNSIGNED_SHORT ? 2 : 4;
    for (std::size_t i = 0; i < pieces_.size(); ++i) {
        const std::size_t first = pieces_[i].first;
        std::size_t end = first;
        // Moves the outer `i` along. For seen, seen, hidden, seen, it stops at the hidden piece,
        // which the outer loop then steps over: two draws in all.
        for (; i < pieces_.size() && frustum.Sees(pieces_[i].centre, pieces_[i].radius); ++i)
            end += pieces_[i].count; // neighbours are drawn at once
        if (end > first)
            glDrawElementsInstanced(GL_TRIANGLES, GLsizei(end - first), indexType_, At(first * size), 1);
    }
}

void MeshBuffer::Draw() const {
    glBindVertexArray(array_);
    glDrawElements(GL_TRIANGLES, count_, indexType_, nullptr);
}

} // namespace rt::gl
