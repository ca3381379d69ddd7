// On the text of the button that saves to the cloud: what has become of it, until the window closes.
#include "core/cloud_save_controller.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "start/gpg_load_save_controller.hpp"

namespace game::SaveToCloud {
using namespace rt;

// Waits for a Saving event, then asks for the status at each update and shows it as the text.
// Until then the text keeps the term it had at the start, which OnStart() must read before
// anything replaces it. The object needs a LocalisedText of its own.
class CloudSaveOutcome : public Component {
public:
    void OnStart() override {
        offer_ = object->Get<LocalisedText>()->term;
        CloudSaveController::Saving.Add(*this, [this](bool) { asked_ = true; });
        if (auto* window = object->GetInParents<Panel>())
            window->shownEvent.Add(*this, [this] {
                // Each time the window is shown the offer returns, and the outcome of an earlier
                // save is forgotten.
                asked_ = false;
                Say(offer_);
            });
    }
    void OnUpdate() override {
        if (!asked_)
            return;
        const SavingStatus status = GPG_LoadSaveController::Instance().GetSavingStatus();
        // Every status other than these two reads as failed.
        Say(status == SavingStatus::InProcessing ? "Settings_Popup/CloudSaving"
            : status == SavingStatus::Ok         ? "Settings_Popup/CloudSaved"
                                                 : "Settings_Popup/CloudFailed");
    }
    DESCRIBE(CloudSaveOutcome, (Component))

private:
    void Say(const std::string& term) const {
        // OnUpdate() comes here each time, so the term is set only when it differs.
        if (auto* text = object->Get<LocalisedText>(); text->term != term)
            text->SetTerm(term);
    }
    std::string offer_;
    bool asked_ = false;
};
REGISTER_COMPONENT(CloudSaveOutcome)

} // namespace game::SaveToCloud
