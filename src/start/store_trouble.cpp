// Says why the game can't start: the saved game is in use, or can't be read and written.
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/storage/value_store.hpp"

namespace game {
using namespace rt;

class StoreTrouble : public Component {
public:
    Ref<LocalisedText> title, text;

    void OnStart() override {
        const std::string reason = EnumName(ValueStore::State());
        title->SetTerm("StoreTrouble/" + reason + "_Title");
        text->SetParameter("folder", Files::DataDirectory(), false);
        text->SetTerm("StoreTrouble/" + reason + "_Text");
        object->Get<Panel>()->Show();
    }
    DESCRIBE(StoreTrouble, (Component), title, text)
};
REGISTER_COMPONENT(StoreTrouble)

} // namespace game
