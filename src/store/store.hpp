#pragma once

#include "runtime/interface/widgets.hpp"

namespace game {

// The store's window. There are no goods yet, and it says so.
class Store : public rt::Component {
public:
    static inline rt::Ref<Store> Instance;
    rt::Ref<rt::Panel> mainMenuStore;
    int category = 0; // the one last asked for: 4 coins, 5 medicine, 0 the first

    void OpenShop(const std::string& source, int wanted); // source: where the player came from

    void OnCreate() override { Instance = this; }
    DESCRIBE(Store, (rt::Component), mainMenuStore)
};

} // namespace game
