// Wakes those who lie in wait, as soon as the hero comes. Those who have woken are kept by the place like any
// other, so they don't lie here again.
#include "locations/i_mechanism.hpp"
#include "locations/traps/hero_zone.hpp"
#include "runtime/scene/world.hpp"

namespace game {
using namespace rt;

class BunkerEnemyTrigger : public HeroZone, public IMechanism {
public:
    std::vector<Ref<Object>> enemies; // switched off at first
    std::string uniqueName;           // by which the place keeps it

    std::string UniqueName() const override { return uniqueName; }
    bool IsOpen() const override { return woken_; }
    void Restore(bool open, bool) override {
        woken_ = open;
        for (const auto& enemy : open ? std::exchange(enemies, {}) : std::vector<Ref<Object>>())
            Destroy(enemy.Get());
    }
    void OnCreate() override { object->SetTag("DoorOpen"); } // the place stores it
    DESCRIBE(BunkerEnemyTrigger, (HeroZone), enemies, uniqueName)

protected:
    void HeroCame() override {
        woken_ = true;
        for (const auto& enemy : enemies)
            if (enemy)
                enemy->SetActive(true);
    }

private:
    bool woken_ = false;
};
REGISTER_COMPONENT(BunkerEnemyTrigger)

} // namespace game
