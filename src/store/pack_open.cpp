#include "store/pack_open.hpp"

#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "sound/audio_manager.hpp"
#include "store/loot_boxes.hpp"
#include "store/store_packs.hpp"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(PackOpen)

void PackOpen::OpenPack(const std::string& packID) {
    StoreItems things = LootBoxes::Open(packID, static_cast<int>(slots.size()));
    if (things.empty())
        return;
    ID_ = packID;
    things_ = std::move(things);
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->Show(things_[i], 0, true);
        slots[i]->odds->SetText(ItemManager::database()[things_[i].item].nameLocalize());
    }
    openedAt_ = Time().unscaledNow;
    heard_ = 0;
    AudioManager::AudioPlayOneShot({.audioClip = "door_open"});
    window->Show();
}

void PackOpen::OpenAnother() {
    if (heard_ == slots.size()) // else he would never see what still comes out
        OpenPack(ID_);
}

void PackOpen::Skip() {
    openedAt_ = -1000;
}

void PackOpen::OnLateUpdate() {
    if (!window->Visible() || things_.empty())
        return;
    const auto since = static_cast<float>(Time().unscaledNow - openedAt_);
    const auto scale = [](Object& part, float size) { part.transform.SetLocalScale({size, size, 1}); };
    const float shut = std::clamp(1 - since / waitingTime, 0.f, 1.f);
    scale(*box, shut > 0 ? 1 + 0.1f * std::sin(since * 45) * (1 - shut) : 1.12f);
    scale(*light, 1 - shut);

    std::size_t out = 0;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        const float part =
            std::clamp((since - waitingTime - itemTime * static_cast<float>(i)) / 0.25f, 0.f, 1.f);
        const float left = 1 - part;
        scale(*slots[i]->object, part * (1 + 0.6f * left)); // a little too large at first
        out += part > 0;
    }
    if (out > heard_)
        AudioManager::AudioPlayOneShot({.audioClip = "success", .volume = 0.5f});
    heard_ = out;
    where->SetActive(out == slots.size());

    const int left = LootBoxes::Unopened(ID_);
    const std::string name = StorePacks::Instance->Data(ID_).namePackLocalize();
    packName->SetText(left > 0 ? fmt::format("{} - {}", name, left) : name);
    buttonOpen->SetActive(left > 0);
}

} // namespace game
