#pragma once

#include "enemies/spawn_settings.hpp"
#include "runtime/render/capped_frames.hpp"

#include <optional>

namespace game {

// Base of what lets creatures and boxes appear around itself, where nothing stands in their way.
class SpawnPlace : public rt::Component {
public:
    std::vector<std::string> tags; // of things that keep their distance; filled with the game's own
    float spawnDistance = 3; // kept free around a new one: square metres, three times that by decorations

    bool CheckEmptySpawnPoint(rt::Vec3 point) const;
    static std::string TemplatePath(const SpawnSettings& settings);
    DESCRIBE(SpawnPlace, (rt::Component), spawnDistance)

protected:
    static constexpr int kTries = 100;

    void FillTags();
    // Chosen at random within the rule's square. It lies twice as high as this object: places for it stand on
    // level 0.
    virtual rt::Vec3 Candidate(const SpawnSettings& settings) const;
    // A free candidate, if 100 more tries find one. With the radius 0 this place itself comes first.
    std::optional<rt::Vec3> FreePoint(const SpawnSettings& settings) const;
    // Below the object named by the rule, made when there is none. None without a template.
    static rt::Object* Make(const SpawnSettings& settings, rt::Vec3 point);
    static void Face(rt::Object& who, const rt::Object& goal); // upright
    static void Turn(const SpawnSettings& settings, rt::Object& made);
    static void Finish(const SpawnSettings& settings, rt::Object& made); // size, and the name of a box

    std::optional<rt::CappedFrames> cap_; // until he leaves the place
};

} // namespace game
