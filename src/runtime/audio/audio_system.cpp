/*
 * Keeps the list of playing voices and lets a device, if there is one, follow it. OnInput moves
 * each voice's clock and drops those that end, with or without a device. OnLayout works out how
 * loud each voice is at the ears and gives the loudest a device source. A voice that loses its
 * source stays in the list, so it can come in again at the second its clock has reached. Its
 * source number is nonzero only while the device that gave it is in use.
 */
#include "runtime/audio/audio_system.hpp"

#include "runtime/audio/mixer.hpp"
#include "runtime/render/camera.hpp"

#include <algorithm>
#include <cmath>

namespace rt {

namespace {

constexpr std::size_t kHeardAtOnce = 32; // the loudest
constexpr float kInaudible = 0.002f;
constexpr float kMadeAtOnce = 5; // seconds of sound; to make more would stop the picture

struct Settings {
    float pitch = 1, spatial = 1;
    bool loop = false;
};
Settings SettingsOf(const Voice& voice) {
    const AudioSource* owner = voice.owner.Get();
    if (!owner)
        return {};
    // The floor keeps the clock moving forward, so that a pitch of 0 or less can't hold a voice in
    // the list for good.
    return {std::max(owner->pitch, 0.01f), glm::clamp(owner->spatial, 0.f, 1.f), owner->loop && !voice.once};
}
float Passed(const Settings& settings) { // seconds in this frame; none for all while the game is minimised
    return settings.spatial > 0 ? Time().delta : Time().unscaledDelta;
}

float RollOff(const AudioSource* owner, float distance) {
    const float part = distance / std::max(owner ? owner->maxDistance : 25.f, 0.01f);
    if (!owner || owner->rollOff.empty())
        return std::max(0.f, 1 - part);
    const auto& curve = owner->rollOff;
    // The points must rise in x. Between (0.2, 1) and (0.6, 0.5), a part of 0.4 gives 0.75; before
    // the first point or beyond the last, that point's loudness holds.
    for (std::size_t i = 0; i < curve.size(); ++i)
        if (part <= curve[i].x) {
            if (i == 0 || curve[i].x == curve[i - 1].x)
                return curve[i].y;
            return glm::mix(curve[i - 1].y, curve[i].y,
                            (part - curve[i - 1].x) / (curve[i].x - curve[i - 1].x));
        }
    return curve.back().y;
}

} // namespace

struct AudioSystem::Ears {
    Vec3 place{0};
    Quat back{1, 0, 0, 0}; // from the world to right, up, ahead
};

AudioSystem::Ears AudioSystem::FindEars(const Object* listener) {
    Ears ears;
    const Camera* camera = Camera::Main();
    if (camera)
        ears = {camera->object->transform.Position(), glm::conjugate(camera->object->transform.Rotation())};
    if (listener)
        ears.place = listener->transform.Position();
    return ears;
}

Vec3 AudioSystem::EarsPlace() const {
    return FindEars(listener.Get()).place;
}

AudioSystem::Hearing AudioSystem::Hear(Voice& voice, const Ears& ears) {
    const AudioSource* owner = voice.owner.Get();
    const float spatial = SettingsOf(voice).spatial;
    const Vec3 way = (owner ? owner->object->transform.Position() : voice.point) - ears.place;
    // Spatial 0.5 with a roll-off of 0.4 gives 0.7: distance counts only by half.
    float volume = voice.volume * glm::mix(1.f, RollOff(owner, glm::length(way)), spatial);
    volume *= owner ? owner->volume * GroupVolume(owner->group) : GroupVolume("sound");
    return {&voice, volume, ears.back * way * spatial};
}

void AudioSystem::Silence(Voice& voice) {
    if (const unsigned source = std::exchange(voice.source, 0))
        device_->Stop(source);
}

void AudioSystem::Use(std::unique_ptr<AudioDevice> device) {
    // Must come before the swap, as the source numbers belong to the old device.
    for (Voice& voice : voices_)
        Silence(voice);
    device_ = std::move(device);
}

void AudioSystem::Stop(const AudioSource& owner, bool alsoOnce) {
    std::erase_if(voices_, [&](Voice& voice) {
        if (!(voice.owner == &owner) || (voice.once && !alsoOnce))
            return false;
        Silence(voice);
        return true;
    });
}

bool AudioSystem::Playing(const AudioSource& owner) const {
    return std::any_of(voices_.begin(), voices_.end(),
                       [&](const Voice& voice) { return voice.owner == &owner; });
}

void AudioSystem::OnInput() {
    std::erase_if(voices_, [&](Voice& voice) {
        const Settings settings = SettingsOf(voice);
        voice.elapsed += settings.pitch * Passed(settings);
        if (voice.elapsed < voice.sound->length)
            return false;
        if (settings.loop) {
            voice.elapsed = std::fmod(voice.elapsed, voice.sound->length);
            return false;
        }
        // LetEnd and not Stop, which would turn the sound down at once and cut off what the card
        // has still to play.
        if (voice.source)
            device_->LetEnd(voice.source);
        return true;
    });
}

void AudioSystem::OnLayout() {
    if (!device_)
        return;
    device_->Tidy();
    const Ears ears = FindEars(listener.Get());
    // Holds pointers into voices_, so no voice may be added or removed until the loops are done.
    std::vector<Hearing> heard;
    for (Voice& voice : voices_) {
        const Hearing hearing = Hear(voice, ears);
        if (hearing.volume > kInaudible)
            heard.push_back(hearing);
        else
            Silence(voice);
    }
    // Stable, so that among equally loud voices the older ones come first and the choice doesn't
    // flicker from frame to frame.
    std::stable_sort(heard.begin(), heard.end(), [](auto& a, auto& b) { return a.volume > b.volume; });
    for (std::size_t i = kHeardAtOnce; i < heard.size(); ++i)
        Silence(*heard[i].voice);
    heard.resize(std::min(heard.size(), kHeardAtOnce));
    for (const auto& [voice, volume, place] : heard) {
        const Settings settings = SettingsOf(*voice);
        if (Passed(settings) == 0) { // it goes on where it was
            Silence(*voice);
            continue;
        }
        // A long sound waits until Prepare agrees. It is asked again in each frame, and the sound
        // then starts at the second its clock has reached.
        if (!voice->source && (voice->sound->length < kMadeAtOnce || Prepare(*voice->sound)))
            voice->source = device_->Play(*voice->sound, voice->elapsed, settings.loop);
        if (!voice->source)
            continue;
        // A new source needs this at once, since the device starts it at gain 0.
        device_->Set(voice->source, volume, settings.pitch, place, settings.loop);
    }
}

} // namespace rt
