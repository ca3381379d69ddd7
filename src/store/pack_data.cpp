/*
 * Turns text into Pack values and gives a pack's texts and kind of price, with the name and
 * description serving both as locale keys and as the fallback when no translation is found.
 */
#include "store/pack_data.hpp"

#include "core/exception_extention.hpp"
#include "runtime/text/locale.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

Pack EnumUtil::ToPack(std::string_view value) {
    // An empty name gives _unknown quietly; only a wrong one is logged.
    if (value.empty())
        return Pack::_unknown;
    if (const auto found = EnumFrom<Pack>(value, true))
        return *found;
    ExceptionExtention::ShowException("Error convert to Enum",
                                      std::invalid_argument("no pack is named " + std::string(value)));
    return Pack::_unknown;
}

std::string PackData::namePackLocalize() const {
    return Locale::TextOr(namePack, namePack);
}
std::string PackData::namePackEnglish() const {
    return Locale::EnglishText(namePack).value_or(namePack);
}
std::string PackData::descriptionLocalize() const {
    return Locale::TextOr(description, description);
}

bool PackData::IsPriceInGold() const {
    // The number alone decides; a gold price of zero is logged but doesn't change the answer.
    if (number <= 0)
        return false;
    if (gold == 0)
        Log::Error("ERROR! Price can`t be zero!");
    return true;
}

} // namespace game
