/*
 * Turns overlaps between volumes into enter, stay and exit callbacks. Each step retests the
 * volumes marked as changed, carries the other pairs over, and compares the new sorted list with
 * the previous one. All events are collected before the first handler runs, because handlers may
 * destroy or disable what the lists point to.
 */
#include "runtime/physics/contacts.hpp"

#include "runtime/physics/physics_system.hpp"
#include "runtime/scene/lifecycle.hpp"

#include <algorithm>
#include <iterator>

namespace rt {

namespace {

using Callback = void (Component::*)(Collider&);

struct Event {
    Ref<Collider> a, b;
    Callback callback;
    const char* name;
};

// Scenery among scenery is never looked at; characters are triggers, so two triggers always count.
bool Reported(const Volume& a, const Volume& b) {
    if (a.collider.object == b.collider.object || (a.mass && a.mass == b.mass))
        return false;
    if (a.collider.trigger && b.collider.trigger)
        return true;
    return (a.collider.trigger || b.collider.trigger) && (a.moves || b.moves || a.mass || b.mass);
}

void Tell(Object& object, Collider& other, const Event& event) {
    const Ref<Object> alive(object);
    const Ref<Collider> there(other);
    // A handler may add or remove components or destroy either side, so the size is read anew each
    // round and both references are checked before going on.
    for (std::size_t i = 0; alive && there && i < object.Components().size(); ++i) {
        Component& c = *object.Components()[i];
        Lifecycle::Guard(c, event.name, [&] { (c.*event.callback)(other); });
    }
}

// To the collider's own object and to that of the body it belongs to.
void Tell(const Ref<Collider>& self, const Ref<Collider>& other, const Event& event) {
    if (!self || !other)
        return;
    const Volume* volume = Physics::VolumeOf(*self);
    // Both objects are looked up before the first call, since a handler there may destroy `self`.
    // A body on the collider's own object is told once, not twice.
    const Ref<Object> whole(volume && volume->mass ? volume->mass->body.object : nullptr);
    const Ref<Object> own(self->object);
    Tell(*own, *other, event);
    if (whole && other && !(whole == own))
        Tell(*whole, *other, event);
}

} // namespace

// Must run before a volume dies, as Step reads flags through the stored pointers. `touching`
// spares volumes that never had a pair the search.
void Contacts::Remove(Volume& volume) {
    if (volume.touching)
        std::erase_if(pairs_, [&](const Pair& p) { return p.a == &volume || p.b == &volume; });
}

void Contacts::Step(VolumeTree& tree) {
    std::vector<Volume*> changed;
    for (const auto& collider : std::exchange(changed_, {}))
        if (Volume* volume = collider ? Physics::VolumeOf(*collider) : nullptr; volume && volume->changed) {
            // Clearing the flag drops a collider listed twice. The flags are raised again below,
            // once the list is complete, because the pair search reads them.
            volume->changed = false;
            changed.push_back(volume);
        }
    for (Volume* volume : changed)
        volume->changed = true;

    // Pairs of two volumes that stayed as they were need no new look.
    std::vector<Pair> now;
    std::copy_if(pairs_.begin(), pairs_.end(), std::back_inserter(now),
                 [](const Pair& p) { return !p.a->changed && !p.b->changed; });
    const auto kept = static_cast<std::ptrdiff_t>(now.size());
    for (Volume* volume : changed)
        tree.Near(volume->shape, 0, [&](Volume& other) {
            const auto serial = volume->collider.Serial(), otherSerial = other.collider.Serial();
            // With serials 3 and 7 both changed, the pair is added when looking from 3 and skipped
            // when looking from 7.
            if (other.changed && otherSerial < serial)
                return; // found from the other side
            if (!Reported(*volume, other) || !Overlap(volume->shape, other.shape))
                return;
            volume->touching = other.touching = true;
            now.push_back(serial < otherSerial ? Pair{serial, otherSerial, volume, &other}
                                               : Pair{otherSerial, serial, &other, volume});
        });
    for (Volume* volume : changed)
        volume->changed = false;
    // Only the new tail needs sorting; the kept pairs are still in order from the last step. The
    // set difference and the walk below both need the whole list sorted.
    std::sort(now.begin() + kept, now.end());
    std::inplace_merge(now.begin(), now.begin() + kept, now.end());

    std::vector<Event> events;
    events.reserve(now.size());
    const auto add = [&](const Pair& p, Callback callback, const char* name) {
        events.push_back({p.a->collider, p.b->collider, callback, name});
    };
    std::vector<Pair> left;
    std::set_difference(pairs_.begin(), pairs_.end(), now.begin(), now.end(), std::back_inserter(left));
    for (const Pair& p : left)
        add(p, &Component::OnTriggerExit, "OnTriggerExit");
    auto before = pairs_.begin();
    for (const Pair& p : now) {
        while (before != pairs_.end() && *before < p)
            ++before;
        if (before != pairs_.end() && *before == p)
            add(p, &Component::OnTriggerStay, "OnTriggerStay");
        else
            add(p, &Component::OnTriggerEnter, "OnTriggerEnter");
    }
    // Stored before any handler runs, so that a Remove caused by a handler works on the current
    // pairs.
    pairs_ = std::move(now);

    for (const Event& event : events) {
        // An earlier handler may have switched one of them off.
        if (!event.a || !event.b || !Physics::VolumeOf(*event.a) || !Physics::VolumeOf(*event.b))
            continue;
        Tell(event.a, event.b, event);
        Tell(event.b, event.a, event);
    }
}

} // namespace rt
