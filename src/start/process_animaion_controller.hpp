#pragma once

#include "runtime/scene/world.hpp"

namespace rt {
class Animator;
}

namespace game {

class InitLoad;

// What the start scene shows of the cloud.
enum class CloudPanels { authorization, loaderAuthorization, check, loaderCheck, download };
BOOST_DESCRIBE_ENUM(CloudPanels, authorization, loaderAuthorization, check, loaderCheck, download)

// Stands on an animated panel that is shown while the cloud is asked. It can tell of an error; then `parent`
// takes its place, where the player may try again.
class ProcessAnimaionController : public rt::Component {
public:
    static constexpr const char* Error = "IsError";
    rt::Ref<rt::Animator> _animator; // its own object's when not set
    rt::Ref<InitLoad> loadScript;
    CloudPanels parent = CloudPanels::authorization;

    void ShowError();
    void OnEndAnimationError(); // the clip calls it
    DESCRIBE(ProcessAnimaionController, (rt::Component), _animator, loadScript, parent, OnEndAnimationError)

private:
    rt::Animator& Animated();
};

} // namespace game
