// What loading a scene costs.
#include "runtime/scene/content.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

using namespace rt;

namespace {

// Fields of many kinds, a text, numbers, a colour, a vector, a list and a reference, so that
// loading has each of them to read. They are listed again in DESCRIBE, and the JSON below uses the
// same names.
struct Prop : Component {
    std::string title;
    float health = 1;
    Colour paint;
    Vec3 offset{0};
    std::vector<int> drops;
    Ref<Object> friendOf;
    DESCRIBE(Prop, (Component), title, health, paint, offset, drops, friendOf)
};
REGISTER_COMPONENT(Prop)

// 1,000 objects of two components, each written out, with a reference; or as many copies of a template.
void LoadThousandObjects(benchmark::State& state) {
    const std::string folder = std::filesystem::temp_directory_path() / "content-bench";
    std::filesystem::create_directories(folder + "/scenes");
    std::filesystem::create_directories(folder + "/templates");
    // Two Props for each object: the first gives the plain values, the second only the reference.
    // Both the template and the written-out objects use this text, so the two cases differ only in
    // how the objects are listed.
    const std::string components =
        R"("components": {"Prop": [{"title": "A prop", "health": 0.5, "paint": "#AA8866",
        "offset": [1, 2, 3], "drops": [1, 2, 3]}, {"friendOf": "."}]})";
    std::ofstream(folder + "/templates/Prop.json") << "{" + components + "}";
    // Stays the only entry when the argument is 0.
    std::string objects = R"({"scatter": "Prop", "count": 1000, "area": [0, 0, 100, 100], "spacing": 1})";
    // The argument is tested first, so 0 skips the loop. Otherwise i = 0 replaces the scatter
    // entry and later objects are joined on with a comma, which leaves none at the end.
    for (int i = 0; state.range(0) && i < 1000; ++i)
        objects = (i ? objects + "," : "") + R"({"name": "Prop )" + std::to_string(i) +
                  R"(", "at": [1, 2, 3], )" + components + "}";
    std::ofstream(folder + "/scenes/Thousand.json") << R"({"objects": [)" + objects + "]}";
    Content::Mount(folder);
    {
        // The block ends the world before its folder is unmounted and deleted.
        World world;
        UseSceneFiles(world);
        for (auto _ : state) {
            // The load has to be done after a single frame. Exactly 1,000 roots are expected each
            // time, so objects left over from the previous iteration would be noticed as well.
            auto load = LoadSceneAsync("Thousand");
            world.Frame(0.02f);
            if (load->failed || ActiveScene().Roots().size() != 1000)
                state.SkipWithError("the scene did not load");
        }
    }
    Content::Unmount(folder);
    std::filesystem::remove_all(folder);
}
BENCHMARK(LoadThousandObjects)->ArgName("written out")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

} // namespace
