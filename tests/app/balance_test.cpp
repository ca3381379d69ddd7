// The curve of docs/balance.md, fought through as a player would.
#include "app/fighting_hero.hpp"
#include "app/places.hpp"
#include "core/item_names.hpp"
#include "core/player_state.hpp"
#include "enemies/red_ring.hpp"
#include "enemies/slam_attack.hpp"
#include "enemies/turret_boss/turret_boss_character_controller.hpp"
#include "enemies/zombie_wave_control.hpp"
#include "hero/hero_auto_play.hpp"
#include "hero/player_movement_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/tutorial/tutorial_switcher_on_off.hpp"
#include "runtime/input/input.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/travel/danger_and_loot.hpp"

#include <map>

using namespace game;
using enum ItemName;

namespace {

const std::vector<ItemName> first{Clothes_Jeans, Clothes_Jacket},
    jacket{Clothes_Jacket, Clothes_PantsWithPockets, Clothes_WorkingBoots, Clothes_BaseballCap},
    kevlar{Clothes_KevlarBodyArmor, Clothes_KevlarPants, Clothes_KevlarBoots, Clothes_KevlarHelmet};

// What a fight took from the hero: its length, the health he lost and the blows he struck.
struct Cost {
    float seconds = 0, lost = 0;
    int blows = 0;
};

constexpr const char* kEmplacement = "TurretBoss";

// One creature alone, in the open.
Cost Duel(const std::string& creature, const Gear& gear, bool stepsAside = false, std::uint64_t seed = 1) {
    // The emplacement isn't brought in like a creature: it stands in its own scene, and its battle
    // has to be started before he is put in front of it.
    const bool turret = creature == kEmplacement;
    FightingHero hero(turret ? "CKS" : "Level01", DifficultyType::None, gear, seed);
    hero.stepsAside = stepsAside;
    hero.SendOthersAway();
    if (turret) {
        auto& boss = *rt::FindFirst<TurretBossCharacterController>();
        boss.StartBossBattle();
        hero.Hero().object->Get<rt::NavAgent>()->Warp({1, 0, -5});
        hero.Play(0.2f);
        hero.Fight(boss);
    } else {
        BaseCharacterController& it = hero.Meet(creature);
        // Only creatures whose name ends in "_heavy" get their timer set. For others slam is null
        // and their first ring comes as it would anyway.
        if (auto* slam = creature.ends_with("_heavy") ? it.object->Get<SlamAttack>() : nullptr)
            slam->SkillCooldownTimer = slam->SkillCooldown; // he had stood there for a while
        hero.Fight(it);
    }
    return {hero.seconds, hero.lost, hero.blows};
}

// Three times: what they do is drawn.
Cost Duels(const std::string& creature, const Gear& gear, bool stepsAside = false) {
    // Seconds and health are averaged, blows stay 0. A test that counts blows has to call Duel.
    Cost mean;
    for (const std::uint64_t seed : {1, 2, 3}) {
        const Cost one = Duel(creature, gear, stepsAside, seed);
        mean.seconds += one.seconds / 3;
        mean.lost += one.lost / 3;
    }
    return mean;
}

// One visit to a whole place, against all who live there. With equal arguments the seed decides
// what is drawn.
Cost Clear(const char* place, DifficultyType difficulty, const Gear& gear, std::uint64_t seed = 1) {
    FightingHero hero(place, difficulty, gear, seed);
    hero.FightAll();
    return {hero.seconds, hero.lost, hero.blows};
}

// Names the case in the message of a failed check.
std::string With(const std::string& what, const Gear& gear) {
    return what + " with " + std::string(rt::EnumName(gear.weapon));
}

} // namespace

TEST(Balance, BetterWeaponsKillSoonerAndABandageMendsAFight) {
    Cost before;
    // The order matters: each weapon is compared with the one before it and must be at least 5
    // percent quicker. Bare hands come first and set the first measure.
    for (const ItemName weapon : {kNoItem, Weapons_StoneAxe, Weapons_Club, Weapons_Axe}) {
        const Cost fight = Duels("Zombie_new", {weapon, {}});
        constexpr float bandage = 25;
        if (weapon == kNoItem) {
            EXPECT_GT(fight.lost, bandage) << "bare hands cost more than they bring";
        } else {
            EXPECT_LT(fight.seconds, before.seconds * 0.95f) << rt::EnumName(weapon);
            EXPECT_LE(fight.lost, before.lost) << rt::EnumName(weapon);
            EXPECT_LT(fight.lost, bandage) << rt::EnumName(weapon);
        }
        before = fight;
    }
}

