// Things too lively for a list of parts: code that builds them from a recipe's values.
#pragma once

#include "runtime/render/mesh_builder.hpp"
#include "runtime/render/mesh_recipe.hpp"

namespace rt {

struct NamedBuilder {
    const char* name;
    void (*build)(MeshBuilder& to, const Recipe& recipe);
    bool skinned = false; // moves with the shared skeleton
};
const NamedBuilder* FindBuilder(std::string_view name);

void BuildGround(MeshBuilder& to, const Recipe& recipe);
void BuildLandscape(MeshBuilder& to, const Recipe& recipe);
void BuildPine(MeshBuilder& to, const Recipe& recipe);
void BuildLeafyTree(MeshBuilder& to, const Recipe& recipe);
void BuildDeadTree(MeshBuilder& to, const Recipe& recipe);
void BuildRocks(MeshBuilder& to, const Recipe& recipe);
void BuildBush(MeshBuilder& to, const Recipe& recipe);
void BuildGrass(MeshBuilder& to, const Recipe& recipe);
void BuildFence(MeshBuilder& to, const Recipe& recipe);
void BuildWall(MeshBuilder& to, const Recipe& recipe);
void BuildCharacter(MeshBuilder& to, const Recipe& recipe);

} // namespace rt
