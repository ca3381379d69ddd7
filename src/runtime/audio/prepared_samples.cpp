/*
 * Makes samples on other threads ahead of time and hands each result out once. A map without a
 * lock keeps one future per sound, by address, so its callers have to share a thread, and a sound
 * must stay where it is while its task runs.
 */
#include "runtime/audio/audio_system.hpp"
#include "runtime/audio/sound.hpp"

#include <chrono>
#include <future>
#include <unordered_map>

namespace rt {

using Samples = std::future<std::vector<std::int16_t>>;

static std::unordered_map<const Sound*, Samples>& UnderWay() {
    static std::unordered_map<const Sound*, Samples> all;
    return all;
}

bool Prepare(const Sound& sound) {
    if (!AudioSystem::Get().Device())
        return true;
    const auto [entry, isNew] = UnderWay().try_emplace(&sound);
    if (isNew)
        entry->second = std::async(std::launch::async, MakeSamples, std::cref(sound));
    // Taken ones are with the sound card.
    return !entry->second.valid() ||
           entry->second.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void FinishPreparing() {
    for (auto& [sound, samples] : UnderWay())
        if (samples.valid())
            samples.wait();
}

std::vector<std::int16_t> PreparedSamples(const Sound& sound) {
    const auto found = UnderWay().find(&sound);
    // Taking the result leaves an invalid future in the map, so Prepare starts no second task, and
    // another call here makes the samples anew.
    return found != UnderWay().end() && found->second.valid() ? found->second.get() : MakeSamples(sound);
}

} // namespace rt
