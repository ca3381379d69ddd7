#include "core/offers_condition.hpp"

#include "core/game_manager.hpp"

namespace game::OffersCondition {
using namespace rt;

void OnPlayerRessurect() {
    constexpr const char *armed = "CanActivateRevenge", *count = "ShowOfferRevenge",
                         *first = "FirstReanimateTime";
    constexpr int wanted = 3;
    constexpr std::int64_t within = 1800 * kTicksASecond;
    if (PlayerPrefsExtend::GetInt(armed) == 1)
        return;
    const DateTime now = DeviceNow().ToUtc();
    const int returns = PlayerPrefsExtend::GetInt(count);
    if (returns < 1 || now.ticks - GameManager::ReadTimestamp(first, {}).ToUtc().ticks > within) {
        GameManager::WriteTimestamp(first, now);
        PlayerPrefsExtend::SetInt(count, 1);
    } else if (returns + 1 < wanted) {
        PlayerPrefsExtend::SetInt(count, returns + 1);
    } else {
        PlayerPrefsExtend::DeleteKey(first);
        PlayerPrefsExtend::SetInt(armed, 1);
        PlayerPrefsExtend::SetInt(count, 0);
    }
}

} // namespace game::OffersCondition
