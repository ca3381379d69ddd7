/*
 * Collects fed events in queues and turns them, once a frame, into a steady picture of touches,
 * keys and text. The Feed functions only append; NextFrame moves the queues into the state that
 * the questions read, so answers about touches and keys do not change within a frame. An event
 * that would hide an earlier one from the game stays queued for a later frame. Axes stand apart:
 * SetAxis works at once.
 */
#include "runtime/input/input.hpp"

#include <algorithm>
#include <functional>
#include <map>
#include <utility>

namespace rt::Input {
namespace {

// A key enters the list when first fed and stays there until Reset; `down` and `up` last for one
// frame.
struct Key {
    std::string name;
    bool held = false, down = false, up = false;
};
struct FedKey {
    std::string name;
    bool down;
};
struct FedTouch {
    int id;
    Phase phase;
    Vec2 position;
};

struct State {
    std::vector<Touch> touches;
    std::vector<Key> keys;
    // The comparison without a type lets Axis look up a string_view without making a string.
    std::map<std::string, float, std::less<>> axes;
    std::vector<FedTouch> fedTouches;
    std::vector<FedKey> fedKeys;
    std::string text, fedText;
    Vec2 pointer{0};
};
State state;

// Null for a key that was never fed. The pointer holds only until the list grows.
const Key* FindKey(std::string_view name) {
    auto found = std::ranges::find(state.keys, name, &Key::name);
    return found == state.keys.end() ? nullptr : &*found;
}

bool Lifted(const Touch& touch) {
    return touch.phase == Phase::Ended || touch.phase == Phase::Cancelled;
}

// False when the event has to wait: a quick tap must be seen as down in one frame and up in a later one.
bool Take(const FedTouch& fed) {
    auto found = std::ranges::find(state.touches, fed.id, &Touch::id);
    // Moves and ends of a finger that is not down are dropped here, which also swallows a second
    // cancel from LetGo.
    if (found == state.touches.end()) {
        if (fed.phase == Phase::Began)
            state.touches.push_back({fed.id, Phase::Began, fed.position, Vec2(0)});
        if (fed.id == 0)
            state.pointer = fed.position; // a mouse moves without a button, too
        return true;
    }
    // With Began and Ended fed together, the first frame shows Began, the second Ended, and the
    // third has no touch.
    if (found->phase == Phase::Began || Lifted(*found))
        return false;
    if (fed.phase == Phase::Began) { // its end got lost
        // The old touch is shown as cancelled for one frame; the new Began waits until it is gone.
        found->phase = Phase::Cancelled;
        return false;
    }
    // Several moves in a frame add up.
    found->moved += fed.position - found->position;
    found->position = fed.position;
    if (fed.phase == Phase::Moved && found->moved == Vec2(0))
        return true;
    found->phase = fed.phase;
    return true;
}

void TakeTouches() {
    // Lifted touches have been seen for a frame by now. They must go before the loop below
    // overwrites their phase.
    std::erase_if(state.touches, Lifted);
    for (Touch& touch : state.touches) {
        touch.phase = Phase::Stationary;
        touch.moved = Vec2(0);
    }
    std::vector<FedTouch> waiting;
    for (const FedTouch& fed : state.fedTouches) {
        // Once one event of a finger waits, its later ones wait too, or they would overtake it.
        // Other fingers go on.
        bool blocked = std::ranges::find(waiting, fed.id, &FedTouch::id) != waiting.end();
        if (blocked || !Take(fed))
            waiting.push_back(fed);
    }
    state.fedTouches = std::move(waiting);
    // Without touches the pointer stays where it last was.
    if (!state.touches.empty())
        state.pointer = state.touches.front().position;
}

void TakeKeys() {
    for (Key& key : state.keys)
        key.down = key.up = false;
    std::vector<FedKey> waiting;
    for (FedKey& fed : state.fedKeys) {
        auto key = std::ranges::find(state.keys, fed.name, &Key::name);
        // Inserting may move the list, so the iterator is taken anew.
        if (key == state.keys.end())
            key = state.keys.insert(key, Key{fed.name});
        bool blocked = std::ranges::find(waiting, fed.name, &FedKey::name) != waiting.end();
        // A key changes at most once a frame: down, up, down fed together take three frames.
        // Repeats of the present state are swallowed, as when a held key is fed down again.
        if (blocked || (key->held != fed.down && (key->down || key->up))) {
            waiting.push_back(std::move(fed));
        } else if (key->held != fed.down) {
            key->held = fed.down;
            (fed.down ? key->down : key->up) = true;
        }
    }
    state.fedKeys = std::move(waiting);
}

float KeyAxis(const char* negative, const char* otherNegative, const char* positive,
              const char* otherPositive) {
    bool back = KeyHeld(negative) || KeyHeld(otherNegative);
    bool forth = KeyHeld(positive) || KeyHeld(otherPositive);
    // Opposite keys held together cancel out to 0.
    return static_cast<float>(forth) - static_cast<float>(back);
}

} // namespace

const std::vector<Touch>& Touches() {
    return state.touches;
}

Vec2 Pointer() {
    return state.pointer;
}

bool PointerDown() {
    return !state.touches.empty() && state.touches.front().phase == Phase::Began;
}

bool PointerHeld() {
    return !state.touches.empty() && !Lifted(state.touches.front());
}

bool KeyDown(std::string_view name) {
    const Key* key = FindKey(name);
    return key && key->down;
}

bool KeyHeld(std::string_view name) {
    const Key* key = FindKey(name);
    return key && key->held;
}

bool KeyUp(std::string_view name) {
    const Key* key = FindKey(name);
    return key && key->up;
}

float Axis(std::string_view name) {
    // A value of 0 counts as not set and leaves the axis to the keys.
    if (auto set = state.axes.find(name); set != state.axes.end() && set->second != 0)
        return set->second;
    if (name == "Horizontal")
        return KeyAxis("A", "Left", "D", "Right");
    if (name == "Vertical")
        return KeyAxis("S", "Down", "W", "Up");
    return 0;
}

void SetAxis(std::string_view name, float value) {
    state.axes[std::string(name)] = std::clamp(value, -1.f, 1.f);
}

// Named buttons live among the keys; no key bears such a name.
bool Button(std::string_view name) {
    return KeyHeld(name);
}

void SetButton(std::string_view name, bool held) {
    FeedKey(name, held);
}

const std::string& TypedText() {
    return state.text;
}

void FeedTouch(int id, Phase phase, Vec2 position) {
    state.fedTouches.push_back({id, phase, position});
}

void FeedKey(std::string_view key, bool down) {
    state.fedKeys.push_back({std::string(key == "AC Back" ? "Escape" : key), down});
}

void FeedText(std::string_view text) {
    state.fedText += text;
}

void LetGo() {
    // Goes over a copy, for FeedTouch appends to this very queue. Fingers whose Began still waits
    // are not among the touches yet, so the queue has to be searched as well.
    for (const FedTouch& fed : std::vector(state.fedTouches))
        FeedTouch(fed.id, Phase::Cancelled, fed.position);
    for (const Touch& touch : state.touches)
        FeedTouch(touch.id, Phase::Cancelled, touch.position);
    // The same for keys: first those still queued, then those known. For one that is not held by
    // then, the release does nothing.
    for (const FedKey& fed : std::vector(state.fedKeys))
        FeedKey(fed.name, false);
    for (const Key& key : state.keys)
        FeedKey(key.name, false);
}

void NextFrame() {
    TakeTouches();
    TakeKeys();
    state.text = std::exchange(state.fedText, {});
}

void Reset() {
    state = {};
}

} // namespace rt::Input
