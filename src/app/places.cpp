/*
 * Finds the content from the program's own folder, not the working directory, and mounts it before
 * a scene is loaded from it. StartIn then adds what a play scene expects from the menu, and
 * HasCamera checks the result after the first frame.
 */
#include "app/places.hpp"

#include "core/game_manager.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"

#include <SDL.h>
#include <fmt/core.h>

#include <cstdio>
#include <filesystem>
#include <stdexcept>

namespace app {

namespace {

// SDL hands over the string, so it is freed here. If SDL knows no folder, the empty result makes
// the paths relative to the working directory.
std::string ProgramFolder() {
    char* path = SDL_GetBasePath(); // with "/" at its end
    std::string folder = path ? path : "";
    SDL_free(path);
    return folder;
}

} // namespace

// The folder beside the program wins. When neither exists, the first is named anyway, so that
// MountContent has a path for its error.
std::string ContentFolder() {
    const std::string base = ProgramFolder();
    for (const char* folder : {"content", "../content"})
        if (std::filesystem::is_directory(base + folder))
            return base + folder;
    return base + "content";
}

void MountContent() {
    if (!rt::Content::Mount(ContentFolder()))
        throw std::runtime_error("The game's content is missing: " + ContentFolder());
    // This folder is optional, so its absence is no error.
    if (const std::string made = ProgramFolder() + "made"; std::filesystem::is_directory(made))
        rt::Content::Mount(made);
}

void StartIn(const std::string& scene) {
    if (!rt::Content::Exists("scenes/" + scene + ".json"))
        throw std::runtime_error("There is no scene " + scene + " in content/scenes.");
    if (game::GameManager::IsPlayScene(scene)) {
        // These must exist before the scene loads, and the line below already needs the manager's
        // instance.
        for (const char* needed : {"GameManager", "Music", "Interface/Inventory", "Characters/Hero"})
            rt::Instantiate(*rt::LoadTemplate(needed));
        game::GameManager::Instance->SceneOptionsList.clear(); // the scenes archive comes with the menu only
    }
    rt::LoadScene(scene);
}

// Scenes that aren't play scenes pass even without a camera.
bool HasCamera() {
    const std::string& scene = rt::ActiveSceneName();
    if (rt::Camera::Main() || !game::GameManager::IsPlayScene(scene))
        return true;
    fmt::print(stderr, "{} has no camera: put the template Locations/Place into it.\n", scene);
    return false;
}

} // namespace app
