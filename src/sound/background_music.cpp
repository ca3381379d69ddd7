/*
 * Plays one background track at a time and blends it into the next. The manager picks a clip from
 * the scene's name and the hour, on each scene load and when day turns to night or back, and gives
 * each new track an object of its own. The track left behind fades out in its own updates and then
 * destroys its object, so for some seconds two are heard. Hushing for a dead hero or another
 * source only bends the volume; the track and its fade clock run on.
 */
#include "sound/background_music.hpp"

#include "core/game_scenes.hpp"
#include "core/world_clock.hpp"
#include "runtime/audio/sound.hpp"
#include "sound/audio_settings.hpp"

#include <algorithm>
#include <map>

namespace game {
using namespace rt;

REGISTER_COMPONENT(BackgroundMusic)
REGISTER_COMPONENT(BackgroundMusicManager)

// --- one track

void BackgroundMusic::FadeUpAndPlay(const std::string& clip) {
    AudioSource& source = object->GetOrAdd<AudioSource>();
    _audioSource = source;
    AudioSettings::Instance().SetMixerMusic(&source);
    source.spatial = 0;
    source.loop = true;
    // Both start at zero, so the first update does not begin with a jump in loudness.
    source.volume = elapsed_ = 0;
    source.sound = clip;
    _status = MusicStatuc::fadeUp;
    // An empty clip counts as begun, so OnUpdate() never tries to prepare or play it.
    begun_ = clip.empty();
}

void BackgroundMusic::FadeOutAndDestroy() {
    _status = MusicStatuc::fadeOut;
    // The fade starts from the volume reached, not from 1. A track stopped at 0.4 should be at 0.4
    // * (1 - 2/5) = 0.24 after two seconds.
    startVolume_ = _audioSource ? _audioSource->volume : 0;
    elapsed_ = 0;
}

void BackgroundMusic::OnUpdate() {
    // Preparing is tried anew at each update until it succeeds, and Play() is called just once.
    // The fade clock does not wait for it.
    if (const Sound* sound = !begun_ && _audioSource ? _audioSource->sound.Get() : nullptr;
        sound && Prepare(*sound)) {
        begun_ = true;
        _audioSource->Play();
    }
    elapsed_ += Time().unscaledDelta; // also while a message nearly stops the game
    const auto& instead = BackgroundMusicManager::instead;
    // Silence comes before either fade. Otherwise the volume follows the clock: 3.5 seconds into
    // the fade-in it is 0.5.
    const float wanted = BackgroundMusicManager::isSilent || (instead && instead->Playing()) ? 0
                         : _status == MusicStatuc::fadeUp
                             ? std::min(1.f, elapsed_ / SECONDS_FADE_UP)
                             : startVolume_ * std::max(0.f, 1 - elapsed_ / SECONDS_FADE_OUT);
    // Limits the change to a half per second, so a hush from full volume takes two seconds, and so
    // does the way back. The ordinary fades are slower, at most a fifth per second, and are not
    // held up by it.
    const float step = Time().unscaledDelta / SECONDS_HUSH;
    if (_audioSource)
        _audioSource->volume = std::clamp(wanted, _audioSource->volume - step, _audioSource->volume + step);
    // Takes the whole object along, which is why a track must not share one with anything else.
    if (_status == MusicStatuc::fadeOut && elapsed_ >= SECONDS_FADE_OUT)
        Destroy(object);
}

// --- which one

void BackgroundMusicManager::OnCreate() {
    // Without a world clock the manager stays idle and Instance stays empty.
    if (!WorldClock::Instance)
        return;
    // The first manager outlives its scene, so one that comes with a later scene removes itself
    // before it hooks anything in.
    if (Instance) {
        Destroy(object);
        return;
    }
    Instance = this;
    isSilent = false;
    KeepAcrossScenes(*object);
    World::Current().sceneLoaded.Add(*this, [this](Scene& scene, LoadMode) {
        isSilent = false;
        ApplyNewBackgroundMusic(scene.Name());
    });
    StartRoutine(FollowTheDay());
}

Routine BackgroundMusicManager::FollowTheDay() {
    for (;;) {
        co_await Seconds{2};
        // ApplyNewBackgroundMusic() brings the flag up to date, so each change of day and night is
        // acted on once.
        if (_currentMusic && isRodaMusicNight != IsCurrentStateDayNight())
            ApplyNewBackgroundMusic(ActiveSceneName());
    }
}

bool BackgroundMusicManager::IsCurrentStateDayNight() {
    // The time of day is a fraction of 24 hours: 0.25 is 6 o'clock, night; 0.5 is noon, day.
    // Without a clock it is day.
    const float hour = WorldClock::Instance ? WorldClock::Instance->CurrentTimeOfDay() * 24 : START_DAY_HOUR;
    return hour < START_DAY_HOUR || hour > END_DAY_HOUR;
}

void BackgroundMusicManager::SetCurrentMusic(BackgroundMusic* music) {
    if (_currentMusic)
        _currentMusic->FadeOutAndDestroy();
    _currentMusic = music;
}

void BackgroundMusicManager::ApplyNewBackgroundMusic(const std::string& sceneName) {
    // Scenes that are not played in have no track; the old one fades out with no successor.
    if (!GameScenes::IsPlayScene(sceneName))
        return SetCurrentMusic(nullptr);
    isRodaMusicNight = IsCurrentStateDayNight();
    const std::string clip = GetClipBackground(sceneName, isRodaMusicNight);
    // Where day and night share a clip, as in "Graveyard", the music is not started again. The
    // flag above is already set by then, or FollowTheDay() would ask every two seconds.
    if (_currentMusic && _currentMusic->Source()->sound.name == clip)
        return; // it goes on
    Object& track = Create(isRodaMusicNight ? "BackgroundMusic_Night" : "BackgroundMusic_Day", object);
    auto& music = track.Add<BackgroundMusic>();
    SetCurrentMusic(&music);
    music.FadeUpAndPlay(clip);
}

std::string BackgroundMusicManager::GetClipBackground(const std::string& sceneName, bool isNight) {
    struct Tracks {
        const char *day, *night;
    };
    static constexpr Tracks grave{"Bg_night_cementry", "Bg_night_cementry"},
        bunker{"Bg_bunkerMusic", "Bg_bunkerMusic"}, sand{"Bg_sandMusic", "Bg_sandMusic"},
        outside{"bg_nature", "Bg_night_cementry"};
    static const std::map<std::string, Tracks> tracks{
        {"Graveyard", grave},
        {"Taun_City", {"Bg_bunkerMusic", "Bg_night_cementry"}},
        {GameScenes::map, {"bg_map", "bg_map"}},
        {"Adventurer", {"Bg_country", "Bg_country"}},
        {"TentTown", sand},
        {"CKS", sand},
        {"bunker_01", sand},
        {"bunker_01_floor1", bunker},
        {"bunker_02_floor1", bunker},
        {"bunker_03_floor1", bunker},
        {"bunker_03_floor2", bunker},
        {"bunker_03_floor3", bunker},
        {"CKS_floor1", bunker},
        {"bunker_starting", bunker},
    };
    const auto found = tracks.find(sceneName);
    // A place not in the table gets the outside music, which differs by day and night.
    const Tracks& chosen = found == tracks.end() ? outside : found->second;
    const std::string path = std::string("Audio/Background/") + (isNight ? chosen.night : chosen.day);
    // A missing piece becomes "", which FadeUpAndPlay() takes as silence.
    return AssetExists(static_cast<Sound*>(nullptr), path) ? path : "";
}

} // namespace game
