#pragma once

#include "rpglayer/slots/player_manager_db.hpp"

namespace game::rpg {

// A task: keeps its own progress and pays its own reward.
class QuestBase : public rt::Component {
public:
    bool IsSuccess = false;
    std::string QuestName, Description, FinishText;
    std::string QuestDisplay; // one line: how far it is
    rt::Ref<PlayerManagerDB> Player;

    virtual void Checking() {} // whether it is done
    virtual void Info() {}     // its texts
    virtual void Abandoned() {}
    virtual void ActioneMessage(const std::string& /*message*/) {} // what happened in the game
    virtual void Rewarded() {}
    virtual void UpdateQuest() {} // each frame
    virtual void SaveQuest(const std::string& /*name*/) {}
    virtual void LoadQuest(const std::string& /*name*/) {}
    virtual void Initialize(PlayerManagerDB& player) { Player = player; }
    DESCRIBE(QuestBase, (rt::Component))
};

// By the name of its kind, as stored; none for any other name: stored text must not choose what is created.
const rt::ComponentType* QuestKind(std::string_view name);

} // namespace game::rpg
