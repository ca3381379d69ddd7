/*
 * Writes the list as XML into the data folder and reads it back. To whoever calls Load, a file
 * that is missing and one that can't be parsed look the same, an empty list; only Save reports a
 * failure, by throwing.
 */
#include "devtools/test_sa_collection.hpp"

#include "runtime/storage/files.hpp"
#include "runtime/text/xml.hpp"

#include <fmt/format.h>

#include <stdexcept>

namespace game {
using namespace rt;

std::string TestSACollection::FileName() {
    return fmt::format("{0}.{1}", fName, fExt);
}
std::string TestSACollection::FilePath() {
    return Files::DataDirectory() + "/" + FileName();
}

std::string TestSACollection::GetData() {
    return Files::Read(FilePath()).value_or("");
}

TestSACollection TestSACollection::Load() {
    TestSACollection found;
    // A reading that fails halfway may have left items in found, so a fresh list is returned
    // instead.
    return FromXml(GetData(), found) ? found : TestSACollection{};
}

void TestSACollection::Save() const {
    std::string text = ToXml(*this, "TestSACollection", {.declaration = false});
    text.insert(0, "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n");
    if (!Files::Write(FilePath(), text))
        throw std::runtime_error("can't write " + FilePath());
}

} // namespace game
