#pragma once

namespace game::Store {

void AddXP(int days); // of double experience, after those that are still running

} // namespace game::Store
