// Recipes written by hand: {"parts": [...]}, each part a shape that stands on the point `at`:
//   {"shape": "box", "at": [0, 0, 0], "turn": [0, 45, 0], "size": [1, 0.5, 1], "colour": "wood"}
// Shapes and their own values:
// - box: size, taper (size of the top), bevel
// - cylinder: size, taper, sides, wobble
// - loft: rings of [height, radius], [height, radius x, radius z] or with shift x, shift z; sides, square,
//   wobble, open
// - beam: to, width, taper, sides; a round bar from `at` to `at` + `to`
// - hoop: size (its height counts), width, sides; stands upright, its axis along x
// - blob: size, rough, detail (0 for 20 faces, 1 for 80); stone: size, detail
// - boards: size, count, gap; upright, side by side along x
// - cloth: four points, seen from both sides
// - limb: rings of [x, y, z, radius] or [x, y, z, width, height] along a line, on the chain `bones`, "Chest
//   Head"; sides, square
// - plate: points [x, y] of an outline, width, taper (size of its front); faces z
// - mesh: the name of another recipe, and the colours it gets in place of its own:
//   {"mesh": "families/bottle", "colours": {"glass": "beer_brown"}, "stretch": [1, 1.3, 1]}
//   for a recipe that names its colours: {"colours": {"glass": "glass"}, "parts": [{"colour": "glass", ...}]}
// On a body: the `bone` that it moves with; a mirrored one hangs on the other side's.
// For all: colour of the palette, shade (brightness), glow, jitter, lift, scale, stretch, mirror ("x" or
// "z"), and repeat: that many, each moved on by `step` and turned on by `swing` about the point `around`.
#pragma once

#include "runtime/render/mesh_builder.hpp"
#include "runtime/render/mesh_recipe.hpp"

namespace rt {

// Adds one part, with its repeats and mirror image.
void BuildPart(MeshBuilder& to, const Recipe& part);

} // namespace rt
