/*
 * Drives Http against an httplib server that runs on its own thread inside the test process.
 * Requests go out at once, but their answers arrive only while the test's thread calls
 * DeliverAnswers, which Wait and PlayUntil do in a loop. The routes cover plain answers,
 * redirects, silence, endless bodies and broken ones, and downloads are judged by what is left in
 * the test's folder. Patience and the largest file size are settings of the whole process, so they
 * are restored after use.
 */
#include "runtime/services/http.hpp"

#include "fresh_name.hpp"
#include "runtime/services/answers.hpp"
#include "runtime/services/transfer.hpp"
#include "runtime/storage/files.hpp"

#include <gtest/gtest.h>
#include <httplib.h>

#include <filesystem>
#include <future>
#include <thread>

using namespace rt;
using Result = Http::Answer::Result;

namespace {

// The size matters to the limits below: one body is over the 100000 bytes allowed to a small
// answer but under the file cap of 500000, and two are over that cap.
const std::string kBody(300'000, 'b');

// A real server on the loopback.
class HttpTest : public testing::Test {
protected:
    HttpTest() {
        // Keeps a proxy set in the environment from being asked for the loopback address.
        setenv("no_proxy", "127.0.0.1", 1);
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        // The route is matched after decoding, so At("/file name") also checks that the client
        // encodes the space.
        server_.Get("/file name", [](auto&, auto& answer) { answer.set_content(kBody, "text/plain"); });
        server_.Get("/moved", [](auto&, auto& answer) { answer.set_redirect("/file%20name"); });
        server_.Post("/told", [](const auto& request, auto& answer) {
            answer.set_content(request.get_header_value("Content-Type") + request.body, "text/plain");
        });
        server_.Post("/moved", [](auto&, auto& answer) { answer.set_redirect("/told"); });
        server_.Get("/to-file",
                    [this](auto&, auto& answer) { answer.set_redirect("file://" + folder + "/secret"); });
        // Holds a server thread until the destructor sets over_, so the client sees a connection
        // without any reply.
        server_.Get("/silent", [this](auto&, auto&) { isOver_.wait(); });
        server_.Get("/endless", [](auto&, auto& answer) {
            // Chunked, so no length is announced, and the sink is never told that it is done. Only
            // the client can end this answer.
            answer.set_chunked_content_provider("text/plain", [](std::size_t, httplib::DataSink& sink) {
                return sink.write(kBody.data(), kBody.size());
            });
        });
        // Promises ten bytes, gives five, then breaks off or waits for the end of the test.
        server_.Get("/cut", [](auto&, auto& answer) {
            answer.set_content_provider(10, "text/plain",
                                        [](std::size_t, std::size_t, httplib::DataSink& sink) {
                                            sink.write("12345", 5);
                                            return false;
                                        });
        });
        server_.Get("/stalls", [this](auto&, auto& answer) {
            answer.set_content_provider(10, "text/plain",
                                        [this](std::size_t at, std::size_t, httplib::DataSink& sink) {
                                            // The first argument counts the bytes already sent:
                                            // the first call is at 0 and sends five, the next is
                                            // at 5 and waits.
                                            if (at == 0)
                                                return sink.write("12345", 5);
                                            isOver_.wait();
                                            return false;
                                        });
        });
        server_.set_keep_alive_max_count(1); // or stopping waits for idle connections
        // The system picks a free port, so runs side by side don't collide.
        port_ = server_.bind_to_any_port("127.0.0.1");
        thread_ = std::thread([this] { server_.listen_after_bind(); });
        while (!server_.is_running()) // or a stop that comes sooner is not heard
            std::this_thread::yield();
    }
    // The order matters: over_ frees the handlers that wait in /silent and /stalls, and without
    // that the join could hang. Patience goes back to 30 because one test lowers it.
    ~HttpTest() override {
        over_.set_value();
        server_.stop();
        thread_.join();
        DropAnswers();
        Http::SetPatience(30);
    }
    std::string At(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port_) + path;
    }

    // Delivers answers on the calling thread until the condition holds. After 20 seconds it gives
    // up, so a lost answer fails the test instead of hanging it.
    template<class Ready> static bool PlayUntil(Ready ready) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (!ready() && std::chrono::steady_clock::now() < end) {
            DeliverAnswers(0);
            std::this_thread::yield();
        }
        return ready();
    }
    // Returns a reference taken from the request, so callers that pass a temporary use the answer
    // within the same expression.
    static const Http::Answer& Wait(const Http::Request& request) {
        EXPECT_TRUE(PlayUntil([&] { return request.Done(); }));
        return request.Result();
    }

