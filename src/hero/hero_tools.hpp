#pragma once

#include "items/inventory_item_base.hpp"
#include "locations/i_interactable.hpp"
#include "runtime/scene/object.hpp"

namespace game {

// A tool that the hero can hold while he works.
struct Instrument {
    RequiredInstrument RInstrument = RequiredInstrument::None;
    rt::Ref<rt::Object> InstrumentObject; // its model, hidden unless in use
    ItemName InstrumentBase{};            // the item that he must carry
    DESCRIBE(Instrument, (), RInstrument, InstrumentObject, InstrumentBase)
};

// The tools that the hero carries in his bag, hand or pocket: which one fits, how it looks in his hand, and
// its wear.
class HeroTools : public rt::Component {
public:
    using Kinds =
        std::vector<RequiredInstrument>; // the first that he carries is used; None first: none needed
    std::vector<Instrument> Instruments;

    static bool Needed(const Kinds& kinds) {
        return !kinds.empty() && kinds.front() != RequiredInstrument::None;
    }
    const Instrument* Find(RequiredInstrument kind) const;
    RequiredInstrument Carried(const Kinds& kinds) const;                // None: he has none of them
    bool Wear(const Kinds& kinds, int amount) const;                     // true: it broke
    bool LooseInteractionDurability(IInteractable& interactable) const { // the same, for one hit
        return Wear(interactable.GetRequiredInstruments(), interactable.GetInstrumentDurabilityChange());
    }
    // Whether he needs no tool for it or carries one that fits: which then stands in the second one.
    bool CanInteract(IInteractable& interactable, RequiredInstrument& usingInstrument) const;
    bool CheckInteractionWithInstruments(const Kinds& instruments, RequiredInstrument& usingInstrument) const;

    void Show(RequiredInstrument kind, bool low); // in place of any other; how a flame cutter is held
    void HideInteractionItems();
    bool Shown() const; // one is in his hand
    void PlayEffect(RequiredInstrument kind, bool withSound) const;

    DESCRIBE(HeroTools, (rt::Component), Instruments)
};

} // namespace game
