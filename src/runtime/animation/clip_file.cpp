// content/clips/NAME.json:
//   length      seconds
//   loop        plays round and round
//   skeleton    whose legs the feet belong to, when not a two-legged one's
//   speed       of the ground under a walk, metres a second
//   bones       "ArmR": keys [seconds, x, y, z] in degrees from the rest pose, or one [x, y, z] that holds
//   hips        keys [seconds, x, y, z]: shift in metres
//   feet        "FootL": keys [seconds, x, y, z, pitch, yaw]: where the sole stands, in metres from its place
//   at
//               rest, on ground that a walk leaves behind: a foot stands still while its z stays the same
//               on four legs the forefeet are "HandL" and "HandR"
//   mirrored    arms and legs without keys of their own do what the other side did this part of a round
//   before fields      "Lid:transform.euler": keys [seconds, values...] events      {"at": seconds, "call":
//   "Hit", "argument": 1}
#include "runtime/animation/asset_json.hpp"
#include "runtime/animation/clip.hpp"
#include "runtime/animation/legs.hpp"

#include <algorithm>
#include <cmath>
#include <optional>
#include <stdexcept>

namespace rt {

static constexpr float kFramesPerSecond = 30;

static float Number(const Json& value, const std::string& where) {
    if (value.is_boolean())
        return value.get<bool>();
    if (!value.is_number())
        throw std::runtime_error(where + ": a number is missing");
    return value.get<float>();
}

static std::vector<KeyCurve::Key> Keys(const Json& value, const std::string& where) {
    if (!value.is_array() || value.empty())
        throw std::runtime_error(where + ": expected a list of keys");
    std::vector<KeyCurve::Key> keys;
    auto add = [&](float time, const Json& numbers, std::size_t from) {
        KeyCurve::Key key{time, {}};
        if (numbers.size() <= from || numbers.size() - from > key.value.size())
            throw std::runtime_error(where + ": a key is [seconds, values...]");
        for (std::size_t i = from; i < numbers.size(); ++i)
            key.value[i - from] = Number(numbers[i], where);
        keys.push_back(key);
    };
    if (!value[0].is_array()) {
        add(0, value, 0);
        return keys;
    }
    for (const Json& key : value) {
        if (!key.is_array())
            throw std::runtime_error(where + ": a key is [seconds, values...]");
        add(key.empty() ? 0 : Number(key[0], where), key, 1);
    }
    return keys;
}

static Bone BoneOf(const std::string& name, const std::string& where) {
    const int bone = BoneByName(name);
    if (bone < 0)
        throw std::runtime_error(where + ": no bone is named so");
    return static_cast<Bone>(bone);
}

static int OtherSide(int bone) {
    std::string name = BoneName(bone);
    name.back() = name.back() == 'L' ? 'R' : name.back() == 'R' ? 'L' : name.back();
    return BoneByName(name);
}

namespace {

struct Movement {
    std::array<KeyCurve, BoneCount> bones;
    std::array<KeyCurve, BoneCount> feet; // only those of feet
    const Joints* joints = &Skeleton::position;
    KeyCurve hips;
    std::optional<float> mirrored;
};

} // namespace

static Pose PoseAt(const Clip& clip, const Movement& movement, float time) {
    Pose pose;
    const float before = clip.length * movement.mirrored.value_or(0);
    const float earlier = time < before ? time - before + clip.length : time - before;
    auto vector = [](const KeyCurve::Value& v) { return Vec3(v[0], v[1], v[2]); };
    for (int bone = 0; bone < BoneCount; ++bone) {
        const auto i = static_cast<std::size_t>(bone);
        const auto other = static_cast<std::size_t>(OtherSide(bone));
        if (!movement.bones[i].Empty()) {
            pose.rotation[i] = FromEuler(vector(movement.bones[i].At(time)));
        } else if (movement.mirrored && other != i && !movement.bones[other].Empty()) {
            const Vec3 turn = vector(movement.bones[other].At(earlier));
            pose.rotation[i] = FromEuler({turn.x, -turn.y, -turn.z});
        }
    }
    pose.hips = vector(movement.hips.At(time));
    for (Bone foot : {HandL, HandR, FootL, FootR}) {
        const auto i = static_cast<std::size_t>(foot), other = static_cast<std::size_t>(OtherSide(foot));
        const bool mirror = movement.feet[i].Empty() && movement.mirrored;
        const KeyCurve& curve = movement.feet[mirror ? other : i];
        if (curve.Empty())
            continue;
        const float then = mirror ? earlier : time;
        const auto v = curve.At(then);
        const float side = mirror ? -1 : 1;
        PlaceFoot(pose, static_cast<Bone>(foot - 2), {v[0] * side, v[1], v[2] - clip.speed * then}, v[3],
                  v[4] * side, *movement.joints);
    }
    return pose;
}

static void ReadBones(const Json& json, Clip& clip) {
    const float round = clip.loop ? clip.length : 0;
    Movement movement;
    movement.joints = &Skeleton::Named(json.value("skeleton", ""));
    for (auto& [name, keys] : Part(json, "bones").items())
        movement.bones[BoneOf(name, "bones/" + name)] = KeyCurve(Keys(keys, "bones/" + name), round);
    for (auto& [name, keys] : Part(json, "feet").items()) {
        const Bone foot = BoneOf(name, "feet/" + name);
        const bool hand = foot == HandL || foot == HandR;
        if (foot != FootL && foot != FootR && !(hand && movement.joints != &Skeleton::position))
            throw std::runtime_error("feet/" + name + ": not a foot");
        movement.feet[foot] = KeyCurve(Keys(keys, "feet/" + name), round, {0, 0, clip.speed * round});
    }
    if (json.contains("hips"))
        movement.hips = KeyCurve(Keys(json["hips"], "hips"), round);
    if (json.contains("mirrored"))
        movement.mirrored = std::clamp(Number(json["mirrored"], "mirrored"), 0.0f, 1.0f);
    if (!json.contains("bones") && !json.contains("feet") && !json.contains("hips"))
        return;

    const auto steps = std::max(1, static_cast<int>(std::ceil(clip.length * kFramesPerSecond)));
    for (int i = 0; i <= steps; ++i)
        clip.frames.push_back(
            PoseAt(clip, movement, clip.length * static_cast<float>(i) / static_cast<float>(steps)));
}

static Argument ReadArgument(const Json& value) {
    if (value.is_boolean())
        return value.get<bool>();
    if (value.is_number_integer())
        return value.get<int>();
    if (value.is_number())
        return value.get<float>();
    if (value.is_string())
        return value.get<std::string>();
    return {};
}

static void ReadClip(const Json& json, Clip& clip) {
    clip.length = json.value("length", 1.0f);
    if (!(clip.length >= 0.01f && clip.length <= 600))
        throw std::runtime_error("length: from 0.01 to 600 seconds");
    clip.loop = json.value("loop", false);
    clip.speed = json.value("speed", 0.0f);
    ReadBones(json, clip);
    for (auto& [path, keys] : Part(json, "fields").items())
        clip.fields.push_back({path, KeyCurve(Keys(keys, "fields/" + path), clip.loop ? clip.length : 0)});
    for (const Json& event : Part(json, "events")) {
        const double at = event.value("at", 0.0);
        if (!(at >= 0 && at <= static_cast<double>(clip.length) + 1e-4))
            throw std::runtime_error("events: \"" + event.value("call", "") + "\" lies outside the clip");
        clip.events.push_back({std::min(1.0, at / static_cast<double>(clip.length)),
                               event.at("call").get<std::string>(),
                               ReadArgument(event.value("argument", Json()))});
    }
    std::stable_sort(clip.events.begin(), clip.events.end(),
                     [](auto& a, auto& b) { return a.round < b.round; });
}

const Clip* LoadAsset(Clip*, const std::string& name) {
    return LoadJsonOnce<Clip>("clips", name, ReadClip);
}

bool AssetExists(Clip*, const std::string& name) {
    return Content::Exists("clips/" + name + ".json");
}

} // namespace rt
