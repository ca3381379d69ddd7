// Records as JSON and XML: what is written reads back the same.
#include "runtime/text/json.hpp"
#include "runtime/text/xml.hpp"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace {

// The names count as well as the values: a reader that meets an unknown one lists them in this
// order, and a test below compares that text.
enum class Material { Wood, Stone, Iron };
BOOST_DESCRIBE_ENUM(Material, Wood, Stone, Iron)

struct Stack {
    Material material{};
    unsigned count = 0;
    bool operator==(const Stack&) const = default;
    DESCRIBE(Stack, (), material, count)
};

// One field for each kind of value that a record can hold, with lists in lists and crates in
// crates. The comparison covers all members, so one that is left out of DESCRIBE comes back with
// its default and is noticed, provided FullCrate gives it another value.
struct Crate {
    std::string label;
    bool locked = false;
    std::int64_t owner = 0;
    float wear = 0;
    double worth = 0;
    rt::Vec3 place{0};
    rt::Quat turn{1, 0, 0, 0};
    rt::Colour paint;
    std::vector<std::vector<Stack>> shelves;
    std::vector<float> prices;
    std::array<int, 3> code{};
    std::vector<Crate> inner;
    bool operator==(const Crate&) const = default;
    DESCRIBE(Crate, (), label, locked, owner, wear, worth, place, turn, paint, shelves, prices, code, inner)
};

// Sets each field to something other than its default; a field added to Crate needs a value here
// too.
Crate FullCrate() {
    Crate crate;
    // Holds what is easily lost: a space at the start, quotes, marks that need escaping, letters
    // beyond ASCII, and a carriage return, which XML readers turn into a plain line feed unless it
    // is written as a reference.
    crate.label = " Ящик \"<1>\" & Co\r\n\t";
    crate.locked = true;
    // This is -(2^53 + 1), which a double can't hold. A reader that went through double would give
    // back a number ending in 992.
    crate.owner = -9007199254740993;
    // Neither 0.1f nor a third has a short exact decimal form; they come back the same only if
    // enough digits are written, up to 9 for a float and 17 for a double.
    crate.wear = 0.1f;
    crate.worth = 1.0 / 3;
    crate.place = {1.5f, -2e-9f, 3e20f};
    crate.turn = rt::FromEuler({10, 20, 30});
    crate.paint = {0.1f, 2, 0, 0.5f};
    // A shelf with two stacks, an empty shelf, and a shelf with one stack of defaults. The last
    // two must not be taken for each other.
    crate.shelves = {{{Material::Iron, 3}, {Material::Wood, std::numeric_limits<unsigned>::max()}}, {}, {{}}};
    crate.prices = {0.3f, 100000, 16777216};
    crate.code = {1, 2, 3};
    crate.inner.resize(2);
    crate.inner[1].label = "inner";
    return crate;
}

// A save as other parts of the game keep it.
struct Pair {
    std::string Key, Value;
    DESCRIBE(Pair, (), Key, Value)
};
// The rule for names changes three things: the list is stored as "Names", its entries are called
// "Name", and it is left out when empty. The other fields go by the usual layout.
struct Save {
    int time = 0;
    std::string building;
    std::vector<Pair> texts;
    std::vector<int> numbers;
    std::vector<std::string> names;
    static std::span<const rt::FieldRule> FieldRules() {
        static const rt::FieldRule rules[] = {
            {.field = "names", .storedAs = "Names", .omitEmpty = true, .itemName = "Name"}};
        return rules;
    }
    DESCRIBE(Save, (), time, building, texts, numbers, names)
};

// Puts one text into an attribute and the other straight between the tags, since XML treats white
// space and quotes differently in the two places.
struct Line {
    std::string speaker, words;
    static std::span<const rt::FieldRule> FieldRules() {
        static const rt::FieldRule rules[] = {{.field = "speaker", .attribute = true},
                                              {.field = "words", .elementText = true}};
        return rules;
    }
    DESCRIBE(Line, (), speaker, words)
};

} // namespace

TEST(Records, ComeBackFromJsonAndXml) {
    for (const Crate& crate : {Crate{}, FullCrate()})
        for (bool spaced : {false, true}) {
            // Both start from defaults, so a field that isn't read can't seem right by chance.
            // Indenting adds white space between elements, which must not get into the texts.
            Crate fromJson, fromXml;
            std::string error;
            EXPECT_TRUE(rt::FromJson(rt::ToJson(crate, spaced), fromJson, &error)) << error;
            EXPECT_EQ(fromJson, crate);
            EXPECT_TRUE(rt::FromXml(rt::ToXml(crate, "Crate", {.indent = spaced}), fromXml, &error)) << error;
            EXPECT_EQ(fromXml, crate);
        }
}

TEST(Records, TextsComeBackExactly) {
    const std::string xml = rt::ToXml(Crate{});
    // Among these are control characters that XML 1.0 does not allow even as references, text that
    // looks already escaped and must not be unescaped twice, and a whole XML document as a mere
    // text.
    for (std::string text :
         {std::string(" "), std::string("\n"), std::string("\r\n \r"), std::string("\x01\x1f]]>"),
          std::string("&amp;&#x41;"), std::string("<!-- c --><a/>"), std::string("🧟"), xml}) {
        // The empty text stands between two others, so a dropped entry or two that run together
        // would show.
        std::vector<std::string> read, written{text, "", text};
        ASSERT_TRUE(rt::FromXml(rt::ToXml(written, "ArrayOfString"), read));
        EXPECT_EQ(read, written);
        // The list still holds the entries read from XML. It comes out equal only because reading
        // replaces them and does not append.
        ASSERT_TRUE(rt::FromJson(rt::ToJson(written), read));
        EXPECT_EQ(read, written);
        Line line{text, text}, back;
        ASSERT_TRUE(rt::FromXml(rt::ToXml(line), back));
        EXPECT_EQ(back.speaker, text);
        EXPECT_EQ(back.words, text);
    }
}

