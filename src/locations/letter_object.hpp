#pragma once

#include "core/stored_value.hpp"
#include "locations/interaction_object.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// Somebody's page about the infected. Whoever picks one up can read a chapter more in the journal; who has
// read all finds no more.
class LetterObject : public InteractionObject {
public:
    static inline rt::Signal<> Found;
    static constexpr int kChapters = 17; // of the journal
    static constexpr StoredValue<int> kChaptersRead{"NotesCounter", 0, 0, kChapters};

    rt::Asset<rt::Sprite> GetInteractionIcon() const override { return {"icon:hand"}; }
    void ApplyIteraction() override;
    void OnCreate() override;
    void OnStart() override;
    DESCRIBE(LetterObject, (InteractionObject))

private:
    void GoIfAllAreRead();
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
