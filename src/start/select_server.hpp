#pragma once

#include "runtime/scene/component.hpp"
#include "runtime/storage/archive.hpp"

namespace rt {
class Slider;
}

namespace game {

// Decides in which scene the game opens, loads the scenes archive and goes on to the loading screen.
class SelectServer : public rt::Component {
public:
    std::string SceneName; // the first scene
    rt::Ref<rt::Slider> progress;
    std::shared_ptr<rt::Archive> bundle; // while it loads
    float _progress = 0;                 // of the bar, while it fills up

    rt::Routine SetStartParams(); // waits for the bag, decides, and then calls PickServer
    void PickServer();

    static std::string ArchivePath(); // of the scenes archive on this device

    DESCRIBE(SelectServer, (rt::Component), SceneName, progress, PickServer)

private:
    void Choose();
    rt::Routine LoadBundle(std::string path);
    rt::Routine Finish();
};

} // namespace game
