/*
 * Component that plays a ParticleEffect at the place of its object. The state lives in a Cloud,
 * which Begin starts and OnUpdate steps as long as Playing holds. Without a loaded effect these
 * calls do nothing.
 */
#include "runtime/render/particle_effect.hpp"

#include "runtime/render/assets.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/storage/load_once.hpp"
#include "runtime/text/json.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <map>

namespace rt {

REGISTER_COMPONENT(Particles)

const ParticleEffect* LoadAsset(ParticleEffect*, const std::string& name) {
    return LoadRecordOnce<ParticleEffect>("effects", name);
}

bool AssetExists(ParticleEffect*, const std::string& name) {
    return Content::Exists("effects/" + name + ".json");
}

Particles::Particles() : cloud_(std::make_unique<Cloud>()) {}
Particles::~Particles() = default;

void Particles::OnStart() {
    // A cloud already started by Play is not begun twice, which would double its bursts.
    if (playOnStart && !cloud_->emitting)
        Begin();
}

void Particles::Begin() {
    if (const ParticleEffect* look = effect.Get())
        cloud_->Begin(*look, object->transform.Matrix());
}

void Particles::Play() {
    for (Particles* each : object->GetAllInChildren<Particles>())
        each->Begin();
}

// Ends only the emission; living particles run out their time, and Playing holds until then.
void Particles::Stop() {
    for (Particles* each : object->GetAllInChildren<Particles>(true))
        each->cloud_->emitting = false;
}

void Particles::Emit(int count) {
    const ParticleEffect* look = effect.Get();
    // Deals the particles out to the layers in turn: 5 over two layers gives 3 and 2.
    for (int i = 0; look && !look->layers.empty() && i < count; ++i)
        cloud_->Emit(*look, i % static_cast<int>(look->layers.size()), object->transform.Matrix());
}

bool Particles::Playing() const {
    return cloud_->emitting || !cloud_->living.empty();
}

void Particles::SetEmission(bool on) {
    // Unlike Stop, the age of the effect runs on, so a layer's duration can pass during the pause.
    cloud_->paused = !on;
}

void Particles::OnUpdate() {
    if (const ParticleEffect* look = effect.Get(); look && Playing())
        cloud_->Step(*look, object->transform.Matrix(), Time().delta);
}

} // namespace rt
