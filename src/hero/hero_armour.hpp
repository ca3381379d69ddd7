#pragma once

#include "runtime/scene/component.hpp"
#include "runtime/scene/signal.hpp"

namespace game {

enum class EquipmentName;

// What the hero's clothes do for him: their armour, the filter of a gas mask, and how they wear.
class HeroArmour : public rt::Component {
public:
    struct Garment {
        EquipmentName slot;
        float left; // part of its durability
        bool none;  // nothing is worn there
    };
    struct GearWear {
        EquipmentName slot;
        float left;
        std::string source; // whose blow did it; "Player": his own, with a weapon
    };
    static inline rt::Signal<const GearWear&> GearWore;      // clothes and weapons, by use
    static inline rt::Signal<const Garment&> GarmentChanged; // put on, taken off, worn by a blow

    int currentArmorValue = 0; // points
    bool isGasMaskEquiped = false;

    void StatDefChanged();                    // reads what he wears now
    void UpdateArmorUI() const;               // tells it again to all who listen
    void Wear(const std::string& source);     // a blow of theirs wears all he has on
    void WearMask(const std::string& source); // by bad air

    void OnStart() override;
    void OnUpdate() override;
    DESCRIBE(HeroArmour, (rt::Component))

private:
    bool followsPlayer_ = false;
};

} // namespace game