// Or he gave a good one, nails and a skill point for nothing.
TEST(Balance, AWeaponMadeOutOfAnotherKillsWithFewerBlows) {
    for (const auto& [given, made] : {std::pair(Weapons_Club, Weapons_DeadlyClub),
                                      {Weapons_Bat, Weapons_SpikedBat},
                                      {Weapons_Bat, Weapons_DeadlyBludgeon}})
        EXPECT_LT(Duel("Zombie_worker", {made, {}}).blows, Duel("Zombie_worker", {given, {}}).blows)
            << rt::EnumName(made);
}

// By the stick, a moment after he sees it, and first his blow has to end.
TEST(Balance, WhoStrikesHasTimeToStepOutOfARedRing) {
    // He sees the ring for 0.35 seconds before he lets go of the button, and time passes in steps
    // of a thirtieth of a second.
    constexpr float reaction = 0.35f, frame = 1.0f / 30; // seconds
    int rings = 0, struck = 0;
    for (const char* creature : {"Palach_new", "Bunker_mutant"})
        for (const ItemName weapon : {kNoItem, Weapons_Machete, Weapons_Katana, Weapons_AK47}) {
            FightingHero hero("Level01", DifficultyType::None, {weapon, kevlar});
            hero.SendOthersAway();
            const BaseCharacterController& enemy = hero.Meet(creature);
            const auto& slam = *enemy.object->Get<SlamAttack>();
            // Worked out anew at each call, so the same lambda gives his direction of flight and,
            // later, his distance when the blow falls.
            const auto way = [&] {
                return hero.Hero().object->transform.Position() - enemy.object->transform.Position();
            };
            for (int ring = 0; ring < 3; ++ring) {
                // He keeps attacking until a ring appears, for at most 20 seconds. The first one
                // must appear. After that the enemy may have died, which ends this pairing.
                hero.Hero().Attack(true, true);
                for (float t = 0; t < 20 && !slam.AreaVisualizer->Active(); t += frame)
                    hero.Play(frame);
                if (ring > 0 && enemy.IsDead())
                    break; // shot before its next
                ASSERT_TRUE(slam.AreaVisualizer->Active()) << With(creature, hero.gear);
                hero.Play(reaction);
                hero.Hero().StopAttack();
                const rt::Vec3 right = rt::Camera::Main()->object->transform.Right(),
                               away = glm::normalize(way());
                // The stick works relative to the picture, so the way out is split along the
                // camera's right and along that vector turned by a quarter, which points up the
                // screen but stays level with the ground.
                rt::Input::SetAxis("Horizontal", glm::dot(away, right));
                rt::Input::SetAxis("Vertical", glm::dot(away, rt::FromYaw(-90) * right));
                // The stick is held until the ring is gone, then set back to 0: the axes keep
                // their value, and he would walk on into the next round.
                while (slam.AreaVisualizer->Active())
                    hero.Play(frame);
                rt::Input::SetAxis("Horizontal", 0);
                rt::Input::SetAxis("Vertical", 0);
                ++rings;
                // Counts as struck if he is still inside the radius when the ring disappears.
                struck += glm::length(way()) < RadiusOfRing(*slam.SpriteAreaVisualizer);
            }
        }
    // Two creatures, four weapons and three rings make at most 24, of which 3 may strike him. The
    // division rounds down, so with 20 rings it is 2.
    EXPECT_LE(struck, rings / 8);
}

