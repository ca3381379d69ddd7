/*
 * Joins the world to its content files. Reading a scene takes two steps in a fixed order:
 * BuildScene makes the objects, then FillFields sets fields and references, which may point at any
 * of them. Loading writes faults to the log, while CheckContent reads everything thoroughly and
 * gathers them in a list. The lists of rules and checks also live here, filled by objects such as
 * ContentRule when they are constructed.
 */
#include "runtime/scene/content.hpp"

#include "runtime/scene/content_check.hpp"
#include "runtime/scene/content_reader.hpp"
#include "runtime/scene/lifecycle.hpp"
#include "runtime/scene/template_shelf.hpp"
#include "runtime/storage/files.hpp"

#include <algorithm>

namespace rt {

namespace {

// "Fire/Flame", without what stands above them all.
std::string PathBelow(const Object& above, const Object& object) {
    const Object* parent = object.Parent();
    return parent && parent != &above ? PathBelow(above, *parent) + "/" + object.Name() : object.Name();
}

void AskRules(const std::string& file, const Object& root,
              const std::function<void(const std::string&)>& note) {
    // Asks disabled and inactive components too. Each rule sees every component and answers "" for
    // types that are not its own.
    for (const Component* component : root.GetAllInChildren<Component>(true))
        for (const auto& rule : ContentRules::All())
            if (const std::string wrong = rule(*component); !wrong.empty())
                note(fmt::format("{}: {}:{}: {}", file, PathBelow(root, *component->object),
                                 component->Type().record.name, wrong));
}

void LogFault(const std::string& fault) {
    Log::Error("{}", fault);
}

} // namespace

void UseSceneFiles(World& world) {
    world.fillScene = [](Scene& scene) {
        ContentReader reader("scenes/" + scene.Name() + ".json", false);
        reader.BuildScene(nullptr);
        reader.FillFields();
        std::ranges::for_each(reader.Faults(), LogFault);
    };
}

Object* LoadTemplate(std::string_view path) {
    Object* found = World::Current().Use<TemplateShelf>().FindWhole(path);
    if (!found)
        Log::Error("{}: no such template", TemplateShelf::FileOf(path));
    return found;
}

std::vector<ContentRules::Rule>& ContentRules::All() {
    // Made at first use, because rules are added by static objects of other files, whose order of
    // construction is not fixed. The two lists below do the same.
    static std::vector<Rule> rules;
    return rules;
}

std::multimap<const Record*, RecordRules::Rule>& RecordRules::All() {
    static std::multimap<const Record*, Rule> rules;
    return rules;
}

std::vector<ContentCheck::Check>& ContentCheck::All() {
    static std::vector<Check> checks;
    return checks;
}

void CheckFile(const std::string& file, const Record& record, void* value, const ContentCheck::Note& note) {
    ContentReader reader(file, true);
    try {
        reader.ReadFile(record, value);
        std::ranges::for_each(reader.Faults(), note);
    } catch (const std::runtime_error& e) {
        note(e.what());
    }
}

bool TemplateExists(std::string_view path) {
    return Content::Exists(TemplateShelf::FileOf(path));
}

std::vector<std::string> CheckContent() {
    std::vector<std::string> faults;
    const auto note = [&](const std::string& fault) { faults.push_back(fault); };
    // Without a world, one is made just for this check and goes when it returns.
    const std::unique_ptr<World> own = World::Exists() ? nullptr : std::make_unique<World>();
    FillScope fill(Lifecycle::State().templates); // nothing comes alive there
    auto& shelf = World::Current().Use<TemplateShelf>();
    // The loaded templates are set aside, not destroyed, so pointers to them hold while the files
    // are read into an empty shelf.
    TemplateShelf known = std::exchange(shelf, {}); // read anew
    shelf.thorough = true;
    shelf.report = note;

    const std::string_view ending = ".json", folder = "templates/";
    for (const std::string& file : Content::List("templates"))
        if (file.ends_with(ending))
            if (const Object* made =
                    shelf.Find(file.substr(folder.size(), file.size() - folder.size() - ending.size())))
                AskRules(file, *made, note);
    for (const std::string& file : Content::List("scenes")) {
        if (!file.ends_with(ending))
            continue;
        // A stand for the scene's objects, which keeps them out of the running scenes and lets one
        // call remove them all.
        Object& bench = Lifecycle::NewObject(file, nullptr, Lifecycle::State().templates);
        ContentReader reader(file, true);
        try {
            reader.BuildScene(&bench);
            reader.FillFields();
            std::ranges::for_each(reader.Faults(), note);
            AskRules(file, bench, note);
        } catch (const std::runtime_error& e) {
            note(e.what());
        }
        DestroyNow(&bench);
    }
    for (const ContentCheck::Check& check : ContentCheck::All())
        check(note);
    // Also drops the shelf that reports through `note`, which refers to the local `faults` and
    // must not outlive it.
    shelf = std::move(known);
    return faults;
}

} // namespace rt
