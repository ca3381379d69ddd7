/*
 * Tells the story when the hero comes up to something he was sent to see, and finds for a step the
 * first such thing that he isn't standing at.
 */
#include "quests/story/sight.hpp"

#include "locations/traps/hero_zone.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

class StorySight : public HeroZone {
public:
    int step = 0;
    DESCRIBE(StorySight, (HeroZone), step)

protected:
    void HeroCame() override {
        if (MiaQuests::Instance)
            MiaQuests::Instance->MiaQuestVisitAreaFinish();
    }
};
REGISTER_COMPONENT(StorySight)

Object* StillToSee(int step) {
    for (const StorySight* sight : FindAll<StorySight>())
        if (sight->step == step && !sight->Hero())
            return sight->object;
    return nullptr;
}

} // namespace game
