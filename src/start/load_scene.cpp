// Opens the first scene of an archive on this device.
#include "runtime/scene/world.hpp"
#include "runtime/storage/archive.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

class LoadScene : public Component {
public:
    std::string assetBundleName; // the archive's file in the archive folder
    std::string sceneName;       // for the log
    std::string tempPath;

    void OnCreate() override {
        tempPath = Files::DataDirectory() + "/AssetBundles/" + assetBundleName;
        Log::Info("#tempPath {}", tempPath);
        StartRoutine(LoadFirst());
    }
    DESCRIBE(LoadScene, (Component), assetBundleName, sceneName)

private:
    Routine LoadFirst() {
        Log::Info("#path {}", tempPath);
        const auto bundle = Archive::Open(tempPath); // let go at the end; what came from it stays
        while (!bundle->Advance())
            co_await NextFrame{};
        if (!bundle->Ready() || bundle->Scenes().empty()) {
            Log::Error("Failed to load AssetBundle!");
            co_return;
        }
        Log::Info("#assetName {}", sceneName);
        const std::string& first = bundle->Scenes().front();
        Log::Info("{}", first);
        const auto load = rt::LoadSceneAsync(first);
        while (!load->done)
            co_await NextFrame{};
    }
};
REGISTER_COMPONENT(LoadScene)

} // namespace game
