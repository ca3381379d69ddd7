// What docs/house.md shows has to work for whoever copies it.
#include "app/places.hpp"
#include "core/device.hpp"
#include "core/the_hero.hpp"
#include "hud/status.hpp"
#include "locations/location_settings.hpp"
#include "runtime/content_faults.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/render/environment.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"

using namespace rt;

namespace {

// The first block of that language below a headline.
std::string Example(std::string_view headline, std::string_view language) {
    // Reads the real page in the source tree, so a change to its examples is tested without
    // touching this code.
    const std::string page = *Files::Read(PROJECT_DIRECTORY "/docs/house.md");
    const std::string fence = "```" + std::string(language) + "\n";
    // The line breaks on both sides make the whole headline match, so a longer one that begins
    // alike is passed over. The search for the fence starts there, which skips blocks of earlier
    // sections.
    const auto begin = page.find(fence, page.find("\n## " + std::string(headline) + "\n")) + fence.size();
    return page.substr(begin, page.find("```", begin) - begin);
}

} // namespace

TEST(HousePage, ItsSceneCanBePlayed) {
    Device device;
    const std::string folder = Files::DataDirectory() + "/newcomer";
    ASSERT_TRUE(Files::Write(folder + "/scenes/Camp.json", Example("Add a scene", "json")));
    // The page shows only entries of the list here, so they are wrapped into a scene of their own.
    ASSERT_TRUE(Files::Write(folder + "/scenes/Crowd.json",
                             "{\"objects\": [" + Example("Place infected", "json") + "]}"));
    ASSERT_TRUE(Files::Write(folder + "/templates/Nature/Pine.json", Example("Add a template", "json")));
    ASSERT_TRUE(Content::Mount(folder));
    {
        World world;
        UseSceneFiles(world);
        // An empty text means no faults.
        EXPECT_EQ(FaultsIn({"scenes/Camp.json", "scenes/Crowd.json", "templates/Nature/Pine.json"}), "");
        app::StartIn("Camp");
        // Two seconds, enough for the scene to start and the camera to find its place.
        for (int i = 0; i < 60; ++i)
            world.Frame(1.0f / 30);
        EXPECT_TRUE(app::HasCamera());
        const game::TransportSettigns* way = game::LocationSettings::Instance->Arrival(game::Transport::Moto);
        EXPECT_TRUE(way && way->ArriveStartPosition && way->ArriveEndPosition);
        EXPECT_FALSE(FindAll<Environment>().empty());
        EXPECT_TRUE(game::Status::Instance);
        const Object* hero = game::TheHero::object.Get();
        ASSERT_TRUE(hero);
        EXPECT_TRUE(hero->Get<NavAgent>()->OnMesh());
        // A z above 0 means in front of the camera; without it a point behind him could still give
        // an x inside the picture.
        const Vec3 seen = Camera::Main()->WorldToScreen(hero->transform.Position());
        EXPECT_TRUE(seen.z > 0 && seen.x > 0 && seen.x < float(Screen::Width()))
            << "he stands outside the picture";
    }
    Content::Unmount(folder);
}
