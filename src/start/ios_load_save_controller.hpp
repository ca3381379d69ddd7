// The cloud copy for devices whose cloud keeps texts by key instead of saved games. Once made, it saves after
// every load of a playable scene.
#pragma once

#include "start/gpg_load_save_controller.hpp"

namespace game::SaveToCloud {

class IOS_LoadSaveController : public rt::Component {
public:
    static IOS_LoadSaveController& Instance(); // made when first asked for
    static bool Initialization();              // false when it is there already

    void Load(); // loadingStatus and LocalData tell the outcome at once
    void Save(bool preSaveToLocal);

    std::optional<DataPlayerPerfs> LocalData;
    LoadingStatus loadingStatus = LoadingStatus::none;
    DESCRIBE(IOS_LoadSaveController, (rt::Component))

private:
    rt::Routine Saving();
    void OnChangeScence(const std::string& scene);
    void StoreDidChangeExternally(int reason, int count);
};

} // namespace game::SaveToCloud
