// A character while it is being built: its measures and colours, and the steps of the work.
#pragma once

#include "runtime/animation/pose.hpp"
#include "runtime/render/mesh_builder.hpp"
#include "runtime/render/mesh_recipe.hpp"

namespace rt {

struct Figure {
    MeshBuilder& to;
    const Recipe& recipe;
    bool infected;
    float girth; // 1 is slim and fit, 1.4 heavy, 0.85 thin
    float headSize;
    Vec3 skin, hair, hat, top, trousers, boots, leather;

    Figure(MeshBuilder& builder, const Recipe& from);
    void Torso();
    void Arm(int side); // 1 right, -1 left
    void Leg(int side);
    void Head();
    void Backpack();
    void Tool(const std::string& kind);
    void Wounds();

    static Hold On(int bone) { return {static_cast<std::uint8_t>(bone), static_cast<std::uint8_t>(bone), 0}; }
    static Hold Between(int first, int second, float share) {
        return {static_cast<std::uint8_t>(first), static_cast<std::uint8_t>(second), share};
    }

private:
    // A strip sewn onto the chest: follows its shape, `proud` metres out of it; `narrow` is the width of its
    // top.
    void Sew(Vec3 colour, float x, float width, float low, float high, float proud = 0.006f,
             float narrow = 1);
    struct Skin {
        Vec3 point;
        Hold by;
    };
    Ring Girdle(float y) const;         // round the body's clothes
    Skin Front(float x, float y) const; // of the body's clothes
    void Face();
    void Hair(const std::string& style);
    void Hat(const std::string& kind);
    void TornEdge(Vec3 centre, float x, float z, float length, Hold by); // hangs from a ring

    std::vector<Ring> clothes_; // of the body, from low to high
};

} // namespace rt
