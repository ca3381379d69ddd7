/*
 * Shows the state of a station on its models, lights, particles and sound. The base class holds
 * the state, stores it under the station's name and refreshes the look on a timer or when the
 * state is set; derived classes only override ShowEffect. The look is worked out anew from the
 * state and the current game date, so it goes on changing without anyone setting a new state.
 */
#include "crafting/crafting_effect.hpp"

#include "core/game_dates.hpp"
#include "crafting/audio_crafting_effect.hpp"
#include "runtime/animation/animation.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(CraftingEffect)
REGISTER_COMPONENT(CraftingEffectFire)
REGISTER_COMPONENT(CraftingEffectMill)
REGISTER_COMPONENT(CraftingEffectMeatDryer)
REGISTER_COMPONENT(CraftingEffectSkinDryer)
REGISTER_COMPONENT(CraftingEffectGarden)

void CraftingEffect::StartShowingEffect(const std::string& uniqueName) {
    if (uniqueName.empty() || uniqueName == uniqueName_)
        return;
    uniqueName_ = uniqueName;
    // A state that was set before the name was known wins over the stored one.
    if (!state_)
        state_ = CraftingEffectState::Read(uniqueName_);
    Refresh();
}

void CraftingEffect::SetState(std::optional<CraftingEffectState> state) {
    state_ = std::move(state);
    // An absent state is written too, so that the old one doesn't come back at the next reading.
    if (!uniqueName_.empty())
        CraftingEffectState::Write(uniqueName_, state_);
    Refresh();
}

bool CraftingEffect::IsCrafting() const {
    return state_ && state_->IsCrafting(GameDates::CurrentDate());
}

void CraftingEffect::OnUpdate() {
    // next_ starts at 0, so the first update refreshes at once.
    if (Time().now >= next_)
        Refresh();
}

void CraftingEffect::Refresh() {
    static unsigned turn = 0; // many stations don't all take the same frame
    // The wait runs from 2 to 2.45 seconds; with turn at 13, for example, it is 2 + 0.05 * 3 =
    // 2.15.
    next_ = Time().now + 2 + 0.05 * (turn++ % 10);
    ShowEffect();
    if (MarkArrows)
        MarkArrows->SetActive(state_ && state_->IsFinished(GameDates::CurrentDate()));
    // Asked at each refresh and not only on a change of state, because the hero may have come near
    // or gone away meanwhile.
    if (auto* sound = object->Get<AudioCraftingEffect>())
        sound->SetActiveSound(IsCrafting());
}

void CraftingEffectFire::ShowEffect() {
    const bool burns = IsCrafting();
    if (_light)
        _light->SetEnabled(burns);
    // Play and Stop are called only when the fire isn't yet as it should be, since this runs every
    // few seconds.
    if (!_fire || burns == _fire->Playing())
        return;
    if (burns)
        _fire->Play();
    else
        _fire->Stop();
}

void CraftingEffectMill::ShowEffect() {
    const bool turns = IsCrafting();
    if (rotorBlades && turns != rotorBlades->Playing())
        turns ? rotorBlades->Play() : rotorBlades->Stop();
    if (dust && turns != dust->Playing())
        turns ? dust->Play() : dust->Stop();
}

void CraftingEffectMeatDryer::ShowEffect() {
    // Entries stay in the lists with a count of 0, so a list that isn't empty doesn't yet mean
    // that something hangs there.
    const auto there = [](const CraftingEffectState::Item& item) { return item.count > 0; };
    if (meatModelPart)
        meatModelPart->SetActive(State() && (std::ranges::any_of(State()->itemsForCraft, there) ||
                                             std::ranges::any_of(State()->rewardsForCraft, there)));
}

void CraftingEffectSkinDryer::ShowEffect() {
    // The count is not looked at: a reward is listed from the start of the work, and its model
    // shows from then on. Only the first reward decides.
    const bool any = State() && !State()->rewardsForCraft.empty();
    for (const ItemOnSkinDryer& shown : itemsOnSkinDryer)
        shown.model->SetActive(any && State()->rewardsForCraft.front().id ==
                                          static_cast<std::uint32_t>(shown.inventoryItem));
}

void CraftingEffectGarden::ShowEffect() {
    const int now = GameDates::CurrentDate();
    const std::uint32_t id =
        State() && !State()->rewardsForCraft.empty() ? State()->rewardsForCraft.front().id : 0;
    const std::uint32_t ripe = State() ? State()->Ripe(now) : 0,
                        growing = State() ? State()->Growing(now) : 0;
    // Nothing is rebuilt while the picture stays the same. The test for an empty list also
    // protects the step back from end() below.
    if (itemsOnGarden.empty() || (id == id_ && ripe == ripe_ && growing == growing_))
        return;
    id_ = id, ripe_ = ripe, growing_ = growing;
    auto plant = std::ranges::find(itemsOnGarden, static_cast<ItemName>(id), &ItemOnGarden::inventoryItem);
    if (plant == itemsOnGarden.end())
        --plant;
    // Ripe plants take the first places, then growing ones, and the rest stay bare. With 2 ripe, 3
    // growing and 4 places, two ripe and two growing plants are shown.
    for (std::uint32_t i = 0; i < itemPositions.size(); ++i) {
        Object& spot = *itemPositions[i];
        // Walks over a copy, since destroying a child may change the list of children.
        for (Object* shown : std::vector(spot.Children()))
            Destroy(shown);
        const auto& model = i < ripe ? plant->Ripe : plant->Growthing;
        if (i < ripe + growing && model)
            Instantiate(*model, &spot);
    }
}

} // namespace game
