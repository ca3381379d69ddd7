// What the check of scenes and templates asks beyond names of fields and files.
#include "core/game_scenes.hpp"
#include "crafting/crafting_layout.hpp"
#include "enemies/loot_character_controller.hpp"
#include "enemies/slam_attack.hpp"
#include "enemies/spawn_place.hpp"
#include "hero/player_main_character_controller.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/loot_generator.hpp"
#include "locations/doors/door_object.hpp"
#include "locations/i_mechanism.hpp"
#include "locations/location_reloader.hpp"
#include "locations/location_settings.hpp"
#include "locations/resource_node.hpp"
#include "locations/saver_loader_object_base.hpp"
#include "quests/story/mia_quest.hpp"
#include "runtime/animation/animation.hpp"
#include "runtime/animation/controller.hpp"
#include "runtime/audio/audio.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/scene/content_check.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/locale.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/location_exit.hpp"
#include "worldmap/travel/danger_and_loot.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace app {
using namespace rt;
using namespace game;

namespace {

// An empty result means that nothing is wrong, as in each rule below; any other text is the
// complaint. Only the English text is asked for.
std::string Nameless(const std::string& term) {
    return Locale::EnglishText(term) ? "" : "no text for " + term + " in content/text";
}

bool Calls(const Clip& clip, std::string_view event) {
    return std::ranges::find(clip.events, event, &ClipEvent::call) != clip.events.end();
}

// An empty name passes. The name camp has to have its file at scenes/camp.json.
std::string Nowhere(const std::string& scene) {
    return scene.empty() || Content::Exists("scenes/" + scene + ".json") ? "" : "leads to no scene: " + scene;
}

// Nothing below calls these constants by name: a rule is put to use by being defined.
const ContentRule<LocationExit> exits([](const LocationExit& exit) { return Nowhere(exit.SceneNameTo); });

const ContentRule<HardandSceneNameOnBtn> entrances([](const HardandSceneNameOnBtn& entrance) {
    return Nowhere(entrance.nameLocation);
});

const RecordRule<QuestLocation> errandsLeadTo([](const QuestLocation& place) {
    // The title is looked at only once the scene is found, so a place wrong in both ways shows the
    // scene first.
    const std::string wrong = Nowhere(place.scene);
    return wrong.empty() && !place.title.empty() ? Nameless(place.title) : wrong;
});

const ContentRule<LocalisedText> texts([](const LocalisedText& text) {
    return text.term.empty() ? "" : Nameless(text.term);
});

const ContentRule<FindWayToLocation> placesOnTheMap([](const FindWayToLocation& place) {
    return place.LocalTerm.empty() ? "" : Nameless(place.LocalTerm);
});

const ContentRule<LootCharacterController> creatures([](const LootCharacterController& one) {
    // An empty key isn't let through here, unlike the terms above: NPCs/ itself would be looked
    // up.
    return Nameless("NPCs/" + one.LocalizationNameKey);
});

const RecordRule<SpawnSettings> spawned([](const SpawnSettings& one) -> std::string {
    // The path comes from SpawnPlace, so this rule needn't repeat how it is put together.
    const std::string path = SpawnPlace::TemplatePath(one);
    return TemplateExists(path) ? "" : "no template " + path;
});

const ContentRule<LocationDangerAndLootToPopup> levels([](const LocationDangerAndLootToPopup& place) {
    // The highest of the four finds is enough to judge them all: levels 1, 0, 4 and 2 give 4 and
    // are reported.
    const int most = std::max({place.WoodLevel, place.RockLevel, place.SteelLevel, place.LootLevel});
    return place.DangerLevel > 4 || most > 3 ? "dangers go up to 4, finds up to 3" : "";
});

const ContentRule<PlayerMainCharacterController> ownSounds([](const PlayerMainCharacterController& hero) {
    // The null pointer carries only its type, by which AssetExists is told to look for a sound.
    for (const std::string& sound : {hero.FootStepsGround, hero.CharacterHit})
        if (!sound.empty() && !AssetExists(static_cast<Sound*>(nullptr), sound))
            return "no sound " + sound;
    // A plain "" wouldn't compile here, since both returns of the lambda have to have the same
    // type.
    return std::string();
});

// Climbs to the topmost object. The rules below compare its name with scenes/ to tell a thing
// placed in a scene from one in a template.
const Object& Root(const Component& one) {
    const Object* top = one.object;
    while (top->Parent())
        top = top->Parent();
    return *top;
}

// Else the place never becomes new: its time is kept by the object's name, he is there by its nameID.
const ContentRule<FindWayToLocation> namesOnTheMap([](const FindWayToLocation& place) -> std::string {
    return Root(place).Name().starts_with("scenes/") && place.object->Name() != place.nameID
               ? "its object has to be named like its nameID, " + place.nameID
               : "";
});
const ContentRule<LocationReloader> renewed([](const LocationReloader& place) -> std::string {
    constexpr std::string_view stored = "LocationSave";
    // LocationSavecamp is cut to camp, whose scene has to exist. The prefix is tested first,
    // because substr throws when the key is shorter than the prefix.
    for (const std::string& key : place.KeyDeletedName)
        if (!key.starts_with(stored) || !Nowhere(key.substr(stored.size())).empty())
            return fmt::format("KeyDeletedName: {} isn't {} and the name of a scene", key, stored);
    return "";
});

// A place puts its creatures, trees and rocks up again by their names.
std::string ComesBack(const Component& one) {
    const Object& thing = *one.object;
    // Only a saver with notSave set exempts the object; one without a saver is still checked. So
    // are left out things outside a scene, with a tag not listed in GameScenes::tags, or with a
    // mechanism or a box on them.
    const auto* saver = thing.Get<SaverLoaderObjectBase>();
    if (!Root(one).Name().starts_with("scenes/") || (saver && saver->notSave) ||
        std::ranges::find(GameScenes::tags, thing.Tag()) == GameScenes::tags.end() ||
        thing.Get<IMechanism>() || thing.Get<BoxTrigger>())
        return "";
    // Tag and name together make the path: an object tagged Tree and named Pine needs the template
    // Tree/Pine.
    const std::string path = thing.Tag() + "/" + thing.Name();
    return TemplateExists(path)
               ? ""
               : "isn't kept: its name has to be that of a template, and there is no " + path;
}
const ContentRule<LootCharacterController> keptCreatures(ComesBack);
const ContentRule<ResourceNode> keptResources(ComesBack);

// What is kept under one name would be kept for both.
template<class Named> std::string SharesName(const Named& one) {
    // Looks only at those that come before this one, so of two with the same name just the later
    // complains, and it names the earlier. Nameless ones don't clash.
    for (const Named* other : Root(one).template GetAllInChildren<Named>(true)) {
        if (other == &one)
            break;
        if (!one._uniqueName.empty() && other->_uniqueName == one._uniqueName)
            return fmt::format("{} has the name {} already", other->object->Name(), one._uniqueName);
    }
    return "";
}
const ContentRule<BoxTrigger> boxes(SharesName<BoxTrigger>);

// Else the step never ends, or what lies in its station is asked for once more.
const ContentRule<LocationSettings> usedByTheStory([](const LocationSettings& place) -> std::string {
    const Object& scene = Root(place);
    const auto searched = scene.GetAllInChildren<BoxTrigger>(true);
    const auto usable = scene.GetAllInChildren<CraftingLayout>(true);
    // An empty name asks for nothing, so a step without a box or a station passes.
    const auto lacks = [](const auto& all, const std::string& name) {
        return !name.empty() &&
               std::ranges::find(all, name, [](const auto* one) { return one->_uniqueName; }) == all.end();
    };
    // Only steps that lead to this very scene count. Their addParam has to be the _uniqueName of a
    // box in it, their station that of a crafting layout.
    for (const MiaQuest& step : ReadStory())
        if (scene.Name() == "scenes/" + step.way.scene + ".json" &&
            (lacks(searched, step.addParam) || lacks(usable, step.station)))
            return fmt::format("nothing is called {}, for which quests/story.json asks at index {}",
                               step.addParam + step.station, step.index);
    return "";
});

std::string FreeDoorName(const Object& scene) {
    const auto all = scene.GetAllInChildren<DoorObject>(true);
    // Finds the lowest free number: with door_1 and door_3 taken it gives door_2. It ends at the
    // latest one past the number of doors.
    for (int number = 1;; ++number)
        if (const std::string name = fmt::format("door_{}", number);
            std::ranges::find(all, name, &DoorObject::_uniqueName) == all.end())
            return name;
}
const ContentRule<DoorObject> doors([](const DoorObject& door) -> std::string {
    const Object& scene = Root(door);
    // In a template a door may stay nameless, since the name is wanted of each door placed in a
    // scene.
    if (door._uniqueName.empty() && scene.Name().starts_with("scenes/"))
        return "has no _uniqueName, by which its state is kept; free is " + FreeDoorName(scene);
    return SharesName(door);
});

// Drawn loot leaves one of each thing that lay there before.
const ContentRule<BoxTrigger> amounts([](const BoxTrigger& box) {
    const bool several =
        std::ranges::any_of(box.content, [](const ItemInit& thing) { return thing.amount > 1; });
    // Either alone is fine: amounts above 1 without drawn loot, or drawn loot beside single
    // things. Amounts of 1 and 3 on an object with the generator are reported.
    return several && box.object->Get<InventoryItemPercentageLootGenerator>()
               ? "content: one of each is left beside drawn loot; a BoxInit keeps the amounts"
               : "";
});

// A blow that never lands hurts nobody; one that never ends is the last.
const ContentRule<Animator> blows([](const Animator& animator) -> std::string {
    const Controller* controller = animator.controller.Get();
    // An animator without a controller has no clips to check, and one on an object that is no
    // character strikes no blows.
    if (!controller || !animator.object->Get<BaseCharacterController>())
        return "";
    // A state can have several clips, and each has to bring the events itself, since an event in
    // one doesn't make up for its lack in another.
    for (const Controller::Layer& layer : controller->layers)
        for (const Controller::State& state : layer.states)
            for (const auto& [clip, value] : state.clips) {
                const bool blow = state.tag == "Attack", slam = state.tag == "Special";
                // The first event that is missing gets named. An Attack clip needs Hit or Shoot,
                // and AttackCompleted besides; a Special clip needs SlamPerformed and
                // SpecialCompleted. So an Attack clip with Shoot alone is reported for
                // AttackCompleted.
                const char* missing = blow && !Calls(*clip, "Hit") && !Calls(*clip, "Shoot") ? "Hit"
                                      : blow && !Calls(*clip, "AttackCompleted")  ? "AttackCompleted"
                                      : slam && !Calls(*clip, "SlamPerformed")    ? "SlamPerformed"
                                      : slam && !Calls(*clip, "SpecialCompleted") ? "SpecialCompleted"
                                                                                  : nullptr;
                if (missing)
                    return fmt::format("{}: the clip {} has no event {}", state.name, clip->name, missing);
            }
    return "";
});

// Else he strikes ground on which nobody stands.
const ContentRule<SlamAttack> slams([](const SlamAttack& slam) {
    // Equal distances pass. The comparison uses the full values while the message rounds the reach
    // to two digits: begun at 4 m with a reach of 3.96, it is reported as reaching only 4 m.
    return slam.SlamMaxDistance > slam.Reach()
               ? fmt::format("SlamMaxDistance: begun {} m away, it reaches only {:.2g} m",
                             slam.SlamMaxDistance, slam.Reach())
               : "";
});

} // namespace
} // namespace app
