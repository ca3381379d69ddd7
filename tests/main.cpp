// The log stays silent, but a failed test shows what was logged while it ran.
#include "runtime/services/notifications.hpp"
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <mutex>

namespace {

// Gathers the log lines of the running test and prints them only if it fails. Lines may come from
// other threads, so every use of the text is locked.
class ShowLogOfFailures : public testing::EmptyTestEventListener {
public:
    ShowLogOfFailures() {
        // The sink keeps a pointer to this object, which therefore has to live as long as anything
        // is logged.
        rt::Log::AddSink([this](rt::Log::Level, const std::string& line) {
            std::lock_guard lock(mutex_);
            lines_ += "  log: " + line + "\n";
        });
    }
    void OnTestStart(const testing::TestInfo&) override {
        std::lock_guard lock(mutex_);
        lines_.clear();
    }
    void OnTestEnd(const testing::TestInfo& test) override {
        std::lock_guard lock(mutex_);
        if (test.result()->Failed())
            std::cout << lines_;
    }

private:
    std::mutex mutex_;
    std::string lines_;
};

} // namespace

#ifdef __SANITIZE_ADDRESS__
extern "C" int dlclose(void*) noexcept { // drivers stay loaded, so that the report of leaks can name them
    return 0;
}
#endif

int main(int argc, char** argv) {
    // Has to be set before the sound library starts, which then plays into nothing and needs no
    // sound device.
    setenv("ALSOFT_DRIVERS", "null", 1);
    testing::InitGoogleTest(&argc, argv);
    rt::Log::SetConsole(false);
    rt::Notifications::shower = [](const auto&) {};
    testing::UnitTest::GetInstance()->listeners().Append(new ShowLogOfFailures);

    // mkdtemp wants six X at the end and writes the real name over them, hence a string that can
    // be changed. A new directory keeps the tests away from a player's own data.
    std::string data = (std::filesystem::temp_directory_path() / "game-tests-XXXXXX").string();
    if (!mkdtemp(data.data()))
        return 1;
    rt::Files::SetDataDirectory(data);
    if (!rt::Content::Mount(PROJECT_DIRECTORY "/content"))
        return 1;
    const int result = RUN_ALL_TESTS();
    // With an error code given, a failed removal does not throw, and the result of the tests is
    // still returned.
    std::error_code ignored;
    std::filesystem::remove_all(data, ignored);
    return result;
}
