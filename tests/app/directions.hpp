// A player of the story whom its star, its arrows and the line of the task lead.
#pragma once

#include "app/whole_story.hpp"
#include "hero/player_main_character_controller.hpp"
#include "quests/tutorial/tutorial_pointer.hpp"
#include "worldmap/off_screen_indicator.hpp"

namespace game {

struct Directions : StoryPlay {
    // Reads all that she says before that step.
    void Told(int step, const char* place = "Level01") {
        Stored(step, "", place);
        while (Speaks())
            Tap();
        Play(1.2f);
    }
    // What the star stands over, or the button that is pointed at.
    static const rt::Object* Leads() {
        const OffScreenIndicator* arrow = Star();
        const auto* pointer = rt::FindObject("Hud")->FindPath("GoalWay/Press")->Get<TutorialPointer>();
        return arrow->target ? arrow->target.Get() : pointer->At() ? pointer->At()->object : nullptr;
    }
    static PlayerMainCharacterController& Hero() { return *PlayerMainCharacterController::Instance; }
    void TapAt(rt::Vec2 pixel) {
        rt::Input::FeedTouch(0, rt::Input::Phase::Began, pixel);
        Play(0.1f);
        rt::Input::FeedTouch(0, rt::Input::Phase::Ended, pixel);
        Play(0.1f);
    }
};

} // namespace game
