/*
 * Shows the opening of a box as a function of the real time since openedAt_. OpenPack fetches the
 * things first and then starts the clock; OnLateUpdate works out all sizes from the elapsed time,
 * so no step of the animation is stored. It also counts in heard_ how many things have come out,
 * and AllOut compares that with things_ to hold back the next opening or purchase until the show
 * is over.
 */
#include "store/pack_open.hpp"

#include "items/item_database.hpp"
#include "items/item_definition.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/interface/widgets.hpp"
#include "runtime/text/locale.hpp"
#include "sound/audio_manager.hpp"
#include "store/loot_boxes.hpp"
#include "store/purchase_notes.hpp"
#include "store/purchaser.hpp"
#include "store/store_packs.hpp"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace game {
using namespace rt;

REGISTER_COMPONENT(PackOpen)

void PackOpen::OpenPack(const std::string& packID) {
    // Asks for one thing per slot, as the loop below and AllOut rely on. If nothing comes back,
    // the window stays as it was.
    StoreItems things = LootBoxes::Open(packID, static_cast<int>(slots.size()));
    if (things.empty())
        return;
    ID_ = packID;
    things_ = std::move(things);
    for (std::size_t i = 0; i < slots.size(); ++i) {
        slots[i]->Show(things_[i], 0, true);
        // Show has just emptied this text, because it was given no percentage. The name has to be
        // written after it.
        slots[i]->odds->SetText(ItemManager::database()[things_[i].item].nameLocalize());
    }
    openedAt_ = Time().unscaledNow;
    heard_ = 0;
    AudioManager::AudioPlayOneShot({.audioClip = "door_open"});
    window->Show();
}

void PackOpen::OpenAnother() {
    if (AllOut())
        OpenPack(ID_);
}

void PackOpen::BuyOnePack() {
    if (!AllOut())
        return;
    // Without things the elapsed time counts as 0, which closes the box and shrinks the slots to
    // nothing. Both members are reset together so that AllOut still holds, with 0 of 0.
    things_.clear();
    heard_ = 0;
    Purchaser::Instance->BuyPack(ID_ + "_1");
}

void PackOpen::Skip() {
    // Puts the start so far back that the wait and the turn of each slot have passed by the next
    // update.
    openedAt_ = -1000;
}

void PackOpen::OnLateUpdate() {
    if (!window->Visible())
        return;
    const float since = things_.empty() ? 0 : static_cast<float>(Time().unscaledNow - openedAt_);
    const auto scale = [](Object& part, float size) { part.transform.SetLocalScale({size, size, 1}); };
    const float shut = std::clamp(1 - since / waitingTime, 0.f, 1.f);
    // The shaking grows while the box is shut: halfway through the wait it reaches 5% either way,
    // near the end 10%. Then the box stays at 1.12.
    scale(*box, shut > 0 ? 1 + 0.1f * std::sin(since * 45) * (1 - shut) : 1.12f);
    scale(*light, 1 - shut);

    std::size_t out = 0;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        // Each slot grows for a quarter of a second. With the default times the third one, i = 2,
        // starts at 0.5 + 2 * 0.18 = 0.86 seconds.
        const float part =
            std::clamp((since - waitingTime - itemTime * static_cast<float>(i)) / 0.25f, 0.f, 1.f);
        const float left = 1 - part;
        scale(*slots[i]->object, part * (1 + 0.6f * left)); // a little too large at first
        out += part > 0;
    }
    // One sound a frame, even if several things come out together, as they do after Skip.
    if (out > heard_)
        AudioManager::AudioPlayOneShot({.audioClip = "success", .volume = 0.5f});
    heard_ = out;
    where->object->SetActive(AllOut());
    where->SetText(things_.empty() ? PurchaseNote(ID_) : Locale::TextOr("Store/InYourMail", ""));

    const int left = LootBoxes::Unopened(ID_);
    const std::string name = StorePacks::Instance->Data(ID_).namePackLocalize();
    packName->SetText(left > 0 ? fmt::format("{} - {}", name, left) : name);
    buttonOpen->SetActive(left > 0);
    const PriceTag price = PriceTag::Of(ID_);
    buttonBuy->object->SetActive(price.sold);
    buttonBuy->SetInteractable(price.sold && Purchaser::Instance->MayBuy(ID_));
    buttonBuy->object->FindPath("Text")->Get<Text>()->SetText(
        Locale::Fill(Locale::TextOr("Store/OneMore", ""), "price", price.text));
}

} // namespace game
