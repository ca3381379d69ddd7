#pragma once

#include "items/crafting_blueprint.hpp"
#include "quests/guide/all_his.hpp"

#include <set>

namespace game {

enum class Looks { InBag, InStoresToo };

// What something takes: takes it apart until nothing is left but what he lacks, and remembers from whom he
// gets the rest. What he has serves once, the nearest first.
class Reckoning {
public:
    Needs lacking;
    std::vector<Kept> taken; // each with that alone which he fetches there

    explicit Reckoning(Looks looks = Looks::InStoresToo);

    void Take(ItemName item, std::uint32_t count);
    void Make(const CraftingBlueprint& recipe, std::uint32_t count);
    // How many he has nowhere. What is only being made counts as had, unless all is asked for at once.
    std::uint32_t Rest(ItemName item, std::uint32_t count, bool atOnce = false);
    std::uint32_t Unseen(ItemName item) const; // that stations have made or make since he opened them
    Needs Stored() const;                      // all that he fetches

    std::string at; // the scene of the story's laboratory where the thing is made, if it is

private:
    bool IsAtBench(const Kept& one) const;
    bool IsWorthIt(const Kept& one, ItemName item, std::uint32_t count) const;

    std::vector<Kept> his_;
    std::set<ItemName> nearby_;         // grows or lies about
    const rt::Object* bench_ = nullptr; // in which he has begun to lay what is reckoned just now
    int depth_ = 0;
};

// Whom of them he visits first: before he goes home, those who are farther away. None: he has all with him.
const Kept* FirstToVisit(const std::vector<Kept>& taken);

} // namespace game
