// When what was set in the store reaches the disk.
#pragma once

#include "runtime/scene/signal.hpp"

#include <functional>

namespace game::PlayerPrefsExtend {

// Only Save brings changes to the disk, and all of them: before, it has everybody put what he holds in memory
// into the store. So what lies on the disk was true at one moment, however the game ends.
inline rt::Signal<> Saving;
bool Save(); // false when the disk refuses; the next call tries again

// While one lives, Save only takes note: all that is set meanwhile reaches the disk in one go at its end, or
// nothing of it. For what must not be seen half done after a kill.
class OneCommit {
public:
    OneCommit();
    ~OneCommit();
    OneCommit(const OneCommit&) = delete;
    OneCommit& operator=(const OneCommit&) = delete;
};

// Puts what `write` sets in place of the whole store, on the disk too. When it throws or the disk refuses,
// everything is as before and the exception comes out.
void Rewrite(const std::function<void()>& write);

} // namespace game::PlayerPrefsExtend
