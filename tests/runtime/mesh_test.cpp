/*
 * Builds meshes from recipe files and directly with the builder, then checks that the triangles
 * can be drawn and face the right way. Most tests that load recipes also listen to the log,
 * because a faulty part is reported there while the rest of its mesh is still built. The tests of
 * faults and colours write their own recipes into a folder, mount it as content, load from it, and
 * then unmount and delete it. The last two look at the height of the land and at the ground
 * meshes.
 */
#include "fresh_name.hpp"
#include "runtime/animation/pose.hpp"
#include "runtime/render/mesh_builder.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>

using namespace rt;

namespace {

struct Lines { // what the log says while this stands
    std::string text;
    // The sink holds the address of this object, so it must stay where it was made until the
    // destructor removes the sink. The text is declared first and is therefore ready before a line
    // can arrive.
    int sink = Log::AddSink([this](Log::Level, const std::string& line) { text += line + "\n"; });
    ~Lines() { Log::RemoveSink(sink); }
};

const MeshData* Load(const std::string& name) {
    // The null pointer carries only the type of asset wanted, not an object.
    return LoadAsset(static_cast<MeshData*>(nullptr), name);
}

// What is wrong with a mesh; "" when it can be drawn.
std::string Fault(const MeshData& mesh) {
    // Three indices make a triangle. The checks go in order: the later ones look up vertices by
    // index and rely on the range having been tested.
    if (mesh.indices.empty() || mesh.indices.size() % 3)
        return "no triangles";
    for (const std::uint32_t i : mesh.indices)
        if (i >= mesh.vertices.size())
            return "index out of range";
    for (const Vertex& v : mesh.vertices) {
        // One infinite or undefined coordinate spoils the sum, so a single test covers all three.
        // The length test is negated because a comparison with NaN is false, and a broken normal
        // must fail.
        if (!std::isfinite(v.position.x + v.position.y + v.position.z) ||
            !(std::abs(glm::length(v.normal) - 1) < 0.01f))
            return "broken number";
        // The two weights are shares of 255 and must add up to it exactly, as in 200 and 55.
        if (mesh.skinned &&
            (v.bone[0] >= BoneCount || v.bone[1] >= BoneCount || v.weight[0] + v.weight[1] != 255))
            return "hangs on no bone";
    }
    for (std::size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]],
                     &c = mesh.vertices[mesh.indices[i + 2]];
        const bool skyward = a.normal.y > 0.9f; // both sides of grass are lit as if they looked up
        // The cross product of two edges points to the side from which the corners run
        // counter-clockwise. It must not point away from the first corner's normal.
        if (!skyward && glm::dot(glm::cross(b.position - a.position, c.position - a.position), a.normal) < 0)
            return "corners run against the normal";
    }
    return "";
}

} // namespace

TEST(Mesh, EveryRecipeOfTheGameBuilds) {
    const auto files = Content::List("meshes");
    ASSERT_FALSE(files.empty());
    Lines log;
    for (const std::string& file : files) {
        // The prefix has 7 characters and the ending 5, so "meshes/jug.json" with its 15 gives 3
        // characters from place 7: "jug".
        const std::string name = file.substr(7, file.size() - 12); // of "meshes/" and ".json"
        const MeshData* mesh = Load(name);
        ASSERT_TRUE(mesh) << name;
        EXPECT_EQ(Fault(*mesh), "") << name;
    }
    // A mesh can pass every check above and still lack a part that was only reported, so the log
    // has to stay empty too.
    EXPECT_EQ(log.text, "");
}

TEST(Mesh, SolidShapesLookOutward) {
    using Draw = std::function<void(MeshBuilder&)>;
    // The shapes lie around the origin, because the check below takes a vertex's position as the
    // direction outward.
    const std::pair<const char*, Draw> shapes[] = {
        {"box",
         [](MeshBuilder& b) {
             b.Box({0, -1, 0}, {2, 2, 2}, 0.5f);
         }},
        {"bevelled box",
         [](MeshBuilder& b) {
             b.Box({0, -1, 0}, {2, 2, 2}, 1, 0.2f);
         }},
        {"loft",
         [](MeshBuilder& b) {
             b.Loft({{{0, -1, 0}, 1, 1}, {{0, 1, 0}, 0.5f, 0.5f}}, {});
         }},
        {"beam",
         [](MeshBuilder& b) {
             b.Beam({-1, 0, 0}, {1, 0, 0}, 0.3f, 0.2f);
         }},
        {"blob", [](MeshBuilder& b) { b.Blob({}, Vec3(1), 0.1f); }},
        {"stone",
         [](MeshBuilder& b) {
             b.Stone({}, {1, 2, 1});
         }},
        {"plate",
         [](MeshBuilder& b) {
             b.Plate(std::array{Vec2(-1, -1), Vec2(-1, 1), Vec2(1, 1), Vec2(1, -1)}, 0.5f);
         }},
    };
    for (const auto& [name, draw] : shapes)
        for (const float mirror : {1.f, -1.f}) {
            MeshBuilder builder;
            // A factor of -1 mirrors the shape in x, which reverses the way its corners run. Fault
            // reports the mesh unless the builder makes up for that.
            builder.place[0][0] = mirror;
            draw(builder);
            const MeshData mesh = builder.Finish();
            EXPECT_EQ(Fault(mesh), "") << name;
            for (const Vertex& v : mesh.vertices)
                ASSERT_GT(glm::dot(v.normal, v.position), 0) << name << " " << mirror;
        }
}

