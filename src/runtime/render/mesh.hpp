// Low-poly meshes with a colour per triangle, built in code from parameters in content/meshes/NAME.json.
#pragma once

#include "runtime/animation/pose.hpp"
#include "runtime/render/assets.hpp"

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace rt {

struct Vertex {
    Vec3 position, normal;
    std::uint8_t colour[4]; // alpha: how far it glows by itself
    std::uint8_t bone[4];   // two bones are used
    std::uint8_t weight[4];
};

// Triangles run so that cross(b - a, c - a) points out of the body, as the normals do.
struct MeshData {
    std::vector<Vertex> vertices;
    std::vector<std::uint32_t> indices;
    Vec3 min{0}, max{0};
    bool skinned = false;
    const Joints* joints = &Skeleton::position; // of a skinned one
};

// With other colours for those that its recipe names.
const MeshData* LoadMesh(const std::string& name, const std::map<std::string, std::string>& colours);

// Height of the land that a recipe of the "ground" builder lays out.
float GroundHeight(float x, float z, const std::string& mesh = "ground");

} // namespace rt
