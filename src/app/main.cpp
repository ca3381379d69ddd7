/*
 * Picks one job from the command line and returns its exit code to the shell. The branches are
 * tried in turn, and a command whose words don't fit falls through to the usage text at the end.
 * The define must come before any SDL header, as it keeps SDL from putting its own entry point in
 * place of main.
 */
#define SDL_MAIN_HANDLED
#include "app/icons.hpp"
#include "app/land_picture.hpp"
#include "app/picture.hpp"
#include "app/places.hpp"
#include "app/play.hpp"
#include "start/content_packer.hpp"

#include <fmt/core.h>

#include <cstdio>
#include <string_view>

namespace {

constexpr const char* kUsage = R"(game                       plays
game SCENE                 begins in that scene
game --shot SCENE OUT.png  makes a picture: [--time 0..1] [--size WxH] [--seconds N]
                           [--camera x,y,z,yaw,pitch,distance] [--sound OUT.wav] [--bench FRAMES] [--marks] [--bare]
                           [--film N] for N more pictures, a tenth of a second apart
game --icons               draws the pictures of all items anew
game --land                draws the land of the world's map anew
game --pack FOLDER         makes the archives that players fetch
)";

// An exception ends here as a message and exit code 1, as the other jobs do it for themselves.
int Pack(const std::string& folder) {
    try {
        app::MountContent();
        game::PackContent(folder);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

} // namespace

int main(int count, char** words) {
    const std::string_view first = count > 1 ? words[1] : "";
    if (first == "--pack" && count == 3)
        return Pack(words[2]);
    if (first == "--icons" && count == 2)
        return app::DrawIcons();
    if (first == "--land" && count == 2)
        return app::DrawLand();
    // Options that can't be read give nothing back, and the usage text follows.
    if (first == "--shot")
        if (const auto options = app::ReadPictureOptions(count - 2, words + 2))
            return app::TakePicture(*options);
    // A lone word with a dash is a mistyped option, not a scene.
    if (count == 1 || (count == 2 && !first.starts_with('-')))
        return app::Play(count == 1 ? "Init" : words[1]);
    // Help that was asked for is a success on stdout; after a mistake the same text goes to stderr
    // with code 2, so a script can tell them apart.
    const bool asked = first == "--help" || first == "-h";
    fmt::print(asked ? stdout : stderr, "{}", kUsage);
    return asked ? 0 : 2;
}
