#pragma once

#include "effects/follower_card.hpp"
#include "runtime/scene/object.hpp"

namespace rt {
class Text;
}

namespace game {

class FindWayToLocation;

// The name of a place, over it on the map. A tap asks how to get there.
class LocationNameTransformUI : public FollowerCard {
public:
    rt::Ref<FindWayToLocation> place;
    rt::Ref<rt::Text> nameText, danger;
    rt::Ref<rt::Object> timer; // shown while something there has an end
    rt::Ref<rt::Text> timerLabel, timerText;

    void Press();
    void ShowName(); // once more when another takes the place: the next house has its own name
    void OnStart() override;
    DESCRIBE(LocationNameTransformUI, (FollowerCard), nameText, danger, timer, timerLabel, timerText, Press)

private:
    bool Follows() override;
};

// On "UiLocationsAllNameWrapp": gives every place of the map its card.
class PlaceCards : public rt::Component {
public:
    static constexpr int order = -10; // those who count down on a card start later

    rt::Ref<rt::Object> card; // a template

    void OnStart() override;
    DESCRIBE(PlaceCards, (rt::Component), card)
};

} // namespace game
