#pragma once

namespace game {

// Keeps the items of one container. Components that do so implement it; a change of scene saves them all.
class ObjectSaverLoader {
public:
    virtual ~ObjectSaverLoader() = default;
    virtual void Save() = 0; // into the store; the caller flushes
};

} // namespace game
