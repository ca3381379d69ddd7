// The start scene as a player meets it: real scene, real fingers, a real content server on the loopback.
#pragma once

#include "core/device.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/saved_games.hpp"
#include "runtime/services/social.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/codec.hpp"
#include "start/config.hpp"
#include "start/init_load.hpp"

#include <httplib.h>

#include <atomic>
#include <thread>

inline const std::string kArchive =
    *rt::FromBase64("UEsDBBQAAAAAAAAAIQBDvrfoAQAAAAEAAAABAAAAYWFQSwECFAMUAAAAAAAAACEAQ7636AEAAAABAAAAAQAAAAAA"
                    "AAAAAAAAgAEAAAAAYVBLBQYAAAAAAQABAC8AAAAgAAAAAAA=");

// Answers from a thread of its own. The plain fields are read there without a lock, so a test sets
// them before the request that uses them; the counters and silent are atomic because they change
// while requests run.
class ContentServer {
public:
    std::string update = R"({"items": []})", archive = kArchive;
    int updateStatus = 200, archiveStatus = 200;
    std::size_t promised = 0; // length of the archive that is told; 0: its own
    std::atomic<int> updates = 0, archives = 0;
    std::atomic<bool> silent = false; // the update is asked for, and no answer comes

    ContentServer() {
        setenv("no_proxy", "127.0.0.1", 1);
        server_.Get("/AssetBundles/update", [this](auto&, auto& answer) {
            ++updates;
            // Holds the request open until silent is lowered, as a server does that accepts but
            // never replies.
            while (silent)
                std::this_thread::yield();
            answer.status = updateStatus;
            answer.set_content(update, "text/plain");
        });
        server_.Get("/AssetBundles/0_1_4/VANTREL/scenes", [this](const auto& request, auto& answer) {
            // httplib passes HEAD requests to this handler too; only real downloads are counted.
            archives += request.method == "GET";
            answer.status = archiveStatus;
            // With a promised length above the archive's size the provider runs out of bytes and
            // returns false, which breaks the download off before its end.
            const std::size_t length = promised ? promised : archive.size();
            answer.set_content_provider(
                length, "application/zip", [this](std::size_t at, std::size_t, httplib::DataSink& sink) {
                    return at < archive.size() && sink.write(archive.data() + at, 1); // slowly
                });
        });
        server_.set_keep_alive_max_count(1); // or stopping waits for idle connections
        port_ = server_.bind_to_any_port("127.0.0.1");
        thread_ = std::thread([this] { server_.listen_after_bind(); });
        while (!server_.is_running()) // or a stop that comes sooner is not heard
            std::this_thread::yield();
    }
    ~ContentServer() {
        // Frees a handler still waiting for it, without which the thread would never end and join
        // would hang.
        silent = false;
        while (!server_.is_running()) // a stop before the start is lost
            std::this_thread::yield();
        server_.stop();
        thread_.join();
    }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_) + "/"; }

private:
    httplib::Server server_;
    int port_ = 0;
    std::thread thread_;
};

// Plays the start scene against the server above. The constructor takes a first device; a test
// then calls Start, which may be repeated to restart the program on the same device.
class StartScene : public testing::Test {
protected:
    StartScene() {
        rt::SavedGames::Replace(nullptr);
        rt::LocalSavedGames() = {};
        // The cloud lies beside the devices' folders and not inside one, so it outlasts a change
        // of device.
        rt::LocalSavedGames().folder = home_ + "/cloud";
        std::filesystem::remove_all(home_ + "/cloud");
        rt::Screen::SetSize(960, 540);
        game::Config::SetCdnAddress(server.Address());
        TakeDevice("phone");
    }
    ~StartScene() override {
        // The world ends before its device, and both before the shared settings go back to what
        // other tests expect.
        world.reset();
        device.reset();
        rt::Files::SetDataDirectory(home_);
        rt::LocalSavedGames() = {};
        rt::SavedGames::Replace(nullptr);
        rt::Screen::SetSize(1280, 720);
        rt::Input::Reset();
    }
    // A new one: nothing is on it.
    void TakeDevice(const std::string& name) {
        // Both are ended while the old directory is still set, so anything they write last doesn't
        // land on the new device. A name used before is wiped as well.
        world.reset();
        device.reset();
        std::filesystem::remove_all(home_ + "/" + name);
        rt::Files::SetDataDirectory(home_ + "/" + name);
        device.emplace();
    }
    // The program starts; what wasn't saved before is lost.
    void Start() {
        world.reset();
        device->Restart();
        rt::Social::Reset();
        rt::Input::Reset();
        world.emplace();
        rt::UseSceneFiles(*world);
        // The former filler is copied into the lambda before the assignment replaces it. Scenes
        // other than Init are loaded but stay empty.
        world->fillScene = [fill = world->fillScene](rt::Scene& scene) {
            if (scene.Name() == "Init") // what follows is played elsewhere
                fill(scene);
        };
        rt::LoadScene("Init");
        Run(0.5f);
    }
    void Run(float seconds) {
        for (float t = 0; t < seconds; t += 0.05f)
            world->Frame(0.05f);
    }
    template<class Ready> bool PlayUntil(Ready ready) {
        // The limit is real time, since the server runs in real time too; how much game time
        // passes depends on the number of frames played.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!ready() && std::chrono::steady_clock::now() < end) {
            world->Frame(0.01f);
            std::this_thread::yield(); // the server answers in its own time
        }
        return ready();
    }
    bool ReachesMainMenu() {
        return PlayUntil([] { return rt::ActiveSceneName() == "MainMenu"; });
    }

    // The first part names a root and the rest is sought beneath it: CanvasGP/Root/Cloud looks for
    // Root/Cloud under CanvasGP. Roots of the same name are tried in turn, and a wrong path
    // throws, which fails the test.
    static rt::Object& At(std::string_view path) {
        const auto slash = path.find('/');
        for (rt::Object* root : rt::ActiveScene().Roots())
            if (root->Name() == path.substr(0, slash))
                if (rt::Object* found = slash == path.npos ? root : root->FindPath(path.substr(slash + 1)))
                    return *found;
        throw std::runtime_error("nothing at " + std::string(path));
    }
    // Nothing is once the main menu has come, which may be soon.
    static bool Shown(std::string_view path) {
        const rt::Object* object = rt::FindObjectAt(path);
        return object && object->Get<rt::Panel>()->shown;
    }
    void Tap(std::string_view path) {
        // Taken once, because the object may have moved or gone after the first frame. The frame
        // between the two phases lets the touch be seen as down before it is lifted.
        const rt::Vec2 centre = At(path).Get<rt::UiRect>()->OnScreen().Centre();
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, centre);
        world->Frame(0.05f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, centre);
        world->Frame(0.05f);
    }
    void Type(std::string_view text) {
        // The tap gives the field the focus, so the text has somewhere to go.
        Tap("CanvasGP/Root/Cloud/Copy/Input");
        rt::Input::FeedText(text);
        world->Frame(0.05f);
    }

    // The order matters: members are destroyed from the last to the first, and home_ must note the
    // directory before the first device changes it.
    const std::string home_ = rt::Files::DataDirectory();
    ContentServer server;
    std::optional<Device> device;
    std::optional<rt::World> world;
};
