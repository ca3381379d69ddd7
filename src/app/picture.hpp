// Makes a picture of a scene without a display.
#pragma once

#include "runtime/math/math.hpp"

#include <optional>
#include <string>

namespace app {

struct PictureOptions {
    std::string scene, file;
    int width = 1280, height = 720;
    float seconds = 4;         // of play before the picture: then the sun's shadows are there
    std::optional<float> time; // part of the day, 0 is midnight
    struct View {
        rt::Vec3 at;                // looks at this point
        float yaw, pitch, distance; // degrees, metres
    };
    std::optional<View> view;
    std::string sound;   // a WAV file of what is heard in these seconds
    int benchFrames = 0; // tells how long that many frames take
    int film = 0;        // so many more pictures, OUT-1.png and so on, a tenth of a second apart
    int quality = 2;     // 0 to 2
    bool marks = false;  // also of what is invisible: where he arrives
    bool bare = false;   // without the interface, as the map shows places
    std::string data;    // a player's data folder: shows his world, and leaves it as it is
};

// Reads "SCENE OUT.png [--time 0..1] [--size WxH] [--camera x,y,z,yaw,pitch,distance] [--seconds N] [--sound
// OUT.wav] [--bench FRAMES] [--film N] [--quality 0..2] [--data FOLDER] [--marks] [--bare]".
std::optional<PictureOptions> ReadPictureOptions(int count, const char* const* words);

int TakePicture(const PictureOptions& options); // the program's exit code; mounts the content itself

} // namespace app
