/*
 * Keeps the Text on the same object translated: enabling, a change of locale, a new term and new
 * parameters lead to Refresh, which looks up the term, fills in the parameters and sets the
 * result.
 */
#include "runtime/interface/graphic.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace rt {

REGISTER_COMPONENT(LocalisedText)

void LocalisedText::OnEnable() {
    listening_ = Locale::Changed().Add(*this, [this] { Refresh(); });
    // Catches up with a locale that changed while this was disabled.
    Refresh();
}

void LocalisedText::OnDisable() {
    Locale::Changed().Remove(listening_);
}

void LocalisedText::SetTerm(std::string value) {
    term = std::move(value);
    Refresh();
}

// Pass false for refresh on all but the last of several parameters, and the text is set only once.
void LocalisedText::SetParameter(const std::string& name, const std::string& value, bool refresh) {
    auto known = std::ranges::find(parameters_, name, &std::pair<std::string, std::string>::first);
    if (known == parameters_.end())
        parameters_.emplace_back(name, value);
    else
        known->second = value;
    if (refresh)
        Refresh();
}

void LocalisedText::Refresh() {
    auto* target = object->Get<Text>();
    auto translated = term.empty() ? std::nullopt : Locale::Text(term);
    if (!target || !translated)
        return; // keeps what its file says
    for (const auto& [name, value] : parameters_)
        translated = Locale::Fill(std::move(*translated), name, value);
    target->SetText(std::move(*translated));
}

} // namespace rt
