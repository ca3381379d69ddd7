/*
 * Lets the hero use a bench, chest or vehicle, or has it repaired first. OnCreate derives the
 * kind, tag and broken state from the object's components and repairOptions; OnStart or Restore
 * may then correct the broken state. Using it leads to the repair window, a message or the
 * object's trigger, depending on that state. Changes of the state go through SetBroken, which
 * keeps the ruins in step with it.
 */
#include "crafting/craft_object.hpp"

#include "core/news.hpp"
#include "crafting/crafting_layout.hpp"
#include "crafting/repair_ui.hpp"
#include "crafting/transport_trigger.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/object_saver_loader.hpp"
#include "inventory/trigger_range_handler.hpp"
#include "runtime/text/locale.hpp"

namespace game {

REGISTER_COMPONENT(CraftObject)

void CraftObject::OnCreate() {
    // The order decides: an object with both triggers counts as transport.
    itemSource = object->Get<TransportTrigger>() ? ItemSource::Transport
                 : object->Get<BoxTrigger>()     ? ItemSource::Chest
                                                 : ItemSource::Craft;
    object->SetTag(repairOptions ? "Resource" : "Bench"); // a place keeps the state of the former
    // A little wider than the interaction distance, so a hero who can just reach it is also within
    // the range of use.
    object->GetOrAdd<TriggerRangeHandler>().useRange = MaximumInteractionDistance + 0.25f;
    if (!CanUseAfterRepair)
        interactionType = InteractionType::None;
    SetBroken(repairOptions != 0);
}

void CraftObject::OnStart() {
    InteractionObject::OnStart();
    // It holds something, so it was repaired: earlier versions broke it anew together with its place.
    if (isBroken_ && !UniqueName().empty() && !ObjectSaverLoader::GetSaved(UniqueName(), false).empty())
        SetBroken(false);
}

void CraftObject::SetBroken(bool broken) {
    isBroken_ = broken;
    if (ruins)
        ruins->SetActive(broken);
}

rt::Asset<rt::Sprite> CraftObject::GetInteractionIcon() const {
    if (isBroken_)
        return {"icon:wrench"};
    return AdditionalSprite.name.empty() ? rt::Asset<rt::Sprite>{"icon:hammer"} : AdditionalSprite;
}

// Broken is asked first, so even something that can't be used after its repair offers the repair
// until then.
void CraftObject::ApplyIteraction() {
    InteractionObject::ApplyIteraction();
    if (isBroken_) {
        if (RepairUI::Instance)
            RepairUI::Instance->Show(*this, repairOptions);
    } else if (!CanUseAfterRepair) {
        News::Urgent(rt::Locale::TextOr("Transport_Popup/Transport_not_available", "This does not work yet"));
    } else if (auto* trigger = object->Get<TriggerBase>()) {
        trigger->Use();
    }
}

// The state changes and the station is told before the signal goes out, so its listeners already
// find the object whole.
void CraftObject::Repaired() {
    SetBroken(false);
    if (auto* station = object->Get<CraftingLayout>())
        station->Repaired(repairOptions);
    OnRepaired(*this);
}

// Empty without a station; OnStart then doesn't look for saved contents.
std::string CraftObject::UniqueName() const {
    const auto* station = object->Get<CraftingLayoutTrigger>();
    return station ? station->uniqueName() : "";
}

// The first argument, whether it is open, has no meaning for a bench and is ignored.
void CraftObject::Restore(bool, bool broken) {
    SetBroken(broken);
}

} // namespace game
