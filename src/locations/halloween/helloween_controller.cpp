// The ball at the end of October: the hero's lamps burn, and the chest with the sword stays locked while the
// guests live.
#include "core/news.hpp"
#include "core/this_place.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/container_object.hpp"
#include "locations/location_settings.hpp"
#include "locations/visitor.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/text/locale.hpp"

#include <fmt/format.h>

namespace game {
using namespace rt;

// What the hero reads when he first comes.
class HelloweenPopup : public Component {
public:
    static inline Ref<HelloweenPopup> Instance;
    Ref<Panel> container;

    void OnCreate() override { Instance = this; }
    DESCRIBE(HelloweenPopup, (Component), container)
};
REGISTER_COMPONENT(HelloweenPopup)

class HelloweenController : public Component {
public:
    static inline bool OpenChest = false;
    static std::size_t Guests() { // still on their feet, their host aside
        const auto* place = LocationSettings::Instance.Get();
        return place && !place->EnemyBaseControllers.empty() ? place->EnemyBaseControllers.size() - 1 : 0;
    }

    void OnCreate() override { Lamps(true); }
    void OnStart() override {
        OpenChest = false;
        StartRoutine(CheckEnemys());
    }
    void OnDestroy() override { Lamps(false); }
    DESCRIBE(HelloweenController, (Component))

private:
    static void Lamps(bool on) {
        if (Visitor::Instance)
            Visitor::Instance->FlashlightState(on, on, 1);
    }
    // The host may live on: what the chest holds is meant for him.
    Routine CheckEnemys() {
        co_await Seconds{2};
        if (HelloweenPopup::Instance && ThisPlace::Keeps() && !ThisPlace::ComesBack())
            HelloweenPopup::Instance->container->Show();
        while (Guests() > 0)
            co_await Seconds{2};
        OpenChest = true;
        News::Urgent(Locale::TextOr("Celebrate/Helloween/AllWereKilled", ""));
    }
};
REGISTER_COMPONENT(HelloweenController)

class HelloweenContainer : public ContainerObject {
public:
    void ApplyIteraction() override {
        if (!HelloweenController::OpenChest)
            News::Urgent(fmt::format("{} ({})", Locale::TextOr("Celebrate/Helloween/ShouldKillAll", ""),
                                     HelloweenController::Guests()));
        else if (auto* chest = object->Get<BoxTrigger>())
            chest->Use();
    }
    DESCRIBE(HelloweenContainer, (ContainerObject))
};
REGISTER_COMPONENT(HelloweenContainer)

} // namespace game
