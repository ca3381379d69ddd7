// What must have happened to the player before an offer comes. Some use up what they answer to: they are true
// once, and must be asked only when the offer can really be shown.
#pragma once

namespace game::OffersCondition {

bool ActivateMillitaryBag();       // he wears no bag, and all he has is full
bool ActivatePackForBeginner();    // he has been home for the first time; once
bool ActivateRevenge();            // three returns home within half an hour; once
bool ActivateUnbreakable();        // his last reanimator is gone; once
bool ActivateXp3Days();            // he comes from home, and learns no faster than usual
bool ActivateSupreSetForHacking(); // he stands before a house that the raiders told him of
bool ActivateBunkerResearch();     // he stands before a bunker
bool ActivateUnshackled();         // he has died; once for each death

} // namespace game::OffersCondition
