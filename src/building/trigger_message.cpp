#include "building/trigger_message.hpp"

#include "core/news.hpp"
#include "locations/i_interactable.hpp"
#include "locations/visitor.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(TriggerMessage)

void TriggerMessage::OnStart() {
    auto& volume = object->Add<SphereCollider>();
    volume.trigger = true;
    volume.radius = ColliderRadius;
    volume.ShapeChanged();
}

// At which he stands: a house has many walls, and tells him once each time he comes.
static std::vector<Ref<TriggerMessage>> around;

// A steel door takes one tool, the walls beside it almost any: there only the door's counts.
static bool BesideAChoosierOne(IInteractable& thing) {
    constexpr float beside = 6; // metres
    return std::ranges::any_of(FindAll<TriggerMessage>(), [&thing](const TriggerMessage* message) {
        auto* other = message->object->Get<IInteractable>();
        return other && other->CanInteract() &&
               other->GetRequiredInstruments().size() < thing.GetRequiredInstruments().size() &&
               glm::distance(ObjectOf(*other).transform.Position(), ObjectOf(thing).transform.Position()) <
                   beside;
    });
}

void TriggerMessage::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Player")
        std::erase(around, Ref<TriggerMessage>(this));
}

void TriggerMessage::OnTriggerEnter(Collider& other) {
    auto* thing = object->Get<IInteractable>();
    if (!thing || !thing->CanInteract() || other.object->Tag() != "Player" || !Visitor::Instance ||
        Visitor::Instance->CanInteract(*thing) || BesideAChoosierOne(*thing))
        return;
    const bool told = std::ranges::any_of(
        around, [this](const Ref<TriggerMessage>& one) { return one && one->message == message; });
    around.emplace_back(this);
    if (told)
        return;
    News::Urgent(Locale::TextOr(message, "You need another tool"));
    OnMessageShow();
}

} // namespace game
