/*
 * Gathers the names of both sides of a trade and writes a coloured line for each side that has
 * some.
 */
#include "trade/bargain.hpp"

#include "runtime/text/locale.hpp"

namespace game {

void Bargain::Name(std::string& names, const InventoryItemBase& item, std::uint32_t units) {
    names += (names.empty() ? "" : ", ") + item.nameLocalize();
    // The no-break space keeps the number on the same line as its name.
    if (units > 1)
        names += "\u00a0x" + std::to_string(units);
}

std::string Bargain::Text() const {
    std::string text;
    for (const auto& [term, names] : {std::pair{"Trade/Cart", &takes_}, {"Trade/YouOffer", &gives_}})
        if (!names->empty())
            text += (text.empty() ? "" : "\n") + rt::Locale::TextOr(term, "") + ": <color=#FACD5AFF>" +
                    *names + "</color>";
    return text;
}

} // namespace game
