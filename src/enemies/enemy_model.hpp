// Small companions of enemies' models.
#pragma once

#include "runtime/render/render.hpp"

namespace game {

// Makes clothes move with the body of the character they are put on.
class BonesHolder : public rt::Component {
public:
    void OnStart() override;
    DESCRIBE(BonesHolder, (rt::Component))
};

// No two look the same: a random one of the materials for one part, or for all parts below RenderParent.
class RandomEnemyMaterial : public rt::Component {
public:
    std::vector<rt::Asset<rt::Material>> Materials;
    rt::Ref<rt::SkinnedRenderer> Render;
    rt::Ref<rt::Object> RenderParent;

    void OnEnable() override;
    DESCRIBE(RandomEnemyMaterial, (rt::Component), Materials, Render, RenderParent)
};

} // namespace game
