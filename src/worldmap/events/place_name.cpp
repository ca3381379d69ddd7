/*
 * Joins two or three random syllables into a name and makes its first letter a capital.
 */
#include "worldmap/events/place_name.hpp"

#include "runtime/math/random.hpp"

#include <array>

namespace game {

std::string MadeUpPlaceName() {
    // Syllables must be lowercase ASCII and not empty, because the first letter is changed by
    // arithmetic. One that is listed twice, such as "zak", is drawn twice as often.
    static constexpr std::array syllables{
        "mon", "shi", "zil", "zag", "ras", "kra", "mal", "zak", "bal", "bil", "zak", "won", "gru",
        "che", "din", "kra", "flo", "tre", "lik", "top", "du",  "sti", "bat", "vat", "ish", "gre",
        "tru", "kit", "kat", "was", "gil", "mu",  "len", "dar", "gah", "dez", "kad", "gar", "gun",
        "wil", "all", "run", "son", "li",  "fre", "sen", "fre", "kor", "hsu", "dor", "hov", "not",
        "mar", "rel", "rat", "fan", "dja", "va",  "ani", "kuh", "jak", "ton", "gen", "do",  "max",
        "han", "mod", "rek", "min", "mur", "far", "kud", "dez", "gar", "el",  "gor", "ort", "var",
        "art", "uko", "kuv", "nis", "zan", "jak", "ako", "leg", "wod", "wos"};
    std::string name;
    // The upper bound is left out: 2 or 3 syllables. "kra" and "zil" give "krazil", then "Krazil".
    for (int left = rt::Random::Int(2, 4); left > 0; --left)
        name += syllables[static_cast<std::size_t>(rt::Random::Int(0, static_cast<int>(syllables.size())))];
    name.front() = static_cast<char>(name.front() - 'a' + 'A');
    return name;
}

} // namespace game
