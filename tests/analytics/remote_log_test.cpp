// What is logged reaches the makers, if they ask for it.
#include "analytics/remote_log.hpp"

#include "core/device.hpp"
#include "runtime/scene/content.hpp"
#include "runtime/text/log.hpp"

#include <httplib.h>

#include <thread>

using namespace game;

TEST(RemoteLog, EncodesByUtf16Units) {
    // Units below 256 take two hex digits, larger ones four, and a space becomes a plus. U+1F600
    // lies beyond 16 bits and so gives two units: 0xF600 is left after taking off 0x10000, which
    // splits into d83d and de00.
    const struct {
        const char *text, *encoded;
    } cases[] = {{"Ab 1_x", "Ab+1%5fx"},
                 {"", ""},
                 {".\n", "%2e%0a"},
                 {"\u2192", "%2192"},
                 {"\U0001F600", "%d83d%de00"}};
    for (const auto& c : cases)
        EXPECT_EQ(RemoteLogger::UrlEncode(c.text), c.encoded);
}

TEST(RemoteLog, SendsTenLinesAtATime) {
    // Keeps a proxy set in the environment from catching requests to this machine.
    setenv("no_proxy", "127.0.0.1", 1);
    std::mutex mutex;
    std::vector<std::string> requests;
    httplib::Server server;
    server.Get("/log", [&](const httplib::Request& request, auto&) {
        // The handler runs on a thread of the server while the test reads the same vector.
        std::lock_guard lock(mutex);
        requests.push_back(request.target);
    });
    server.set_keep_alive_max_count(1);
    const int port = server.bind_to_any_port("127.0.0.1");
    std::thread thread([&] { server.listen_after_bind(); });
    // Wait until it listens: a stop that came earlier would have no effect, and the join would
    // wait for ever.
    while (!server.is_running())
        std::this_thread::yield();
    {
        Device device;
        rt::World world;
        rt::Object& hub = rt::Create("Hub");
        // The hub sleeps while the logger is added, so that url is set by the time the hub becomes
        // active.
        hub.SetActive(false);
        auto& logger = hub.Add<RemoteLogger>();
        logger.url = "http://127.0.0.1:" + std::to_string(port) + "/log";
        hub.SetActive(true);
        // Twelve lines make one full request of ten and one with the two that are left.
        for (int i = 0; i < 12; ++i)
            rt::Log::Info("{}", i);
        const auto received = [&] {
            std::lock_guard lock(mutex);
            return requests.size();
        };
        while (received() < 2) {
            world.Frame(0.02f);
            std::this_thread::yield();
        }
        for (int i = 0; i < 20; ++i) // its own doings aren't logged: there is nothing more to send
            world.Frame(0.02f);
    }
    // Device and world are gone by now. After the join no handler runs, so requests can be read
    // without the lock.
    server.stop();
    thread.join();
    EXPECT_EQ(requests, (std::vector<std::string>{"/log?p=0____1____2____3____4____5____6____7____8____9",
                                                  "/log?p=10____11"}));
}
