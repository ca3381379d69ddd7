#pragma once

#include "core/hook.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/component.hpp"
#include "runtime/scene/object.hpp"

#include <functional>
#include <optional>

namespace rt {
class Sprite;
}

namespace game {

class IInteractable;
enum class InteractionType;
enum class RequiredInstrument;

// The hero's work: what he would use now, his way there, and doing it. What stands where:
//   hero_work.cpp         orders, the work itself, what its clips report
//   hero_work_way.cpp     where he can do it, and getting there
//   hero_work_search.cpp  what is near, fits his tools, and has room
class HeroWork : public rt::Component {
public:
    using Wish = std::function<bool(const IInteractable&)>;
    static inline rt::Signal<const rt::Asset<rt::Sprite>&>
        WorkSeen; // each frame: what he would use now, or with

    // From how many metres away he goes there before all else, because the story has marked it; else 0.
    static inline Hook<float(const IInteractable&)> MarkedFrom;

    std::vector<std::string> InteractionTag{"Resource", "Bench", "Trap"};
    float resourcesSearchRange = 10; // metres
    rt::Ref<rt::Object> interactionTarget;
    rt::Ref<IInteractable> interactionObject;        // of the target
    rt::Ref<IInteractable> iteractedObject;          // of the work in progress
    RequiredInstrument interactionCheckInstrument{}; // found by the latest test
    bool noRoomForWish = false;                      // by himself: what he should gather first doesn't fit

    // What the button asks of him.
    enum class State {
        Rests,
        Coming,       // there, to work for as long as the button is held
        ComingForOne, // the button was let go on the way: once
        Working,      // stroke after stroke
        LetGo,        // the button is up: he ends the stroke, and stays with his target until he moves
        Held,         // the button is held, but there is nothing more to do
    };
    bool InteractionFlag() const { return state_ == State::Working || state_ == State::Held; }
    bool IsMovingToInteract() const { return state_ == State::Coming || state_ == State::ComingForOne; }
    bool InAStroke() const; // he goes on with his target, and looks for nothing else until its end
    bool LockInteractionTarget() const { return state_ == State::Working || state_ == State::LetGo; }

    void Interact();                       // with the target; goes there first
    void Use(IInteractable& interactable); // goes there; a tree or rock he works at to the end
    void StopInteract();                   // the button is up
    void StopMovingToInteractable();
    void SetInteractionFlag(bool value);
    bool StopSearching(); // whether he did
    void BreakOff();      // a search, or a work of many blows: so that he has his hands free to strike back
    void StopAll();       // he dies, or is somewhere else

    static bool TakesBlows(InteractionType type); // of a tool, one after the other

    void FindInteractable();
    void DeselectAllObjects(); // nothing near is marked any more
    // Whether he needs no tool for it or carries one that fits.
    bool CanInteract(IInteractable& interactable);
    bool IsAtHand(const IInteractable& interactable) const;
    bool Reaches(const IInteractable& interactable) const; // a way leads to where he can do it
    // All round it, those on his side first: where he could stand to use it, whether or not a way leads
    // there.
    std::vector<rt::Vec3> PlacesAt(const IInteractable& interactable) const;
    // Where he stands before the first door that opens by itself on the way to one of these, or to the
    // threshold from which he uses what stands right behind it. None: no such door keeps him from it.
    std::optional<rt::Vec3> BeforeItsDoor(const IInteractable& interactable) const;
    // For the player; empty: nothing of that kind is near, or he has the tool that the nearest takes.
    std::string LacksToolFor(const Wish& among) const;

    // --- called by clips
    void Hit();
    void AttackCompleted(); // the end of every stroke
    void PickUpOrInteractionCompleted();
    void PlayInstrumentEffect();

    void OnCreate() override;
    DESCRIBE(HeroWork, (rt::Component), InteractionTag, Hit, AttackCompleted, PickUpOrInteractionCompleted,
             PlayInstrumentEffect)

private:
    static constexpr float kWithin = 1; // metres: so near lies what something kept that he broke open
    void LeaveTarget();                 // the search may choose another
    void InteractWith(rt::Ref<rt::Object> sentTo); // none: with what is nearest, after a blow too
    void SearchWhatHeBroke();
    bool ByHimself() const;

    // --- the search
    bool MayUse(IInteractable& interactable) const;
    bool MeansWall(const IInteractable& wall) const;
    bool Suits(IInteractable& interactable);
    float Inviting(const IInteractable& interactable) const;
    float HowFar(const IInteractable& interactable) const; // metres, by the way there
    void ShowInteractionIcon();
    std::string WhyNothingToUse() const;

    // --- the way
    struct Way {
        rt::Vec3 goal;
        float stoppingDistance;
    };
    bool StandsAt(const IInteractable& interactable, rt::Object*& lookAt) const;
    static bool IsServedFrom(rt::Vec3 feet, const IInteractable& interactable);
    std::optional<Way> WayTo(const IInteractable& interactable) const;
    bool HasASaferPlace(const IInteractable& interactable) const; // than where he stands
    void Walk(Way way);

    // --- the work
    void Begin(IInteractable& interactable, rt::Object* lookAt);
    const char* WreckingTrigger(bool interior) const;
    void CheckCraftHints();

    State state_ = State::Rests;
    int walkEnd_ = 0;                                     // listener of the walk
    bool usesAfterBlow_ = false, pressedBriefly_ = false; // the button, in the middle of a blow
    rt::Ref<rt::Object> begun_; // what he breaks open, also while he fights in between
    bool tapped_ = false;       // no button is held: he works on until the player wants something else
    bool hasJustUsed_ = false;  // something other than a wall, and stands there still
    bool noRoomForIt_ = false;  // what lies nearest would not fit into his bag
};

} // namespace game
