/*
 * A component that plays a particle effect, with its running state kept behind a pointer to a type
 * left incomplete here.
 */
#pragma once

#include "runtime/render/assets.hpp"
#include "runtime/scene/world.hpp"

namespace rt {

class Particles : public Component {
public:
    Asset<ParticleEffect> effect;
    bool playOnStart = true;
    void Play(); // with those below
    void Stop(); // living particles fade out
    void Emit(int count);
    bool Playing() const;
    void SetEmission(bool on);
    Particles();
    // Must be defined where Cloud is complete, since unique_ptr deletes it there.
    ~Particles() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(Particles, (Component), effect, playOnStart, Play, Stop, Emit, SetEmission)

private:
    friend class Graphics;
    struct Cloud;
    void Begin();
    std::unique_ptr<Cloud> cloud_;
};

} // namespace rt
