// The language of the game. One without a text brings back at the start what the player chose last, else
// takes that of his device; a button with a text names it and changes to the next one.
#include "core/stored_value.hpp"
#include "runtime/interface/graphic.hpp"
#include "runtime/scene/component.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/device_language.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>

namespace game {
using namespace rt;

class LanguageChoice : public Component {
public:
    Ref<Text> label;

    void Next() {
        const std::vector<std::string> names = Locale::Languages();
        auto current = std::ranges::find(names, Name());
        if (current != names.end())
            ++current;
        Locale::SetLanguage(current == names.end() ? names.front() : *current);
        kLanguage.Set(Locale::Language());
        ShowName();
    }

    void OnCreate() override {
        if (label)
            return;
        std::vector<std::string> codes = DeviceLanguages();
        codes.insert(codes.begin(), kLanguage.Get());
        const auto known = std::ranges::find_if(codes, [](const std::string& code) {
            return !code.empty() && Content::Exists("text/" + code + ".json");
        });
        if (known != codes.end())
            Locale::SetLanguage(*known);
    }
    void OnStart() override { ShowName(); }
    DESCRIBE(LanguageChoice, (Component), label, Next)

private:
    static constexpr StoredValue<std::string> kLanguage{"Language"};
    static std::string Name() { return Locale::TextOr("Language/Name", Locale::Language()); }
    void ShowName() {
        if (label)
            label->SetText(Name());
    }
};
REGISTER_COMPONENT(LanguageChoice)

} // namespace game
