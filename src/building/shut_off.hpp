#pragma once

#include "building/building_assistant.hpp"
#include "runtime/navigation/navigation.hpp"

namespace game {

// Tries a thing out where it may come to stand: does it leave a way from the yard to all that could be
// reached so far, to itself if it is furniture, through the house and out of the place? While one lives, all
// doors count as open.
class ShutOff {
public:
    // What `stands` already is tried out as if it didn't.
    ShutOff(BuildingAssistant& base, const CraftingBlueprint& placed, float angle,
            const rt::Object* stands = nullptr);
    ~ShutOff();
    ShutOff(const ShutOff&) = delete;
    ShutOff& operator=(const ShutOff&) = delete;

    std::string By(const Cell& cell) const; // says where nobody gets any more; empty: all stays open

private:
    BuildingAssistant& base_;
    const CraftingBlueprint& placed_;
    const float angle_;
    rt::Ref<rt::Object> shape_;
    std::vector<rt::Ref<rt::Object>> shutDoors_;
    std::vector<rt::Ref<rt::NavObstacle>> lifted_; // of what stands already
    std::vector<const BuildingItemGameObject*> reached_;
    struct Way {
        rt::Vec3 ground;
        int row, column;
    };
    std::vector<Way> ways_; // to free floors, and out of the place
};

} // namespace game
