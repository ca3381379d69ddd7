#include "app/play.hpp"

#include "app/places.hpp"
#include "app/window.hpp"
#include "core/saving.hpp"
#include "devtools/developer_tools.hpp"
#include "hud/exit_game.hpp"
#include "rpglayer/slots/stage.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/input/input.hpp"
#include "runtime/render/graphics.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/machine_time.hpp"
#include "runtime/services/notifications.hpp"
#include "runtime/services/saved_games.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"
#include "start/config.hpp"
#include "start/game_design_settings.hpp"

#include <fmt/core.h>
#include <malloc.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>

namespace app {

int Play(const std::string& firstScene) {
    try {
        const Window::Options options;
        Window window(options);
        // A closed terminal ends the game like a closed window: with everything saved.
        std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
        MountContent();
        rt::TrustedClock::GoOn(rt::Files::DataDirectory() + "/clock.json");
        rt::LocalSavedGames().folder = game::Config::SavedGamesFolder();
        rt::Notifications::sender = options.title;
        rt::Notifications::picture = ContentFolder() + "/sprites/app_icon.png";
        rt::Notifications::TakeBackFromSystem(); // he may have switched them off since
        rt::ValueStore::Open(rt::Files::DataDirectory());
        {
            rt::World world;
            rt::UseSceneFiles(world);
            world.Use<rt::Graphics>().Start();
            // Or the sound ends for good with the headphones that it began in, and never moves into new ones.
            setenv("ALSOFT_CONF", (ContentFolder() + "/alsoft.conf").c_str(), 0);
            rt::Audio::Start();
            // What a place held goes back to the system, or memory creeps up from place to place.
            world.sceneLoaded.Add([](rt::Scene&, rt::LoadMode) { malloc_trim(0); });
            if (game::Config::Developer())
                game::DeveloperTools::StayIn(world);
            if (rt::ValueStore::Usable()) {
                StartIn(firstScene);
                game::GameDesignSettings::Read().Apply();
            } else {
                rt::Instantiate(*rt::LoadTemplate("Interface/StoreTrouble"));
            }
            bool looked = !rt::ValueStore::Usable(); // then there is no scene, only what went wrong
            while ((window.HandleEvents() || game::ExitGame::AsksBeforeLoss()) && !world.Quitting()) {
                world.Frame(window.Seconds());
                if (!std::exchange(looked, true))
                    HasCamera();
                window.Show();
                if (rt::Input::KeyDown("Escape") && !rt::FindFirst<game::ExitGame>() &&
                    !rt::FindFirst<game::rpg::Stage>())
                    break; // a scene without the player's interface
            }
            world.Quit();
            if (game::Config::Reminders())
                rt::Notifications::LeaveToSystem();
        }
        game::PlayerPrefsExtend::Save(); // objects may have stored more while they went
        rt::ValueStore::Close();
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}

} // namespace app
