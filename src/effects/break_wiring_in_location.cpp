/*
 * Sparks appear on randomly chosen cables below this object, for as long as the component has a
 * spark template. OnCreate collects the cables once and then starts Blink, which in each round
 * hangs a copy of the spark under one of them and leaves its removal to DeleteOnTime.
 */
#include "effects/delete_on_time.hpp"
#include "runtime/math/random.hpp"
#include "runtime/text/log.hpp"

namespace game {
using namespace rt;

// Sparks on the torn cables of a place, now here, now there.
class BreakWiringInLocation : public Component {
public:
    float minTimeCreateNewBlink = 1, maxTimeCreateNewBlink = 1; // seconds between two sparks
    float minTimeBlink = 0.5f, maxTimeBlink = 1;                // seconds that one lasts
    std::string roomNameContains = "room", cableNameContains = "Cable";
    Ref<Object> spark; // template

    void OnCreate() override {
        // Looks exactly two levels down: children whose names contain the room text, then their
        // own children. The match is case-sensitive.
        for (const Object* room : object->Children())
            if (room->Name().find(roomNameContains) != std::string::npos)
                for (Object* cable : room->Children())
                    if (cable->Name().find(cableNameContains) != std::string::npos)
                        cables.emplace_back(cable);
        // Blink draws an index from this list, so it must not start while there is nothing to
        // draw.
        if (cables.empty())
            return Log::Warning("Cables were not found");
        StartRoutine(Blink());
    }
    DESCRIBE(BreakWiringInLocation, (Component), minTimeCreateNewBlink, maxTimeCreateNewBlink, minTimeBlink,
             maxTimeBlink, roomNameContains, cableNameContains, spark)

private:
    Routine Blink() {
        while (spark) {
            const auto& cable =
                cables[static_cast<std::size_t>(Random::Int(0, static_cast<int>(cables.size())))];
            // A cable destroyed since OnCreate leaves an empty reference; that round passes
            // without a spark, but still waits.
            if (cable)
                Instantiate(*spark, cable.Get())
                    .GetOrAdd<DeleteOnTime>()
                    .StartDelete(Random::Float(minTimeBlink, maxTimeBlink));
            // Counted from the spark's start, not its end: a wait of 1 and a life of 3 would leave
            // about three burning at once.
            co_await Seconds{Random::Float(minTimeCreateNewBlink, maxTimeCreateNewBlink)};
        }
    }
    std::vector<Ref<Object>> cables;
};
REGISTER_COMPONENT(BreakWiringInLocation)

} // namespace game