// He holds his button through the marked blow, or steps out of the ring.
TEST(Balance, AHeavyOneCostsHalfWhoStepsOutOfHisRing) {
    // The second number is the most health he may lose when he stands still, as a mean of three
    // fights. It never rises from one weapon to the next.
    for (const auto& [weapon, most] : {std::pair(Weapons_StoneAxe, 56),
                                       {Weapons_Club, 33},
                                       {Weapons_Axe, 28},
                                       {Weapons_Machete, 28},
                                       {Weapons_Katana, 14}}) { // as his bite did before he stamped
        SCOPED_TRACE(rt::EnumName(weapon));
        const Cost stands = Duels("Zombie_heavy", {weapon, {}}),
                   aside = Duels("Zombie_heavy", {weapon, {}}, true);
        EXPECT_LE(stands.lost, most);
        // The marked blow has to matter: with the same weapon an ordinary one must cost less.
        EXPECT_GT(stands.lost, Duels("Zombie_new", {weapon, {}}).lost);
        // Stepping aside must save more than 30 percent: if standing costs 50, it may cost less
        // than 35.
        EXPECT_LT(aside.lost, stands.lost * 0.7f);
    }
}

TEST(Balance, NobodyMarksABlowWhereABeginnerComesFirst) {
    for (const char* place : {"Level03", "bunker_starting"}) {
        FightingHero hero(place, DifficultyType::Easy, {});
        EXPECT_TRUE(rt::FindAll<SlamAttack>().empty()) << place;
    }
}

// In what he found in the first bunker, against those whom the story sends to his yard.
TEST(Balance, TheFirstThreeCostABeginnerAQuarterOfHisHealthAndNotHisLife) {
    // The two ranges meet at 35 but don't overlap, so the knife from the bunker has to be better
    // than bare hands. 100 is his whole health.
    for (const auto& [weapon, least, most] : {std::tuple(Weapons_BigKnife, 15, 35), {kNoItem, 35, 100}}) {
        FightingHero hero("Level01", DifficultyType::None, {weapon, first});
        // Those who live there are sent away before the walkers come, so that the walkers alone
        // remain to be fought.
        hero.SendOthersAway();
        SpawnWalkers();
        hero.Play(0.3f);
        hero.Hold();
        EXPECT_GT(hero.lost, least);
        EXPECT_LT(hero.lost, most);
    }
}

// His first trip, with what he found and made by then. He holds the button against two at once.
TEST(Balance, TwoAtTheFarCliffsCostABeginnerAFifthOfHisHealth) {
    for (const ItemName weapon : {Weapons_StoneAxe, Weapons_BigKnife, Weapons_Spear})
        for (const char* second : {"Gaunt_infected", "Gaunt_moaner"}) {
            float lost = 0;
            // The limits hold for the mean of four fights, each adding a quarter of its loss. A
            // single fight may lie outside.
            for (const std::uint64_t seed : {1, 2, 3, 4}) {
                FightingHero hero("Level01", DifficultyType::None, {weapon, first}, seed);
                hero.SendOthersAway();
                hero.Meet("Gaunt_infected");
                hero.Meet(second);
                hero.Hold();
                lost += hero.lost / 4;
            }
            EXPECT_LT(lost, 25) << rt::EnumName(weapon) << " " << second;
            // The lower limit is for the stone axe alone; the other two weapons may do better.
            if (weapon == Weapons_StoneAxe) {
                EXPECT_GT(lost, 10) << second;
            }
        }
}

// One after another, as he comes through its doors.
TEST(Balance, InTheFirstBunkerWhoSneaksUpLosesNextToNothing) {
    // Indexed by the bool itself: 0 for the visit upright, 1 for the one where he sneaks.
    float cost[2];
    for (const bool sneaks : {false, true}) {
        FightingHero hero("bunker_starting", DifficultyType::None, {Weapons_BigKnife, {}});
        rt::FindFirst<TutorialSwitcherOnOff>()->Accept(); // he is asked before he walks
        std::vector<EnemyCharacterController*> all = rt::FindAll<EnemyCharacterController>();
        // The bunker is passed through along x, so sorting by it gives the order in which he meets
        // them.
        std::ranges::sort(all, {}, [](const auto* one) { return one->object->transform.Position().x; });
        for (EnemyCharacterController* next : all) {
            // Put 4.5 before the next one, on the side he comes from. If there is no walkable
            // ground within 2 of that spot, the spot itself is tried.
            const rt::Vec3 before = next->object->transform.Position() - rt::Vec3(4.5f, 0, 0);
            hero.Hero().object->Get<rt::NavAgent>()->Warp(rt::NearestWalkable(before, 2).value_or(before));
            hero.Play(0.3f);
            // Looked at before each enemy, and asked for just when he isn't sneaking already.
            if (sneaks && !hero.Hero().object->Get<PlayerMovementController>()->isSneaking)
                hero.Hero().Sneak();
            hero.Fight(*next);
        }
        cost[sneaks] = hero.lost;
    }
    // Between the limits is a gap: upright it must cost more than 12, sneaking less than 8. A
    // change that makes sneaking worthless fails one of them.
    EXPECT_GT(cost[false], 12);
    EXPECT_LT(cost[false], 35);
    EXPECT_LT(cost[true], 8);
}

