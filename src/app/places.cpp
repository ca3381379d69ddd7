#include "app/places.hpp"

#include <SDL.h>

#include <filesystem>

namespace app {

std::string ContentFolder() {
    std::string base;
    if (char* path = SDL_GetBasePath()) {
        base = path;
        SDL_free(path);
    }
    for (const char* folder : {"content", "../content"})
        if (std::filesystem::is_directory(base + folder))
            return base + folder;
    return base + "content";
}

} // namespace app