TEST(Mesh, FaultsAreToldByFileAndPartAndTheRestIsSeen) {
    const std::string folder = Files::DataDirectory() + "/mesh-faults";
    const std::string chestName = FreshName("odd_chest"), torn = FreshName("torn_page"),
                      mirrors = FreshName("hall_of_mirrors");
    std::filesystem::create_directories(folder + "/meshes");
    // Each part has one fault. The first three are dropped, while the last has only a misspelt key
    // and is still drawn with the default size.
    std::ofstream(folder + "/meshes/" + chestName + ".json")
        << R"({"parts": [{"shape": "bx"}, {"colour": "wod"}, {"size": [1, 2]}, {"sise": [1, 1, 1]}]})";
    std::ofstream(folder + "/meshes/" + torn + ".json") << R"({"parts": [)";
    // This recipe names itself as its part, so loading it must end with a message and not go round
    // for ever.
    std::ofstream(folder + "/meshes/" + mirrors + ".json")
        << R"({"parts": [{"shape": "mesh", "mesh": ")" << mirrors << R"("}]})";
    ASSERT_TRUE(Content::Mount(folder));
    Lines log;
    const MeshData* chest = Load(chestName);
    // A box has 6 sides of 2 triangles, which makes 36 indices.
    EXPECT_TRUE(chest && chest->indices.size() == 36); // the last part, a box
    EXPECT_FALSE(Load(torn));
    EXPECT_FALSE(Load("no_such_thing"));
    Load(mirrors);
    for (const std::string& told :
         {"meshes/" + chestName + ".json: part 1: unknown shape \"bx\"",
          std::string("part 2: no colour \"wod\""), std::string("part 3: \"size\" must be three numbers"),
          std::string("part 4: unknown \"sise\""), "meshes/" + torn + ".json: ",
          std::string("meshes/no_such_thing.json: "), "meshes/" + mirrors + ".json: part 1: no mesh"})
        EXPECT_NE(log.text.find(told), std::string::npos) << told << "\nin\n" << log.text;
    Content::Unmount(folder);
    std::filesystem::remove_all(folder);
}

TEST(Mesh, ARecipeLendsItsShapesInOtherColours) {
    const std::string folder = Files::DataDirectory() + "/mesh-colours", jug = FreshName("jug"),
                      shelf = FreshName("shelf");
    std::filesystem::create_directories(folder + "/meshes");
    std::ofstream(folder + "/meshes/" + jug + ".json")
        << R"({"colours": {"clay": "stone"}, "parts": [{"colour": "clay"}]})";
    // Doubled braces come out of the format as single ones, and {0} puts the jug's name in both
    // places. The first use recolours "clay", which the jug has; the second asks for "lid", which
    // it has not.
    std::ofstream(folder + "/meshes/" + shelf + ".json")
        << fmt::format(R"({{"parts": [{{"mesh": "{0}", "colours": {{"clay": "gold"}}}},
                                      {{"mesh": "{0}", "colours": {{"lid": "gold"}}}}]}})",
                       jug);
    ASSERT_TRUE(Content::Mount(folder));
    Lines log;
    const MeshData* mesh = Load(shelf);
    ASSERT_TRUE(mesh && mesh->indices.size() == 36);                         // the second jug is told
    // Grey has nearly equal channels, so red at more than twice the blue can only come from the
    // changed colour.
    EXPECT_GT(mesh->vertices[0].colour[0], 2 * mesh->vertices[0].colour[2]); // golden, not grey
    EXPECT_NE(log.text.find("has no colour \"lid\" to change"), std::string::npos) << log.text;
    Content::Unmount(folder);
    std::filesystem::remove_all(folder);
}

TEST(Mesh, LandIsFlatWhereTheCampStands) {
    EXPECT_EQ(GroundHeight(3, -4), 0);
    float highest = 0;
    for (float x = 20; x < 40; x += 1)
        highest = std::max(highest, GroundHeight(x, 10));
    // The camp would also be flat if the height were zero everywhere, so some point on this line
    // of 20 must rise.
    EXPECT_GT(highest, 0.5f);
}

TEST(Mesh, GroundLooksUpAndFillsThePictureAtItsEdge) {
    int grounds = 0;
    for (const std::string& file : Content::List("meshes")) {
        const std::string name = file.substr(7, file.size() - 12);
        if (!name.starts_with("ground"))
            continue;
        ++grounds;
        const MeshData& land = *Load(name);
        EXPECT_EQ(std::ranges::count_if(land.vertices, [](const Vertex& v) { return v.normal.y <= 0; }), 0)
            << name << ": these flicker with what they lie on";
        constexpr float walked = 28, seen = 24; // metres; to the side, on a screen 21:9
        // The smallest of the four distances from the origin to an edge counts, so every side must
        // reach further than 28 + 24 = 52 metres.
        EXPECT_GT(std::min({land.max.x, land.max.z, -land.min.x, -land.min.z}), walked + seen) << name;
    }
    // Without this the test would pass if no file name began with "ground".
    EXPECT_GT(grounds, 20);
}
