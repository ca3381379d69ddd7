#include "runtime/render/particle_effect.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/json.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <map>

namespace rt {

REGISTER_COMPONENT(Particles)

const ParticleEffect* LoadAsset(ParticleEffect*, const std::string& name) {
    static std::map<std::string, std::unique_ptr<ParticleEffect>> known;
    auto [found, isNew] = known.try_emplace(name);
    if (!isNew)
        return found->second.get();
    const std::string path = "effects/" + name + ".json";
    const auto text = Content::Read(path);
    if (!text) {
        Log::Warning("{} is missing", path);
        return nullptr;
    }
    auto effect = std::make_unique<ParticleEffect>();
    std::string error;
    if (!FromJson(*text, *effect, &error)) {
        Log::Error("{}: {}", path, error);
        return nullptr;
    }
    found->second = std::move(effect);
    return found->second.get();
}

bool AssetExists(ParticleEffect*, const std::string& name) {
    return Content::Exists("effects/" + name + ".json");
}

Particles::Particles() : cloud_(std::make_unique<Cloud>()) {}
Particles::~Particles() = default;

void Particles::OnStart() {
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

void Particles::Stop() {
    for (Particles* each : object->GetAllInChildren<Particles>(true))
        each->cloud_->emitting = false;
}

void Particles::Emit(int count) {
    const ParticleEffect* look = effect.Get();
    for (int i = 0; look && !look->layers.empty() && i < count; ++i)
        cloud_->Emit(*look, i % static_cast<int>(look->layers.size()), object->transform.Matrix());
}

bool Particles::Playing() const {
    return cloud_->emitting || !cloud_->living.empty();
}

void Particles::SetEmission(bool on) {
    cloud_->paused = !on;
}

void Particles::OnUpdate() {
    if (const ParticleEffect* look = effect.Get(); look && Playing())
        cloud_->Step(*look, object->transform.Matrix(), Time().delta);
}

} // namespace rt
