// The lie of a whole country, seen from far above: mountains, rivers, the sea and roads from a few lines.
#pragma once

#include "runtime/render/mesh_builder.hpp"
#include "runtime/render/mesh_recipe.hpp"

#include <string_view>
#include <vector>

namespace rt {

// A recipe gives places as a map shows them, x to the right and y up. The eye above it looks `lean` degrees
// down: the ground is stretched so that everything appears where the recipe says.
class Landscape {
public:
    struct Way {
        float width, height;      // only ridges have a height
        std::vector<Vec2> points; // close to each other
        float To(Vec2 at) const;  // from its edge, less than 0 on it
    };

    explicit Landscape(const Recipe& recipe);

    Vec2 Ground(Vec2 onMap) const { return {onMap.x, onMap.y * stretch_}; }
    float Height(Vec2 at) const;  // the water stands at 0
    float ToWater(Vec2 at) const; // from the nearest bank or shore, less than 0 in the water
    float ToWay(Vec2 at) const;   // from the edge of the nearest road or path
    float ToOpen(Vec2 at) const;  // from the edge of the nearest place kept free

    std::vector<Way> roads, paths;

private:
    std::vector<Way> Ways(const Recipe& recipe, const char* name) const;

    float stretch_;
    std::vector<Way> ridges_, rivers_;
    std::vector<Vec2> coast_; // from left to right, the sea below it
    struct Round {
        Vec2 at;
        float radius;
    };
    std::vector<Round> open_, lakes_;
};

enum class Trees { Pine, Leafy, Autumn, Dead, Burnt };
void BuildSmallTree(MeshBuilder& to, Trees kind, float size); // a few faces: there are thousands

float LandNoise(Vec2 at, float size); // about -1 to 1, rises and falls within `size`

} // namespace rt
