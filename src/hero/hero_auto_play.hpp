#pragma once

#include "core/hook.hpp"
#include "hero/hero_work.hpp"

namespace game {

// He works a place by himself: fights who comes close, gathers all he can reach and carry.
class HeroAutoPlay : public rt::Component {
public:
    static inline rt::Signal<const std::string&>
        AutoEnded; // why: "Death", "Badly hurt", "Inventory full", "Goal gathered", "Tool broken",
                   // "Tool missing" or "Location empty"
    static inline rt::Signal<const std::string&, const std::string&>
        Stopped;                                 // the same, and in words for the player
    static inline Hook<HeroWork::Wish()> Wished; // what he should gather first; an empty one: nothing special

    bool AutoFlag() const { return run_.has_value(); } // he does
    bool IsSentFor(const IInteractable& thing) const;  // it is what he should gather first
    bool IsBadlyHurt() const;                          // too much to go on by himself

    void Auto(); // the button: on and off
    void DisableAuto();
    void End(const std::string& why, std::string inWords);
    void ReportFullBag(); // once in a run
    // The last slots stay free for what the goal takes and what he finds in boxes, until he is told to go on.
    bool LeavesInPlace(const IInteractable& thing);
    void ToolBroke(bool wasSentForIt); // and he has no other

    void OnCreate() override;
    DESCRIBE(HeroAutoPlay, (rt::Component))

private:
    struct Run {
        int health = 0;      // when it began
        bool wished = false; // there was something to gather for then
        bool toldFull = false, toolBroke = false;
        bool fillsBag = false, leftSome = false;
        std::string broke{}, disarmed{}; // what he says of the last thing that did, and that he held
    };
    bool WorksAlready() const;
    void Start();
    void Step();
    bool MustFight() const; // rather than go on gathering
    bool TooHurtToGoOn() const;
    rt::Routine AutoRoutine();

    std::optional<Run> run_;  // none: the player decides
    bool toldNoRoom_ = false; // what the goal takes didn't fit, and he stopped
    bool toldOfRest_ = false; // he left things where they are, and stopped
    rt::RoutineHandle autoRoutine_;
};

} // namespace game
