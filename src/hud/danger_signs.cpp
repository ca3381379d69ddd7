#include "hud/danger_signs.hpp"

#include "core/first_steps.hpp"
#include "core/news.hpp"
#include "core/player_state.hpp"
#include "inventory/ui_window.hpp"
#include "items/inventory_manager.hpp"
#include "items/item_names.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <array>
#include <cmath>

namespace game {
using namespace rt;

REGISTER_COMPONENT(DangerSigns)

namespace {

bool CarriesMedicine() { // in the bag or at hand
    using enum ItemName;
    const auto heals = [](const ItemPtr& item) {
        return item &&
               std::ranges::any_of(
                   std::array{Heal_Bandage, Heal_FirstAid, Heal_BandageSnakeleafTincture, Heal_Health},
                   [&](ItemName medicine) { return item->ID() == static_cast<std::uint32_t>(medicine); });
    };
    return std::ranges::any_of(InventoryManager::GetItemInventory(), heals) ||
           std::ranges::any_of(InventoryManager::GetSkillbarItems(), heals);
}

} // namespace

void DangerSigns::OnStart() {
    if (const PlayerState* hub = PlayerState::Instance.Get())
        last_ = hub->HP;
}

// Hunger takes a point at a time and only tinges the edges; a blow makes them flare.
void DangerSigns::Feel(float lost) {
    constexpr float blow = 3, worst = 35; // points of health
    wound_ = std::min(1.f, std::max(wound_, 0.1f) + lost / worst);
    if (lost >= blow && voice)
        voice->Play();
}

// Beats faster the less is left.
float DangerSigns::Pulse(float hp) const {
    if (hp >= low || low <= 0)
        return 0;
    const float need = 1 - std::max(0.f, hp) / low;
    const float beat = std::sin(static_cast<float>(std::fmod(Time().now, 1000.0)) * (3 + 4 * need));
    return 0.2f + 0.3f * need + 0.08f * beat;
}

void DangerSigns::OnUpdate() {
    const PlayerState* hub = PlayerState::Instance.Get();
    if (!hub)
        return;
    const float hp = std::max(0.f, hub->HP);
    if (hp < last_)
        Feel(last_ - hp);
    if (hp > 0 && hp < low && last_ >= low && !kFlagTutorial.Get())
        News::Urgent(CarriesMedicine()
                         ? Locale::TextOr("HUD/UseMedicine", "My medicine, quick!")
                         : Locale::TextOr("HUD/Bandage", "I need a bandage! Three pieces of cloth make one"));
    last_ = hp;
    wound_ = std::max(0.f, wound_ - Time().unscaledDelta * 0.9f);
    if (edges)
        edges->colour.a = 0.85f * std::max(wound_, UIWindow::PlayerInputBlocked() ? 0 : Pulse(hp));
    if (!health)
        return;
    health->SetActive(always || hp < 100 && UIWindow::PlayerInputBlocked());
    if (healthFill)
        healthFill->filled = hp / 100;
    if (healthValue)
        healthValue->SetText(std::to_string(static_cast<int>(std::ceil(hp))));
}

} // namespace game
