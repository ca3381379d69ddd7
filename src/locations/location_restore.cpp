#include "characters/ragdoll_die.hpp"
#include "core/game_scenes.hpp"
#include "core/resources_prefabs.hpp"
#include "inventory/box_contents.hpp"
#include "inventory/box_trigger.hpp"
#include "inventory/loot_generator.hpp"
#include "locations/i_mechanism.hpp"
#include "locations/i_searchable_body.hpp"
#include "locations/location_objects.hpp"
#include "locations/location_saver_loader.hpp"
#include "locations/saver_loader_object_base.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/physics/settle.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/log.hpp"

#include <algorithm>
#include <unordered_map>

namespace game {
using namespace rt;

namespace {

constexpr int kSettlingSteps = 134;
constexpr float kSettlingStep = 0.03f; // seconds

const Object* TemplateAt(const std::string& path) {
    return path.find("..") == path.npos ? ResourcesPrefabs::GetPrefabEnemyByName(path) : nullptr;
}

// Many records share a template.
class Templates {
public:
    const Object* Of(const SaveObject& saved) {
        const std::string path = saved.tag + "\\" + saved.name;
        const auto [entry, fresh] = found_.emplace(path, nullptr);
        if (fresh)
            entry->second = Find(path, saved.typeObject == SaveObject::Loot);
        return entry->second;
    }

private:
    // A dead enemy is made from the living one; the hero's body and a sack have templates of their own.
    static const Object* Find(const std::string& path, bool loot) {
        constexpr std::string_view bodies = "Resource\\EnemyLoot\\";
        if (loot && path.starts_with(bodies) && !TemplateExists(path)) {
            const Object* living = TemplateAt("Enemy\\" + path.substr(bodies.size()));
            if (living && living->Get<ISearchableBody>())
                return living;
        }
        const Object* found = TemplateAt(path);
        if (!found)
            Log::Error("Resource {} not exitst", path);
        return found;
    }
    std::unordered_map<std::string, const Object*> found_;
};

// What the scene itself brought and keeps.
struct Standing {
    std::vector<Ref<BoxTrigger>> boxes;
    std::vector<Ref<IMechanism>> mechanisms;

