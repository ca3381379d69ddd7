#pragma once

#include "runtime/scene/component.hpp"

#include <vector>

namespace game {

// One in a scene. A roof's id is its place in the list.
class SimpleRoofController : public rt::Component {
public:
    std::vector<rt::Ref<rt::Object>> RoofList;

    static rt::Object* GetRoofByID(int id);
    static int GetRoofID(const rt::Object* roof); // -1: not listed
    DESCRIBE(SimpleRoofController, (rt::Component), RoofList)
};

// A volume that takes the roof off a building as soon as the hero steps in. It never comes back.
class TaunCity_RoofHide : public rt::Component {
public:
    rt::Ref<rt::Object> Roof;
    int RoofID = -1;
    bool IsOpen = false;

    void HideRoof();

    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    DESCRIBE(TaunCity_RoofHide, (rt::Component), Roof, RoofID, HideRoof)
};

} // namespace game
