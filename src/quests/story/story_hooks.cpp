// What the hero does, and which steps of the story that completes.
#include "building/building_model.hpp"
#include "characters/creature_name.hpp"
#include "characters/hunted.hpp"
#include "core/game_scenes.hpp"
#include "core/hints.hpp"
#include "core/item_names.hpp"
#include "core/news.hpp"
#include "core/player_prefs_extend.hpp"
#include "core/raider_status.hpp"
#include "inventory/box_window.hpp"
#include "inventory/ui_window.hpp"
#include "items/crafting_blueprint.hpp"
#include "items/inventory_manager.hpp"
#include "quests/around_the_hero.hpp"
#include "quests/errands/quest.hpp"
#include "quests/story/mia_quests.hpp"
#include "quests/story/sight.hpp"
#include "runtime/scene/scene_change.hpp"

#include <map>

namespace game {
using namespace rt;

namespace {

using enum MiaQuestType;

bool IsHereOrAnywhere(const MiaQuest& quest) {
    return quest.location.scene.empty() || IsHere(quest.location);
}
int Held(ItemName item) {
    return static_cast<int>(InventoryManager::GetItemCount(item));
}
int PutUp(ItemName item) { // at home
    const auto* home = BuildingModel::Instance.Get();
    // Without a home nothing counts as put up. A building counts by the first result of its
    // recipe; one without a recipe is left out.
    return !home ? 0
                 : static_cast<int>(
                       std::ranges::count_if(home->GetAllBuildingItems(), [item](const BuildingItem& built) {
                           const CraftingBlueprint* recipe = built.BuildingInventoryItem();
                           return recipe && !recipe->resultItems.empty() &&
                                  recipe->resultItems.front().item == item;
                       }));
}
bool OwnsAll(const MiaQuest& quest) {
    return std::ranges::all_of(quest.items, [](const ItemMiaQuest& wanted) {
        // Bag and home are added up: of 3 wanted, 1 held and 2 put up are enough. A step without
        // items would pass, which is why OwnsWhatToMake turns those away first.
        return Held(wanted.itemId) + PutUp(wanted.itemId) >= wanted.count;
    });
}
// Found in a chest or put up at home, it serves as well as one that he has just made. Where she wants
// several, one of them isn't enough.
bool OwnsWhatToMake(const MiaQuest& quest) {
    if (quest.checkItems == MiaQuestCheckItems::None || quest.items.empty())
        return false;
    const bool several =
        std::ranges::any_of(quest.items, [](const ItemMiaQuest& wanted) { return wanted.count > 1; });
    // For a single axe any of its group serves, a stone one too. If one item is wanted twice, the
    // group no longer helps, and the exact items are counted.
    return (!several && HasAlready(quest.checkItems)) || OwnsAll(quest);
}
std::string HuntedKind(const MiaQuest& quest) { // a kind by its name in NPCs; "": none
    return quest.type == Kill_Bloodless ? "Bloodless"
           : quest.type == Kill_Zikhtel ? "Zikhtel"
           : quest.type == Kill_turrel  ? "Turret"
                                        : "";
}
bool HuntsHere(const MiaQuest* quest) { // in a place that the step names
    return quest && quest->status == MiaQuestStatus::Agree && !HuntedKind(*quest).empty() &&
           (IsHere(quest->location) || IsHere(quest->way) || std::ranges::any_of(quest->alsoAt, IsHere));
}
bool SeeksBrainsHere(const MiaQuest* quest) {
    // Goes by source and not by location, unlike HuntsHere, and ends as soon as Lacks says that he
    // has enough.
    return quest && quest->status == MiaQuestStatus::Agree &&
           (IsHere(quest->source) || std::ranges::any_of(quest->alsoAt, IsHere)) &&
           MiaQuests::Lacks(*quest, ItemName::Resources_BrainsOfZombies);
}
std::string FallenKey(const std::string& kind) { // stored once one of them has fallen
    return "StoryFallen" + kind;
}
bool AdventurerRests() { // after errands in a row; till he has another she would wait for half a day
    const Quest* his = Quest::Instance.Get();
    return his && !his->Current() && his->PauseLeft() > 0;
}
bool RaidersAreServed() { // with all that they asked for, in this round of theirs
    const int status = kRaiderStatus.Get();
    // Relies on the order of the RaiderStatus values: whatever is put between these two counts as
    // served.
    return status >= RaiderStatus::RaidProposed && status <= RaiderStatus::RaidOver;
}

} // namespace

bool IsMet(const MiaQuest& quest) {
    const auto* home = BuildingModel::Instance.Get();
    // Only looks at how things stand and changes nothing, so it can be asked at any time, also by
    // Advance for a step that hasn't begun.
    switch (quest.type) {
    case Pickup:
        return quest.HasItems();
    case ItemsInInventory: // or what they were for stands already, and has taken them
        return quest.HasItems() || HasAlready(quest.checkItems);
    case CraftInPlant: // what a laboratory makes takes rare things: nobody makes it twice
        // Owning it counts only where the step names a station; otherwise HasItems alone decides.
        return quest.HasItems() || (!quest.station.empty() && OwnsAll(quest));
    case Craft:
        return quest.HasItems() || OwnsWhatToMake(quest);
    case Building:
        // Met from 8 constructions and 4 floors on, both at once.
        return home && home->GetConstructionCount() > 7 && home->GetFloorCount() > 3;
    case BuildingRadio:
        return HasAlready(MiaQuestCheckItems::Radio);
    case VisitArea: // whoever has had tasks of the raiders has been in their camp
        // StillToSee gives none where nothing is marked for this step, and then being in the place
        // is enough.
        return (IsHere(quest.location) && !StillToSee(quest.index)) ||
               (quest.location.scene == kRaidersScene && kRaiderStatus.Get() >= RaiderStatus::Working);
    case Kill_All:
        return IsCleared(quest.location);
    case CompleteQuestAdventurer:
        return quest.countFact >= quest.count || AdventurerRests();
    case CompleteQuestsRaiders:
        return RaidersAreServed();
    case RaidersShare: // or before she spoke of that house: they ask for nothing until they call again
        return quest.countFact > 0 || kRaiderStatus.Get() == RaiderStatus::Shared;
    default:
        // A step without a count needs one. With 0 it would be met before he has done anything.
        return quest.countFact >= std::max(quest.count, 1);
    }
}

bool HasFallen(const MiaQuest& step) { // earlier versions didn't note it
    // The stored key holds in every place; counting the living says something only in the place of
    // the step.
    return PlayerPrefsExtend::HasKey(FallenKey(step.silentFor)) ||
           (IsHere(step.location) && LivingEnemies(step.silentFor) == 0);
}

MiaQuest* MiaQuests::UnderWay() {
    // Found by status, not by miaCurrentQuest: while she briefs or thanks there is none, and what
    // the hero does then finishes nothing.
    const auto quest = std::ranges::find(taskList, MiaQuestStatus::Agree, &MiaQuest::status);
    return quest == taskList.end() ? nullptr : &*quest;
}

void MiaQuests::FinishIfMet(std::initializer_list<MiaQuestType> kinds, float pause) {
    MiaQuest* quest = UnderWay();
    // The kinds are those that the caller's event can have brought about. A step of another kind
    // is left alone, even if it is met.
    if (quest && std::ranges::find(kinds, quest->type) != kinds.end() && IsMet(*quest))
        Finish(*quest, pause);
}

void MiaQuests::Finish(MiaQuest& quest, float pause) {
    // Comes first, so a second event finds no step under way and can't finish this one again.
    quest.status = MiaQuestStatus::Success;
    SaveMiaQuestsList();
    Changed();
    if (pause > 0)
        ThankSoon(pause);
    else
        ThankNow();
}

void MiaQuests::Count(MiaQuestType type, float pause) {
    MiaQuest* quest = UnderWay();
    if (!quest || quest->type != type || !IsHereOrAnywhere(*quest))
        return;
    // With 3 wanted and 2 counted this makes 3, and FinishIfMet ends the step. Deeds elsewhere
    // than in the step's place never get here.
    ++quest->countFact;
    SaveMiaQuestsList();
    Changed();
    FinishIfMet({type}, pause);
}

void MiaQuests::LookAround() {
    CallLater([this] { BringHunted(); }, 0); // once all who live here stand
    // As soon as one of these checks finishes the step, those after it find none under way and do
    // nothing.
    FinishIfMet({CompleteQuestAdventurer, CompleteQuestsRaiders, RaidersShare, VisitArea}, 0);
    MiaQuestCheckItemsInInvetory();
    MiaQuestCheckBuildings();
    if (MailboxEmpty()) // he has read it before she asked
        MiaQuestCheckMailFinish();
}

// He is busy with his things, dead, or somebody is after him. In the next place she speaks anyway.
static bool HasNoEar() {
    return UIWindow::PlayerInputBlocked() || IsHunted() || (Hunted::Instance && Hunted::Instance->IsDead());
}

void MiaQuests::ThankNow() {
    const MiaQuest* quest = Current();
    // Calls may come when there is nothing to say, so each caller can simply ask for thanks and
    // leave the decision to this.
    if (!quest || (quest->status != MiaQuestStatus::Success && !kMiaRemark.Exists()))
        return;
    // Tries again every half second until he can listen. A remark needn't wait for a death that
    // the thanks wait for, so it gets through here.
    if (HasNoEar() || (AwaitsDeath() && !kMiaRemark.Exists()))
        ThankSoon(0.5f);
    else if (!SayRemark())
        ShowNextMessage();
}

void MiaQuests::MiaQuestKillFinish(const std::string& enemy) {
    // Looks at every step, whatever its status, because the one it concerns may lie far ahead.
    const auto mourned = std::ranges::find(taskList, enemy, &MiaQuest::silentFor);
    if (!enemy.empty() && mourned != taskList.end() &&
        IsHere(mourned->location)) {                    // others are called so too
        PlayerPrefsExtend::SetInt(FallenKey(enemy), 1); // she may ask for it only later
        // A retry of ThankNow may be due within half a second and would speak before the three
        // seconds are over.
        CancelCalls("ThankNow");
        ThankSoon(3); // his finger is still on the trigger
    }
    // The exchange stands last, so the flag is set only when the hint is really given, and it is
    // given once.
    if (HuntsHere(Current()) && HuntedKind(*Current()) != enemy && !std::exchange(toldKindsApart_, true))
        News::Chat(Locale::Fill(Locale::TextOr("HUD/AnotherKind", ""), "kind", CreatureName(enemy)));
    if (const MiaQuest* quest = UnderWay(); quest && !enemy.empty() && HuntedKind(*quest) == enemy)
        Count(quest->type, 2);
    // Any death may have been the last one that a Kill_All step was waiting for.
    MiaQuestCheckCleared();
}

void MiaQuests::MiaQuestCheckCleared() {
    FinishIfMet({Kill_All}, 2);
}

void MiaQuests::BringHunted() {
    if (const MiaQuest* quest = Current(); HuntsHere(quest))
        BringEnough(HuntedKind(*quest), quest->count - quest->countFact);
    else if (SeeksBrainsHere(quest))
        BringEnough("Jock", 1); // who carries one
}

// What is made counts before anybody asks for it, what is found does not.
void MiaQuests::MiaQuestCraftPickupFinish(ItemName item, std::uint32_t count) {
    for (MiaQuest& quest : taskList) {
        // A Craft step that hasn't begun collects too. If it wants 2, the first piece leaves it at
        // None and the second makes it CompletedBefore, which NextAfter passes over.
        const bool early = quest.type == Craft && quest.status == MiaQuestStatus::None;
        if (quest.items.empty() || (!early && quest.status != MiaQuestStatus::Agree) ||
            (quest.type != Craft && quest.type != CraftInPlant && quest.type != Pickup))
            continue;
        for (ItemMiaQuest& wanted : quest.items)
            if (wanted.itemId == item)
                wanted.countFact += static_cast<int>(count);
        if (early && quest.HasItems())
            quest.status = MiaQuestStatus::CompletedBefore;
    }
    SaveMiaQuestsList();
    Changed();
    // The loop only counts for a step under way; finishing it is left to this call.
    MiaQuestCheckItemsInInvetory();
}

void MiaQuests::MiaQuestCraftCheckFinish() {
    // Only asks for the thanks; whether the step is done was decided when the thing was made.
    ThankSoon(0.5f);
}

void MiaQuests::MiaHarvestFinish(MiaQuestType type) {
    Count(type, 1);
    // The harvest has also put things in his bag, which a step about items may be waiting for.
    MiaQuestCheckItemsInInvetory();
}

void MiaQuests::MiaQuestVisitAreaFinish() {
    FinishIfMet({VisitArea}, 0);
}

void MiaQuests::MiaQuestCheckQuestAdventurerTrader(MiaQuestType type) {
    Count(type, 1);
}

void MiaQuests::MiaQuestCheckItemsInInvetory() {
    MiaQuest* quest = UnderWay();
    bool changed = false;
    if (quest && (quest->type == ItemsInInventory || quest->type == Pickup))
        for (ItemMiaQuest& wanted : quest->items) {
            int held = Held(wanted.itemId);
            // Of 3 picked up and 2 eaten 1 is held, yet max(1, 3) keeps 3. For ItemsInInventory
            // the count follows the bag and can fall again.
            if (quest->type == Pickup) // what he has eaten or used since stays counted
                held = std::max(held, wanted.countFact);
            // No short cut here: every item has to be brought up to date, even after one has
            // changed.
            changed |= std::exchange(wanted.countFact, held) != held;
        }
    // This runs every second, so the list is stored only when a count is different.
    if (changed) {
        SaveMiaQuestsList();
        Changed();
    }
    // Asked even when no count has changed, since a Craft step can also be met by what stands at
    // home.
    FinishIfMet({ItemsInInventory, Pickup, Craft, CraftInPlant}, 1);
}

void MiaQuests::MiaQuestCheckBuildings() {
    // Craft is among them because furniture put up at home serves as well as a piece just made.
    FinishIfMet({Building, BuildingRadio, Craft}, 0);
}

void MiaQuests::MiaQuestCheckMailFinish() {
    MiaQuest* quest = UnderWay();
    if (!quest || quest->type != CheckMail)
        return;
    Hints::Follow(Hint::Mail);
    Finish(*quest, 0);
}

// He may share before she tells him to: the raiders don't wait until he can open that safe.
void MiaQuests::NoteEarlyShare() {
    const auto house =
        std::ranges::find(taskList, kTipOff, [](const MiaQuest& quest) { return quest.location.scene; });
    if (house != taskList.end() && house->status != MiaQuestStatus::None)
        for (MiaQuest& quest : taskList)
            quest.countFact += quest.type == RaidersShare && quest.status == MiaQuestStatus::None;
    SaveMiaQuestsList();
}

void MiaQuests::CloseQuest(const std::string& parameter, MiaQuestType type) {
    if (!miaQuestsOn) {
        // With the quests off the type doesn't matter. Opening that car at home sets off the first
        // attack, and forgetting the value keeps it from coming again.
        if (parameter == kFirstCar && ActiveSceneName() == GameScenes::home && kAttackHintNext.Get()) {
            Hints::Follow(Hint::Auto);
            Hints::Ask(Hint::Attack);
            SpawnWalkers();
            kAttackHintNext.Forget();
        }
        return;
    }
    // Before looking for a step under way, since an early share has to be noted even when there is
    // none.
    if (type == RaidersShare)
        NoteEarlyShare();
    MiaQuest* quest = UnderWay();
    if (!quest)
        return;
    const bool goesDown = type == Kill_All_floor1 || type == Kill_All_floor2;
    // A searched car is told by its parameter, everything else by its type. None is kept out, or a
    // call without a type would finish a step without one.
    if ((quest->keyAction == MiaQuestKeyAction::CarSearch && quest->addParam == parameter) ||
        (quest->type == type && type != None))
        return Finish(*quest, goesDown ? 2 : 0);
    // What finishes no step directly may still be one more container, have filled his bag or have
    // served the raiders.
    Count(LootContainers, 1);
    MiaQuestCheckItemsInInvetory();
    FinishIfMet({CompleteQuestsRaiders}, 0);
}

// --- what he has already

bool CheckInventory(std::span<const ItemName> items) {
    const auto carries = [](ItemName item) {
        if (Held(item) > 0)
            return true;
        const auto is = [item](const ItemPtr& held) { return held && held->ID() == item; };
        // What he wears is asked for slot by slot, after the count has found none.
        for (const auto& part : NamesOf<EquipmentName>())
            if (is(InventoryManager::GetCurrentEquippableItem(static_cast<EquipmentName>(part.value))))
                return true;
        return false;
    };
    return std::ranges::any_of(items, carries);
}

bool CheckInstalledBuild(std::span<const ItemName> items) {
    const auto* home = BuildingModel::Instance.Get();
    return home && std::ranges::any_of(home->GetAllBuildingItems(), [items](const BuildingItem& built) {
               const CraftingBlueprint* recipe = built.BuildingInventoryItem();
               return recipe && !recipe->resultItems.empty() &&
                      std::ranges::find(items, recipe->resultItems.front().item) != items.end();
           });
}

std::span<const ItemName> ThatServeAs(MiaQuestCheckItems group) {
    using enum ItemName;
    using Groups = std::map<MiaQuestCheckItems, std::vector<ItemName>>;
    // Static because the span returned points into these vectors, which have to outlive the call.
    static const Groups carried{
        {MiaQuestCheckItems::Axe, {Weapons_Axe, Weapons_StoneAxe}},
        {MiaQuestCheckItems::Berries, {Food_Berries}},
        {MiaQuestCheckItems::Bag, {Clothes_BagNormal, Clothes_BagMilitary, Clothes_BagTactical}},
        {MiaQuestCheckItems::Pickaxe, {Weapons_Pickaxe, Weapons_StonePickaxe}},
        {MiaQuestCheckItems::AngleGrinder, {Resources_AngleGrinder}},
        {MiaQuestCheckItems::GasCutting, {Resources_GasCutting}}};
    const auto found = carried.find(group);
    return found == carried.end() ? std::span<const ItemName>() : found->second;
}

bool HasAlready(MiaQuestCheckItems group) {
    using enum ItemName;
    using Groups = std::map<MiaQuestCheckItems, std::vector<ItemName>>;
    static const Groups built{
        {MiaQuestCheckItems::Radio,
         {Furniture_Radio, FurnitureCompleted_RadioCompleted, FurnitureCompleted_ImprovedRadio}},
        {MiaQuestCheckItems::Bonfire, {Furniture_Bonfire}},
        {MiaQuestCheckItems::Box, {Furniture_Box, Furniture_MiddleBox, Furniture_BigBox}},
        {MiaQuestCheckItems::MeltingPlant, {Furniture_MeltingPlant}},
        {MiaQuestCheckItems::CarpentryTable, {Furniture_CarpentryTable}}};
    const auto wanted = built.find(group);
    // A group not built at home is looked for on him. None is in neither map, so its list is empty
    // and the answer false.
    return wanted == built.end() ? CheckInventory(ThatServeAs(group)) : CheckInstalledBuild(wanted->second);
}

} // namespace game
