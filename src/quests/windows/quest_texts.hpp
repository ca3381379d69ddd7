// What the windows say of a quest.
#pragma once

#include "quests/errands/task.hpp"
#include "runtime/render/assets.hpp"
#include "runtime/scene/routine.hpp"

#include <optional>

namespace game {

struct QuestEntry { // a row of the list
    QuestStarter questStarter = QuestStarter::None;
    int questIndex = -1; // of an errand, its position
    rt::Asset<rt::Sprite> icon;
    std::string text;
    QuestLocation location; // where to go next
    bool tick = false;      // found, or done
    std::optional<double> secondsLeft{};
    std::vector<QuestLocation> alsoAt{}; // other places that serve as well
};

struct QuestDetail {
    std::string name; // whose quest it is
    rt::Asset<rt::Sprite> avatar;
    std::string description, goal, prize;
    rt::Asset<rt::Sprite> prizePicture{};
    // Of the raiders' tasks
    bool ofRaiders = false;  // he can throw them all up
    int price = 0;           // gold that spares it; 0: nothing does
    bool toHandOver = false; // things that he brings to them
    bool enough = false;     // he has them
};

std::vector<QuestEntry> RunningQuests();
QuestDetail DetailOf(const QuestEntry& quest);
class QuestBook;
QuestEntry RaidersEntry(const QuestBook& raiders, int index);
QuestDetail RaidersDetail(const Task& task);

std::string NoMoreAt(const QuestLocation& place); // a line: why he is sent elsewhere; "" for no place
std::string Description(const Task& errand);      // in the adventurer's words
std::string Goal(const Task& errand);             // what to bring, and from where

} // namespace game
