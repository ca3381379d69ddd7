// What players do is reported, though nobody who does it calls the reports.
#include "analytics/analytics_manager.hpp"
#include "core/hub.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/presses.hpp"
#include "crafting/item_crafted.hpp"
#include "crafting/learning.hpp"
#include "hero/hero_armour.hpp"
#include "hero/player_main_character_controller.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_database.hpp"
#include "items/item_names.hpp"
#include "locations/location_settings.hpp"
#include "trade/deal.hpp"

using namespace game;

namespace {

struct Reports : rt::Component, AnalyticsManager {
    std::string heard;
    void Note(const std::string& word) { heard += word + ";"; }

    void AppLaunch(const std::string& way) override { Note("launch " + way); }
    void LevelUp(int level) override { Note("level " + std::to_string(level)); }
    void SystemLicenseAgreement(const std::string&) override {}
    void Progression() override { Note("at " + location1); }
    void ChangeLocation() override {}
    void MapLocationVisit() override {}
    void MapOpen() override {}
    void MapTransportUse(int) override { Note("drives to " + location1); }
    void BackpackOpen() override { Note("bag"); }
    void RulesTap() override {}
    void SearchObjectsStart() override { Note("auto"); }
    void GameplayAutoplayFinish(const std::string& result) override { Note("auto ends: " + result); }
    void GameplayDeath(const std::string& source) override { Note("killed by " + source); }
    void GameplaySurviveTime(const std::string& alive) override { Note("lived " + alive); }
    void ReanimateTap() override { Note("revived"); }
    void ResurrectTap() override { Note("home"); }
    void EquipmentBroken(const std::string& source, const std::string& type, bool weapon) override {
        Note(source + " wore " + type + (weapon ? ", a weapon" : ""));
    }
    void Fight(const std::string& enemy, int damage, int passed, const std::string& outcome) override {
        Note(outcome + " over " + enemy + " " + std::to_string(damage) + "/" + std::to_string(passed));
    }
    void GetObject(const std::string& item) override { Note("got " + item); }
    void ChooseItem(const std::string&) override {}
    void TakeStock(const std::string&, int, const std::string&) override {}
    void HoldOverStock(const std::string&, int) override {}

    void SelectItemForCraft(const std::string& section, const std::string& item) override {
        Note("chose " + item + " of " + section);
    }
    void CraftButtonTap(const std::string& source, const std::string& section,
                        const std::string& item) override {
        Note(source + " made " + item + " of " + section);
    }
    void BlueprintsOpen(const std::string& source) override { Note("learned by " + source); }

    void ResetButtonTap(const std::string& decision) override { Note(decision); }
    void StartDeal(const std::string& received, const std::string& give) override {
        Note("offered " + give + " for " + received);
    }
    void Deal(const std::string& received, const std::string& give) override {
        Note("traded " + give + " for " + received);
    }

    DESCRIBE(Reports, (rt::Component))
};

struct ReportsTest : WithHub {
    Reports* reports = nullptr;
    void SetUp() override {
        WithHub::SetUp();
        reports = &rt::Create("Reports").Add<Reports>();
        rt::KeepAcrossScenes(*reports->object);
        AnalyticsManager::Instance = reports;
    }
    std::string Heard() { return std::exchange(reports->heard, ""); }
};

} // namespace

TEST_F(ReportsTest, HearWhatHappens) {
    hub().SaveLVL(2);
    EXPECT_EQ(Heard(), "level 2;");
    rt::LoadScene("Level02");
    world->Frame(0);
    PlayerPrefsExtend::SetString("LocName", "Town");
    rt::Create("Location").Add<LocationSettings>();
    world->Frame(0);
    EXPECT_EQ(Heard(), "at Town;");
    Presses::Made(Press::Bag);
    EXPECT_EQ(Heard(), "bag;");
    EXPECT_EQ(reports->currentItemSource, "Inventory");
    HeroArmour::GearWore({EquipmentName::Legs, 0.6f, "Wolf"}); // more than half is left
    HeroArmour::GearWore({EquipmentName::Legs, 0.5f, "Wolf"});
    EXPECT_EQ(Heard(), "Wolf wore Legs;");
}

TEST_F(ReportsTest, HearWhatIsCrafted) {
    const CraftingCategory& home =
        ItemManager::database().craftingCategories[static_cast<std::size_t>(BlueprintCategory::Furniture)];
    const CraftingBlueprint& fire = *std::ranges::find(home.blueprints, 7, &CraftingBlueprint::_ID);
    OnItemCrafted({home, fire, ItemName::Resources_Rope, 1, false});
    EXPECT_EQ(Heard(), "Furniture made Rope of Resources;");
    hub().ChangePoints(-hub().points);
    for (const CraftingBlueprint& blueprint : home.blueprints)
        if (IsReachable(blueprint) && !IsLearned(blueprint)) {
            EXPECT_FALSE(Learn(blueprint));
            EXPECT_EQ(Heard(), "learned by Skillpoint;");
        }
}

TEST_F(ReportsTest, HearWhatIsGained) {
    const ItemPtr axe = ItemManager::database().Create(ItemName::Weapons_Axe);
    InventoryManager::AddItem(axe);
    EXPECT_EQ(Heard(), "got " + axe->name() + ";");
}

TEST_F(ReportsTest, HearOfDeals) {
    const game::Deal deal{"Trader", &InventoryManager::GetBlueprints(BlueprintCategory::Trader).front()};
    game::Deal::Offered(deal);
    EXPECT_EQ(Heard(), "offered Weapons box for Pine boards, Rope, ;");
    game::Deal::Done(deal);
    EXPECT_EQ(Heard(), "traded Weapons box for Pine boards, Rope, ;");
}

TEST_F(ReportsTest, HearHowTheHeroDied) {
    rt::LoadScene("Level02");
    world->Frame(0);
    Heard();
    auto& hero = rt::Create("Hero").Add<PlayerMainCharacterController>();
    world->Frame(0.02f);
    hero.TakeDamage({1000, DamageType::EatWater, "Thirst"});
    const std::string heard = Heard();
    for (const char* fact : {"killed by Thirst;", "lived "})
        EXPECT_NE(heard.find(fact), std::string::npos) << fact << " in " << heard;
}