    const std::string folder = Files::DataDirectory() + FreshName("/http"); // trust stays

private:
    httplib::Server server_;
    std::promise<void> over_;
    // Made from over_, which must therefore be declared first. Being shared, it lets several
    // handlers wait for the one signal.
    std::shared_future<void> isOver_ = over_.get_future().share();
    int port_ = 0;
    std::thread thread_;
};

} // namespace

TEST_F(HttpTest, FetchesHeadBodyAndFile) {
    const auto head = Http::Head(At("/file name"));
    EXPECT_EQ(Wait(head).length, kBody.size());
    EXPECT_EQ(Wait(head).status, 200);

    int calls = 0;
    const auto get = Http::Get(At("/moved"), [&](const Http::Answer& answer) { calls += answer.Ok(); });
    // Can't race with the server: the callback runs only from DeliverAnswers, and nobody has
    // called that yet.
    EXPECT_EQ(calls, 0);
    EXPECT_EQ(Wait(get).body, kBody);
    EXPECT_EQ(calls, 1);

    const std::string file = folder + "/deep/archive";
    const auto download = Http::Download(At("/file name"), file);
    EXPECT_TRUE(Wait(download).Ok());
    EXPECT_EQ(download.Progress(), 1);
    EXPECT_EQ(Files::Read(file), kBody);
    // A single file means that the ".part" file used during the download is gone.
    EXPECT_EQ(Files::List(folder + "/deep").size(), 1u);
}

TEST_F(HttpTest, PostsToThatAddressOnly) {
    const auto post = Http::Post(At("/told"), "{\"a\": 1}");
    // The route echoes the content type before the body, which shows the type that Post sends by
    // itself.
    EXPECT_EQ(Wait(post).body, "application/json{\"a\": 1}");
    const auto moved = Http::Post(At("/moved"), "{}");
    // Had the redirect been followed, /told would have answered with success.
    EXPECT_EQ(Wait(moved).result, Result::HttpError);
}

TEST_F(HttpTest, FailuresAreToldApartAndLeaveNoFile) {
    Http::SetPatience(1);
    Files::Write(folder + "/old", "old");
    // The target of the /to-file redirect must exist, so that the failure means a refusal and not
    // a missing file.
    Files::Write(folder + "/secret", "secret");
    // The status is the last one the server sent, whatever went wrong later: /cut had already said
    // 200 before it broke off, /to-file stays at its 302, and 0 means that no reply came.
    const struct {
        std::string url;
        Result result;
        int status;
    } cases[] = {
        {At("/missing"), Result::HttpError, 404},         {At("/cut"), Result::NetworkError, 200},
        {At("/silent"), Result::NetworkError, 0},         {At("/to-file"), Result::NetworkError, 302},
        {"http://127.0.0.1:1/", Result::NetworkError, 0}, // nobody listens
        {"ftp://127.0.0.1/", Result::NetworkError, 0},    {"", Result::NetworkError, 0},
    };
    for (const auto& c : cases) {
        // Each case aims at the file that already holds "old", so a failed download must neither
        // replace nor remove it.
        const auto request = Http::Download(c.url, folder + "/old");
        const Http::Answer& answer = Wait(request);
        EXPECT_EQ(answer.result, c.result) << c.url;
        EXPECT_EQ(answer.status, c.status) << c.url;
        EXPECT_FALSE(answer.error.empty());
        EXPECT_EQ(Files::Read(folder + "/old"), "old") << c.url;
        EXPECT_FALSE(std::filesystem::exists(folder + "/old.part"));
    }
}

