#pragma once

#include "enemies/saver_loader_zombie.hpp"

namespace game {

// An armed survivor looks the same and holds the same when the hero comes back, alive or dead.
class SaverLoaderZozezuri : public SaverLoaderZombie {
public:
    std::string SavedDataJson() override;
    void LoadData(const std::string& data) override;
    DESCRIBE(SaverLoaderZozezuri, (SaverLoaderZombie))
};

} // namespace game
