// Names that scenes give to their objects. They do nothing by themselves.
#include "runtime/scene/object.hpp"

namespace game {
using namespace rt;

struct AuraEffect : Component {
    Ref<Object> auraEffect;
    DESCRIBE(AuraEffect, (Component), auraEffect)
};
REGISTER_COMPONENT(AuraEffect)

struct RadiationAuraEffect : Component {
    Ref<Object> radiationAuraEffect;
    DESCRIBE(RadiationAuraEffect, (Component), radiationAuraEffect)
};
REGISTER_COMPONENT(RadiationAuraEffect)

struct RedPlasmaGunEffect : Component {
    Ref<Object> redPlasmaGunEffect;
    DESCRIBE(RedPlasmaGunEffect, (Component), redPlasmaGunEffect)
};
REGISTER_COMPONENT(RedPlasmaGunEffect)

struct HideNoAndroid : Component {
    DESCRIBE(HideNoAndroid, (Component))
};
REGISTER_COMPONENT(HideNoAndroid)

struct TransitionPicture : Component { // covers the screen while the hero changes floors
    DESCRIBE(TransitionPicture, (Component))
};
REGISTER_COMPONENT(TransitionPicture)

struct EffectsParticleSystemScaler : Component {
    float particlesScale = 1;
    DESCRIBE(EffectsParticleSystemScaler, (Component), particlesScale)
};
REGISTER_COMPONENT(EffectsParticleSystemScaler)

} // namespace game
