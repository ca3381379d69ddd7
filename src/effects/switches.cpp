// Effects that a clip or a button of a scene switches on and off.
#include "runtime/scene/object.hpp"

namespace game {
using namespace rt;

class SingleEffectSwitch : public Component {
public:
    bool enabled = true; // false: it can't be switched
    std::vector<Ref<Object>> effects;

    void StartEffect() { Switch(true); }
    void StopEffect() { Switch(false); }
    DESCRIBE(SingleEffectSwitch, (Component), enabled, effects, StartEffect, StopEffect)

private:
    void Switch(bool on) const {
        for (const auto& effect : effects)
            if (effect && enabled)
                effect->SetActive(on);
    }
};
REGISTER_COMPONENT(SingleEffectSwitch)

// Light through the holes in a wooden wall.
class WoodHoleLitEffect : public SingleEffectSwitch {
public:
    void StartWoodHoleLitEffect() { StartEffect(); }
    void StopWoodHoleLitEffect() { StopEffect(); }
    DESCRIBE(WoodHoleLitEffect, (SingleEffectSwitch), StartWoodHoleLitEffect, StopWoodHoleLitEffect)
};
REGISTER_COMPONENT(WoodHoleLitEffect)

class HideReanimatorIcon : public Component {
public:
    void HideReanimator() { object->SetActive(false); }
    DESCRIBE(HideReanimatorIcon, (Component), HideReanimator)
};
REGISTER_COMPONENT(HideReanimatorIcon)

} // namespace game
