#pragma once

#include "items/item_collection_base.hpp"

namespace rt {
class Panel;
class Text;
} // namespace rt

namespace game {

// Tells what raiders carried off from the base.
class AttackDialog : public ItemCollectionBase {
public:
    rt::Ref<rt::Panel> _window;
    rt::Ref<rt::Text> title;

    void OnStart() override;
    DESCRIBE(AttackDialog, (ItemCollectionBase), _window, title)

private:
    void Shown();
};

} // namespace game
