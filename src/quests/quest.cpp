/*
 * Ties the running quest to death and to errand deals: death deletes it, an errand's deal finishes
 * it, and without an Instance both do nothing.
 */
#include "quests/quest.hpp"

#include "hero/after_death.hpp"
#include "trade/deal.hpp"

namespace game {

namespace {

const int lostByDeath = AfterDeath::GoingHome.Add([] {
    if (Quest::Instance)
        Quest::Instance->QuestDelete();
});

const bool errands =
    Deal::Errand.Answer([] { return Quest::Instance ? Quest::Instance->GetBlueprint() : 0; });
const int handedOver = Deal::Done.Add([](const Deal& deal) {
    if (Quest::Instance && deal.ForErrand())
        Quest::Instance->QuestFinish();
});

} // namespace

} // namespace game
