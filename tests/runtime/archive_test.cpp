/*
 * Writes small scene archives into the data directory, opens them through Load and checks which
 * are taken and what they then add to Content. Load steps an archive until Advance returns true,
 * which has to happen for damaged and missing files too, or the loop would never end. Only then
 * does Ready tell whether it was taken.
 */
#include "runtime/storage/archive.hpp"

#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>

using namespace rt;

namespace {

std::shared_ptr<Archive> Load(const std::string& file) {
    auto archive = Archive::Open(file);
    while (!archive->Advance()) {
    }
    return archive;
}

} // namespace

TEST(Archive, ItsScenesAreFoundWhileItIsHeld) {
    const std::string file = Files::DataDirectory() + "/good-archive", text = R"({"objects": []})";
    WriteArchive(file, {{"scenes/Сamp.json", text}, {"scenes/B.json", std::string(100000, ' ')}});
    const std::string first = *Files::Read(file);
    // The same entries written again must give the same bytes, so nothing like the time of writing
    // may enter the file.
    WriteArchive(file, {{"scenes/Сamp.json", text}, {"scenes/B.json", std::string(100000, ' ')}});
    EXPECT_EQ(*Files::Read(file), first);

    auto archive = Load(file);
    ASSERT_TRUE(archive->Ready());
    EXPECT_EQ(archive->Scenes(), (std::vector<std::string>{"Сamp", "B"}));
    EXPECT_EQ(Archive::Open(file), archive);
    EXPECT_EQ(Content::Read("scenes/Сamp.json"), text);
    // The test's last reference, as the pointer from the second Open died with its statement.
    archive.reset();
    EXPECT_FALSE(Content::Exists("scenes/Сamp.json"));
}

TEST(Archive, OnlyAWholeOneWithNothingButScenesIsTaken) {
    const std::string file = Files::DataDirectory() + "/bad-archive";
    const auto taken = [&] { return Load(file)->Ready(); };
    EXPECT_FALSE(taken()) << "missing";
    for (const char* path : {"scenes/../../escape.json", "templates/Characters/Hero.json", "scenes/a/b.json",
                             "scenes/.json", "scenes/a\\b.json", "version.txt"}) {
        WriteArchive(file, {{path, "{}"}});
        EXPECT_FALSE(taken()) << path;
    }
    WriteArchive(file, {{"scenes/Huge.json", std::string(17 << 20, ' ')}});
    EXPECT_FALSE(taken()) << "a small file that unpacks to a huge one";

    WriteArchive(file, {{"scenes/A.json", "0123456789012345"}});
    const std::string whole = *Files::Read(file);
    ASSERT_TRUE(taken());
    std::string changed = whole;
    // The name has 6 characters, so this flips a bit in the third byte after it and leaves the
    // length alone.
    changed[changed.find("A.json") + 8] ^= 1;
    Files::Write(file, changed);
    EXPECT_FALSE(taken()) << "a changed byte";
    Files::Write(file, whole.substr(0, whole.size() - 30));
    EXPECT_FALSE(taken()) << "cut";
}
