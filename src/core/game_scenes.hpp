#pragma once

#include <string>
#include <vector>

namespace rt {
class Object;
}

namespace game {

// What the game knows of its scenes, and how things are ordered in them.
struct GameScenes {
    static constexpr const char *home = "Level01", *map = "Locations"; // the latter of the world
    static const std::vector<std::string> archivedScenes;              // what the scenes archive holds
    static inline const std::vector<std::string> unGameableScene{"Init", "IntermediateScene", "MainMenu",
                                                                 "Resources"};
    static inline const std::vector<std::string> withBoonkerLocations{"Large military bunker", "Suburbs",
                                                                      "Radar stations Center"};
    static inline const std::vector<std::string> withBoonkerScenes{"Large military bunker", "Taun_City",
                                                                   "CKS"};
    static inline const std::vector<std::string> tags{"Enemy", "Resource",
                                                      "DoorOpen"}; // a location saves these

    static bool IsPlayScene(const std::string& scene); // none of unGameableScene
    // The object under which all of one tag are gathered, made when missing; none for "".
    static rt::Object* GetParentOfTag(const std::string& nameTag);
};

} // namespace game
