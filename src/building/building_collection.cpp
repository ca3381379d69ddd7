/*
 * Keeps the list of built things under one stored key, with a second key for a thing that is just
 * being moved. Load takes the stored text if there is one, turns to the two XML files only if
 * there is none, and then adds the moved thing back. Reading carries on through damage: the
 * helpers hand up what they could read, and a `fault` string tells that something was lost. Save
 * writes the whole list anew each time.
 */
#include "building/building_collection.hpp"

#include "core/exception_extention.hpp"
#include "core/xml_helper.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/codec.hpp"
#include "runtime/text/log.hpp"
#include "runtime/text/xml.hpp"

#include <cctype>
#include <stdexcept>

namespace game {
using namespace rt;

namespace {

constexpr StoredValue<std::string> kUnreadable{
    "buildingCollectionUnreadable"}; // the last text that could not be read
// One item as plain XML, there from RememberMoved until ForgetMoved, which Load calls too.
constexpr StoredValue<std::string> kMoved{"buildingMoved"};

struct StoredBase {
    std::vector<BuildingItem> BuildingItems;
    DESCRIBE(StoredBase, (), BuildingItems)
};

// An item without a blueprint name is dropped without setting a fault: nothing could tell what to
// draw for it.
BuildingCollection Collection(std::vector<BuildingItem> items) {
    std::erase_if(items, [](const BuildingItem& item) { return item.blueprintName.empty(); });
    BuildingCollection collection;
    collection.buildingItems.assign(std::make_move_iterator(items.begin()),
                                    std::make_move_iterator(items.end()));
    return collection;
}

// What can be read of a damaged text is kept; `fault` tells of the rest.
BuildingCollection Parse(std::string_view text, std::string& fault) {
    StoredBase stored;
    FromXml(text, stored, &fault);
    return Collection(std::move(stored.BuildingItems));
}

// Stricter than Parse: any fault throws, so that LoadOldFiles tries the backup before it settles
// for a part of the base.
BuildingCollection ParseFile(const std::string& path) {
    const auto text = Files::Read(path);
    if (!text)
        throw std::runtime_error("can't read " + path);
    std::string fault;
    BuildingCollection collection = Parse(*text, fault);
    if (!fault.empty())
        throw std::runtime_error(fault);
    return collection;
}

// An empty file counts as existing.
bool Exists(const std::string& path) {
    return Files::Read(path).has_value();
}

BuildingCollection LoadOldFiles() {
    const std::string main = BuildingCollection::FilePath(), backup = BuildingCollection::FilePathBackup();
    for (const std::string& path : {main, backup})
        if (!Exists(path))
            Files::Write(path, "");
    Log::Info("#B# game has not been migrated");
    Log::Info("#B#{}", main);
    try {
        BuildingCollection collection = ParseFile(main);
        Log::Info("#B# Reading Building Data from BuldingCollection, items count: {}",
                  collection.buildingItems.size());
        // ParseFile throws on any fault, so the backup is overwritten only with a text that parsed
        // without one.
        Files::Write(backup, *Files::Read(main));
        return collection;
    } catch (const std::exception& fault) {
        ExceptionExtention::ShowException("#B# Building parsing error(normal file)", fault);
    }
    try {
        BuildingCollection collection = ParseFile(backup);
        Log::Info("#B# Reading Building Data from BuildingCollectionBackup, items count: {}",
                  collection.buildingItems.size());
        return collection;
    } catch (const std::exception& fault) {
        ExceptionExtention::ShowException("#B# Building parsing error(backup file)", fault);
    }
    // Both are damaged: a part of the base is better than none.
    for (const std::string& path : {main, backup}) {
        // Left unread, since the faults of both files were told above.
        std::string told;
        BuildingCollection rest = Parse(Files::Read(path).value_or(""), told);
        if (!rest.buildingItems.empty())
            return rest;
    }
    return {};
}

// One wrong byte must not cost the whole base: what was packed before it is still there.
std::string UnpackStart(std::string text) {
    // A wrong character is replaced, not removed: removing it would shift all that follows within
    // its groups of four.
    for (char& c : text)
        if (!std::isalnum(static_cast<unsigned char>(c)) && c != '+' && c != '/' && c != '=')
            c = 'A';
    // Base64 packs three bytes into four characters, so an unfinished last group is cut off: 10
    // characters become 10 / 4 * 4 = 8.
    text.resize(text.size() / 4 * 4);
    return DecompressStart(FromBase64(text).value_or(""));
}

BuildingCollection ReadStored(std::string& fault) {
    const std::string text = BuildingCollection::kStored.Get();
    if (text.empty())
        return {};
    const auto packed = FromBase64(text);
    // Text that unpacks but has faulty XML ends here with what could be parsed; only a failed
    // unpacking leads on to the other ways.
    if (const auto document = packed ? Decompress(*packed) : std::nullopt)
        return Parse(*document, fault);
    if (text.starts_with('<')) // of early versions
        return Parse(text, fault);
    // Set before the rescue, so the load counts as damaged even if many items come back.
    fault = "the packed text is damaged";
    return Collection(XMLHelper::WholeElements<BuildingItem>(UnpackStart(text), "BuildingItem"));
}

BuildingCollection LoadStored() {
    std::string fault;
    BuildingCollection collection = ReadStored(fault);
    if (!fault.empty()) {
        ExceptionExtention::ShowException("#B# Building collection load", std::runtime_error(fault));
        // Must come before Save, which writes over kStored.
        kUnreadable.Set(BuildingCollection::kStored.Get());
        collection.Save(); // what is left: told once, not at every start
    }
    return collection;
}

} // namespace

std::string BuildingCollection::FilePath() {
    return Files::DataDirectory() + "/" + fName + "." + fExt;
}
std::string BuildingCollection::FilePathBackup() {
    return Files::DataDirectory() + "/" + fNameBackup + "." + fExt;
}

// Reads like Load but reports and changes nothing. An empty text is sound. Load replaces a damaged
// text, so ask before it.
bool BuildingCollection::IsSound() {
    std::string fault;
    ReadStored(fault);
    return fault.empty();
}

BuildingCollection BuildingCollection::Load() {
    Log::Info("#B# Loading building collection");
    // Asks whether the key exists, not whether it holds items: a base that was emptied and saved
    // must not be filled again from the old files.
    const bool stored = kStored.Exists();
    BuildingCollection collection;
    if (stored)
        collection = LoadStored();
    else if (Exists(FilePath()) || Exists(FilePathBackup()))
        collection = LoadOldFiles();
    const std::string movedText = kMoved.Get();
    BuildingItem moved;
    const bool wasMoving = !movedText.empty() && FromXml(movedText, moved);
    // It goes to the end of the list, wherever it was before.
    if (wasMoving)
        collection.buildingItems.push_back(std::move(moved));
    // Save comes before ForgetMoved: the other way round, a game that ended between them would
    // lose the item. Without a stored text even an empty base is saved, so the next start skips
    // the files.
    if (!stored || wasMoving)
        collection.Save();
    ForgetMoved();
    return collection;
}

// There is room for one item: a second call replaces the first.
void BuildingCollection::RememberMoved(const BuildingItem& item) {
    kMoved.Set(ToXml(item));
}
void BuildingCollection::ForgetMoved() {
    if (kMoved.Exists())
        kMoved.Forget();
}

// ReadStored undoes these steps from the outside in: Base64, compression, XML.
void BuildingCollection::Save() const {
    StoredBase stored;
    stored.BuildingItems.assign(buildingItems.begin(), buildingItems.end());
    kStored.Set(ToBase64(Compress(ToXml(stored, fName))));
}

} // namespace game
