/*
 * Runs a short-lived HTTP server on a loopback port and checks that a stored base full of
 * characters with a meaning in URLs arrives unaltered in the p parameter of an error report.
 */
#include "building/building_assistant.hpp"
#include "core/device.hpp"
#include "core/player_prefs_extend.hpp"
#include "runtime/services/answers.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>
#include <httplib.h>

#include <future>
#include <thread>

using namespace game;

TEST(ErrorReport, CarriesTheBaseWhole) {
    Device device;
    setenv("no_proxy", "127.0.0.1", 1);
    httplib::Server server;
    std::promise<std::string> told;
    server.Get("/report", [&](const httplib::Request& request, httplib::Response&) {
        // A promise takes one value only, so a second report to this route would throw here, on
        // the server's thread.
        told.set_value(request.get_param_value("p"));
    });
    server.set_keep_alive_max_count(1);
    const int port = server.bind_to_any_port("127.0.0.1");
    std::thread thread([&] { server.listen_after_bind(); });
    while (!server.is_running()) // or a stop that comes sooner is not heard
        std::this_thread::yield();

    const std::string file = rt::Files::DataDirectory() + "/settings.json";
    rt::Files::Write(file, R"({"errorReports": "http://127.0.0.1:)" + std::to_string(port) + R"(/report"})");
    // Left unescaped, the & would end p early and the + would be read as a blank.
    PlayerPrefsExtend::SetString("buildingCollection", "a+b/c&d= e");
    BuildingAssistant::RaiderAttackFailed();
    auto base = told.get_future();
    const bool came = base.wait_for(std::chrono::seconds(20)) == std::future_status::ready;
    EXPECT_EQ(came ? base.get() : "nothing came", "a+b/c&d= e");

    server.stop();
    thread.join();
    rt::DropAnswers();
    rt::Files::Remove(file);
}
