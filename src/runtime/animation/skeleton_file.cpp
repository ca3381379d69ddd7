// content/skeletons/NAME.json: "ArmL": [x, y, z]
#include "runtime/animation/asset_json.hpp"
#include "runtime/animation/pose.hpp"

namespace rt {

namespace {

// Starts from the usual two-legged joints, so a file need name only the bones that differ.
struct NamedJoints {
    std::string name;
    Joints joints = Skeleton::position;
};

void ReadJoints(const Json& json, NamedJoints& to) {
    for (const auto& [name, place] : json.items()) {
        const int bone = BoneByName(name);
        if (bone < 0 || !place.is_array() || place.size() != 3)
            throw std::runtime_error(name + ": expected a bone and its [x, y, z]");
        const Vec3 at(place[0].get<float>(), place[1].get<float>(), place[2].get<float>());
        to.joints[static_cast<std::size_t>(bone)] = at;
        if (name.back() != 'L')
            continue;
        // ArmL at [-0.3, 1.4, 0] puts ArmR at [0.3, 1.4, 0], unless the file gives ArmR itself,
        // before or after. Each bone name that ends in L has a twin in R, so the lookup below
        // can't give -1.
        const std::string right = name.substr(0, name.size() - 1) + "R";
        if (!json.contains(right))
            to.joints[static_cast<std::size_t>(BoneByName(right))] = {-at.x, at.y, at.z};
    }
}

} // namespace

const Joints& Skeleton::Named(const std::string& name) {
    const auto* found = name.empty() ? nullptr : LoadJsonOnce<NamedJoints>("skeletons", name, ReadJoints);
    return found ? found->joints : position;
}

} // namespace rt
