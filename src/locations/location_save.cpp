/*
 * Makes the records of a location from the living scene. ObjectsToSave goes through the tagged
 * objects and then the inactive boxes, and Record decides for each what kind it is, under which
 * name its template is found again, and whether it is stored at all. The order of the list follows
 * the tags, and ReadLocation gives up surplus dead from its front.
 */
#include "characters/base_character_controller.hpp"
#include "core/game_scenes.hpp"
#include "core/the_hero.hpp"
#include "inventory/box_trigger.hpp"
#include "locations/container_object.hpp"
#include "locations/i_mechanism.hpp"
#include "locations/i_searchable_body.hpp"
#include "locations/location_objects.hpp"
#include "locations/saver_loader_object_base.hpp"
#include "runtime/text/format.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

constexpr const char* kHeroTemplate = "Hero_v2";

// "(Clone)" is cut off so that the name fits the template again: loot of an owner "Wolf(Clone)"
// becomes "EnemyLoot\Wolf". The hero's body gets a fixed name, by which SaveObject::IsHisBody
// knows it.
std::string NameOf(const Object& thing, const BaseCharacterController* owner, bool loot) {
    const bool hero = loot && owner && TheHero::object == owner->object;
    const std::string name =
        hero ? kHeroTemplate : Replace(owner ? owner->object->Name() : thing.Name(), "(Clone)", "");
    return loot ? "EnemyLoot\\" + name : name;
}

// For loot on a character the saver of the body goes first; the thing's own is the fallback.
SaverLoaderObjectBase* SaverOf(const Object& thing, const BaseCharacterController* owner, bool loot) {
    auto* body = loot && owner ? owner->object->Get<ISearchableBody>() : nullptr;
    SaverLoaderObjectBase* saver = body ? body->SaverOfBody() : nullptr;
    return saver ? saver : thing.Get<SaverLoaderObjectBase>();
}

std::optional<SaveObject> Record(const Object& thing) {
    const BaseCharacterController* owner = thing.GetInParents<BaseCharacterController>();
    const auto* box = thing.Get<BoxTrigger>();
    SaveObject saved;
    // The order matters: the tag "Enemy" wins over a box, and a box below a character is loot even
    // without isLoot.
    saved.typeObject = thing.Tag() == "Enemy" ? SaveObject::Enemy
                       : box                  ? (box->isLoot || owner ? SaveObject::Loot : SaveObject::Chest)
                       : thing.Tag() == "Resource" ? SaveObject::Resource
                                                   : SaveObject::None;
    const bool loot = saved.typeObject == SaveObject::Loot;
    saved.name = NameOf(thing, box ? owner : nullptr, loot);
    saved.tag = thing.Tag();
    saved.position = thing.transform.Position();
    saved.rotation = thing.transform.Rotation();
    // Loot on a character takes its scale from the character, though position and rotation are the
    // box's own.
    saved.scale = (loot && owner ? *owner->object : thing).transform.LocalScale();

    if (box && thing.Get<ContainerObject>()) {
        saved.uniqueName = box->uniqueName();
        saved.isGenDynamic = box->isGenDynamic;
        saved.FirstCheck = box->firstCheck;
        saved.itemsJson = WriteItems(box->items());
        // Other empty boxes are stored all the same: RestoreObjects takes a standing box without a
        // record for a new one and may fill it.
        if (saved.itemsJson.empty() && (owner || box->notSaveWhenEmpty))
            return {};
    }
    if (SaverLoaderObjectBase* saver = SaverOf(thing, owner, loot)) {
        if (saver->notSave)
            return {};
        saved.paramsJson = saver->SavedDataJson();
    }
    // Comes last because it overrides the kind and name set above. An "Enemy" that is a mechanism
    // is stored as a Door, which LocationReloader judges by isBroken instead of health.
    if (const auto* mechanism = thing.Get<IMechanism>()) {
        saved.typeObject = SaveObject::Door;
        saved.uniqueName = mechanism->UniqueName();
        saved.isOpen = mechanism->IsOpen() || mechanism->OpensAgain();
        saved.isBroken = mechanism->IsBroken();
    }
    return saved;
}

} // namespace

std::vector<SaveObject> ObjectsToSave() {
    std::vector<SaveObject> all;
    for (const std::string& tag : GameScenes::tags)
        for (const Object* thing : FindTagged(tag))
            if (!thing->Dying())
                if (auto saved = Record(*thing))
                    all.push_back(std::move(*saved));
    // Just inactive boxes that belong to the scene. Possible would refuse a tag outside the list
    // when the text is read.
    for (const BoxTrigger* box : FindAll<BoxTrigger>(true)) // behind a wall, in something still shut
        if (!box->object->Active() && !box->isGenDynamic && !box->isLoot &&
            std::ranges::find(GameScenes::tags, box->object->Tag()) != GameScenes::tags.end() &&
            !box->object->GetInParents<BaseCharacterController>())
            if (auto saved = Record(*box->object))
                all.push_back(std::move(*saved));
    return all;
}

} // namespace game
