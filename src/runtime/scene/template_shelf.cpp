/*
 * Reads a template's file on first request and answers later requests from a map keyed by tidied
 * path. Read() enters the template in the map before filling it, so fields that lead back to it
 * find its root instead of starting another read. Find() gives that root at once, FindWhole()
 * gives null until filling has finished.
 */
#include "runtime/scene/template_shelf.hpp"

#include "runtime/scene/content_reader.hpp"
#include "runtime/scene/lifecycle.hpp"
#include "runtime/storage/files.hpp"

#include <algorithm>

namespace rt {

TemplateShelf::TemplateShelf() : report([](const std::string& fault) { Log::Error("{}", fault); }) {}

std::string TemplateShelf::Tidy(std::string_view path) {
    std::string tidy(path);
    std::ranges::replace(tidy, '\\', '/');
    return tidy;
}

std::string TemplateShelf::FileOf(std::string_view path) {
    return "templates/" + Tidy(path) + ".json";
}

Object* TemplateShelf::Find(std::string_view path) {
    return Read(Tidy(path)).root;
}

Object* TemplateShelf::FindWhole(std::string_view path) {
    const Entry entry = Read(Tidy(path));
    return entry.whole ? entry.root : nullptr;
}

TemplateShelf::Entry TemplateShelf::Read(const std::string& path) {
    if (auto found = entries_.find(path); found != entries_.end())
        return found->second;
    if (!Content::Exists(FileOf(path)))
        return {};                 // an archive that comes later may hold it
    Entry& entry = entries_[path]; // stays in place while others come
    try {
        FillScope fill(Lifecycle::State().templates);
        ContentReader reader(FileOf(path), thorough);
        entry.root = &reader.BuildTemplate(path.substr(path.rfind('/') + 1));
        reader.FillFields();
        entry.whole = true;
        std::ranges::for_each(reader.Faults(), report);
    } catch (const std::runtime_error& e) {
        // The entry stays, so a faulty template isn't read or reported again; if its root had been
        // built, Find() still gives it.
        report(e.what());
    }
    return entry;
}

} // namespace rt
