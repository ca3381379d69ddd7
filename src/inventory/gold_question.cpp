/*
 * Asks before gold is spent: Ask keeps the callback and shows the price, Pay runs it.
 */
#include "inventory/gold_question.hpp"

#include "runtime/interface/graphic.hpp"
#include "runtime/interface/panel.hpp"
#include "runtime/text/locale.hpp"

#include <utility>

namespace game {
using namespace rt;

REGISTER_COMPONENT(GoldQuestion)

void GoldQuestion::Ask(const std::string& question, int price, std::function<void()> pay) {
    text->SetText(Locale::Fill(question, "price", std::to_string(price)));
    pay_ = std::move(pay);
    object->Get<Panel>()->Show();
}

void GoldQuestion::Pay() {
    object->Get<Panel>()->Hide();
    // Emptied before the call, so a second tap pays nothing and the callback may ask anew.
    if (const auto pay = std::exchange(pay_, {}))
        pay();
}

} // namespace game
