#pragma once

#include "rpglayer/quests/quest_base.hpp"
#include "rpglayer/screens/style_manager.hpp"

namespace game::rpg {

// Tasks that were taken, and what can be done with them.
class QuestLog : public rt::Component {
public:
    static inline rt::Signal<> HandedIn; // its reward is paid

    rt::Ref<rt::Object> TextFloating;
    std::vector<rt::Ref<QuestBase>> Quests; // those of a trader are gone with his scene
    rt::Ref<PlayerManagerDB> Player;

    virtual bool QuestHavedCheck(const QuestBase& quest) const = 0;
    QuestBase& GetExistQuest(QuestBase& refQuest) const;
    void QuestPreparing(QuestBase& quest) { quest.Info(); }
    void AddQuest(QuestBase& quest);
    void RemoveQuest(QuestBase& quest);
    void ReadEventMessage(const std::string& message);
    void QuestCompleteCheck(QuestBase& quest);
    void addText(const std::string& text, rt::Vec3 position);
    void SaveQuests(const std::string& name);
    void LoadQuests(const std::string& name);

    void OnUpdate() override;
    DESCRIBE(QuestLog, (rt::Component), TextFloating, Quests, ReadEventMessage)

protected:
    std::vector<QuestBase*> Living() const;
    virtual rt::Vec3 NewsPlace(const QuestBase& quest) const = 0;
};

// The player's. Of each kind of quest he has one at most.
class PlayerQuestManager : public QuestLog {
public:
    InterfaceSkin skin;

    bool QuestHavedCheck(const QuestBase& quest) const override;
    void DrawQuestList();

    void OnStart() override { skin = SkinOfScene(); }
    DESCRIBE(PlayerQuestManager, (QuestLog))

private:
    rt::Vec3 NewsPlace(const QuestBase& quest) const override;
};

// The older log, for scenes without a player's screen: holds the very quests it is given, tells its news
// where it stands, and draws its own list and window. Registered by this name since the survival game has a
// QuestManager.
class RpgQuestManager : public QuestLog {
public:
    bool showQuest = false; // its window is open
    rt::Ref<QuestBase> currentQuestShowing;

    bool QuestHavedCheck(const QuestBase& quest) const override;
    void OnStart() override; // the scene may have given it tasks
    void OnGui() override;
    DESCRIBE(RpgQuestManager, (QuestLog))

private:
    rt::Vec3 NewsPlace(const QuestBase&) const override { return object->transform.Position(); }
    void DrawWindow();
};

} // namespace game::rpg
