// The first thing a player meets: the terms of use, then the question whether this version is still welcome.
// Only then the rest of the start scene comes on.
#pragma once

#include "runtime/scene/object.hpp"

namespace rt {
class Panel;
}

namespace game {

class License : public rt::Component {
public:
    static constexpr int order = -10; // the rest of the scene is switched off before it comes alive

    static inline rt::Signal<const std::string&> Decided; // "Yes" or "No"

    rt::Ref<rt::Panel> licensePopUp, errorPopUp, needUpdatePopUp;
    rt::Ref<rt::Object> CanvasGP; // the rest of the start scene
    bool licenseAgree = false;
    bool flagGetParamsStart = false, flagNeedUpdate = false;

    void LicenseAgree();
    void LicenseReject();
    // The first part that differs decides; missing parts count as 0, those after the third don't count.
    static bool NeedUpdate(const std::string& appVersion, const std::string& minVersion);

    void OnCreate() override;
    void OnUpdate() override;
    DESCRIBE(License, (rt::Component), licensePopUp, errorPopUp, needUpdatePopUp, CanvasGP, LicenseAgree,
             LicenseReject)

private:
    rt::Routine ShowLicense();
    rt::Routine GetParams();
    bool HasAllContent() const;
    void NoAnswer();
    void Begin();
};

} // namespace game
