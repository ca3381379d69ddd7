#pragma once

#include "runtime/scene/component.hpp"
#include "runtime/scene/signal.hpp"

namespace game {

// A button to the game's page in a social network; hidden when the settings name no address.
class LinkToSocial : public rt::Component {
public:
    enum Network { Fb, Vk };
    static inline rt::Signal<Network> Opened;

    void OpenFb() { Open(Fb); }
    void OpenVk() { Open(Vk); }

    int network = Fb; // whose button this is
    void OnStart() override;
    DESCRIBE(LinkToSocial, (rt::Component), network, OpenFb, OpenVk)

private:
    static void Open(Network network);
};

} // namespace game
