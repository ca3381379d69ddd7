/*
 * Runs the registered benchmarks without sound or console log, and keeps what they store in a new
 * temporary folder that is deleted at the end.
 */
#include "runtime/storage/files.hpp"
#include "runtime/text/log.hpp"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <filesystem>

int main(int argc, char** argv) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    rt::Log::SetConsole(false);
    std::string data = (std::filesystem::temp_directory_path() / "game-bench-XXXXXX").string();
    // mkdtemp writes the real name over the six X in place, so data holds the folder's path
    // afterwards.
    if (!mkdtemp(data.data()) || !rt::Content::Mount(PROJECT_DIRECTORY "/content"))
        return 1;
    rt::Files::SetDataDirectory(data);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
    benchmark::Shutdown();
    // Takes the error of the clean-up, so a folder that can't be removed doesn't end the run with
    // an exception.
    std::error_code ignored;
    std::filesystem::remove_all(data, ignored);
}
