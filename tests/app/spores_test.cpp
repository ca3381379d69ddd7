// In the ghost forest the hero can fell a spore plant with a plain axe, and it costs him some health.
#include "app/places.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "enemies/spore_plant_controller.hpp"
#include "hero/hero_orders.hpp"
#include "inventory/household.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"

using namespace game;

TEST(Spores, APlantFallsToAnAxe) {
    Device device;
    rt::World world;
    UseSceneFiles(world);
    InventoryItemBase::ForgetUses();
    app::StartIn("GhostForest");
    const auto play = [&](float seconds) {
        for (float t = 0; t < seconds; t += 1.0f / 30)
            world.Frame(1.0f / 30);
    };
    TravelState::Instance->SetCurrentLocation("GhostForest");
    play(1);
    const ItemPtr axe = NewItem(ItemName::Weapons_StoneAxe);
    InventoryManager::AddItem(axe);
    axe->Use();
    rt::Object& hero = *TheHero::object;
    auto& plant = *rt::FindAll<SporePlantController>().front();
    const rt::Vec3 before = plant.object->transform.Position() + rt::Vec3(1.6f, 0, -1.6f);
    hero.Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(before, 2));
    const float health = PlayerState::Instance->HP;
    for (int i = 0; i < 20 * 30 && !plant.IsDead(); ++i) {
        hero.Get<HeroOrders>()->Attack(true, true);
        play(1.0f / 30);
    }
    EXPECT_TRUE(plant.IsDead());
    EXPECT_LT(PlayerState::Instance->HP, health);
    EXPECT_GT(PlayerState::Instance->HP, health / 2);

    Device::Save();
    TravelState::Instance->SetCurrentLocation("GhostForest");
    rt::LoadScene("GhostForest");
    play(1);
    const auto plants = rt::FindAll<SporePlantController>();
    EXPECT_EQ(plants.size(), 3u);
    EXPECT_EQ(std::ranges::count_if(plants, [](const auto* one) { return one->IsDead(); }), 1)
        << "it stays dead";
}
