/*
 * Opens a box at once or after a timed search. ApplyIteraction decides by two flags, IsCheked here
 * and firstCheck on the box; if both say unsearched, a routine fills the shared bar, sets the
 * flags and opens the box. BrakeInteraction, which also runs when the component is disabled, stops
 * the routine and leaves the flags alone.
 */
#include "locations/container_object.hpp"

#include "core/hints.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/trigger_range_handler.hpp"
#include "locations/i_searchable_body.hpp"
#include "locations/interaction_progress_ui.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(ContainerObject)

void ContainerObject::OnCreate() {
    if (object->Get<TutorialCar>())
        itemSource = ItemSource::TutorialCar;
    boxTrigger = object->Get<BoxTrigger>();
    // The trigger reaches 0.25 beyond the distance for interaction, so the box is still in range
    // at its very edge.
    if (boxTrigger)
        object->GetOrAdd<TriggerRangeHandler>().useRange = MaximumInteractionDistance + 0.25f;
    UseIcon("icon:hand");
}

std::string ContainerObject::ItemSourceName() const {
    // Loot may hang below the creature, so its body is sought among the parents.
    const auto* body = itemSource == ItemSource::Loot ? object->GetInParents<ISearchableBody>() : nullptr;
    return body ? body->Kind() : InteractionObject::ItemSourceName();
}

void ContainerObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    FinishHint();
    if (!boxTrigger)
        return;
    // One flag that says searched is enough to skip the wait, and IsCheked is then brought into
    // line.
    const bool timed = !IsCheked && boxTrigger->firstCheck;
    IsCheked = IsCheked || !timed;
    if (!timed || InteractionTime <= 0)
        return Open();
    // A second use during a search starts it over, and two routines never fill the bar together.
    progressFill.Stop();
    progressFill = StartRoutine(ProgressFill());
}

bool ContainerObject::Offered() const {
    // An unsearched box is offered whatever it holds; a searched one needs at least one filled
    // slot.
    return !boxTrigger || boxTrigger->firstCheck ||
           std::ranges::any_of(boxTrigger->items(), [](const ItemPtr& item) { return item != nullptr; });
}

void ContainerObject::FinishHint() const {
    if (BusHintObject && !Hints::Done(Hint::SearchCar))
        Hints::Follow(Hint::SearchCar);
}

void ContainerObject::Open() const {
    if (boxTrigger)
        boxTrigger->Use();
}

Routine ContainerObject::ProgressFill() {
    const double begun = Time().now;
    InteractionProgressUI* bar = InteractionProgressUI::Instance.Get();
    // Begun at 10 with a time of 4, the bar shows 0.25 at 11. Without a bar there is no wait.
    while (bar && Time().now - begun < InteractionTime) {
        bar->Show(object->transform.Position() + kUp,
                  static_cast<float>(Time().now - begun) / InteractionTime);
        co_await NextFrame{};
        // Fetched again after the wait, since the bar may have gone in the meantime.
        bar = InteractionProgressUI::Instance.Get();
    }
    if (bar)
        bar->Hide();
    // Cleared before Open, so that Searching() is already false when the box is used.
    progressFill = {};
    IsCheked = true;
    if (boxTrigger)
        boxTrigger->firstCheck = false;
    Open();
}

void ContainerObject::BrakeInteraction() {
    // The bar is shared: without this test an idle box that is disabled would hide the bar of
    // another's search.
    if (!progressFill)
        return;
    progressFill.Stop();
    progressFill = {};
    if (InteractionProgressUI::Instance)
        InteractionProgressUI::Instance->Hide();
}

} // namespace game
