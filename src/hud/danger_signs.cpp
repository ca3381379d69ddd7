/*
 * Watches the player's health each frame and turns it into signs: tinted edges, a cry, urgent
 * advice and a spare health bar. OnUpdate compares health with the last frame's, and a loss feeds
 * the wound through Feel, which then fades. Below the low mark Pulse keeps the edges beating and
 * Advice chooses one message, which is settled once health is back above the mark.
 */
#include "hud/danger_signs.hpp"

#include "core/first_steps.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "hud/status.hpp"
#include "inventory/ui_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_collection_base.hpp"
#include "items/item_definition.hpp"
#include "items/remedy.hpp"
#include "items/stat_bridge.hpp"
#include "items/stat_definition.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {
using namespace rt;

REGISTER_COMPONENT(DangerSigns)

void DangerSigns::OnStart() {
    // Starts from the present health, so that the first update doesn't take the difference for a
    // blow.
    if (const PlayerState* hub = PlayerState::Instance.Get())
        last_ = hub->HP;
}

// Hunger takes a point at a time and only tinges the edges; a blow makes them flare.
void DangerSigns::Feel(float lost) {
    constexpr float blow = 3, worst = 35; // points of health
    // From no wound, a loss of 1 gives 0.1 + 1/35, about 0.13, and a loss of 20 about 0.67.
    // Further losses add to what hasn't faded yet, up to 1.
    wound_ = std::min(1.f, std::max(wound_, 0.1f) + lost / worst);
    if (lost >= blow && voice)
        voice->Play();
}

static bool CanMakeBandage() {
    return std::ranges::any_of(
        InventoryManager::GetBlueprints(BlueprintCategory::Heal), [](const CraftingBlueprint& recipe) {
            return recipe.resultItems.front().item == ItemName::Heal_Bandage &&
                   std::ranges::all_of(recipe.requiredItems, [](const ItemAmountRow& needed) {
                       return InventoryManager::GetItemCount(needed.item) >= needed.amount;
                   });
        });
}

// What he has to stop the bleeding; else how to come by it.
static std::string Advice() {
    // A remedy at hand comes first. The talk of bandages comes last, when there is no remedy and
    // radiation isn't the only trouble.
    if (const ItemPtr remedy = Remedy()) {
        const bool inBag =
            remedy->itemCollection && InventoryManager::IsInventoryCollection(*remedy->itemCollection);
        const std::string text = inBag ? Locale::TextOr("HUD/HealBag", "Quick, from the bag: {0}")
                                       : Locale::TextOr("HUD/HealQuick", "Quick, from the quick slots: {0}");
        return Replace(text, "{0}", remedy->nameLocalize());
    }
    if (OnlyRadiationAils())
        return Locale::TextOr("Inventory_Popup/Radiation", "Radiation takes the place of your health");
    return CanMakeBandage() ? Locale::TextOr("HUD/Bandage", "I can make a bandage now")
                            : Locale::TextOr("HUD/NoBandage", "I'm badly hurt and have no bandage");
}

// Beats faster the less is left.
float DangerSigns::Pulse(float hp) const {
    if (hp >= low || low <= 0)
        return 0;
    const float need = 1 - std::max(0.f, hp) / low;
    // The time is wrapped at 1000 seconds to keep the float fine enough for a smooth beat. With
    // half of low left, need is 0.5: the strength swings by 0.08 around 0.35, at 5 radians a
    // second.
    const float beat = std::sin(static_cast<float>(std::fmod(Time().now, 1000.0)) * (3 + 4 * need));
    return 0.2f + 0.3f * need + 0.08f * beat;
}

// By a window that is open. Beside a small one he still sees his own bar, in the upper left corner.
static bool HealthIsCovered() {
    const Status* status = Status::Instance.Get();
    if (!status || !status->sliderHp)
        return UIWindow::PlayerInputBlocked();
    const Area bar = status->sliderHp->object->Get<UiRect>()->OnScreen();
    return std::ranges::any_of(FindAll<UIWindow>(), [bar](const UIWindow* window) {
        if (!window->blockPlayerInput || !window->isVisible())
            return false;
        const Object* frame = window->object->FindPath("Frame");
        // A window without a frame is given the bar's own area and so counts as covering it.
        // Otherwise the frame must reach left of the bar's right edge and above its lower one: a
        // frame starting at x 600 leaves a bar ending at 220 in sight.
        const Area area = frame ? frame->Get<UiRect>()->OnScreen() : bar;
        return area.min.x < bar.max.x && area.max.y > bar.min.y;
    });
}

void DangerSigns::OnUpdate() {
    const PlayerState* hub = PlayerState::Instance.Get();
    if (!hub)
        return;
    const float hp = std::max(0.f, hub->HP);
    if (hp < last_)
        Feel(last_ - hp);
    // Advice is allowed again only at twice the low mark, so health that wavers around the mark
    // doesn't repeat it.
    if (hp >= 2 * low)
        advised_ = false;
    if (hp >= low && !advice_.empty())
        News::Settled(std::exchange(advice_, ""));
    // The exchange stands last, so advised_ is set only when the other conditions hold, and the
    // tutorial doesn't use up the advice.
    if (hp > 0 && hp < low && !kFlagTutorial.Get() && !std::exchange(advised_, true))
        News::Urgent(advice_ = Advice());
    last_ = hp;
    // Unscaled time lets a full flare fade in about 1.1 seconds even while the game stands still.
    wound_ = std::max(0.f, wound_ - Time().unscaledDelta * 0.9f);
    // The stronger of the two wins, they don't add up. The pulse rests while a window blocks
    // input, but a fresh wound still shows.
    if (edges)
        edges->colour.a = 0.85f * std::max(wound_, UIWindow::PlayerInputBlocked() ? 0 : Pulse(hp));
    if (!health)
        return;
    health->SetActive(always || (hp < 100 && Time().scale > 0 && HealthIsCovered()));
    if (healthFill)
        healthFill->filled = hp / 100;
    if (const Stat* stat = healthValue ? PlayersStat(StatNames::HP) : nullptr)
        healthValue->SetText(Status::HealthText(*stat));
}

} // namespace game
