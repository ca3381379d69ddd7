/*
 * Loads sounds from JSON and refuses bad ones at that point, before samples are made.
 */
#include "runtime/audio/sound.hpp"

#include "runtime/audio/notes.hpp"
#include "runtime/storage/load_once.hpp"
#include "runtime/text/json.hpp"
#include "runtime/text/log.hpp"

#include <map>

namespace rt {

const Sound* LoadAsset(Sound*, const std::string& name) {
    return LoadOnce<Sound>("sounds", name, [](const std::string& text, Sound& sound) {
        std::string error;
        if (!FromJson(text, sound, &error))
            throw std::runtime_error(error);
        // Written as a negation so that a length that is not a number is refused too.
        if (!(sound.length > 0 && sound.length <= 180))
            throw std::runtime_error("length: a sound lasts up to 180 seconds");
        // The melody is thrown away; reading it only brings out mistakes in the notes now instead
        // of in MakeSamples.
        for (const SoundLayer& layer : sound.layers)
            ReadNotes(layer.notes);
    });
}

bool AssetExists(Sound*, const std::string& name) {
    return Content::Exists("sounds/" + name + ".json");
}

float SoundLength(const Sound* sound) {
    return sound ? sound->length : 0;
}

} // namespace rt
