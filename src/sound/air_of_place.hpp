#pragma once

#include "runtime/audio/audio.hpp"
#include "runtime/scene/routine.hpp"

namespace game {

// What is heard at a place while nothing happens: a bed of wind or birds that goes on, and single calls from
// somewhere around.
struct Air {
    rt::Asset<rt::Sound> bed;
    float volume = 1;
    std::vector<rt::Asset<rt::Sound>> calls;
    float pause = 8; // seconds between two of them, half to one and a half times
    DESCRIBE(Air, (), bed, volume, calls, pause)
};

class AirOfPlace : public rt::Component {
public:
    static constexpr float kFade = 4; // seconds from day to night
    Air always, day, night;

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(AirOfPlace, (rt::Component), always, day, night)

private:
    struct Heard {
        const Air* air = nullptr;
        rt::Ref<rt::AudioSource> bed, caller;
        bool begun = false; // a long sound takes a moment to make
        float level = 0, wait = 0;
    };
    void Call(Heard& heard);
    std::vector<Heard> all_;
};

} // namespace game
