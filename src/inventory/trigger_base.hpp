#pragma once

#include "runtime/scene/component.hpp"

namespace rt {
class Panel;
}

namespace game {

class Player;

// Something in the world that the player uses: a box, a station, a trader. He uses one at a time, for as long
// as its window stays open.
class TriggerBase : public rt::Component {
public:
    virtual rt::Panel* window() const { return nullptr; } // may be shared with others of its kind
    virtual bool CanUse(Player&) const { return true; }
    virtual bool CanUnUse(Player&) const { return true; }

    bool Use();               // by the current player; whether it is used now
    bool Use(Player& player); // ends the use of another one first
    bool UnUse();
    bool InUse() const { return used_ == this; }
    static TriggerBase* Used() { return used_.Get(); }

    void OnDisable() override { UnUse(); }
    DESCRIBE(TriggerBase, (rt::Component))

protected:
    virtual void OnTriggerUsed(Player& player) = 0; // before the window opens
    virtual void OnTriggerUnUsed() = 0;

private:
    static inline rt::Ref<TriggerBase> used_;
    static inline rt::Ref<Player> by_;
    int listening_ = 0;
};

} // namespace game
