// What happens when a step of the story begins, and when it is done.
#include "core/game_scenes.hpp"
#include "core/hints.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/player_state.hpp"
#include "core/raider_status.hpp"
#include "core/resources_prefabs.hpp"
#include "core/the_hero.hpp"
#include "enemies/enemy_character_controller.hpp"
#include "enemies/enemy_movement_controller.hpp"
#include "enemies/location_controller.hpp"
#include "hero/hero_auto_play.hpp"
#include "locations/hinted_pick_up.hpp"
#include "locations/location_settings.hpp"
#include "locations/visitor.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/story/find.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/tutorial/tutorial_progress.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/event_calendar.hpp"
#include "worldmap/events/instantiate_locations.hpp"

#include <algorithm>
#include <array>

namespace game {
using namespace rt;

namespace {

// The one list of actions that put an event on the world map. Starting a step, bringing its event
// back and waiting for the level all go by it, so an action added here takes part in all three.
std::optional<EventKind> ComesToMap(MiaQuestKeyAction action) {
    switch (action) {
    case MiaQuestKeyAction::SpawnHumanitarianAid:
        return kHumanitarianAid;
    case MiaQuestKeyAction::SpawnPlaneCrash:
        return kPlaneCrash;
    case MiaQuestKeyAction::SpawnCarAccident:
        return kCarAccident;
    case MiaQuestKeyAction::SpawnVendor:
        return kVendor;
    default:
        return {};
    }
}

} // namespace

// Goes over the things in the current scene only, so it has to be called again for those that
// appear later. With shown false the same call takes the pointing back.
void MiaQuests::PointAtWhatIsWanted(const MiaQuest& quest, bool shown) {
    const bool yucca = quest.keyAction == MiaQuestKeyAction::HintYucca;
    if (yucca || quest.keyAction == MiaQuestKeyAction::HintWoodStone)
        for (const HintedPickUp* thing : FindAll<HintedPickUp>())
            thing->PointAt(yucca ? Hint::Yucca : Hint::WoodAndStone, shown);
}

void MiaQuests::StartQuestActition(const MiaQuest& quest) {
    using enum MiaQuestKeyAction;
    BringBackToMap(quest);
    // BringBackToMap leaves an event alone that is on the map already. A step that begins goes
    // further and sends its own event anew in either case, after the pause is ended.
    if (const auto event = ComesToMap(quest.keyAction)) {
        // The old one goes, if it is still there: he may have emptied it.
        PlayerPrefsExtend::DeleteKey(kEventPlaces[*event].Key("ActiveLockSave"));
        EventCalendar::EndPause(kEventPlaces[*event]);
        EventCalendar::Send(*event);
    }
    switch (quest.keyAction) {
    case SpawnWalker:
        return SpawnWalkers();
    case HintWoodStone:
        Hints::Ask(Hint::WoodAndStone);
        Hints::Ask(Hint::Auto);
        return News::Urgent(Locale::TextOr("EventShowMessage/PickUp_Tutorial", ""));
    case LookMail:
        return Hints::Ask(Hint::Mail);
    case HintYucca:
        return Hints::Ask(Hint::Yucca);
    case CraftAxe:
        return Hints::Ask(Hint::Craft);
    case HintBuilding:
        kTutorial.Set(false);
        return Hints::Ask(Hint::Building);
    default:
        return;
    }
}

// The house with the steel door and the safe, for as long as he needs what opens them or what lies there, and
// the raiders wait for their share.
static bool WantsTheHouse(const MiaQuest& quest) {
    // SentOut is required for each of the four reasons, not just the first. The raiders' share
    // stops counting once HasFound says so for this step.
    return kRaiderStatus.Get() == RaiderStatus::SentOut &&
           (quest.checkItems == MiaQuestCheckItems::AngleGrinder ||
            quest.checkItems == MiaQuestCheckItems::GasCutting || quest.location.scene == kTipOff ||
            (quest.type == MiaQuestType::RaidersShare && !HasFound(quest.index)));
}

// Their camp, for who has answered them and never been there.
static bool WantsTheCamp(const MiaQuest& quest) {
    // The camp may be the goal of the step or merely lie on the way to it; both count.
    return kRaiderStatus.Get() == RaiderStatus::Called &&
           (quest.location.scene == kRaidersScene || quest.way.scene == kRaidersScene);
}

// Brings back one event at most: the house goes before the camp, and both go before the event of
// the step's own action. If the chosen one is still on the map, nothing is changed.
void MiaQuests::BringBackToMap(const MiaQuest& quest) {
    const auto event = WantsTheHouse(quest)  ? kRaidersTarget
                       : WantsTheCamp(quest) ? kRaiderCamp
                                             : ComesToMap(quest.keyAction);
    if (!event || kEventPlaces[*event].OnMap())
        return;
    EventCalendar::EndPause(kEventPlaces[*event]);
    auto* map = FindFirst<InstantiateLocations>();
    // Away from the map, or below the least level, the event is left in kNextEvent instead. One
    // that waits there already is not replaced.
    if (map && PlayerState::Instance->LVL >= EventCalendar::leastLevel)
        map->InstantHideLocation(*event); // he looks at it just now
    else if (!kNextEvent.Exists())
        kNextEvent.Set(*event);
}

// True only for a step whose own event can't come yet because of his level. If he already stands
// at its location or on its way, he needs no event to get there and the step doesn't wait.
bool WaitsForLevel(const MiaQuest& quest) {
    return ComesToMap(quest.keyAction) && PlayerState::Instance->LVL < EventCalendar::leastLevel &&
           !IsHere(quest.location) && !IsHere(quest.way);
}

// Where they come from. They are his first fights: he may still have nothing but his fists.
class WalkersComeHere : public Component {
public:
    // An upper limit, not a fixed value: with 100, a walker that deals 150 is brought down to 100
    // and one that deals 40 keeps its 40.
    int mostHitDamage = 100; // whatever their kind does elsewhere
    DESCRIBE(WalkersComeHere, (Component), mostHitDamage)
};
REGISTER_COMPONENT(WalkersComeHere)

void SpawnWalkers(const char* kind, std::size_t count) {
    // Without the marker, the prefab or the hero nobody is spawned, and the caller isn't told.
    const Object* marker = FindObject("SpawnZombiesMiaQuest");
    const Object* infected = ResourcesPrefabs::GetPrefabEnemyByName(kind);
    if (!marker || !infected || !TheHero::object)
        return;
    const auto* place = FindFirst<SpawnPlace>();
    const Vec3 middle = marker->transform.Position(), hero = TheHero::object->transform.Position();
    // Stays the choice if none of the points tried below is free.
    Vec3 best = middle;
    float farthest = 0;
    // Tries 25 points, one unit apart, in a square around the marker and keeps the free one
    // farthest from the hero. Without a SpawnPlace in the scene each point passes as free.
    for (int x = -2; x <= 2; ++x)
        for (int z = -2; z <= 2; ++z) {
            const Vec3 point = middle + Vec3(x, 0, z);
            const float distance = glm::distance(point, hero);
            // The distance is compared first, so the spawn check runs only for points that would
            // beat the best so far.
            if (distance > farthest && (!place || place->CheckEmptySpawnPoint(point))) {
                best = point;
                farthest = distance;
            }
        }
    static constexpr std::array<Vec3, 3> places{Vec3(0), Vec3(-3, 0, 3), Vec3(3, 0, -3)};
    // There are places for three, so a count of 5 still gives three walkers. The first stands on
    // the chosen point itself, the others to either side of it.
    for (const Vec3 beside : std::span(places).first(std::min(count, places.size()))) {
        // Only the chosen point was checked, and a place beside it may be off the walkable ground.
        // It is moved to the nearest walkable one, or to the chosen point if none is found.
        const auto ground = NearestWalkable(best + beside, 3);
        Object& walker = Instantiate(*infected, ground.value_or(best), Quat(1, 0, 0, 0),
                                     GameScenes::GetParentOfTag("Enemy"));
        if (auto* legs = walker.Get<EnemyMovementController>())
            legs->isHunting = true; // until he falls or leaves: he may come back with bare hands
        // A marker without WalkersComeHere leaves the damage of their kind untouched.
        const auto* mild = marker->Get<WalkersComeHere>();
        if (auto* teeth = walker.Get<EnemyCharacterController>(); teeth && mild)
            teeth->HitDamage = std::min(teeth->HitDamage, mild->mostHitDamage);
    }
}

// --- the radio

void MiaQuests::PutRadio() {
    // The radio is laid beside the spot where the player appears, so a location without one gets
    // no radio. It is kept in radio_ because picking it up may have to wait.
    const auto* place = LocationSettings::Instance.Get();
    if (!place || !place->PlayerSpawnPosition)
        return;
    const Vec3 spot = place->PlayerSpawnPosition->transform.Position() + Vec3(1, 0, 0);
    radio_ = Instantiate(*LoadTemplate("Resource/walkie"), spot, Quat(1, 0, 0, 0));
    PickUpRadio();
}

void MiaQuests::PickUpRadio() {
    auto* work = TheHero::Get<HeroWork>();
    auto* radio = radio_ ? radio_->Get<WalkieObject>() : nullptr;
    if (!work || !radio || !radio->CanInteract())
        return;
    // While he is still arriving, or the scene is less than 0.2 seconds old, it tries again every
    // 0.1 seconds. Each try looks up hero and radio afresh, so the waiting ends by itself once
    // either is gone or the radio can't be used.
    if (Visitor::IsArriving || Time().SinceSceneLoad() < 0.2f)
        return CallLater([this] { PickUpRadio(); }, 0.1f);
    work->Use(*radio);
}

void MiaQuests::FinishAnimationPickupRadio() {
    // A negative place means that no step waits for the animation; a further call then neither
    // changes a state nor shows a message twice.
    const int first = GetCurrentQuestStatus(MiaQuestStatus::AnimationPickupRadio);
    if (first < 0)
        return;
    // Stored before the message is due, so that leaving within that second doesn't bring the
    // animation back.
    taskList[static_cast<std::size_t>(first)].status = MiaQuestStatus::Briefing;
    SaveMiaQuestsList();
    CallLater([this] { ShowNextMessage(); }, 1);
}

} // namespace game
