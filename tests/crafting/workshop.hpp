// The household with a station in it, used as the player does.
#pragma once

#include "crafting/crafting_progress_container.hpp"
#include "crafting/crafting_window_layout.hpp"
#include "inventory/household.hpp"
#include "items/item_collection_base.hpp"
#include "runtime/interface/rect.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/services/clock.hpp"

// Gives crafting tests a household with one crafting station made from a template, and short calls
// to fill it, let time pass and read its contents as text. The constructor and Restart both end in
// Furnish, which points station at a new layout, so a pointer to the earlier one must not be kept
// over a Restart.
class Workshop : public Household {
public:
    game::CraftingLayout* station = nullptr;

    explicit Workshop(const char* of = "Stations/CarpentryTable") : template_(of) { Furnish(); }

    void Restart() {
        Household::Restart();
        Furnish();
    }

    // Both the game's time and the clock go on; a frame a second.
    void Wait(int seconds) {
        // The clock moves before the frame runs, so the frame already sees the later time.
        for (int i = 0; i < seconds; ++i) {
            rt::TrustedClock::Advance(1);
            world->Frame(1);
        }
    }
    game::ItemPtr Put(std::uint32_t cell, game::ItemName item, std::uint32_t amount) {
        const game::ItemPtr put = Some(item, amount);
        station->Materials().SetItem(cell, put);
        return put;
    }
    std::string Materials() const { return Amounts(station->Materials().AllItems()); }
    std::string Results() const { return Amounts(station->Results().AllItems()); }

private:
    void Furnish() {
        using namespace game;
        rt::Object& object = rt::Create("Workshop");
        // The holder stays off until the station has its name, so it is not active under another
        // one.
        object.SetActive(false);
        station = rt::Instantiate(*rt::LoadTemplate(template_), &object).Get<CraftingLayout>();
        station->SetUniqueName("Station 1");
        object.SetActive(true);
        world->Frame(0);
    }
    const char* template_;
};
