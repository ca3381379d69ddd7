#include "runtime/scene/content.hpp"

#include "runtime/scene/content_reader.hpp"
#include "runtime/scene/lifecycle.hpp"
#include "runtime/scene/template_shelf.hpp"
#include "runtime/storage/files.hpp"

#include <algorithm>

namespace rt {

namespace {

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

bool TemplateExists(std::string_view path) {
    return Content::Exists(TemplateShelf::FileOf(path));
}

std::vector<std::string> CheckContent() {
    std::vector<std::string> faults;
    const auto note = [&](const std::string& fault) { faults.push_back(fault); };
    const std::unique_ptr<World> own = World::Exists() ? nullptr : std::make_unique<World>();
    FillScope fill(Lifecycle::State().templates); // nothing comes alive there
    auto& shelf = World::Current().Use<TemplateShelf>();
    TemplateShelf known = std::exchange(shelf, {}); // read anew
    shelf.thorough = true;
    shelf.report = note;

    const std::string_view ending = ".json", folder = "templates/";
    for (const std::string& file : Content::List("templates"))
        if (file.ends_with(ending))
            shelf.Find(file.substr(folder.size(), file.size() - folder.size() - ending.size()));
    for (const std::string& file : Content::List("scenes")) {
        if (!file.ends_with(ending))
            continue;
        Object& bench = Lifecycle::NewObject(file, nullptr, Lifecycle::State().templates);
        ContentReader reader(file, true);
        try {
            reader.BuildScene(&bench);
            reader.FillFields();
            std::ranges::for_each(reader.Faults(), note);
        } catch (const std::runtime_error& e) {
            note(e.what());
        }
        DestroyNow(&bench);
    }
    shelf = std::move(known);
    return faults;
}

} // namespace rt
