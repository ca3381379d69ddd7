#pragma once

#include "worldmap/events/event_place.hpp"

namespace game {

// How long a place stays on the map. The time also passes while the game is closed.
class EventLife {
public:
    explicit EventLife(const EventPlace& eventPlace) : place_(eventPlace) {}

    std::optional<float> Left() const; // seconds, wherever the player is; none: it isn't on the map
    float Restore() const;             // the same, or a new life
    void Save(float left) const;
    void Publish(float left) const;           // for those who ask whether the way there is worth it
    bool HeldByPlayer() const;                // he is there, on his way there, or still on his way from there
    static std::string Countdown(float left); // "00:59:59", with days "01:01:01:01"

private:
    float NewLife() const;
    const EventPlace& place_;
};

} // namespace game
