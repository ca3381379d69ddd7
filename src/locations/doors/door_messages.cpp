// Volumes that tell the hero, each time he comes, why something doesn't work.
#include "core/news.hpp"
#include "locations/doors/generators.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/text/locale.hpp"

namespace game {
using namespace rt;

// Shared body of the volumes below: it checks by tag that the hero came in, then shows the text
// for the key that Term gives. A new message needs only a subclass with its Term and its
// registration.
class MessageVolume : public Component {
public:
    void OnTriggerEnter(Collider& other) override {
        if (other.object->Tag() == "Player")
            News::Urgent(Locale::TextOr(Term(), ""));
    }
    DESCRIBE(MessageVolume, (Component))

private:
    // Pure, so this base can't be created by itself; subclasses override it though it is private.
    virtual const char* Term() const = 0;
};

class DisabledContent : public MessageVolume {
    const char* Term() const override { return "Repair_Popup/Generator_unavailable"; }

public:
    DESCRIBE(DisabledContent, (MessageVolume))
};
REGISTER_COMPONENT(DisabledContent)

class DisabledDoorMessage : public MessageVolume {
    // The same key that DoorPowerGenerator writes into whyShut of its blocked doors.
    const char* Term() const override { return DoorPowerGenerator::kNoPower; }

public:
    DESCRIBE(DisabledDoorMessage, (MessageVolume))
};
REGISTER_COMPONENT(DisabledDoorMessage)

class TeleportMessage : public MessageVolume {
    const char* Term() const override { return "EventShowMessage/Message_portal_enable"; }

public:
    DESCRIBE(TeleportMessage, (MessageVolume))
};
REGISTER_COMPONENT(TeleportMessage)

} // namespace game
