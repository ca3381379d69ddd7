#include "building/trigger_message.hpp"

#include "core/news.hpp"
#include "locations/i_interactable.hpp"
#include "locations/visitor.hpp"
#include "runtime/physics/physics.hpp"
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

void TriggerMessage::OnTriggerExit(Collider& other) {
    if (other.object->Tag() == "Player")
        std::erase(around, Ref<TriggerMessage>(this));
}

void TriggerMessage::OnTriggerEnter(Collider& other) {
    auto* thing = object->Get<IInteractable>();
    if (!thing || !thing->CanInteract() || other.object->Tag() != "Player" || !Visitor::Instance ||
        Visitor::Instance->CanInteract(*thing))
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