TEST_F(HttpTest, ASmallAnswerHasItsLimits) {
    const auto begun = std::chrono::steady_clock::now();
    const auto endless = Http::Get(At("/endless"), {}, {.bytes = 100'000});
    // Started before the first wait, so both requests run side by side. Five bytes do arrive here,
    // and the limit of one second must still end it.
    const auto stalls = Http::Get(At("/stalls"), {}, {.seconds = 1});
    EXPECT_EQ(Wait(endless).result, Result::NetworkError);
    EXPECT_LE(endless.Result().body.size(), 100'000u);
    EXPECT_EQ(Wait(stalls).result, Result::NetworkError);
    EXPECT_LT(std::chrono::steady_clock::now() - begun, std::chrono::seconds(10));
}

TEST_F(HttpTest, ADownloadWithoutLengthEndsAtTheCap) {
    // Two chunks of 300000 pass this cap, while the single body of /file name fits under it.
    Http::SetLargestFile(500'000);
    const auto request = Http::Download(At("/endless"), folder + "/archive");
    EXPECT_FALSE(Wait(request).Ok());
    EXPECT_TRUE(Files::List(folder).empty());
    EXPECT_TRUE(Wait(Http::Download(At("/file name"), folder + "/archive")).Ok());
    Http::SetLargestFile(std::size_t(256) << 20);
}

TEST_F(HttpTest, AbortRemovesTheFileAndSilencesTheAnswer) {
    const std::string file = folder + "/archive";
    auto request = Http::Download(At("/stalls"), file, [](auto&) { FAIL() << "answered after the abort"; });
    // Five of the ten promised bytes make exactly 0.5, so from here on the download is known to be
    // under way.
    ASSERT_TRUE(PlayUntil([&] { return request.Progress() == 0.5f; }));
    EXPECT_TRUE(std::filesystem::exists(file + ".part"));
    EXPECT_FALSE(Wait(Http::Download(At("/file name"), file)).Ok()); // two can't write one file
    request.Abort();
    EXPECT_TRUE(Files::List(folder).empty());
    // Waiting for this one also delivers answers, which would bring out a stray callback of the
    // aborted request.
    EXPECT_TRUE(Wait(Http::Download(At("/file name"), file)).Ok()); // free again at once
    EXPECT_EQ(Files::Read(file), kBody);
    EXPECT_FALSE(request.Done());
}

TEST_F(HttpTest, FilesOnlyBelowTrustedAddresses) {
    Files::Write(folder + "/open/a b", "content");
    // Begins with the same letters as the trusted "/open", so a plain comparison of prefixes would
    // let it through.
    Files::Write(folder + "/open-not/a", "secret");
    Files::Write(folder + "/secret", "secret");
    const std::string address = "file://" + folder;
    EXPECT_FALSE(Wait(Http::Get(address + "/open/a b")).Ok());
    Http::TrustFiles(address + "/open");

    // The query is dropped when the file is looked up, and the status is 0 because no HTTP took
    // place.
    const auto get = Http::Get(address + "/open/a b?r=12");
    EXPECT_EQ(Wait(get).body, "content");
    EXPECT_EQ(get.Result().status, 0);
    EXPECT_EQ(Wait(Http::Head(address + "/open/a b")).length, 7u);
    // Apart from the missing file, these lead to files that exist outside the trusted folder, by a
    // neighbour's name or by dots and slashes, plain or encoded.
    for (const char* path : {"/open/missing", "/open-not/a", "/secret", "/open/../secret",
                             "/open/%2e%2e/secret", "/open/..%2Fsecret"})
        EXPECT_FALSE(Wait(Http::Get(address + path)).Ok()) << path;
}
