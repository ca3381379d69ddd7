// The small game, played with a finger as a person would.
#pragma once

#include "rpglayer/character/character_status.hpp"
#include "rpglayer/items/character_inventory.hpp"
#include "rpglayer/slots/player_manager_db.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/gui.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"

#include <gtest/gtest.h>

#include <filesystem>

namespace game::rpg {

using rt::Vec2;
using rt::Vec3;

class RpgStory : public testing::Test {
protected:
    const std::string folder = rt::Files::DataDirectory() + "/rpg-story";
    std::unique_ptr<rt::World> world;

    void SetUp() override {
        rt::Random::Seed(11);
        std::filesystem::create_directories(folder);
    }
    void TearDown() override {
        world = nullptr;
        rt::Input::Reset();
        for (int frame = 0; frame < 2; ++frame)
            rt::Gui::NewFrame(); // its last buttons take no more fingers
        rt::ValueStore::DeleteAll();
        rt::ValueStore::Flush();
        rt::ValueStore::Close();
    }

    void Begin(const std::string& scene) {
        rt::ValueStore::Open(folder);
        world = std::make_unique<rt::World>();
        rt::UseSceneFiles(*world);
        rt::LoadScene(scene);
        Play(0.2f);
    }
    void Play(float seconds) {
        for (float t = 0; t < seconds; t += 1 / 60.f)
            world->Frame(1 / 60.f);
    }

    // From the upper left corner, as the screens count.
    void Touch(rt::Input::Phase phase, Vec2 place) {
        rt::Input::FeedTouch(0, phase, {place.x, 720 - place.y});
    }
    void Tap(Vec2 place) {
        Touch(rt::Input::Phase::Began, place);
        Play(0.05f);
        Touch(rt::Input::Phase::Ended, place);
        Play(0.05f);
    }
    void Hold(Vec2 place, float seconds) {
        Touch(rt::Input::Phase::Began, place);
        Play(seconds);
        Touch(rt::Input::Phase::Ended, place);
        Play(0.05f);
    }
    void Key(const char* key) {
        rt::Input::FeedKey(key, true);
        Play(0.02f);
        rt::Input::FeedKey(key, false);
        Play(0.02f);
    }

    void Create(const std::string& name, float classButton) {
        Tap({150, 510});
        Tap({150, 120});
        rt::Input::FeedText(name);
        Play(0.05f);
        Key("Return");
        Tap({150, classButton});
        Tap({1140, 605});
    }

    rt::Object& Hero() { return *rt::FindFirst<PlayerManagerDB>()->object; }
    CharacterStatus& Stats() { return *Hero().Get<CharacterStatus>(); }
    CharacterInventory& Bag() { return *Hero().Get<CharacterInventory>(); }

    void StandBefore(const rt::Object& thing, float distance) {
        const Vec3 place = thing.transform.Position() + Vec3(0, 0, -distance);
        ASSERT_TRUE(Hero().Get<rt::NavAgent>()->Warp(place));
        Hero().transform.SetRotation(rt::FromYaw(0));
    }
    // Opens the trader's menu and takes one of its entries.
    void Trade(int entry) {
        const rt::Object& trader = *rt::FindObject("Trader");
        StandBefore(trader, 1.5f);
        Play(1);
        const Vec3 seen = rt::Camera::Main()->WorldToScreen(trader.transform.Position());
        Tap({seen.x, 720 - seen.y + 15});
        Play(0.05f);
        const Vec3 menu = rt::Camera::Main()->WorldToScreen(trader.transform.Position());
        Tap({menu.x, 720 - menu.y + 15 + 35.f * static_cast<float>(entry)});
    }
    static Vec2 Row(int row) { return {960 + 240, 20 + 40 + 25 + 60 * static_cast<float>(row)}; }
    static constexpr Vec2 kClose{960 + 240, 20 + 350}, kAgree{960 + 60, 20 + 350},
        kFirstQuest{960 + 100, 20 + 57};
    static constexpr Vec2 kStrike{1000, 500}, kPause{640, 45};
};

} // namespace game::rpg
