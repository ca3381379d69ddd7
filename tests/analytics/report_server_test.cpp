// Reports reach their server, or nobody notices that there is none.
#include "analytics/report_server.hpp"

#include "core/device.hpp"
#include "runtime/scene/world.hpp"
#include "runtime/services/answers.hpp"

#include <httplib.h>
#include <nlohmann/json.hpp>

#include <optional>
#include <thread>

using namespace game;

namespace {

// Runs a real HTTP server on a free local port and keeps the body of each post, also of those it
// answers with a refusal. Tests set status to choose the answer.
struct ReportServerTest : testing::Test {
    Device device;
    std::optional<rt::World> world{std::in_place};
    std::mutex mutex;
    std::vector<std::string> bodies;
    int status = 200;
    httplib::Server server;
    std::string address;
    std::thread thread;

    void SetUp() override {
        setenv("no_proxy", "127.0.0.1", 1);
        // Unsent reports outlive the ReportServer that took them. Without this, and the same call
        // in TearDown, one test would post what another left behind.
        ReportServer::ForgetUnsent();
        server.Post("/reports", [this](const httplib::Request& request, httplib::Response& answer) {
            std::lock_guard lock(mutex);
            bodies.push_back(request.body);
            answer.status = status;
        });
        server.set_keep_alive_max_count(1);
        address = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1")) + "/reports";
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running())
            std::this_thread::yield();
    }
    void TearDown() override {
        // listen_after_bind returns once the server is stopped, so the join has to come second.
        server.stop();
        thread.join();
        ReportServer::ForgetUnsent();
    }
    // Sending needs frames as well as real time for the server's thread. After 20 seconds the loop
    // gives up and the last check fails, so a lost report doesn't hang the tests.
    template<class Ready> void PlayUntil(Ready ready) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!ready() && std::chrono::steady_clock::now() < end) {
            world->Frame(0.01f);
            std::this_thread::yield();
        }
        EXPECT_TRUE(ready());
    }
    // A body is a JSON array of reports. Flattening them in order of arrival makes the result
    // independent of how many went into one post.
    std::vector<std::string> Names() {
        std::lock_guard lock(mutex);
        std::vector<std::string> names;
        for (const std::string& body : bodies)
            for (const auto& report : nlohmann::json::parse(body))
                names.push_back(report["name"]);
        return names;
    }
};

} // namespace

TEST_F(ReportServerTest, PostsInOrder) {
    ReportServer reports(address);
    // Parameters keep the order in which they were given, z before a. The quotes inside the text
    // test the escaping, the Cyrillic letter that it is sent as it is.
    reports.Send(Stream::Social, "fb_x", {{"z", "\"й\""}, {"a", 2}, {"b", 2.5f}});
    for (const char* name : {"2", "3"})
        reports.Send(Stream::Events, name, {});
    PlayUntil([&] { return reports.Waiting() == 0; });
    EXPECT_EQ(Names(), (std::vector<std::string>{"fb_x", "2", "3"}));
    // The first report travels alone: its array closes after one entry, though two more were sent
    // before the first frame.
    EXPECT_EQ(bodies[0], R"([{"stream":"social","name":"fb_x","time":1903867200,)"
                         R"("parameters":{"z":"\"й\"","a":2,"b":2.5}}])");
}

TEST_F(ReportServerTest, WaitsWithinBoundsForAServerThatIsBusy) {
    status = 429;
    {
        ReportServer reports(address);
        // Far more than may wait, so the bound has to cut the queue.
        for (int i = 0; i < 2000; ++i)
            reports.Send(Stream::Events, std::to_string(i), {});
        EXPECT_EQ(reports.Waiting(), ReportServer::mostWaiting);
        PlayUntil([&] { return Names().size() == 1; });
        // 50 frames of 0.02 are one second of play, in which the refused report must not be posted
        // again.
        for (int i = 0; i < 50; ++i) // it isn't asked again at once
            world->Frame(0.02f);
        EXPECT_EQ(Names().size(), 1u);
    }
    status = 200;
    bodies.clear();
    // The first ReportServer is gone at the end of its block. The one made below has to find what
    // it left unsent.
    world.emplace(); // the next start
    ReportServer reports(address);
    reports.Send(Stream::Events, "new", {});
    PlayUntil([&] { return reports.Waiting() == 0; });
    // The queue was already full when "new" came, so the count stays at the bound and doesn't
    // exceed it by one.
    EXPECT_EQ(Names().size(), ReportServer::mostWaiting);
}
