// Who the player is in the social network. None is made yet, so callers ask first whether there is one.
#pragma once

#include "runtime/interface/widgets.hpp"

namespace game {

class SocialManager {
public:
    static inline rt::Ref<SocialManager> Instance;
    virtual ~SocialManager() = default;

    // The player's photo, and his name after what the text already says.
    virtual void ShowPhoto(rt::Image& image, rt::Text& text) = 0;
};

} // namespace game
