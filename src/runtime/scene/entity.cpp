/*
 * Lets references notice that their entity is gone. Each entity holds a slot in one shared table,
 * and a reference keeps the slot's number and generation instead of a pointer.
 */
#include "runtime/scene/ref.hpp"

#include <fmt/core.h>

#include <vector>

namespace rt {
namespace {

struct Slot {
    Entity* entity = nullptr;
    std::uint32_t generation = 1;
};

struct Table {
    std::vector<Slot> slots = std::vector<Slot>(1); // slot 0 stays empty: it is what a new Ref holds
    std::vector<std::uint32_t> free;
    std::uint64_t serial = 0;
};

Table& Slots() {
    static Table& table = *new Table; // statics may hold references until the very end
    return table;
}

} // namespace

Entity::Entity() {
    Table& table = Slots();
    serial_ = ++table.serial;
    if (table.free.empty()) {
        slot_ = static_cast<std::uint32_t>(table.slots.size());
        table.slots.emplace_back();
    } else {
        // A reused slot keeps its raised generation, so old references do not find the newcomer.
        slot_ = table.free.back();
        table.free.pop_back();
    }
    table.slots[slot_].entity = this;
}

Entity::~Entity() {
    Forget();
}

void Entity::Forget() {
    // The destructor calls this again after an early call. Freeing a slot twice would hand it to
    // two entities.
    if (!slot_)
        return;
    Table& table = Slots();
    table.slots[slot_].entity = nullptr;
    // A reference holding generation 1 now meets 2 and yields null.
    ++table.slots[slot_].generation;
    table.free.push_back(slot_);
    slot_ = 0;
}

Entity* RefBase::Target() const {
    const Slot& slot = Slots().slots[slot_];
    return slot.generation == generation_ ? slot.entity : nullptr;
}

void RefBase::Point(const Entity* target) {
    // An entity already forgotten has slot 0, so pointing at it gives an empty reference.
    slot_ = target ? target->slot_ : 0;
    generation_ = slot_ ? Slots().slots[slot_].generation : 0;
}

void RefBase::ThrowMissing(const char* type) {
    throw MissingReference(fmt::format("a missing {} was used", type));
}

} // namespace rt
