/*
 * Turns a goal that is already decided into the text of the guide. Beginning chooses the opening
 * words by goal.begins, and TextOf hangs the other parts on it in a fixed order. Listed gives ""
 * for an empty list, so a part without things adds nothing and needs no check of its own.
 */
#include "quests/guide/goal_text.hpp"

#include "core/player_state.hpp"
#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "quests/place_on_map.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/events/event_calendar.hpp"

namespace game {
using namespace rt;

namespace {

std::string Named(ItemName item) {
    return ItemManager::database()[item].nameLocalize();
}

std::string Listed(const char* term, const Needs& items) { // the first few; "" without any
    constexpr std::size_t most = 3;
    std::string things;
    std::size_t named = 0;
    // The no-break space keeps an amount on the same line as its name.
    for (const auto& [item, count] : items)
        if (named++ < most)
            things += (things.empty() ? "" : ", ") + Named(item) + "\u00a0" + std::to_string(count);
    // The loop counts on past the third item, so named is now the number of all of them: with
    // five, three are told and "AndMore" gets 2.
    if (named > most)
        things +=
            " " + Locale::Fill(Locale::TextOr("HUD/AndMore", ""), "count", std::to_string(named - most));
    return things.empty() ? "" : Locale::Fill(Locale::TextOr(term, ""), "things", things);
}

std::string WithPlace(const char* term, const QuestLocation& place) {
    return Locale::Fill(Locale::TextOr(term, ""), "place", PlaceName(place));
}

std::string Beginning(const NextGoal& goal) {
    using enum NextGoal::Says;
    switch (goal.begins) {
    case Nothing:
        return "";
    case ThatSheCalls:
        return Locale::TextOr("Quest_popup/MiaCalls_Short", "");
    case ToFetch:
        return Listed("HUD/FetchMine", goal.stored) +
               (goal.elsewhere ? ". " + WithPlace("HUD/GoTo", goal.place) : "");
    case ToReachLevel:
        return Locale::Fill(Locale::Fill(Locale::TextOr("HUD/ReachLevel", ""), "level",
                                         std::to_string(EventCalendar::leastLevel)),
                            "now", std::to_string(PlayerState::Instance->LVL));
    case ToPlace:
        return Locale::Fill(Locale::TextOr("HUD/PlaceFirst", "Place at home first: {[thing]}"), "thing",
                            Named(goal.furniture));
    case WhereToGo:
        return WithPlace("HUD/GoTo", goal.step.location);
    case WhatToDo:
        return Counted(goal.step.shortMessage + (goal.seesIt ? "_Here" : ""), goal.step);
    }
    return "";
}

std::string Ready(const NextGoal& goal) {
    return Listed(goal.keptAtHome ? "HUD/ReadyAtHome" : "HUD/Stored", goal.stored);
}

} // namespace

std::string Missing(const Needs& lacking) {
    return Listed("HUD/Missing", lacking);
}

std::string TextOf(const NextGoal& goal) {
    std::string text = Beginning(goal);
    if (goal.alive > 0)
        text += " (" + std::to_string(goal.alive) + ")";
    if (goal.hoursToShare > 0)
        text += Locale::Fill(Locale::TextOr("HUD/ShareIn", ""), "hours", std::to_string(goal.hoursToShare));
    // Beginning has already told the stored things and the place, and going on could tell them
    // twice.
    if (goal.begins == NextGoal::Says::ToFetch)
        return text;
    text += Missing(goal.missing) + Listed("HUD/TraderWants", goal.askedByTrader);
    if (goal.firstMade != kNoItem)
        text += Listed("HUD/FirstMake", {{goal.firstMade, 1}});
    // What he has is told at most once: here, before the place where the rest is found, if he
    // still lacks something, or at the very end if nothing is lacking and nothing needs repair.
    // With only a repair open it isn't told here at all.
    if (!goal.lacking.empty())
        text += Ready(goal);
    if (goal.elsewhere)
        text += WithPlace("HUD/FoundIn", goal.step.source);
    if (goal.blowsUp)
        text += Locale::TextOr("HUD/BlowsUp", "");
    // Listed fills in the thing and its count, then the outer Fill puts the station into the same
    // text.
    if (goal.work)
        text += Locale::Fill(Listed("HUD/AtStation", {{goal.work->item, goal.work->count}}), "station",
                             Named(goal.work->station));
    text += Listed("HUD/ForRepair", goal.forRepair);
    if (goal.lacking.empty() && goal.forRepair.empty())
        text += Ready(goal);
    return text;
}

} // namespace game
