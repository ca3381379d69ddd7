/*
 * Settles at the start whether the neighbours are known and, if so, who lives where. The order in
 * OnStart matters: LetGo frees the spots of those who leave, InstantiateNeirbornLock draws new
 * ones for them, and then empty houses get somebody new. Spots are stored, so a neighbour who
 * stays keeps his place from one start to the next.
 */
#include "worldmap/houses/nairbor_show.hpp"

#include "core/visited_place.hpp"
#include "runtime/math/random.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/houses/neighbor_location.hpp"
#include "worldmap/threat/raid_threat.hpp"

#include <algorithm>

namespace game {
using namespace rt;

REGISTER_COMPONENT(NairborShow)

namespace {

constexpr StoredValue<int> kShown{"NeirbAll"}; // 1: the player has heard of them
constexpr StoredValue<int> kSpots[] = {{"randomeNumb1"}, {"randomeNumb2"}};

} // namespace

void NairborShow::OnStart() {
    const bool known = Known();
    for (const auto& neighbour : NeirbornGameobject)
        neighbour->object->SetActive(known);
    if (!known) {
        // Drawn afresh once the player hears of them.
        for (const auto& spot : kSpots)
            spot.Forget();
        return kShown.Forget();
    }
    kShown.Set(1);
    LetGo();
    InstantiateNeirbornLock();
    for (std::size_t i = 0; i < NeirbornGameobject.size(); ++i) {
        // Counting from the end gives the other of the two: 0 is told the name of 1, and 1 that of
        // 0.
        if (!NeirbornGameobject[i]->LivesThere())
            NeirbornGameobject[i]->MoveIn(NeirbornGameobject[NeirbornGameobject.size() - 1 - i]->Name());
        NeirbornGameobject[i]->ShowHouse();
    }
}

// Who has been at one before there was a radio for it keeps them.
bool NairborShow::Known() const {
    return kShown.Get() == 1 || kRadioImproved.Get() || kNairborRoda.Exists();
}

void NairborShow::LetGo() const {
    if (!kLockNameWhereRun.Get().empty())
        return; // the hero is on his way
    for (std::size_t i = 0; i < std::min(NeirbornGameobject.size(), std::size(kSpots)); ++i) {
        NeirbornModelAndName& neighbour = *NeirbornGameobject[i];
        // He stays while the hero is at his place or while he still has something to build.
        if (neighbour.Place().nameID == kLocName.Get() ||
            !NeighborLocation::IsCompletelyPassed(neighbour.Name()))
            continue;
        neighbour.ClearLockNairb();
        kSpots[i].Forget();
    }
}

void NairborShow::InstantiateNeirbornLock() const {
    const int count = static_cast<int>(positionForNeirborn.size());
    int other = -1;
    for (std::size_t i = 0; i < std::min(NeirbornGameobject.size(), std::size(kSpots)); ++i) {
        // A new one is drawn beside the neighbour who stays, also for the first.
        const int stays = i == 0 && kSpots[1].Exists() ? kSpots[1].Get() : other;
        int spot = kSpots[i].Exists() ? kSpots[i].Get() : -1;
        // A stored spot is drawn again if the list has become too short for it or the first
        // neighbour has the same.
        if (spot < 0 || spot >= count || spot == other) {
            spot = Random::Int(0, count);
            // A step of 1 to count - 1 round the list can't lead back: of five spots with 3 taken,
            // a drawn 3 becomes 4, 0, 1 or 2.
            if (spot == stays && count > 1)
                spot = (spot + Random::Int(1, count)) % count;
        }
        kSpots[i].Set(spot);
        other = spot;
        // With an empty list there is no position to read, and the place stays where it is.
        if (spot < count)
            NeirbornGameobject[i]->object->transform.SetLocalPosition(positionForNeirborn[spot]);
    }
}

} // namespace game
