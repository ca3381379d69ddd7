// The pieces of help that the loading screen shows.
#include "core/game_manager.hpp"
#include "core/visited_place.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/locale.hpp"
#include "start/scene_preloading.hpp"

namespace game {
using namespace rt;

namespace {

constexpr const char* kHints = "UsefulHints";

// The count also serves as the highest hint number, so the terms must run from Hint_1 on without
// gaps.
int CountHints() {
    return static_cast<int>(Locale::Terms(kHints).size());
}

} // namespace

// The first case that fits wins. A ladder message due on the very first screen keeps its stored
// key and is shown by a later one.
void ScenePreloading::ShowHelp() {
    GameManager* hub = GameManager::Instance.Get();
    if (hub && std::exchange(hub->isFirstScreen, false)) {
        ShowLoadingMessageScreen();
    } else if (kShowMessageWithLadder.Exists()) {
        // Forgotten as it is shown, so one request gives one message.
        kShowMessageWithLadder.Forget();
        ShowMessageWithLadder();
    } else if (Random::Int(0, 2) == 1) {
        ShowRandomText();
    } else {
        ShowRandomWeapon();
    }
}

// Expects one of the four screens; anything else would hide them all. WeaponParent is switched
// separately, along with the weapon card.
void ScenePreloading::ShowOnly(const Ref<Object>& kind) {
    for (const auto& screen : {messageScreen, messageWithLadder, textTip, weaponCard})
        screen->SetActive(screen == kind);
    WeaponParent->SetActive(kind == weaponCard);
}

void ScenePreloading::ShowLoadingMessageScreen() {
    ShowOnly(messageScreen);
    localizeTextLoadingMessage->SetTerm("Loading/DontTurnOffDevice");
}

void ScenePreloading::ShowMessageWithLadder() {
    ShowOnly(messageWithLadder);
    localizeTextMessageWithLadder->SetTerm("UsefulHints/Hint_9");
}

void ScenePreloading::ShowRandomText() {
    // The bound is one past the last hint: with 12 hints the call is Int(1, 13).
    ShowText(Random::Int(1, CountHints() + 1));
}

void ScenePreloading::ShowNextText() {
    ShowText(_TextNumber);
    // Moves on after showing and wraps at the end: three hints come as 1, 2, 3, 1.
    _TextNumber = _TextNumber < CountHints() ? _TextNumber + 1 : 1;
}

void ScenePreloading::ShowText(int number) {
    ShowOnly(textTip);
    // Hints count from 1, images from 0. With four images, hint 5 has index 4 and leaves the
    // former sprite in place.
    if (const auto index = static_cast<std::size_t>(number - 1); index < Images.size())
        TextImage->sprite = Images[index];
    localizeText->SetTerm(std::string(kHints) + "/Hint_" + std::to_string(number));
}

void ScenePreloading::ShowRandomWeapon() {
    ShowOnly(weaponCard);
    ShowWeapon(static_cast<std::size_t>(Random::Int(0, static_cast<int>(VariationWeaponsTips.size()))));
}

// Changes the model and texts without switching screens. With two weapons the index goes 0, 1, 0.
void ScenePreloading::ShowNextWeapon() {
    ShowWeapon(static_cast<std::size_t>(_WeaponNumber));
    _WeaponNumber = _WeaponNumber + 1 < static_cast<int>(VariationWeaponsTips.size()) ? _WeaponNumber + 1 : 0;
}

void ScenePreloading::ShowWeapon(std::size_t index) {
    // The old model goes before the new one is put under the same parent, so the two don't stand
    // there together.
    if (WeaponObject)
        DestroyNow(WeaponObject.Get());
    // Also covers an empty list, where every index is past the end; the card then has no model and
    // keeps its texts.
    if (index >= VariationWeaponsTips.size())
        return;
    const WeaponsTips& tip = VariationWeaponsTips[index];
    WeaponObject = Instantiate(*tip.weapon, WeaponParent.Get());
    localizeWeaponName->SetTerm(tip.TermItemName);
    localizeWeaponDesc->SetTerm(tip.TermItemDesc);
}

} // namespace game
