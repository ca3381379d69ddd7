/*
 * Turns a notice's title and text into readable strings and announces it. Show stores the
 * parameters first; title() and message() look up the text and fill them in whenever they are
 * called.
 */
#include "items/inventory_message.hpp"

#include "runtime/text/locale.hpp"

#include <charconv>

namespace game {

// In one pass: what is filled in may hold braces of its own, such as a player's name.
std::string InventoryMessage::Filled(const std::string& term) const {
    const std::string text = rt::Locale::TextOr(term, term);
    const char *at = text.data(), *const end = at + text.size();
    std::string filled;
    while (at != end) {
        std::size_t index = 0;
        const auto [after, fault] = std::from_chars(at + 1, end, index);
        // A brace without a number, or with one beyond the list, is copied as it is: with two
        // parameters "{1}" is filled and "{2}" stays visible.
        if (*at == '{' && fault == std::errc{} && after != end && *after == '}' &&
            index < parameters.size()) {
            filled += parameters[index];
            at = after + 1;
        } else {
            filled += *at++;
        }
    }
    return filled;
}

std::string InventoryMessage::title() const {
    return Filled(_title);
}

std::string InventoryMessage::message() const {
    return Filled(_message);
}

void InventoryMessage::Show(std::vector<std::string> with) {
    // An empty list keeps the parameters of the last call.
    if (!with.empty())
        parameters = std::move(with);
}

void InventoryNoticeMessage::Show(std::vector<std::string> with) {
    InventoryMessage::Show(std::move(with));
    time = rt::TrustedClock::UtcNow();
    // Raised last, so that listeners read the new parameters and time.
    Shown(*this);
}

} // namespace game
