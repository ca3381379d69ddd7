/*
 * Fits the looks of a model together at run time: clothes borrow the bones of the body that wears
 * them, and materials are drawn at random.
 */
#include "enemies/enemy_model.hpp"

#include "characters/base_character_controller.hpp"
#include "runtime/math/random.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(BonesHolder)
REGISTER_COMPONENT(RandomEnemyMaterial)

void BonesHolder::OnStart() {
    auto* clothes = object->Get<SkinnedRenderer>();
    Object* wearer = object->Parent();
    // Stops at the nearest character above, or at the topmost object if there is none.
    while (wearer && wearer->Parent() && !wearer->Get<BaseCharacterController>())
        wearer = wearer->Parent();
    if (!clothes || !wearer)
        return;
    // A renderer that already borrows bones is itself clothing, so it is passed over and clothes
    // don't hang on other clothes.
    for (SkinnedRenderer* body : wearer->GetAllInChildren<SkinnedRenderer>(true))
        if (body != clothes && !body->bones) {
            clothes->bones = body;
            return;
        }
}

void RandomEnemyMaterial::OnEnable() {
    if (Materials.empty())
        return;
    // Drawn once, before the parts are visited, so they all get the same material.
    const Asset<Material>& drawn =
        Materials[static_cast<std::size_t>(Random::Int(0, static_cast<int>(Materials.size())))];
    if (RenderParent)
        for (SkinnedRenderer* part : RenderParent->GetAllInChildren<SkinnedRenderer>())
            part->material = drawn;
    else if (Render)
        Render->material = drawn;
}

} // namespace game
