#pragma once

#include "runtime/scene/component.hpp"

#include <functional>
#include <string>

namespace rt {
class Text;
}

namespace game {

// Stands before a button that spends gold in a window where he does other things.
class GoldQuestion : public rt::Component {
public:
    rt::Ref<rt::Text> text;

    void Ask(const std::string& question, int price, std::function<void()> pay); // "{[price]}" in it
    void Pay();

    DESCRIBE(GoldQuestion, (rt::Component), text, Pay)

private:
    std::function<void()> pay_;
};

} // namespace game
