/*
 * Blows blocked passages open and keeps them open across saves. A volume holds only an id; the
 * controller's list supplies the objects to swap. When the hero enters, a short countdown shows
 * the damage area, then OpenShortCut does the lasting change and the routine adds sound and
 * particles. Loading calls OpenShortCut directly, so a passage opened earlier returns without the
 * blast.
 */
#include "locations/town/short_cut.hpp"

#include "locations/saved_values.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/scene/optional_part.hpp"
#include "runtime/text/log.hpp"
#include "sound/audio_settings.hpp"

namespace game {
using namespace rt;

REGISTER_COMPONENT(ShortCutController_TaunCity)
REGISTER_COMPONENT(ShortCut_TaunCity)

ShortCutData* ShortCutController_TaunCity::Find(int id) {
    auto* all = FindFirst<ShortCutController_TaunCity>();
    // An id of -1 turns into a huge index and is refused by the size check, so an unset volume
    // finds nothing.
    const auto index = static_cast<std::size_t>(id);
    return all && index < all->ShortCutInfo.size() ? &all->ShortCutInfo[index] : nullptr;
}

ShortCut_TaunCity* ShortCut_TaunCity::Behind(const Object& car) {
    // Matches the very object, not its name: the volume found is the one whose id leads to an
    // entry with this intact car.
    for (ShortCut_TaunCity* one : FindAll<ShortCut_TaunCity>())
        if (const auto* data = ShortCutController_TaunCity::Find(one->ShortCutID);
            data && data->Unbrokencar == &car)
            return one;
    return nullptr;
}

void ShortCut_TaunCity::OnCreate() {
    AudioSettings::Instance().SetMixerSound(object->Get<AudioSource>());
}

void ShortCut_TaunCity::OnTriggerEnter(Collider& other) {
    // `countdown` guards the half second before the blast and `isOpen` the time after it, so
    // stepping out and in again can't start a second one.
    if (other.object->Tag() != "Player" || isOpen || countdown)
        return;
    if (ShortCutController_TaunCity::Find(ShortCutID))
        countdown = StartRoutine(StartCountdown());
    else
        Log::Error("{}: no shortcut has the id {}", object->Name(), ShortCutID);
}

Routine ShortCut_TaunCity::StartCountdown() {
    // A copy, so the routine doesn't hold a pointer into the controller's list across the wait.
    // The lookup can be dereferenced because OnTriggerEnter has just made sure that the id exists.
    const ShortCutData data = *ShortCutController_TaunCity::Find(ShortCutID);
    Show(data.DamageArea, true);
    co_await Seconds{0.5f};
    if (auto* sound = object->Get<AudioSource>())
        sound->Play();
    OpenShortCut();
    Show(data.ExplosiveParticle, true);
    Show(data.DamageArea, false);
    // Cleared only after isOpen is set, so there is no gap in which the volume could be lit again.
    // From now on IsLit is false.
    countdown = {};
}

void ShortCut_TaunCity::OpenShortCut() {
    // Set before the lookup, so the passage counts as open, and is saved so, even if its id has no
    // entry here.
    isOpen = true;
    const ShortCutData* data = ShortCutController_TaunCity::Find(ShortCutID);
    if (!data)
        return;
    Show(data->Unbrokencar, false);
    Show(data->Brokencar, true);
    if (!data->Wall)
        return;
    if (auto* animator = data->Wall->Get<Animator>())
        animator->SetTrigger("Wall");
    if (auto* obstacle = data->Wall->Get<NavObstacle>())
        obstacle->SetEnabled(false);
}

class SaverLoaderShortCut : public SaverLoaderObjectBase {
public:
    std::string SavedDataJson() override {
        const auto* shortCut = object->Get<ShortCut_TaunCity>();
        ValuesToSave values;
        values.Add("ShortCutID", shortCut->ShortCutID);
        values.Add("ShortCutState", shortCut->IsOpen());
        return values.ToJson();
    }
    void LoadData(const std::string& data) override {
        auto* shortCut = object->Get<ShortCut_TaunCity>();
        const SavedValues values(data);
        int id = -1;
        if (values.Read("ShortCutID", id) && id != -1)
            shortCut->ShortCutID = id;
        bool open = false;
        if (values.Read("ShortCutState", open) && open)
            shortCut->OpenShortCut();
    }
    DESCRIBE(SaverLoaderShortCut, (SaverLoaderObjectBase))
};
REGISTER_COMPONENT(SaverLoaderShortCut)

} // namespace game
