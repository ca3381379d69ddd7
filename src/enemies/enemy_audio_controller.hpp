#pragma once

#include "sound/data_sound.hpp"

namespace game {

// What an enemy is heard by. Silent until its sounds are loaded; the sound of its death silences the others.
class EnemyAudioController : public rt::Component {
public:
    DataSound atackSound, dieSound, runSound, takeDamageSound; // without a resource never heard

    void PlayRun();
    void PlayAtack();
    void PlayTakeDamage();
    void PlayDie();
    rt::Routine PreloadAudios(); // one after another
    rt::Routine PreloadDataSound(DataSound* sound);
    static bool CheckDataSound(const DataSound& sound) { return sound.clip != nullptr; }
    static void DeleteSource(DataSound& sound, float afterSeconds = 0);

    void OnCreate() override;
    void OnDestroy() override;
    DESCRIBE(EnemyAudioController, (rt::Component), atackSound, dieSound, runSound, takeDamageSound, PlayRun,
             PlayAtack, PlayTakeDamage, PlayDie)

private:
    static void Play(DataSound& sound);
};

} // namespace game
