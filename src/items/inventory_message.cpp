#include "items/inventory_message.hpp"

#include "runtime/text/format.hpp"
#include "runtime/text/locale.hpp"

namespace game {

std::string InventoryMessage::Filled(const std::string& term) const {
    std::string text = rt::Locale::TextOr(term, term);
    for (std::size_t i = 0; i < parameters.size(); ++i)
        text = rt::Replace(std::move(text), "{" + std::to_string(i) + "}", parameters[i]);
    return text;
}

std::string InventoryMessage::title() const {
    return Filled(_title);
}

std::string InventoryMessage::message() const {
    return Filled(_message);
}

void InventoryMessage::Show(std::vector<std::string> with) {
    if (!with.empty())
        parameters = std::move(with);
}

void InventoryNoticeMessage::Show(std::vector<std::string> with) {
    InventoryMessage::Show(std::move(with));
    time = rt::TrustedClock::UtcNow();
    Shown(*this);
}

} // namespace game
