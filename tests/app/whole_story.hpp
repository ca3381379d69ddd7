// A player of the story, and the shortest way through each of its steps.
#pragma once

#include "core/device.hpp"
#include "core/raider_status.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/render/screen.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"

#include <optional>

namespace game {

class BoxTrigger;
class EnemyCharacterController;
class InteractionObject;
class OffScreenIndicator;
class ResourceNode;
enum class DifficultyType;

// Started at home, with the story on.
struct StoryPlay : testing::Test {
    Device device;
    std::optional<rt::World> world;

    void SetUp() override;
    void TearDown() override;
    void Start(const std::string& scene, DifficultyType difficulty);
    void Start(const std::string& scene); // of no difficulty of its own
    void Play(float seconds);
    static MiaQuests& Story() { return *rt::FindFirst<MiaQuests>(); }
    static rt::Object& Radio() { return *rt::FindObject("Hud")->FindPath("RadioMessage/Panel"); }
    static std::string Message() { return Radio().FindPath("Frame/Text")->Get<rt::Text>()->text; }
    static const OffScreenIndicator* Star();
    bool Speaks() { return rt::FindObject("Hud") && Radio().Get<rt::Panel>()->shown; }
    void AwaitHer(); // what he remarked himself is read first
    void Tap();
    // A player for whom the story stands before that step.
    void Stored(int step, const std::string& more = "", const char* place = "Level01");
    // Reads on until a step begins that is none of these.
    int ReadOn();
    int Index() { return Story().CurrentQuest() ? Story().CurrentQuest()->index : 0; }
    static void GoAndSee(const rt::Object& sight);
};

// Plays whatever the story asks for, the shortest way that a player has.
struct WholeStory : StoryPlay {
    std::vector<int> done, wanted;
    const int noted = MiaQuests::Done.Add([this](const MiaQuest& quest) { done.push_back(quest.index); });
    ~WholeStory() override { MiaQuests::Done.Remove(noted); }

    void KillAndGo(const std::string& scene, DifficultyType difficulty);
    void Read();
    static void Work(InteractionObject& thing);
    static void FellOrBreak(ResourceNode& node);
    static void Kill(EnemyCharacterController& enemy);
    static void Kill(const char* infected, int count);
    static void Give(ItemName item, std::uint32_t count);
    void Make(int blueprintId, int times);
    static void Search(BoxTrigger& box);
    static void Stand(ItemName built, int count);
    static void LookIntoTheBuildingWindow();

    // --- the raiders, as a player meets them
    static int Status() { return kRaiderStatus.Get(); }
    void AnswerTheirCall();
    void TalkToTheBoss();
    void DoTheirTasks();               // bought off, all of them
    static void BreakIn();             // into the house of their tip, through the first wall
    static void OpenTheSafe();         // there, behind the steel door
    void ShareWithThem(ItemName item); // all that he carries

    void Do(const MiaQuest& quest);

    void PlayStep(const MiaQuest& step);
    void PlayFrom(int index);
};

} // namespace game