// Against the best that he can have by then: who stands still pays nearly all his health, who steps out of
// the marked areas much less.
TEST(Balance, BossesLastHalfAMinute) {
    const Gear katana{Weapons_Katana, kevlar}, shotgun{Weapons_Shotgun, kevlar}, rifle{Weapons_M16, kevlar};
    // The katana is tried against the emplacement alone; the other two bosses are fought with
    // guns.
    for (const auto& [boss, gear] :
         {std::pair("Bunker_mutant", shotgun), std::pair("Bunker_mutant", rifle),
          std::pair(kEmplacement, katana), std::pair(kEmplacement, shotgun), std::pair(kEmplacement, rifle),
          std::pair("Palach_new", shotgun), std::pair("Palach_new", rifle)}) {
        SCOPED_TRACE(With(boss, gear));
        // Both are means over the same three seeds, so they differ by how he behaves and not by
        // what was drawn.
        const Cost stands = Duels(boss, gear), aside = Duels(boss, gear, true);
        EXPECT_GT(stands.seconds, 20);
        EXPECT_LT(stands.seconds, 40);
        EXPECT_GT(stands.lost, 50);
        // More than his full 100 is allowed: whoever stands still may need to heal once.
        EXPECT_LT(stands.lost, 115);
        EXPECT_LT(aside.lost, stands.lost * 0.6f);
    }
    // This one is timed in a single fight, and what it costs him isn't checked.
    const Cost sinker = Duel("Big_Mostr_new", shotgun);
    EXPECT_GT(sinker.seconds, 7);
    EXPECT_LT(sinker.seconds, 14);
}

TEST(Balance, ANewGunOutlastsOneBossAndTheWayToHimButNotTwo) {
    for (const ItemName gun : {Weapons_Shotgun, Weapons_M16}) {
        const Gear gear{gun, kevlar};
        // The blows on both floors are added up, and each is taken as one point of durability. If
        // they come to 100, the gun must last for 101 to 199.
        const int blows = Clear("bunker_03", DifficultyType::None, gear).blows +
                          Clear("bunker_03_floor1", DifficultyType::None, gear).blows,
                  lasts = NewItem(gun)->MaxDurability();
        EXPECT_GT(lasts, blows) << rt::EnumName(gun);
        EXPECT_LT(lasts, 2 * blows) << rt::EnumName(gun);
    }
}

// Toe to toe, all that live there. Up to 150 is a full bar and a first aid kit; the last bunker also has
// beams.
struct Visit {
    const char* place;
    DifficultyType difficulty;
    Gear gear;
    // Both limits are exclusive and apply to the mean of the visits, so one unlucky visit doesn't
    // fail a place.
    float least, most; // health
};
// Visits each place with the seeds from 1 to times and compares the mean loss. More visits narrow
// the chance but take longer: places whose inhabitants are drawn get eight, the bunkers and the
// town two.
static void AreFair(const std::vector<Visit>& visits, std::uint64_t times) {
    for (const Visit& one : visits) {
        float lost = 0;
        for (std::uint64_t seed = 1; seed <= times; ++seed)
            lost += Clear(one.place, one.difficulty, one.gear, seed).lost / static_cast<float>(times);
        EXPECT_GT(lost, one.least) << With(one.place, one.gear);
        EXPECT_LT(lost, one.most) << With(one.place, one.gear);
    }
}

