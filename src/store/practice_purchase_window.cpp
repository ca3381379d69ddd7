// Asks the player what a real provider would ask, and takes no money.
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/practice_purchases.hpp"

namespace game {
using namespace rt;

// Passes the player's choice to the practice provider. The listener below creates the window on
// the first request and uses it again while it exists. Closing or destroying it counts as Cancel,
// so that a request does not stay unanswered.
class PracticePurchaseWindow : public Component {
public:
    static inline Ref<PracticePurchaseWindow> Instance;
    Ref<Panel> window;
    Ref<Text> product;

    void Buy() { Choose(PracticePurchases::Choice::Buy); }
    void Cancel() { Choose(PracticePurchases::Choice::Cancel); }
    void Fail() { Choose(PracticePurchases::Choice::Fail); }

    void OnCreate() override {
        Instance = this;
        window->hiddenEvent.Add(*this, [this] { Cancel(); }); // by the back key
    }
    void OnDestroy() override { Cancel(); }
    DESCRIBE(PracticePurchaseWindow, (Component), window, product, Buy, Cancel, Fail)

private:
    void Choose(PracticePurchases::Choice choice) {
        // With another provider, or none, the cast gives null and only the window is closed.
        if (auto* provider = dynamic_cast<PracticePurchases*>(Purchases::Service()))
            provider->Choose(choice);
        // The provider must hear the choice before this, since hiding leads to Cancel through
        // hiddenEvent. The window is checked because OnDestroy comes through here too.
        if (window)
            window->Hide();
    }
};
REGISTER_COMPONENT(PracticePurchaseWindow)

namespace {

// The variable exists for its initialiser, which adds the listener.
const int asked = PracticePurchases::Asked.Add([](const Product& product) {
    if (!PracticePurchaseWindow::Instance)
        if (const Object* made = LoadTemplate("Interface/Store/PracticePurchase"))
            Instantiate(*made);
    // OnCreate sets Instance, so this second look tells whether the template was found and made
    // the window.
    if (!PracticePurchaseWindow::Instance)
        return;
    PracticePurchaseWindow& ask = *PracticePurchaseWindow::Instance;
    ask.product->SetText(product.title + "\n" + product.price);
    ask.window->Show();
});

} // namespace
} // namespace game
