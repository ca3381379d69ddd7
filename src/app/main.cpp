// game [SCENE]                    plays
// game --shot SCENE OUT.png ...   makes a picture, see picture.hpp
// game --pack FOLDER              makes what players fetch, see content_packer.hpp
// game --icons                    draws the pictures of all items anew
#define SDL_MAIN_HANDLED
#include "app/icons.hpp"
#include "app/picture.hpp"
#include "app/places.hpp"
#include "app/play.hpp"
#include "start/content_packer.hpp"

#include <fmt/core.h>

#include <cstdio>
#include <string_view>

namespace {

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
    if (count == 3 && std::string_view(words[1]) == "--pack")
        return Pack(words[2]);
    if (count > 1 && std::string_view(words[1]) == "--shot") {
        if (auto options = app::ReadPictureOptions(count - 2, words + 2))
            return app::TakePicture(*options);
        fmt::print(
            stderr,
            "usage: game --shot SCENE OUT.png [--time 0..1] [--size WxH] [--seconds N]\n"
            "                  [--camera x,y,z,yaw,pitch,distance] [--sound OUT.wav] [--bench FRAMES]\n");
        return 2;
    }
    if (count > 1 && std::string_view(words[1]) == "--icons")
        return app::DrawIcons();
    return app::Play(count > 1 ? words[1] : "Init");
}
