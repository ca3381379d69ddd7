// The hero can fell a spore plant with a plain axe, and it costs him some health.
#include "app/in_place.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "core/travel_state.hpp"
#include "enemies/spore_plant_controller.hpp"
#include "hero/hero_orders.hpp"
#include "items/inventory_manager.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"

using namespace game;

namespace {

struct Spores : InPlace {
    // Loads the place and gives him a stone axe, which he takes up by using it. The uses
    // remembered from before are forgotten first, so that an earlier Enter can't get in the way of
    // this one.
    void Enter(const std::string& scene) {
        InventoryItemBase::ForgetUses();
        Load(scene);
        TravelState::Instance->SetCurrentLocation(scene);
        Play(1);
        const ItemPtr axe = NewItem(ItemName::Weapons_StoneAxe);
        InventoryManager::AddItem(axe);
        axe->Use();
    }
    void Fell(const SporePlantController& plant, rt::Vec3 from) {
        rt::Object& hero = *TheHero::object;
        hero.Get<rt::NavAgent>()->Warp(*rt::NearestWalkable(plant.object->transform.Position() + from, 2));
        // At 30 steps a second he has 20 seconds, or 600 blows ordered, to fell the plant. The
        // loop ends early when it dies, so that he isn't hurt longer than needed.
        for (int i = 0; i < 20 * 30 && !plant.IsDead(); ++i) {
            hero.Get<HeroOrders>()->Attack(true, true);
            Play(1.0f / 30);
        }
        EXPECT_TRUE(plant.IsDead());
    }
};

} // namespace

TEST_F(Spores, APlantFallsToAnAxe) {
    Enter("GhostForest");
    const float health = PlayerState::Instance->HP;
    Fell(*rt::FindAll<SporePlantController>().front(), {1.6f, 0, -1.6f});
    EXPECT_LT(PlayerState::Instance->HP, health);
    // The spores must cost him something, but less than half of what he had.
    EXPECT_GT(PlayerState::Instance->HP, health / 2);

    Device::Save();
    TravelState::Instance->SetCurrentLocation("GhostForest");
    rt::LoadScene("GhostForest");
    Play(1);
    const auto plants = rt::FindAll<SporePlantController>();
    EXPECT_EQ(plants.size(), 3u);
    // The plants are looked up again after the reload. One dead among three shows that the felled
    // one was remembered and the others left alone.
    EXPECT_EQ(std::ranges::count_if(plants, [](const auto* one) { return one->IsDead(); }), 1)
        << "it stays dead";
}

// It stands rooted in ground that he can't walk on.
TEST_F(Spores, HeComesNearEnoughFromEverySide) {
    for (const rt::Vec3 from : {rt::Vec3(-4, 0, 0.3f), {-3, 0, 3}, {0, 0, 4}, {3, 0, 2}}) {
        SCOPED_TRACE(from.x);
        Enter("RodaShelter");
        Fell(*rt::FindAll<SporePlantController>().front(), from);
    }
}
