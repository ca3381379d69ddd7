#include "quests/quest.hpp"

#include "hero/after_death.hpp"

namespace game {

namespace {

const int lostByDeath = AfterDeath::GoingHome.Add([] {
    if (Quest::Instance)
        Quest::Instance->QuestDelete();
});

} // namespace

} // namespace game
