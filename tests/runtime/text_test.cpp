/*
 * Checks the text helpers against fixed examples: number formatting and parsing, Base64 and
 * compression, and the lookup of translated terms. Parsers and decoders answer bad input with an
 * empty result, which the tests read as false. The Locale tests work on the game's real content
 * and change the current language of the whole process. The last test compares the language files
 * themselves, term by term.
 */
#include "runtime/storage/files.hpp"
#include "runtime/text/codec.hpp"
#include "runtime/text/format.hpp"
#include "runtime/text/json_tree.hpp"
#include "runtime/text/locale.hpp"

#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <set>

using namespace rt;

TEST(Format, Floats) {
    // Minus zero loses its sign, and 12345678, which a float holds exactly, is written without an
    // exponent.
    const std::pair<float, const char*> cases[] = {
        {5, "5"},     {0.5f, "0.5"},         {-5, "-5"}, {100000, "100000"}, {0.1f, "0.1"},
        {-0.0f, "0"}, {12345678, "12345678"}};
    for (const auto& [value, text] : cases)
        EXPECT_EQ(FormatFloat(value), text);
}

TEST(Format, Patterns) {
    // Halves go away from zero, so 2.5 gives 3. The double nearest to 1.005 lies slightly below
    // it, yet 1.01 is expected, so rounding follows the decimal digits. A value rounded to zero
    // loses its minus, and "#" drops a leading zero.
    const struct {
        double value;
        const char *pattern, *text;
    } cases[] = {{7, "00", "07"},      {2.5, "0", "3"},       {1.005, "0.00", "1.01"},
                 {0.5, "0.##", "0.5"}, {3, "0.##", "3"},      {1234567, "#,0", "1,234,567"},
                 {0, "#,0", "0"},      {-0.4, "0", "0"},      {-1234.5, "#,0.00", "-1,234.50"},
                 {0.25, "0%", "25%"},  {0.05, "#.00", ".05"}, {99.999, "0.0 kg", "100.0 kg"}};
    for (const auto& c : cases)
        EXPECT_EQ(FormatNumber(c.value, c.pattern), c.text) << c.pattern;
}

TEST(Format, ParsingTakesTheWholeText) {
    EXPECT_EQ(ParseFloat(" -1.5 "), -1.5f);
    EXPECT_EQ(ParseInt("+12"), 12);
    EXPECT_EQ(ParseLong("-9223372036854775808"), INT64_MIN);
    // 1e99 is well formed but too large for a float.
    for (const char* bad : {"", " ", "1,5", "1.5x", "nan", "1e99", "+-1", "0x10"})
        EXPECT_FALSE(ParseFloat(bad)) << bad;
    EXPECT_FALSE(ParseInt("2147483648"));
    EXPECT_FALSE(ParseInt("1.0"));
}

TEST(Codec, Base64) {
    const std::pair<std::string, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\xff\x00\xfe", 3), "/wD+"}};
    for (const auto& [bytes, text] : cases) {
        EXPECT_EQ(ToBase64(bytes), text);
        EXPECT_EQ(FromBase64(text), bytes);
    }
    // In turn: padding missing, a letter after the padding, a single letter, a space inside.
    for (const char* bad : {"Zg", "Zg=a", "Z===", "Zm 9v==="})
        EXPECT_FALSE(FromBase64(bad)) << bad;
}

TEST(Codec, Compression) {
    const std::string text(100000, 'a');
    const std::string stream = Compress(text);
    // The two bytes of a zlib header for the strongest compression.
    EXPECT_EQ(stream.substr(0, 2), "\x78\xDA");
    EXPECT_EQ(Decompress(stream), text);
    EXPECT_EQ(Decompress(Compress("")), "");
    // The limit is one byte below the real size of 100000.
    EXPECT_FALSE(Decompress(stream, 99999));
    // The cut byte belongs to the checksum at the end, so the data is complete and the stream is
    // refused all the same.
    EXPECT_FALSE(Decompress(stream.substr(0, stream.size() - 1)));
    EXPECT_FALSE(Decompress("no stream"));
}

TEST(Locale, LanguagesAndFallbacks) {
    int changes = 0;
    const int listener = Locale::Changed().Add([&] { ++changes; });
    EXPECT_EQ(Locale::Languages(), (std::vector<std::string>{"English", "Русский"}));
    // A language can be chosen by its own name, as here, or by its code, as below.
    Locale::SetLanguage("Русский");
    EXPECT_EQ(Locale::Language(), "ru");
    EXPECT_EQ(Locale::Text("Destinations_Name/Home"), "Дом");
    EXPECT_EQ(Locale::EnglishText("Destinations_Name/Home"), "Home");
    EXPECT_EQ(Locale::Text("No/Such"), std::nullopt);
    EXPECT_EQ(Locale::TextOr("No/Such", "x"), "x");
    Locale::SetLanguage("xx"); // unknown: stays
    EXPECT_EQ(Locale::Language(), "ru");
    Locale::SetLanguage("en");
    // One for Russian and one for English. The unknown "xx" tells nobody.
    EXPECT_EQ(changes, 2);
    Locale::Changed().Remove(listener);

    EXPECT_EQ(Locale::Terms("TradeHints"),
              (std::vector<std::string>{"TradeHints/Hint_1", "TradeHints/Hint_2", "TradeHints/Hint_3",
                                        "TradeHints/Hint_4"}));
    // The value looks like the placeholder itself. It must not be filled in again, or filling
    // would not end.
    EXPECT_EQ(Locale::Fill("{[n]} of {[n]}", "n", "{[n]}"), "{[n]} of {[n]}");
}

// Also its figures, and what is filled in: a level, a price.
TEST(Locale, EveryTermIsInEveryLanguageAndTellsTheSame) {
    // Finds placeholders, icons and figures. "{[n]} of 3" gives "{[n]}" and "3", and digits within
    // braces belong to the placeholder.
    static const std::regex told{R"(\{[^}]*\}|<icon[^>]*>|\d+)"};
    struct Told {
        std::string file;
        // Word order differs between languages, so the order is ignored, but how often each piece
        // occurs counts.
        std::multiset<std::string> all;
    };
    // Index 1 holds the files ending in ru.json, index 0 the rest.
    std::map<std::string, Told> terms[2];
    for (const std::string& file : Content::List("text")) {
        const Json json = ParseJson(*Content::Read(file));
        for (const auto& [term, value] : json.items()) {
            const auto text = value.get<std::string>();
            auto& [where, all] = terms[file.ends_with("ru.json")][term];
            where = file;
            for (std::sregex_iterator one(text.begin(), text.end(), told), end; one != end; ++one)
                all.insert(one->str());
        }
    }
    // With no files found, the loops below would have nothing to compare and pass.
    EXPECT_GT(terms[0].size(), 1000u);
    // Goes both ways, since a term missing on one side shows only from the other.
    for (const bool russian : {false, true})
        for (const auto& [term, here] : terms[russian]) {
            const auto other = terms[!russian].find(term);
            if (other == terms[!russian].end())
                ADD_FAILURE() << "content/" << here.file << ": " << term << " is in this language only";
            else
                EXPECT_EQ(here.all, other->second.all) << "content/" << here.file << ": " << term;
        }
}
