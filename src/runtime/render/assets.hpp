// What things that are seen refer to by name. To name it is all that most of them need.
#pragma once

#include <string>

namespace rt {

// content/meshes/NAME.json, see mesh.hpp.
struct MeshData;
const MeshData* LoadAsset(MeshData*, const std::string& name);
bool AssetExists(MeshData*, const std::string& name);
// content/materials/NAME.json, see material.hpp. "" is what all plain things are made of.
struct Material;
const Material* LoadAsset(Material*, const std::string& name);
bool AssetExists(Material*, const std::string& name);
// content/sprites, or an icon of the icon fonts: "icon:hand".
struct Sprite;
const Sprite* LoadAsset(Sprite*, const std::string& name);
bool AssetExists(Sprite*, const std::string& name);
// content/effects/NAME.json: emission, life, speed, size, colours.
struct ParticleEffect;
const ParticleEffect* LoadAsset(ParticleEffect*, const std::string& name);
bool AssetExists(ParticleEffect*, const std::string& name);

} // namespace rt