// As many as live there, and where, is drawn.
TEST(Balance, WildPlacesAreFairWithTheGearOfTheirStep) {
    using enum DifficultyType;
    // Level02 and Level03 come twice, so the harder variant is measured with the better axe.
    AreFair({{"Level03", Easy, {Weapons_StoneAxe, jacket}, 30, 80},
             {"Level02", Easy, {Weapons_StoneAxe, jacket}, 50, 115},
             {"Level02", Medium, {Weapons_Axe, jacket}, 25, 120},
             {"Level03", Hard, {Weapons_Axe, jacket}, 60, 190}},
            8);
}

TEST(Balance, TheTipsHouseIsFairWithTheGearOfItsStep) {
    AreFair({{"TipOffFromRaiders", DifficultyType::None, {Weapons_Katana, kevlar}, 40, 130},
             {"TipOffFromRaiders", DifficultyType::None, {Weapons_Shotgun, kevlar}, 25, 120}},
            8);
}

TEST(Balance, BunkersAndTheTownAreFairWithTheGearOfTheirStep) {
    using enum DifficultyType;
    // The town is fought with three weapons, and the ranges also rank them: the katana must cost
    // more than 150, the M16 less than 120.
    AreFair({{"bunker_01", None, {Weapons_Axe, jacket}, 50, 150},
             {"bunker_01_floor1", None, {Weapons_Katana, kevlar}, 30, 100},
             {"Taun_City", None, {Weapons_Katana, kevlar}, 150, 260},
             {"Taun_City", None, {Weapons_Shotgun, kevlar}, 75, 160},
             {"Taun_City", None, {Weapons_M16, kevlar}, 50, 120},
             {"bunker_03_floor1", None, {Weapons_Shotgun, kevlar}, 70, 250}},
            2);
}

// A beginner reads them before he sets out: what the place costs with a stone axe, on its worst floor.
TEST(Balance, TheWordForDangerSaysWhatAPlaceCosts) {
    // Holds copies of what the map says about a place, since the objects on it are gone when the
    // visits begin.
    struct Card {
        std::string scene;
        DifficultyType difficulty;
        int told;
        bool armed;
    };
    std::map<std::string, Card> cards;
    {
        // This world is needed for reading the map alone. It ends with the block, before Clear
        // starts others.
        QuietDevice device;
        rt::World world;
        UseSceneFiles(world);
        app::StartIn("Locations");
        world.Frame(0.1f);
        for (const auto* place : rt::FindAll<FindWayToLocation>(true))
            if (const auto* told = place->object->Get<LocationDangerAndLootToPopup>();
                told && told->DangerLevel > 0 && place->Entrance())
                cards[place->nameID] = {place->Entrance()->nameLocation, place->Entrance()->difficulty,
                                        told->DangerLevel, told->armed};
    }
    // If no card were found, the loop below would pass without checking anything.
    EXPECT_GT(cards.size(), 20u);
    // The word for a loss: up to 60 is 1, up to 130 is 2, more is 3.
    const auto wordFor = [](float cost) { return cost > 130 ? 3 : cost > 60 ? 2 : 1; };
    for (const auto& [name, card] : cards) {
        float worst = 0;
        // The upper and the lower floor are visited separately and the dearer one counts. Where a
        // scene for the second floor doesn't exist, the loop ends at once and its loss stays 0.
        for (const std::string& floor : {card.scene, card.scene + "_floor1"}) {
            const int visits = card.difficulty == DifficultyType::None ? 1 : 4; // who lives there is drawn
            float lost = 0;
            for (int seed = 1; rt::Content::Exists("scenes/" + floor + ".json") && seed <= visits; ++seed)
                lost += Clear(floor.c_str(), card.difficulty, {Weapons_StoneAxe, jacket},
                              static_cast<std::uint64_t>(seed))
                            .lost /
                        static_cast<float>(visits);
            worst = std::max(worst, lost);
        }
        // The word may fit a loss 1.2 times smaller or larger. At 66 that is 55 to 79.2, so 1 and
        // 2 both pass. At 100 it is about 83 to 120, and only 2 does.
        constexpr float slack = 1.2f; // one fight goes better than the next
        // An armed place is told as at least 2, however little it cost here.
        const int least = card.armed ? 2 : 1;
        EXPECT_GE(card.told, std::max(wordFor(worst / slack), least)) << name << " costs " << worst;
        EXPECT_LE(card.told, std::max(wordFor(worst * slack), least)) << name << " costs " << worst;
    }
}

