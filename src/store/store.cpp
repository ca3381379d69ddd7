#include "store/store.hpp"

#include "core/game.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/log.hpp"

namespace game {

REGISTER_COMPONENT(Store)

namespace {

const int asked = Game::OpeningStore.Add([](const std::string& source, const std::string& section) {
    if (!Store::Instance)
        if (const rt::Object* store = rt::LoadTemplate("UI/StoreMain"))
            rt::Instantiate(*store).SetName("StoreMain");
    if (Store::Instance)
        Store::Instance->OpenShop(source, section == "coins" ? 4 : section == "medicine" ? 5 : 0);
});

} // namespace

void Store::OpenShop(const std::string& source, int wanted) {
    rt::Log::Info("Store opened from {}", source);
    category = wanted;
    mainMenuStore->Show();
}

} // namespace game