    Object* Find(const SaveObject& saved) const {
        if (saved.uniqueName.empty())
            return nullptr;
        if (saved.typeObject == SaveObject::Chest) {
            // Names may count the boxes of a place: where a new version adds one, the place itself tells.
            const auto named = [&](const auto& b) { return b && b->uniqueName() == saved.uniqueName; };
            const auto there = [&](const auto& b) {
                return b && glm::distance(b->object->transform.Position(), saved.position) < 0.3f;
            };
            auto box = std::ranges::find_if(boxes, [&](const auto& b) { return named(b) && there(b); });
            if (box == boxes.end())
                box = std::ranges::find_if(boxes, there);
            if (box == boxes.end())
                box = std::ranges::find_if(boxes, named);
            return box == boxes.end() ? nullptr : (*box)->object;
        }
        const auto mechanism = std::ranges::find_if(
            mechanisms, [&](const auto& m) { return m && m->UniqueName() == saved.uniqueName; });
        return mechanism == mechanisms.end() ? nullptr : dynamic_cast<const Component&>(**mechanism).object;
    }
};

Standing ClearScene() {
    Standing standing;
    for (const std::string& tag : GameScenes::tags)
        for (Object* thing : FindTagged(tag)) {
            if (thing->Dying())
                continue;
            if (auto* box = thing->Get<BoxTrigger>(); box && !box->isGenDynamic) {
                standing.boxes.emplace_back(box);
            } else if (auto* mechanism = thing->Get<IMechanism>()) {
                standing.mechanisms.emplace_back(mechanism);
            } else {
                DestroyNow(thing); // at once: nothing may find it or bump into it any more
            }
        }
    return standing;
}

void FillBox(const SaveObject& saved, BoxTrigger& box) {
    if (!saved.StandsInScene())
        box.SetUniqueName(saved.uniqueName);
    box.firstCheck = saved.FirstCheck;
    box.isGenDynamic |= saved.isGenDynamic;
    if (!saved.itemsJson.empty()) {
        ItemList items = ReadItems(saved.itemsJson, box.BoxSize);
        box.BoxSize = static_cast<int>(items.size());
        box.SetItems(std::move(items));
    }
    box.ShowOnMap();
}

void Restore(const SaveObject& saved, Object& thing) {
    auto* body = saved.typeObject == SaveObject::Loot ? thing.Get<ISearchableBody>() : nullptr;
    auto* box = body && body->Loot() ? body->Loot()->Get<BoxTrigger>() : nullptr;
    if (!box)
        box = thing.Get<BoxTrigger>();
    if (box)
        FillBox(saved, *box);
    if (auto* mechanism = thing.Get<IMechanism>())
        mechanism->Restore(saved.isOpen, saved.isBroken);
    if (auto* saver = thing.Get<SaverLoaderObjectBase>()) {
        saver->notSave = false; // what was stored once stays so, even of a kind that is not while it lives
        if (!saved.paramsJson.empty())
            saver->LoadData(saved.paramsJson);
    }
    if (body)
        body->ActivateHowLootContainer();
}

// A sack that was a body before hangs as high as its hips.
Vec3 OnGround(Vec3 sack) {
    const auto floor = CastRay(sack + 0.2f * kUp, -kUp, 2);
    if (floor) // a ray meets no hills
        sack.y = std::min(sack.y, std::max(floor->point.y, groundHeight(sack.x, sack.z)));
    return sack;
}

// Those that are to fall to the ground.
std::vector<Ref<RagdollDie>> BringBack(const std::vector<SaveObject>& saved, const Standing& standing) {
    Templates templates;
    std::vector<Ref<RagdollDie>> bodies;
    for (const SaveObject& s : saved)
        try {
            if (s.StandsInScene()) {
                if (Object* thing = standing.Find(s))
                    Restore(s, *thing);
            } else if (const Object* source = templates.Of(s)) {
                Object& made = Instantiate(*source, s.IsSack() ? OnGround(s.position) : s.position,
                                           s.rotation, GameScenes::GetParentOfTag(s.tag));
                Restore(s, made);
                LocationSaverLoader::ObjectRestored(made);
                if (auto* limp = s.typeObject == SaveObject::Loot ? made.Get<RagdollDie>() : nullptr)
                    bodies.emplace_back(limp);
            }
        } catch (...) { // the rest can still come back
            Log::Exception("restoring " + s.name);
        }
    return bodies;
}

// The place was stored before a new version put this one there.
void FillFirst(BoxTrigger& box) {
    if (box.isLoot || box.notSaveWhenEmpty) // or it was emptied, and so not stored
        return box.SetItems({});
    if (auto* drawn = box.object->Get<InventoryItemPercentageLootGenerator>())
        drawn->DrawAnew();
    if (const auto* fixed = box.object->Get<BoxInit>())
        fixed->Fill();
}

// A body that lies still needs no bones that fall.
void Freeze(const std::vector<Ref<RagdollDie>>& bodies) {
    for (const auto& body : bodies)
        if (body)
            body->DeleteRagdollPhysic();
}

} // namespace

bool DropUnknown(std::vector<SaveObject>& saved) {
    Templates templates;
    const bool some = !saved.empty();
    std::erase_if(saved, [&](const SaveObject& s) { return !s.StandsInScene() && !templates.Of(s); });
    return !some || !saved.empty();
}

void RestoreObjects(const std::vector<SaveObject>& saved) {
    const Standing standing = ClearScene();
    std::vector<Ref<BoxTrigger>> unknown = standing.boxes;
    for (const SaveObject& s : saved) // all before the first is filled: two may lie in the same place
        if (const Object* known = s.StandsInScene() ? standing.Find(s) : nullptr)
            if (auto* box = known->Get<BoxTrigger>()) {
                box->SetItems({});
                std::erase(unknown, box);
            }
    const auto bodies = BringBack(saved, standing);
    for (const auto& box : unknown)
        if (box)
            FillFirst(*box);
    SettleBodies(kSettlingSteps, kSettlingStep);
    Freeze(bodies);
}

void RestoreLasting(const std::vector<SaveObject>& saved) {
    const bool heLies = std::ranges::any_of(saved, &SaveObject::IsHisBody);
    Standing lasting;
    for (const std::string& tag : GameScenes::tags)
        for (const Object* thing : FindTagged(tag))
            if (auto* mechanism = thing->Get<IMechanism>(); mechanism && mechanism->Lasts(heLies))
                lasting.mechanisms.emplace_back(mechanism);
    const auto bodies = BringBack(saved, lasting);
    if (bodies.empty())
        return;
    SettleBodies(kSettlingSteps, kSettlingStep);
    Freeze(bodies);
}

} // namespace game
