// What can be asked for: content/quests/errands.json. Places and things are named there by their position in
// their list, counted from 0.
#pragma once

#include "quests/errands/task.hpp"

#include <vector>

namespace game {

struct QuestRow {
    QuestType type = QuestType::Static;
    int location = -1, item = -1; // -1: none, or drawn
    bool locked = false;
    int count = 0;
    QuestGroup group = QuestGroup::None;
    int price = 0, weight = 0;
    std::vector<int> grounds;      // places where those live whom it wants killed, or what it takes is found
    rt::Asset<rt::Sprite> picture; // of what has to be killed, or where
    DESCRIBE(QuestRow, (), type, location, item, locked, count, group, price, weight, grounds, picture)
};

struct QuestUnlock {
    int found = 0, opens = 0; // positions: one's thing is found, the other can be given
    DESCRIBE(QuestUnlock, (), found, opens)
};

struct QuestTables {
    std::vector<QuestLocation> locations;
    std::vector<QuestThing> items;
    int drawnLocations = 0, drawnItems = 0; // the first ones, among which errands are drawn
    int gentleLocations = 0;                // of these, for who has brought him nothing yet
    // Their positions, the raiders' behind the adventurer's, are in the keys of saved games: new ones only
    // behind the last of the raiders'.
    std::vector<QuestRow> adventurer, raiders;
    std::vector<QuestUnlock> unlocks;
    DESCRIBE(QuestTables, (), locations, items, drawnLocations, drawnItems, gentleLocations, adventurer,
             raiders, unlocks)

    static const QuestTables& Get();
};

// The adventurer's task of that number, with a place and a thing drawn where its row leaves them open.
Task Errand(int number, bool gentle = false);
std::vector<Task> Errands();
std::vector<Task> RaidersTasks();

} // namespace game
