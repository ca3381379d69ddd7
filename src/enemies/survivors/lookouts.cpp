#include "characters/base_character_controller.hpp"
#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "enemies/noise/noise_controller.hpp"
#include "enemies/survivors/zozezuri_character_controller.hpp"
#include "enemies/survivors/zozezuri_movement_controller.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <cmath>

namespace game {
using namespace rt;

// The armed people of its place stand about until they have a reason to fight: the hero comes close, he hurts
// them, or it is so loud that a second wave of infected comes. So he sees them first, and chooses.
class Lookouts : public Component {
public:
    static constexpr int order = -1; // before their own first step
    float notices = 8;               // metres

    void OnCreate() override {
        NoiseController::Heard.Add(*this, [this] {
            heard_ = NoiseController::Instance && NoiseController::Instance->activatedWaves > 1;
        });
    }
    void OnUpdate() override {
        for (auto* legs : FindAll<ZozezuriMovementController>())
            Watch(*legs);
    }
    DESCRIBE(Lookouts, (Component), notices)

private:
    struct One {
        Ref<ZozezuriMovementController> legs;
        int health;
    };
    void Watch(ZozezuriMovementController& legs) {
        const int health = legs.object->Get<ZozezuriCharacterController>()->Health;
        auto known = std::ranges::find(all_, &legs, [](const One& one) { return one.legs.Get(); });
        if (known == all_.end()) {
            known = all_.insert(known, {legs, health});
            legs.SetEnabled(false);
        }
        const auto near = [&] {
            return TheHero::object && glm::distance(TheHero::object->transform.Position(),
                                                    legs.object->transform.Position()) < notices;
        };
        if (!legs.Enabled() && (heard_ || health < known->health || near()))
            legs.SetEnabled(true);
        if (!legs.Enabled() && legs.State != CharacterState::Dead)
            LookAtHim(legs);
    }
    // Some steps before they come he sees that they are awake, and hears that they are armed.
    void LookAtHim(ZozezuriMovementController& legs) {
        constexpr float before = 5, chest = 1.25f; // metres
        const Vec3 here = legs.object->transform.Position();
        const Vec3 way = TheHero::object ? TheHero::object->transform.Position() - here : Vec3(0);
        const float away = glm::length(way);
        if (away < 0.1f || away > notices + before)
            return;
        const auto between = CastRay(here + kUp * chest, way / away, away);
        if (between && !between->collider->object->GetInParents<BaseCharacterController>())
            return;
        Transform& his = legs.object->transform;
        const Quat toHim = FromYaw(glm::degrees(std::atan2(way.x, way.z)));
        his.SetRotation(glm::slerp(his.Rotation(), toHim, std::min(1.f, 6 * Time().delta)));
        if (!std::exchange(told_, true))
            News::Urgent(Locale::TextOr("TipHouse/Watched", "They are armed, and they have seen me"));
    }
    std::vector<One> all_;
    bool heard_ = false, told_ = false;
};
REGISTER_COMPONENT(Lookouts)

} // namespace game
