/*
 * Runs file storage and mounted content against real folders below the data directory. The Files
 * tests write, list, move and remove plain files, while the Content tests first lay out a folder
 * or zip with Files::Write, mount it, and then read through the mount. Mounts and the data
 * directory are state shared by the whole process, so a test that changes them puts them back
 * before it ends.
 */
#include "runtime/storage/files.hpp"
#include "runtime/text/codec.hpp"

#include <gtest/gtest.h>

#include <filesystem>

using namespace rt;

namespace {

// Deletes what an earlier run left there but doesn't create the path, so a test can start from a
// missing file or let Files::Write make the folders.
std::string Fresh(const std::string& name) {
    const std::string path = Files::DataDirectory() + "/" + name;
    std::filesystem::remove_all(path);
    return path;
}

// A stored zip: "notes/Привет.txt" holding "hello".
std::string SmallArchive() {
    return *FromBase64(
        "UEsDBBQAAAgAAAAAIQCGphA2BQAAAAUAAAAWAAAAbm90ZXMv0J/RgNC40LLQtdGCLnR4dGhlbGxvUEsBAhQDFAAACAAA"
        "AAAhAIamEDYFAAAABQAAABYAAAAAAAAAAAAAAIABAAAAAG5vdGVzL9Cf0YDQuNCy0LXRgi50eHRQSwUGAAAAAAEAAQBE"
        "AAAAOQAAAAAA");
}

} // namespace

TEST(Files, WriteIsWholeOrNot) {
    const std::string folder = Fresh("files");
    const std::string file = folder + "/deep/a.bin";
    // The length is given because a plain literal would end at the zero byte and only "a" would be
    // compared.
    const std::string bytes("a\0b\n", 4);
    EXPECT_FALSE(Files::Read(file));
    ASSERT_TRUE(Files::Write(file, bytes));
    EXPECT_EQ(Files::Read(file), bytes);
    std::filesystem::create_directories(folder + "/deep/taken/x");
    EXPECT_FALSE(Files::Write(folder + "/deep/taken", "x")); // a folder is in the way
    // The folder "taken" isn't listed, and a leftover from the failed write would show up here.
    EXPECT_EQ(Files::List(folder + "/deep"),
              (std::vector<std::string>{"a.bin"})); // and nothing is left behind
    EXPECT_TRUE(Files::Move(file, folder + "/b.bin"));
    EXPECT_FALSE(Files::Read(file));
    EXPECT_TRUE(Files::Remove(folder + "/b.bin"));
    EXPECT_FALSE(Files::Remove(folder + "/b.bin"));
    EXPECT_GT(Files::FreeBytes().value_or(0), 0u);
}

TEST(Files, AnEmptyDataHomeIsNone) {
    // Read before HOME changes, because the last line hands it back for the other tests.
    const std::string before = Files::DataDirectory(), home = Fresh("home");
    const std::string oldHome = std::getenv("HOME") ? std::getenv("HOME") : "";
    setenv("HOME", home.c_str(), 1);
    setenv("XDG_DATA_HOME", "", 1);
    Files::SetDataDirectory(""); // asked for anew
    EXPECT_EQ(Files::DataDirectory(), home + "/.local/share/bunker");
    setenv("HOME", oldHome.c_str(), 1);
    Files::SetDataDirectory(before);
}

TEST(Content, LaterMountsCoverEarlierOnes) {
    const std::string folder = Fresh("cover"), archive = Fresh("small.zip");
    Files::Write(folder + "/notes/Привет.txt", "from the folder");
    Files::Write(folder + "/notes/other.txt", "other");
    Files::Write(archive, SmallArchive());
    ASSERT_TRUE(Content::Mount(folder));
    ASSERT_TRUE(Content::Mount(archive));
    EXPECT_EQ(Content::Read("notes\\Привет.txt"), "hello");
    // The letter file lies in both mounts yet is listed once. Sorting goes by bytes, so "o" comes
    // before the Cyrillic name.
    EXPECT_EQ(Content::List("notes"), (std::vector<std::string>{"notes/other.txt", "notes/Привет.txt"}));
    EXPECT_TRUE(Content::Unmount(archive));
    EXPECT_EQ(Content::Read("notes/Привет.txt"), "from the folder");
    EXPECT_TRUE(Content::Mount(archive));
    EXPECT_EQ(Content::Read("notes/Привет.txt"), "hello");
    EXPECT_TRUE(Content::Unmount(archive));
    EXPECT_TRUE(Content::Unmount(folder));
    EXPECT_FALSE(Content::Exists("notes/other.txt"));
}

TEST(Content, NoPathLeavesIt) {
    const std::string folder = Fresh("jail/inside");
    Files::Write(folder + "/a.txt", "a");
    // Lands in "jail", beside the mounted folder. It has to exist, or the reads below would fail
    // merely because nothing is there.
    Files::Write(folder + "/../secret.txt", "secret");
    ASSERT_TRUE(Content::Mount(folder));
    EXPECT_TRUE(Content::Read("a.txt"));
    for (const std::string& path : {std::string("../secret.txt"), std::string("x/../../secret.txt"),
                                    std::string("..\\secret.txt"), folder + "/a.txt", std::string("/a.txt")})
        EXPECT_FALSE(Content::Read(path)) << path;
    Content::Unmount(folder);
}

TEST(Content, BadArchivesAreRefused) {
    const std::string archive = Fresh("bad.zip");
    EXPECT_FALSE(Content::Mount(archive)); // missing
    const std::string whole = SmallArchive();
    // A zip keeps its directory at the end, so the first half has entries but no directory.
    Files::Write(archive, whole.substr(0, whole.size() / 2));
    EXPECT_FALSE(Content::Mount(archive));

    const std::string folder = Fresh("huge");
    Files::Write(folder + "/huge.bin", "");
    // One byte over 64 MiB, 67108865 in all, made by setting the size instead of writing the
    // bytes. The mount still succeeds and only the read is refused.
    std::filesystem::resize_file(folder + "/huge.bin", (64 << 20) + 1);
    ASSERT_TRUE(Content::Mount(folder));
    EXPECT_FALSE(Content::Read("huge.bin"));
    Content::Unmount(folder);
}
