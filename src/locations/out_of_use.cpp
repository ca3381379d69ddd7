#include "core/news.hpp"
#include "core/the_hero.hpp"
#include "locations/interaction_object.hpp"
#include "runtime/scene/object.hpp"
#include "runtime/text/locale.hpp"

namespace game {

// Something that looks useful and no longer is: whoever tries it is told why. The hand leads nobody there.
class OutOfUse : public InteractionObject {
public:
    std::string term;
    OutOfUse() {
        interactionType = InteractionType::None; // a word is enough
        MaximumInteractionDistance = 1.8f;
    }
    bool Offered() const override {
        return TheHero::object && glm::distance(TheHero::object->transform.Position(),
                                                GetObjectPoint().Position()) <= MaximumInteractionDistance;
    }
    void ApplyIteraction() override { News::Urgent(rt::Locale::TextOr(term, "")); }
    void OnCreate() override { object->SetTag("Bench"); } // no place keeps it
    DESCRIBE(OutOfUse, (InteractionObject), term)
};
REGISTER_COMPONENT(OutOfUse)

} // namespace game
