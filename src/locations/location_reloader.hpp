#pragma once

#include "runtime/scene/object.hpp"

namespace rt {
class Text;
}

namespace game {

// On the mark of a location on the world map, whose name it bears: some time after the first visit the
// location is forgotten, and the next visit finds it fresh. The time also passes while the game is closed.
class LocationReloader : public rt::Component {
public:
    int ReloadSeconds = 0;
    std::vector<std::string> KeyDeletedName; // what is forgotten: stored keys
    rt::Ref<rt::Object> TimerBorder;
    rt::Ref<rt::Text> TimerOfLocation; // "01:02:05"

    rt::Signal<> Forgotten;

    static bool IsEmptied(const std::string& key); // stored place: he has been there, and left no enemy
    bool IsCleared() const;                        // so are all that belong to it
    void TimeEnterWthrite();                       // the player enters the location "LocName"

    void OnStart() override;
    void OnPause(bool paused) override;
    void OnUpdate() override;
    DESCRIBE(LocationReloader, (rt::Component), ReloadSeconds, KeyDeletedName, TimerBorder, TimerOfLocation,
             TimeEnterWthrite)

private:
    std::string StartKey() const;
    std::string RunsKey() const;
    void TimeLocationTimeCalc();
    void Begin();
    void Forget();

    bool runs_ = false;
    float left_ = 0; // seconds
};

} // namespace game
