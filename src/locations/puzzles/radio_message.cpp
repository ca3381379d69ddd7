/*
 * Keeps one password for a day in stored values, so that whoever asks within that day gets the
 * same word. The trigger at the end asks for it too when the player comes in, and fills it into an
 * urgent news text.
 */
#include "locations/puzzles/radio_message.hpp"

#include "core/game_dates.hpp"
#include "core/news.hpp"
#include "core/stored_value.hpp"
#include "runtime/math/random.hpp"
#include "runtime/physics/physics.hpp"
#include "runtime/services/clock.hpp"
#include "runtime/text/locale.hpp"

#include <algorithm>
#include <limits>

namespace game {
using namespace rt;

namespace {

constexpr StoredValue<std::string> kWord{"KEY_KEYWORD_IN_BUNKER"};
constexpr StoredValue<int> kDate{"KEY_KEYWORD_IN_BUNKER_DAT", 0, 0, std::numeric_limits<int>::max()};

} // namespace

std::string RadioMessage::GenereteKeyword() {
    const int now = GameDates::CurrentDate();
    // With 5000 stored and 3000 on the clock, the day now counts from 3000, and storing that below
    // keeps the word from lasting longer by the size of the jump.
    const int drawn = std::min(now, kDate.Get()); // the clock may have been set back
    std::string word = kWord.Get();
    if (!word.empty() && now - drawn < kSecondsADay) {
        kDate.Set(drawn);
        return word;
    }
    word = kPasswords[static_cast<std::size_t>(Random::Int(0, static_cast<int>(kPasswords.size()) - 1))];
    kWord.Set(word);
    kDate.Set(now);
    return word;
}

// An emptied word makes the next request draw again whatever the date says; the same word may come
// up.
void RadioMessage::ClearGeneretedKeyword() {
    if (kWord.Exists())
        kWord.Set("");
}

// A radio that somebody left on: it tells the password to whoever comes near.
class KeywordOnTheAir : public Component {
public:
    void OnTriggerEnter(Collider& other) override {
        if (other.object->Tag() == "Player")
            News::Urgent(Locale::Fill(Locale::TextOr("Terminal_Popup/OnTheAir", "{[word]}"), "word",
                                      RadioMessage::GenereteKeyword()));
    }
    DESCRIBE(KeywordOnTheAir, (Component))
};
REGISTER_COMPONENT(KeywordOnTheAir)

} // namespace game
