#pragma once

#include "runtime/scene/object.hpp"

namespace game {

class DoorObject;

// Something that the first steps lead to: a box or a door. What he has done with it is stored.
class ColliderTrigger : public rt::Component {
public:
    static constexpr int order = 50; // its glow has begun

    static constexpr const char *interactionKey = "interaction_", *showMessageKey = "showMessage_",
                                *taskDoneKey = "taskDone_";

    // Shut until he has used what lies here. Thrown away or lost, it lies here again when he comes back.
    rt::Ref<DoorObject> door;
    bool interaction = false, showMessage = false, taskDone = false; // used, told of, emptied
    bool isInRange = false;                                          // he stands here

    const std::string& Name() const { return object->Name(); }
    void ReadProgress();
    void Used();

    void OnStart() override;
    void OnTriggerEnter(rt::Collider& other) override;
    void OnTriggerExit(rt::Collider& other) override;
    DESCRIBE(ColliderTrigger, (rt::Component), door)

private:
    void OnEmptyLoot();
    void BringBack() const;
    void Glow() const;
};

} // namespace game
