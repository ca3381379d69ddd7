// Components that do nothing: marks by which scenes name their objects, and receivers for the events of
// clips, which stand on models that show a fighter's movements but don't fight.
#include "runtime/scene/object.hpp"

namespace game {
using namespace rt;

// --- marks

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

struct EffectsParticleSystemScaler : Component {
    float particlesScale = 1;
    DESCRIBE(EffectsParticleSystemScaler, (Component), particlesScale)
};
REGISTER_COMPONENT(EffectsParticleSystemScaler)

struct LocationPrefab : Component { // an entry of a location, for developers' tools
    DESCRIBE(LocationPrefab, (Component))
};
REGISTER_COMPONENT(LocationPrefab)

// --- receivers

struct CallbackStub : Component {
    void IdleCompleted() {}
    void FootL() {}
    void FootR() {}
    DESCRIBE(CallbackStub, (Component), IdleCompleted, FootL, FootR)
};
REGISTER_COMPONENT(CallbackStub)

struct empty_for_animations_error : Component {
    void OnStepFootLeftSquat() {}
    void OnStepFootRightSquat() {}
    DESCRIBE(empty_for_animations_error, (Component), OnStepFootLeftSquat, OnStepFootRightSquat)
};
REGISTER_COMPONENT(empty_for_animations_error)

struct TempoAnimationEventResiver : Component {
    void Hit() {}
    void SlamPerformed() {}
    void SpecialCompleted() {}
    DESCRIBE(TempoAnimationEventResiver, (Component), Hit, SlamPerformed, SpecialCompleted)
};
REGISTER_COMPONENT(TempoAnimationEventResiver)

struct DummyCharacterController : Component {
    void IdleCompleted() {}
    DESCRIBE(DummyCharacterController, (Component), IdleCompleted)
};
REGISTER_COMPONENT(DummyCharacterController)

} // namespace game
