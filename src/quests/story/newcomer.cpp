// The first infected of another kind comes home to the hero after a step of the story: announced, so that he
// is ready for it.
#include "core/news.hpp"
#include "quests/story/mia_quests.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

class Newcomer : public Component {
public:
    int after = 0;             // the step's index
    std::string kind, warning; // "Enemy/Flush_new"; the term of what the player reads before
    float seconds = 6;         // between that and its coming

    void OnStart() override {
        MiaQuests::Done.Add(*this, [this](const MiaQuest& step) {
            if (step.index == after)
                CallLater([this] { Announce(); }, seconds);
        });
    }
    DESCRIBE(Newcomer, (Component), after, kind, warning, seconds)

private:
    void Announce() {
        News::Urgent(Locale::TextOr(warning, ""));
        CallLater([this] { SpawnWalkers(kind.c_str(), 1); }, seconds);
    }
};
REGISTER_COMPONENT(Newcomer)

} // namespace game
