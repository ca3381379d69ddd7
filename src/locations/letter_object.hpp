#pragma once

#include "locations/interaction_object.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// Somebody's page about the infected. Whoever picks one up can read a chapter more in the journal.
class LetterObject : public InteractionObject {
public:
    static inline rt::Signal<> Found;

    rt::Asset<rt::Sprite> GetInteractionIcon() const override { return {"icon:hand"}; }
    void ApplyIteraction() override;
    void OnCreate() override;
    DESCRIBE(LetterObject, (InteractionObject))
};

// Leaves letters at some of its points whenever the place is new.
class LetterSpawnController : public rt::Component {
public:
    std::vector<rt::Ref<rt::Object>> LetterSpawnPoints;
    int LetterSpawnCount = 0; // one a point at most

    void OnStart() override;
    DESCRIBE(LetterSpawnController, (rt::Component), LetterSpawnPoints, LetterSpawnCount)
};

} // namespace game
