/*
 * Puts items on the ground in a sack whose container holds them. DropIntoWorld first makes sure of
 * a hero, a template and a place that keeps things, and only then calls Drop on the item; after
 * that it picks a spot near the hero and has LeaveSack fill a sack there.
 */
#include "inventory/dropped_item.hpp"

#include "core/game_scenes.hpp"
#include "core/the_hero.hpp"
#include "core/this_place.hpp"
#include "inventory/object_saver_loader.hpp"
#include "items/inventory_message.hpp"
#include "items/item_storage.hpp"
#include "runtime/math/random.hpp"
#include "runtime/navigation/navigation.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/render/camera.hpp"
#include "runtime/scene/content.hpp"

#include <algorithm>

namespace game {
using namespace rt;

namespace {

constexpr const char* kSack = "Resource/EnemyLoot/Dropped";
constexpr float kThrow = 2; // metres

// The hit gives a direction and a reach of at most 2 m: a way of 8 m is scaled by 2/8, one of 1 m
// stays whole because the factor is capped at 1. Without a camera or a hit the way is zero, so the
// search starts at the hero himself.
Vec3 Ground(Vec3 hero, Vec2 pixel) {
    Vec3 way(0);
    if (const Camera* camera = Camera::Main()) {
        const auto ray = camera->ScreenRay(pixel);
        if (const auto hit = CastRay(ray.from, ray.direction, 200))
            way = hit->point - hero;
    }
    way.y = 0;
    const float length = glm::length(way);
    const auto ground = NearestWalkable(hero + way * std::min(1.f, kThrow / std::max(length, 0.01f)), 2);
    return ground && WalkableLine(hero, *ground) ? *ground : hero; // not through a wall
}

} // namespace

Object* LeaveSack(std::vector<ItemPtr> items, Vec3 place) {
    const Object* sack = LoadTemplate(kSack);
    if (!sack)
        return nullptr;
    Object& made =
        Instantiate(*sack, place, FromYaw(Random::Float(0, 360)), GameScenes::GetParentOfTag("Resource"));
    auto& box = *made.Get<ItemContainer>();
    box.SetUniqueName(std::string(kSackName) + ObjectSaverLoader::NewSuffix());
    box.SetItems(std::move(items));
    return &made;
}

bool DropIntoWorld(InventoryItemBase& item, Vec2 pixel) {
    const Object* hero = TheHero::object.Get();
    if (!hero || !LoadTemplate(kSack))
        return false;
    if (!ThisPlace::Keeps()) { // the map, say
        static InventoryNoticeMessage nowhere("{0}", "Notices/noGround");
        nowhere.Show({item.nameLocalize()});
        return false;
    }
    // Shares ownership, so the stack outlives its place in the collection.
    const ItemPtr dropped = item.shared_from_this();
    if (!item.Drop())
        return false;
    LeaveSack({dropped}, Ground(hero->transform.Position(), pixel));
    LaidOnTheGround(*dropped);
    return true;
}

} // namespace game
