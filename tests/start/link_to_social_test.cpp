// The settings lead to the game's pages, where there are any.
#include "start/link_to_social.hpp"

#include "core/device.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/web_page.hpp"
#include "runtime/storage/files.hpp"

using namespace game;

TEST(LinkToSocial, OnlyPagesThatExistHaveAButton) {
    Device device;
    const std::string settings = rt::Files::DataDirectory() + "/settings.json";
    // Only vkPage is given, so one and the same window has to hide one button and show the other.
    rt::Files::Write(settings, R"({"vkPage": "https://pages.example/game"})");
    std::string opened;
    // The old opener is kept to be put back below; the new one holds opened by reference and
    // mustn't outlive this test.
    const auto before = std::exchange(rt::webPageOpener, [&](const std::string& page) { opened += page; });
    rt::World world;
    const rt::Object& window = Instantiate(*rt::LoadTemplate("Interface/Settings"));
    world.Frame(0.02f);
    EXPECT_FALSE(window.FindPath("Frame/FbPage")->Active());
    ASSERT_TRUE(window.FindPath("Frame/VkPage")->Active());
    window.FindPath("Frame/VkPage")->Get<LinkToSocial>()->OpenVk();
    // Pages are appended, so opening one twice would fail here too.
    EXPECT_EQ(opened, "https://pages.example/game");
    rt::webPageOpener = before;
    rt::Files::Remove(settings);
}
