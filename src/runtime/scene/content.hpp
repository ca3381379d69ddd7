// Scenes and templates as files: content/scenes/NAME.json and content/templates/PATH.json (see
// docs/house.md).
#pragma once

#include "runtime/scene/world.hpp"

namespace rt {

// Makes the world read its scenes from content.
void UseSceneFiles(World& world);

// The template of that path, loaded once a world; "\" and "/" are the same. None when missing, said in the
// log.
Object* LoadTemplate(std::string_view path);
bool TemplateExists(std::string_view path);

// Height of the scene's ground in metres, for entries with "onGround"; their own height then counts from it.
inline std::function<float(float x, float z)> groundHeight;

// Reads every scene and template and tells all that is wrong:
// "scenes/Level01.json: Fire/Flame:Light.radios: no such field".
std::vector<std::string> CheckContent();

// What it can't know of a component by itself: a rule gives "" when all is well, else what is wrong.
//
//   const ContentRule<Fire> rule([](const Fire& fire) { return fire.wood > 0 ? "" : "never burns"; });
class ContentRules {
public:
    using Rule = std::function<std::string(const Component&)>;
    static std::vector<Rule>& All();
};
template<class T> struct ContentRule {
    explicit ContentRule(std::function<std::string(const T&)> wrong) {
        ContentRules::All().push_back([wrong = std::move(wrong)](const Component& component) {
            const T* mine = dynamic_cast<const T*>(&component);
            return mine ? wrong(*mine) : "";
        });
    }
};

} // namespace rt
