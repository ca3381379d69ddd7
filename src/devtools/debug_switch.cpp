/*
 * Switches for developers inside the running game. Taps counted by DebugActivate turn its objects
 * on or off together, and on showing it also makes objects from templates beside the hero, which
 * it destroys on hiding. The other components each serve a button: one keeps it hidden, one opens
 * the test map, one toggles the fog. The last two add their listeners when enabled and remove them
 * when disabled, so enabling again does not double them.
 */
#include "devtools/debug_switch.hpp"

#include "core/player_state.hpp"
#include "core/the_hero.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/scene/content.hpp"
#include "worldmap/fog_of_war.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(DebugActivate)
REGISTER_COMPONENT(DebugButtonController)
REGISTER_COMPONENT(DebugLocationsContoller)
REGISTER_COMPONENT(DebugFogController)

void DebugActivate::Activate() {
    // The first six taps end here and the seventh goes on. The count then starts anew, so hiding
    // takes seven more.
    if (++clickCount < kTaps)
        return;
    clickCount = 0;
    visible = !visible;
    for (const Ref<Object>& shown : ObjectActivateArray)
        if (shown)
            shown->SetActive(visible);
    // Done on hiding as well as on showing, since it stands before the two part ways.
    if (PlayerState* state = PlayerState::Instance.Get()) {
        state->SaveReanimator(10);
        state->SaveGold(25'000);
    }
    if (visible) {
        PutBesideHero();
        return;
    }
    for (const Ref<Object>& made : Objects)
        Destroy(made.Get());
    // Emptied after destroying, so the next hiding deals just with what the next showing made.
    Objects.clear();
}

void DebugActivate::PutBesideHero() {
    const Object* hero = TheHero::object.Get();
    if (!hero)
        return;
    for (const std::string& path : ObjectActivateFromResourceArray) {
        const Object* source = LoadTemplate(path);
        // A template that can't be loaded is passed over, but with no walkable place near the hero
        // the whole method ends: the place sought is the same for all of them.
        if (!source)
            continue;
        const auto place = NearestWalkable(hero->transform.Position() + Vec3(-2, 0, 0), 2);
        if (!place)
            return;
        Object& made = Instantiate(*source, *place, Quat(1, 0, 0, 0));
        made.SetActive(true);
        Objects.push_back(&made);
    }
}

void DebugButtonController::OnStart() {
    if (DebugButton)
        DebugButton->object->SetActive(false);
}
void DebugButtonController::OnDestroy() {
    // Drops all listeners of the button, whoever added them.
    if (DebugButton)
        DebugButton->onClick = {};
}

void DebugLocationsContoller::OnEnable() {
    goToFogMapBtn->onClick.listeners.Add(*this, [] { LoadScene("MapTest2D"); });
}
void DebugLocationsContoller::OnDisable() {
    goToFogMapBtn->onClick.listeners.RemoveAll(*this);
}

void DebugFogController::OnStart() {
    onOffFogBtnText = onOffFogBtn->object->GetInChildren<Text>(true);
    // The label as designed is kept before anything is added to it; OnUpdate and the click build
    // their texts from it.
    onOffFogName = onOffFogBtnText->text;
}
void DebugFogController::OnEnable() {
    onOffFogBtn->onClick.listeners.Add(*this, [this] { OnOffFogBtnOnClick(); });
}
void DebugFogController::OnDisable() {
    onOffFogBtn->onClick.listeners.RemoveAll(*this);
}

void DebugFogController::OnUpdate() {
    // Searches again in each update until a fog is found. Meanwhile the button is hidden and its
    // label has no sign.
    if (!fogOfWarPE2D) { // another scene, with fog or without
        fogOfWarPE2D = FindFirst<FogOfWarPE2D>();
        onOffFogBtnText->SetText(onOffFogName);
        onOffFogBtn->object->SetActive(static_cast<bool>(fogOfWarPE2D));
    }
}

void DebugFogController::OnOffFogBtnOnClick() {
    if (!fogOfWarPE2D)
        return;
    const bool on = !fogOfWarPE2D->ActiveAndEnabled();
    fogOfWarPE2D->SetEnabled(on);
    // Built from the kept name and not from the present text, or the signs would pile up: Fog,
    // Fog+, Fog-, never Fog+-.
    onOffFogBtnText->SetText(onOffFogName + (on ? "+" : "-"));
}

} // namespace game
