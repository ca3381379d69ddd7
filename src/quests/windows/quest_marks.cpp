/*
 * Carries the goals of the running quests onto the world map: a mark on the cards of matching
 * places, and a target for the arrows at the map's edge. Both components draw once in OnStart and
 * again when Quest or NextGoal reports a change, each time from a new RunningQuests list. DangerAt
 * stands apart and answers for a single goal.
 */
#include "quests/windows/quest_marks.hpp"

#include "core/location_name.hpp"

#include "quests/errands/quest.hpp"
#include "quests/guide/next_goal.hpp"
#include "quests/place_on_map.hpp"
#include "quests/windows/quest_texts.hpp"
#include "runtime/interface/rect.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/off_screen_indicator.hpp"
#include "worldmap/place_card.hpp"

#include <algorithm>

namespace game {
using namespace rt;

// The first place that has the popup component and leads to the goal decides; with no such place
// the default DangerLook comes back.
DangerLook DangerAt(const QuestLocation& goal) {
    for (const FindWayToLocation* place : AllPlaces())
        if (const auto* told = place->object->Get<LocationDangerAndLootToPopup>();
            told && LeadsTo(goal, *place))
            return told->LookNow();
    return {};
}

// On the card of a place.
class QuestMark : public Component {
public:
    Ref<Object> mark;

    void OnStart() override {
        Quest::Changed.Add(*this, [this] { Show(); });
        NextGoal::Changed.Add(*this, [this] { Show(); });
        Show();
    }
    DESCRIBE(QuestMark, (Component), mark)

private:
    void Show() {
        const auto* card = object->Get<LocationNameTransformUI>();
        mark->SetActive(card && card->place &&
                        std::ranges::any_of(RunningQuests(), [card](const QuestEntry& quest) {
                            // A quest marks its next stop and also the places in alsoAt, so one
                            // quest can put a mark on several cards.
                            return LeadsTo(quest.location, *card->place) ||
                                   std::ranges::any_of(quest.alsoAt, [card](const QuestLocation& also) {
                                       return LeadsTo(also, *card->place);
                                   });
                        }));
    }
};
REGISTER_COMPONENT(QuestMark)

// On an arrow at the map's edge: makes it one that points at the goal of the first quest of its kind.
class QuestArrow : public Component {
public:
    QuestStarter starter = QuestStarter::Adventurer;

    void OnStart() override {
        Quest::Changed.Add(*this, [this] { Aim(); });
        NextGoal::Changed.Add(*this, [this] { Aim(); });
        Aim();
    }
    DESCRIBE(QuestArrow, (Component), starter)

private:
    void Aim() {
        auto& arrow = *object->Get<OffScreenIndicator>();
        // Cleared first, so an arrow whose quest has ended keeps no old target.
        arrow.target = nullptr;
        arrow.sign = nullptr;
        // Quests of this kind without a place on the map are passed over: if the first has none
        // and the second has one, the arrow takes the second.
        for (const QuestEntry& quest : RunningQuests())
            if (const auto* place = quest.questStarter == starter ? PlaceOnMap(quest.location) : nullptr) {
                arrow.target = place->object;
                if (place->card)
                    arrow.sign = place->card->object->Get<QuestMark>()->mark->Get<UiRect>();
                return;
            }
    }
};
REGISTER_COMPONENT(QuestArrow)

} // namespace game