TEST(Records, XmlLayoutStaysReadableToOtherReaders) {
    Save save{
        .time = 7, .building = "", .texts = {{"a", "1 < 2"}, {"b", ""}}, .numbers = {1, 2}, .names = {}};
    // Empty text and empty lists keep a short tag, but names is left out by its rule. List entries
    // are called after their type, as in Pair and int.
    EXPECT_EQ(rt::ToXml(save), R"(<?xml version="1.0" encoding="utf-16"?>
<Save xmlns:xsi="http://www.w3.org/2001/XMLSchema-instance" xmlns:xsd="http://www.w3.org/2001/XMLSchema">
  <time>7</time>
  <building />
  <texts>
    <Pair>
      <Key>a</Key>
      <Value>1 &lt; 2</Value>
    </Pair>
    <Pair>
      <Key>b</Key>
      <Value />
    </Pair>
  </texts>
  <numbers>
    <int>1</int>
    <int>2</int>
  </numbers>
</Save>)");
    // Now names has an entry and appears under its stored names. The three switches turn off the
    // declaration, the namespaces and the indenting.
    save = {.time = 0, .building = "x", .texts = {}, .numbers = {}, .names = {"n"}};
    EXPECT_EQ(rt::ToXml(save, "S", {false, false, false}),
              "<S><time>0</time><building>x</building><texts /><numbers /><Names><Name>n</Name></Names></S>");
}

TEST(Records, AbsentRecordReadsAsNone) {
    // A null record is written as an element marked nil. Reading that back, like reading null from
    // JSON, tells the caller by false that there was no record.
    const std::string xml = rt::WriteXml(rt::KindOf<Save>(), nullptr, "Save");
    EXPECT_NE(xml.find("xsi:nil=\"true\""), xml.npos);
    Save save;
    EXPECT_FALSE(rt::FromXml(xml, save));
    EXPECT_FALSE(rt::FromJson("null", save));
}

TEST(Records, ToleratesOtherVersions) {
    // The two texts are read into the same save one after the other, so what a text doesn't
    // mention must keep its value: time and building stay from the start, and numbers stay from
    // the XML when the JSON is read. Unknown attributes, elements and list entries are passed
    // over, and the spaces around 3 don't matter.
    Save save{.time = 5, .building = "old", .texts = {}, .numbers = {}, .names = {}};
    EXPECT_TRUE(
        rt::FromXml("<Save v='2'><new><deep/></new><numbers><int> 3 </int><odd/></numbers></Save>", save));
    EXPECT_TRUE(rt::FromJson(R"({"new": {"deep": [1]}, "Names": ["n"]})", save));
    EXPECT_EQ(save.time, 5);
    EXPECT_EQ(save.building, "old");
    EXPECT_EQ(save.numbers, std::vector{3});
    EXPECT_EQ(save.names, std::vector<std::string>{"n"});
}

TEST(Records, FaultsAreNamed) {
    // Each reason is only a part of the expected message. Where a path is given, it leads to the
    // faulty value and counts from 0, so inner[1] is the second crate.
    const struct {
        const char *text, *reason;
    } cases[] = {
        {"", "parse error"},
        {"[1]", "not a Crate"},
        {R"({"label": "cut)", "parse error"},
        {R"({"inner": [{}, {"wear": "much"}]})", "inner[1].wear: not a number"},
        {R"({"shelves": [[{"material": "Gold"}]]})",
         "shelves[0][0].material: \"Gold\" is none of Wood, Stone, Iron"},
        {R"({"shelves": [[{"count": -1}]]})", "shelves[0][0].count: too large"},
        {R"({"code": [1]})", "code: needs 3 entries"},
        {"<Crate><label>cut", "at byte"},
        {"<Crate><wear>much</wear></Crate>", "wear: \"much\""},
    };
    for (auto [text, reason] : cases) {
        Crate crate;
        std::string error;
        // The first character chooses the reader. An empty text has only its closing zero there
        // and thus goes to JSON.
        EXPECT_FALSE(*text == '<' ? rt::FromXml(text, crate, &error) : rt::FromJson(text, crate, &error))
            << text;
        EXPECT_NE(error.find(reason), error.npos) << error;
    }
    std::string json, xml;
    // Nested far deeper than any real record, yet well formed. Both readers have to refuse it with
    // false; one that went down without a limit would use up the stack.
    for (int i = 0; i < 20000; ++i)
        json += R"({"inner":[)", xml += "<inner><Crate>";
    for (int i = 0; i < 20000; ++i)
        json += "]}", xml += "</Crate></inner>";
    Crate crate;
    EXPECT_FALSE(rt::FromJson(json, crate));
    EXPECT_FALSE(rt::FromXml("<Crate>" + xml + "</Crate>", crate));
}
