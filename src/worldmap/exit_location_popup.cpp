#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"

namespace game {
using namespace rt;

// Asks who has built nothing at home yet to stay; shown by the building assistant.
class ExitLocationPopupController : public Component {
public:
    Ref<Button> closeBtn;

    void OnShow() { Change(true); }
    void OnHide() { Change(false); }
    void OnEnable() override {
        if (closeBtn)
            closeBtn->onClick.listeners.Add(*this, [this] { OnHide(); });
    }
    void OnDisable() override {
        if (closeBtn)
            closeBtn->onClick.listeners.RemoveAll(*this);
    }
    DESCRIBE(ExitLocationPopupController, (Component), closeBtn, OnShow, OnHide)

private:
    void Change(bool shown) {
        if (auto* panel = object->Get<Panel>())
            shown ? panel->Show() : panel->Hide();
    }
};
REGISTER_COMPONENT(ExitLocationPopupController)

} // namespace game
