#pragma once

#include "locations/saver_loader_object_base.hpp"

namespace game {

// The wounds of an enemy and where it belongs.
class SaverLoaderZombie : public SaverLoaderObjectBase {
public:
    bool saveCurrentPosoion = false; // of a dead one: where it lies

    std::string SavedDataJson() override;
    void LoadData(const std::string& data) override; // it looks in any direction afterwards
    DESCRIBE(SaverLoaderZombie, (SaverLoaderObjectBase), saveCurrentPosoion)
};

} // namespace game
