#pragma once

#include "runtime/interface/graphic.hpp"
#include "runtime/services/http.hpp"

namespace game {

// Who the player is in a social network. The game signs in to none: the settings may bring his profile.
class SocialManager : public rt::Component {
public:
    static inline rt::Ref<SocialManager> Instance; // none until his picture is there

    // His picture, and his name after what the text already says.
    void ShowPhoto(rt::Image& image, rt::Text& text) const;
    static std::string FormatName(const std::string& name); // 20 letters at most

    void OnCreate() override;
    void OnDestroy() override { download_.Abort(); }
    DESCRIBE(SocialManager, (rt::Component))

private:
    void SavePhoto(const rt::Http::Answer& answer);
    std::string name_;
    rt::Asset<rt::Sprite> photo_;
    rt::Http::Request download_;
};

} // namespace game
