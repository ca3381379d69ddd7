/*
 * Settles a neighbour with a made-up name in a place on the map, shows one of the house models for
 * him, and clears him away again. The name is stored under KeyPrefsName and the model under
 * HouseKey. What is kept of his house hangs on his name, so the order in which names are read,
 * stored and deleted matters throughout. A mark on the place's card shows whether enough time has
 * passed for news.
 */
#include "core/game_dates.hpp"
#include "core/player_prefs_extend.hpp"
#include "locations/location_saver_loader.hpp"
#include "runtime/math/random.hpp"
#include "worldmap/enter_current_location.hpp"
#include "worldmap/find_way_to_location.hpp"
#include "worldmap/houses/nairbor_show.hpp"
#include "worldmap/houses/neighbor_keys.hpp"
#include "worldmap/houses/neighbor_location.hpp"
#include "worldmap/place_card.hpp"
#include "worldmap/threat/raid_threat.hpp"

#include <cctype>

namespace game {
using namespace rt;

REGISTER_COMPONENT(NeirbornModelAndName)

namespace {

// Entries that appear twice, such as "zak" and "avi", are drawn more often.
constexpr const char* kSyllables[] = {
    "mon", "shi", "ini", "zil", "zag", "ras", "kra", "ili", "one", "mal", "zak", "bal", "bil", "zak", "won",
    "avi", "ish", "gru", "che", "din", "kra", "flo", "tre", "lik", "top", "avi", "du",  "sti", "bat", "yak",
    "vat", "ish", "gre", "tru", "kit", "kat", "was", "gil", "mu",  "len", "dar", "gah", "dez", "kad", "gar",
    "gun", "wil", "all", "run", "son", "li",  "fre", "sen", "fre", "kor", "hsu", "dor", "hov", "not", "mar",
    "rel", "rat", "fan", "dja", "va",  "ani", "kuh", "jak", "ton", "gen", "eva", "do",  "max", "han", "mod",
    "rek", "min", "mur", "far", "kud", "dez", "gar", "el",  "gor", "ort", "var", "art", "uko", "kuv", "nis",
    "zan", "lol", "jak", "ako", "leg", "wod", "wos", "ali", "elu", "ana", "oli", "eva", "iri", "ori", "ala"};

} // namespace

FindWayToLocation& NeirbornModelAndName::Place() const {
    // Relies on a FindWayToLocation on the same object; it is not checked.
    return *object->Get<FindWayToLocation>();
}

std::string NeirbornModelAndName::Name() const {
    return Place().NeighbourName();
}

// Both the name and the model must be stored; one alone does not count as a neighbour.
bool NeirbornModelAndName::LivesThere() const {
    return PlayerPrefsExtend::HasKey(KeyPrefsName) && PlayerPrefsExtend::HasKey(HouseKey());
}

void NeirbornModelAndName::MoveIn(const std::string& otherName) {
    // This key and the next answer are taken before the new name is stored, as they belong to the
    // state until now.
    const std::string before = NeighborKeys::Place(Place().Entrance()->nameLocation, Name());
    const bool heroLies = Place().HeroLiesHere();
    std::string name = CreateNewName();
    // Two neighbours with one name would share all their keys, so the name handed in is ruled out.
    while (name == otherName)
        name = CreateNewName();
    PlayerPrefsExtend::SetString(KeyPrefsName, name);
    PlayerPrefsExtend::SetInt(HouseKey(), Random::Int(0, static_cast<int>(NairbornModelsHouse.size())));
    if (heroLies) { // since the time when nobody had a name: his things stay there
        // The save moves to the key with the new name, and the old key goes.
        PlayerPrefsExtend::SetString(NeighborKeys::Place(Place().Entrance()->nameLocation, name),
                                     PlayerPrefsExtend::GetString(before));
        PlayerPrefsExtend::DeleteKey(before);
    }
}

void NeirbornModelAndName::ClearLockNairb() {
    // The name is read first: the saves and the threat can only be found through it, and its own
    // key is deleted below.
    const std::string name = Name();
    NeighborLocation::RemoveNeighborLocationSaves(name, Place().Entrance()->nameLocation);
    RaidThreat::Forget(name);
    PlayerPrefsExtend::DeleteKey(KeyPrefsName);
    PlayerPrefsExtend::DeleteKey(HouseKey());
}

void NeirbornModelAndName::ShowHouse() const {
    const int house = PlayerPrefsExtend::GetInt(HouseKey());
    // At most one model is shown; a stored number beyond the list hides them all.
    for (int i = 0; i < static_cast<int>(NairbornModelsHouse.size()); ++i)
        NairbornModelsHouse[i]->SetActive(i == house);
}

bool NeirbornModelAndName::HasChanged() const {
    // For a house never opened OpenTime is 0, so the difference is all the time since 1970 and
    // counts as a change with any ordinary ReloadTimeSeconds.
    return GameDates::CurrentDate() - NeighborLocation::OpenTime(Name()) > ReloadTimeSeconds;
}

std::string NeirbornModelAndName::CreateNewName() {
    std::string name;
    // Gives two or three syllables, as the upper bound is not drawn: "zag" and "mu" become
    // "Zagmu".
    for (int left = Random::Int(2, 4); left > 0; --left)
        name += kSyllables[Random::Int(0, static_cast<int>(std::size(kSyllables)))];
    // toupper is undefined for negative values, which a plain char may have; hence the cast to
    // unsigned char.
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

// On the card of a place: something may have changed there.
class NeighbourNewsMark : public Component {
public:
    Ref<Object> mark;

    void OnStart() override {
        const auto* card = object->Get<LocationNameTransformUI>();
        const auto* neighbour =
            card && card->place ? card->place->object->Get<NeirbornModelAndName>() : nullptr;
        // A card without a place, or a place without this component, shows no mark.
        mark->SetActive(neighbour && neighbour->HasChanged());
    }
    DESCRIBE(NeighbourNewsMark, (Component), mark)
};
REGISTER_COMPONENT(NeighbourNewsMark)

} // namespace game
