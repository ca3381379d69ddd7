/*
 * Finds a mesh builder by its exact name in a fixed table, so a pointer it returns stays good for
 * the whole run and an unknown name gives null.
 */
#include "runtime/render/builders/builders.hpp"

namespace rt {

const NamedBuilder* FindBuilder(std::string_view name) {
    static constexpr NamedBuilder kBuilders[] = {
        {"ground", BuildGround},
        {"landscape", BuildLandscape},
        {"pine", BuildPine},
        {"leafy", BuildLeafyTree},
        {"dead", BuildDeadTree},
        {"rocks", BuildRocks},
        {"bush", BuildBush},
        {"grass", BuildGrass},
        {"fence", BuildFence},
        {"wall", BuildWall},
        {"character", BuildCharacter, true},
    };
    for (const NamedBuilder& builder : kBuilders)
        if (name == builder.name)
            return &builder;
    return nullptr;
}

} // namespace rt
