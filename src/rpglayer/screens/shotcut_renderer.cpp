/*
 * Runs the row of shortcut slots and the potion button. A slot holds only a place in the bag or in
 * the list of known skills, which each Draw looks up anew; DrawItem and DrawSkill switch a slot
 * off when its place leads to nothing, and act when Fired allows it. SaveShotCut and LoadShotCut
 * turn the slots into text and back. Loading has to come after Inz, which resets them all.
 */
#include "rpglayer/screens/shotcut_renderer.hpp"

#include "rpglayer/character/character_status.hpp"
#include "rpglayer/character/character_system.hpp"
#include "rpglayer/screens/captions.hpp"
#include "rpglayer/screens/on_screen.hpp"
#include "rpglayer/screens/player_character_ui.hpp"
#include "rpglayer/text_lists.hpp"
#include "runtime/input/input.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/render/sprite.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>

namespace game::rpg {
using namespace rt;

void ShotcutRenderer::Inz(Vec2 position, PlayerCharacterUI* ui) {
    Frame::Inz(position, ui);
    // Builds each slot anew with only its key set, "1" for the first and "5" for the last; the
    // other fields go back to their defaults.
    for (std::size_t i = 0; i < Shotcut.size(); ++i)
        Shotcut[i] = {.Key = std::to_string(i + 1)};
    itemManage = FindFirst<ItemManager>();
    skillManage = FindFirst<SkillManager>();
}

// Takes the first inactive slot. Nothing happens if the row is full or the same entry is already
// there. Index and type are compared together, so bag place 2 and skill place 2 can both have a
// slot.
void ShotcutRenderer::AddShotCut(int index, int type, float cooldown) {
    const auto same = [&](const auto& slot) {
        return slot.Active && slot.Index == index && slot.Type == type;
    };
    const auto free = std::ranges::find(Shotcut, false, &ShotcutSlot::Active);
    if (std::ranges::any_of(Shotcut, same) || free == Shotcut.end())
        return;
    // Key stays, as it belongs to the slot and not to its content. So does timepress: the new
    // entry's cooldown counts from the slot's last use.
    free->Active = true;
    free->Index = index;
    free->Type = type;
    free->cooldown = cooldown;
}

// "True,False,...|indices|types|cooldowns"
std::string ShotcutRenderer::SaveShotCut() const {
    std::string flags, indices, types, cooldowns;
    // Inactive slots are written too, so a value's position in its list is the number of its slot.
    // With only skill place 2 in the first slot and the rest untouched, the first three lists are
    // "True,False,False,False,False,", "2,0,0,0,0," and "1,0,0,0,0,". Keys and times of use aren't
    // saved.
    for (const ShotcutSlot& slot : Shotcut) {
        flags += slot.Active ? "True," : "False,";
        indices += std::to_string(slot.Index) + ",";
        types += std::to_string(slot.Type) + ",";
        cooldowns += FormatFloat(slot.cooldown) + ",";
    }
    return flags + "|" + indices + "|" + types + "|" + cooldowns;
}

void ShotcutRenderer::LoadShotCut(const std::string& data) {
    const auto lists = Parts(data, '|');
    // Text without exactly four lists leaves the slots as they are.
    if (lists.size() != 4)
        return;
    const auto flags = Parts(lists[0], ','), indices = Parts(lists[1], ','), types = Parts(lists[2], ','),
               cooldowns = Parts(lists[3], ',');
    // A list shorter than the flags gives an empty string instead of a read past its end.
    const auto at = [](const auto& list, std::size_t i) { return i < list.size() ? list[i] : std::string(); };
    for (std::size_t i = 0; i < std::min(flags.size(), Shotcut.size()); ++i) {
        if (flags[i].empty())
            continue;
        ShotcutSlot& slot = Shotcut[i];
        slot.Active = flags[i] == "True";
        // A value that can't be parsed keeps what the slot had. The range of Index isn't checked
        // here; DrawItem and DrawSkill do that before they use it.
        slot.Index = ParseInt(at(indices, i)).value_or(slot.Index);
        slot.Type = ParseInt(at(types, i)).value_or(slot.Type);
        slot.cooldown = ParseFloat(at(cooldowns, i)).value_or(slot.cooldown);
    }
}

void ShotcutRenderer::Draw() {
    // DrawPotion relies on this test too, as it uses PlayerUI without one of its own.
    if (!PlayerUI)
        return;
    Gui::BeginGroup({Position.x, Position.y, 60.f * static_cast<float>(Shotcut.size()), 80});
    const Gui::Style small{.fontSize = 12, .back = {0.13f, 0.17f, 0.23f, 0.9f}};
    for (int i = 0; i < static_cast<int>(Shotcut.size()); ++i) {
        ShotcutSlot& slot = Shotcut[static_cast<std::size_t>(i)];
        // Slots are 60 apart, so the fourth starts at 180. The 18 above them leave room for the
        // "x" button.
        const Vec2 place(60.f * static_cast<float>(i), 18);
        Gui::Panel({place.x, place.y, 50, 50}, "", &small);
        if (!slot.Active)
            Gui::Label({place.x, place.y, 50, 50}, slot.Key);
        else if (slot.Type == 0)
            DrawItem(i, place, PlayerUI->characterInventory.Get());
        else
            DrawSkill(i, place, PlayerUI->characterSkill.Get());
        // Asked again because DrawItem or DrawSkill may just have switched the slot off.
        if (!slot.Active)
            continue;
        const Gui::Style key{.fontSize = 14, .text = {1, 0.8f, 0.2f, 1}, .align = Align::LowerRight};
        Gui::Label({place.x, place.y, 46, 47}, slot.Key, &key);
        const Gui::Style clear{.fontSize = 12, .back = PlayerUI->skin.back};
        if (Gui::Button({place.x, 0, 50, 15}, "x", &clear))
            slot.Active = false;
    }
    Gui::EndGroup();
    DrawPotion();
}

// Tells whether the slot goes off now, and if so notes the time, so call it only where the action
// follows. With a cooldown of 0.1 and the last use at 12.0, a press at 12.05 is refused and one at
// 12.2 passes. Nothing fires while time stands still.
bool ShotcutRenderer::Fired(ShotcutSlot& slot, bool pressed) const {
    if ((!pressed && !Input::KeyDown(slot.Key)) || Time().scale <= 0 ||
        Time().now <= slot.timepress + static_cast<double>(slot.cooldown))
        return false;
    slot.timepress = Time().now;
    return true;
}

void ShotcutRenderer::DrawItem(int index, Vec2 position, CharacterInventory* inventory) {
    ShotcutSlot& slot = Shotcut[static_cast<std::size_t>(index)];
    // The bag may have shrunk since the slot was filled, so the stored place is checked on each
    // draw before it is used as an index.
    if (!inventory || !itemManage || slot.Index < 0 ||
        static_cast<std::size_t>(slot.Index) >= inventory->ItemSlots.size()) {
        slot.Active = false;
        Log::Info("ac");
        return;
    }
    // A copy, not a reference into ItemSlots: act may change that list, and entry is still read
    // afterwards for its count.
    const ItemSlotRef entry = inventory->ItemSlots[static_cast<std::size_t>(slot.Index)];
    const ItemCollector* item = itemManage->Find(entry->Index);
    if (!item) {
        slot.Active = false;
        return;
    }
    // As an argument the button is drawn on each call, even when the cooldown refuses the press.
    if (Fired(slot, Gui::Button({position.x, position.y, 50, 50}, item->Icon))) {
        const ItemAction action = ActionFor(*inventory, entry, *item, ItemRenderMode::Player);
        if (action.act)
            action.act(*inventory, entry, *item);
    }
    const Gui::Style count{.fontSize = 13, .align = Align::UpperLeft};
    if (entry->Num > 0)
        Gui::Label({position.x + 4, position.y + 4, 30, 30}, std::to_string(entry->Num), &count);
}

void ShotcutRenderer::DrawSkill(int index, Vec2 position, CharacterSkillManager* skills) {
    ShotcutSlot& slot = Shotcut[static_cast<std::size_t>(index)];
    const bool known =
        skills && slot.Index >= 0 && static_cast<std::size_t>(slot.Index) < skills->SkillIndex.size();
    // This id counts only while known is true; Find isn't called otherwise. A skill that was found
    // thus proves that skills and skillManage aren't null, and the code below uses both untested.
    const int id = known ? skills->SkillIndex[static_cast<std::size_t>(slot.Index)] : 0;
    const SkillData* skill = known && skillManage ? skillManage->Find(id) : nullptr;
    if (!skill) {
        slot.Active = false;
        return;
    }
    if (Fired(slot, Gui::Button({position.x, position.y, 50, 50}, skill->SkillIcon))) {
        // Turning comes before the skill is started; without a characterSystem it is started all
        // the same.
        if (skills->characterSystem)
            skills->characterSystem->FaceTarget();
        skills->DeployWithAttacking(id);
    }
    const auto* status = skills->character.Get();
    // The shade is only a sign: a press has already gone to DeployWithAttacking above, whatever
    // the mana.
    if (status && status->SP < skillManage->GetManaCost(id, skills->LevelOf(slot.Index)))
        Gui::Picture({position.x, position.y, 50, 50}, "bar", {0, 0, 0, 0.6f}); // out of reach for now
    Gui::Style style{.fontSize = 13, .align = Align::UpperLeft};
    // This is the skill's own cooldown, apart from the slot's, which Fired checks. While it runs,
    // the seconds left take the place of the level.
    if (const float left = skills->CooldownLeft(slot.Index); left > 0) {
        style.text = {1, 0.05f, 0.05f, 1};
        Gui::Label({position.x + 4, position.y + 4, 50, 30}, fmt::format("{:.1f} s.", left), &style);
    } else {
        Gui::Label({position.x + 4, position.y + 4, 30, 30}, std::to_string(skills->LevelOf(slot.Index)),
                   &style);
    }
}

void ShotcutRenderer::DrawPotion() {
    CharacterInventory* inventory = PlayerUI->characterInventory.Get();
    // A negative place stands for no potion as well as for no inventory, so a potion that was
    // found means inventory isn't null.
    const int place = inventory ? inventory->FindSlotIndexFromItem(ItemManager::Potion) : -1;
    const ItemCollector* potion = place < 0 ? nullptr : inventory->GetItemFromSlot(place);
    if (!potion)
        return;
    const ItemSlotRef entry = inventory->ItemSlots[static_cast<std::size_t>(place)];
    const float x = Width() - 80, y = Height() - 80;
    const Gui::Style count{.fontSize = 13, .align = Align::UpperLeft};
    // Read before the button, as UseItem may change the entry; the label below shows the count
    // from before the press.
    const int left = entry->Num;
    const Gui::Style back{.fontSize = 12, .back = {0.13f, 0.17f, 0.23f, 0.9f}};
    Gui::Panel({x - 5, y - 5, 60, 60}, "", &back);
    if (Gui::Button({x, y, 50, 50}, potion->Icon)) {
        auto* status = inventory->object->Get<CharacterStatus>();
        // At full health the potion is kept and a message is given instead. Without a status it is
        // used unconditionally.
        if (status && status->HP >= status->HPmax)
            status->Say(Caption("You are healthy"));
        else
            inventory->UseItem(entry);
    }
    Gui::Label({x - 20, y + 52, 90, 20}, Caption("Drink"), &back);
    Gui::Label({x + 4, y + 4, 30, 30}, std::to_string(left), &count);
}

} // namespace game::rpg