// He stops when half his health is gone, long before the end.
TEST(Balance, NobodyClearsADeadlyPlaceByHimself) {
    FightingHero hero("Taun_City", DifficultyType::None, {Weapons_Katana, kevlar});
    auto& byHimself = *FightingHero::Hero().object->Get<HeroAutoPlay>();
    byHimself.Auto();
    hero.Play(0.1f);
    // Without this, a hero who never began by himself would leave the loop at once, and the checks
    // below would speak of nothing.
    ASSERT_TRUE(byHimself.AutoFlag());
    // At most 900 steps of 0.1, which is 90 seconds. The loop ends earlier when he gives up.
    for (int i = 0; i < 900 && byHimself.AutoFlag(); ++i)
        hero.Play(0.1f);
    EXPECT_LT(PlayerState::Instance->HP, 50);
    // At least three must still be alive, or he stopped too late to prove that the place is beyond
    // him.
    EXPECT_GE(std::ranges::count_if(rt::FindAll<EnemyCharacterController>(),
                                    [](const auto* one) { return !one->IsDead(); }),
              3);
}

// How many come near him, and how tough they are, changes from one to the next.
TEST(Balance, TheHordeIsBeatenWithAnAxeAndWantsMoreThanAShellEach) {
    int killed = 0, blows = 0;
    // The listener writes to locals of this test, so it has to be removed at the end: the event is
    // static and would call it with dead references.
    const int counting = LootCharacterController::Killed.Add([&killed](const auto&) { ++killed; });
    for (const ItemName weapon : {Weapons_Axe, Weapons_Shotgun}) {
        SCOPED_TRACE(rt::EnumName(weapon));
        // Set back for each weapon but not for each seed, so both numbers are sums over three
        // hordes.
        killed = blows = 0;
        float lost = 0;
        for (const std::uint64_t seed : {1, 2, 3}) {
            FightingHero hero("Level01", DifficultyType::None, {weapon, jacket}, seed);
            hero.SendOthersAway();
            // Started after the others were sent away, so that kills and blows belong to the
            // horde.
            ZombieWaveControl::Instance->startSpawnZombies = true;
            hero.Play(0.3f);
            hero.Hold();
            // He must have beaten the whole horde, or the losses below would be those of half a
            // fight.
            EXPECT_EQ(ZombieWaveControl::Instance->Left(), 0);
            lost += hero.lost;
            blows += hero.blows;
        }
        EXPECT_LT(lost / 3, 100);
        EXPECT_GE(killed, 12);
        // More than five blows for four kills, in whole numbers: with 12 killed, 12 * 5 / 4 is 15
        // and he needs at least 16.
        EXPECT_GT(blows, killed * 5 / 4);
    }
    LootCharacterController::Killed.Remove(counting);
}

// The last step of the story wants five brains. No one should have to hunt the same creature for days.
TEST(Balance, TheWayThroughTheBunkersYieldsTheLastMedicine) {
    QuietDevice device;
    std::uint32_t brains = 0, nitrogen = 0;
    for (const char* scene : {"Level03", "bunker_01", "bunker_01_floor1", "CKS_floor1", "bunker_03_floor1"}) {
        // A new world for each scene, so a box isn't counted again with the next one. The sums run
        // over all five.
        rt::World world;
        UseSceneFiles(world);
        app::StartIn(scene);
        world.Frame(0.1f);
        // Nobody is fought here: the boxes are read as they stand in the scene after one frame, so
        // what enemies would drop later isn't in the sum.
        for (const BoxTrigger* box : rt::FindAll<BoxTrigger>(true))
            for (const ItemInit& one : box->content) {
                brains += one.item == ItemName::Resources_BrainsOfZombies ? one.amount : 0;
                nitrogen += one.item == ItemName::Trash_CapacityWithLiquidNitrogen ? one.amount : 0;
            }
    }
    // Checked for the whole way and not for one place, so moving a brain from one bunker to
    // another listed here changes nothing.
    EXPECT_GE(brains, 5u);
    EXPECT_GE(nitrogen, 1u);
}
