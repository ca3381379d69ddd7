#pragma once

#include "characters/damage_info.hpp"
#include "locations/traps/hero_zone.hpp"

namespace game {

// Hurts the hero at once when he comes in, and again after each period, until he leaves or dies. Where zones
// of one source overlap, only the worst of them does.
class DamageZone : public HeroZone {
public:
    int Damage = 6;
    bool Lasts() const { return Hurts().type != DamageType::ToxicGas; } // gas comes and goes, and masks help

    void OnPhysicsStep() override;
    void OnDisable() override;
    DESCRIBE(DamageZone, (HeroZone), Damage)

protected:
    struct Kind {
        DamageType type;
        std::string_view source;
        bool operator==(const Kind&) const = default;
    };
    virtual Kind Hurts() const = 0;
    virtual float Period() const { return 1; }    // seconds
    virtual bool Working() const { return true; } // else the hits of this time are left out
    void HeroCame() override;
    void HeroLeft() override;

private:
    bool Worst() const;
    double next_ = 0;                                       // game time of the next hit
    static inline std::vector<rt::Ref<DamageZone>> around_; // the hero
};

} // namespace game
