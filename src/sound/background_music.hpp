#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class AudioSource;
}

namespace game {

// One track. It fades in, and when the next one comes it fades out and goes.
class BackgroundMusic : public rt::Component {
public:
    enum class MusicStatuc { fadeUp, fadeOut };
    static constexpr float SECONDS_FADE_UP = 7, SECONDS_FADE_OUT = 5;
    static constexpr float SECONDS_HUSH = 2; // to silence and back, where something else is to be heard

    void FadeUpAndPlay(const std::string& clip); // "": silence
    void FadeOutAndDestroy();
    rt::AudioSource* Source() const { return _audioSource.Get(); }

    void OnUpdate() override;
    DESCRIBE(BackgroundMusic, (rt::Component))

private:
    MusicStatuc _status = MusicStatuc::fadeUp;
    rt::Ref<rt::AudioSource> _audioSource;
    bool begun_ = false; // a long piece takes a moment to make
    float elapsed_ = 0, startVolume_ = 0;
};

// Chooses the track by the place, and in some places by day and night.
class BackgroundMusicManager : public rt::Component {
public:
    static inline rt::Ref<BackgroundMusicManager> Instance;       // none before the hub
    static constexpr float START_DAY_HOUR = 7, END_DAY_HOUR = 19; // both belong to the day
    static inline bool isSilent = false;                          // while the hero lies dead
    static inline rt::Ref<rt::AudioSource> instead;               // while it plays the track is silent too

    BackgroundMusic* currentMusic() const { return _currentMusic.Get(); }
    void ApplyNewBackgroundMusic(const std::string& sceneName);
    static bool IsCurrentStateDayNight(); // true: night
    static std::string GetClipBackground(const std::string& sceneName, bool isNight);

    void OnCreate() override;
    DESCRIBE(BackgroundMusicManager, (rt::Component))

private:
    void SetCurrentMusic(BackgroundMusic* music);
    rt::Routine FollowTheDay();

    bool isRodaMusicNight = false; // the track was chosen for the night
    rt::Ref<BackgroundMusic> _currentMusic;
};

} // namespace game
