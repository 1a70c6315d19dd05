// The time from the start of the real program until its first screenshot is saved, with a warm art cache
// (goal: under half a second).
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace {

void Start(benchmark::State& state, const char* scene)
{
    const auto folder = std::filesystem::temp_directory_path() / "start-of-the-benchmark";
    std::filesystem::create_directories(folder);
    // A scene is there in the second frame.
    std::ofstream(folder / "script") << "0.03 save first.png\n";
    const auto picture = folder / "first.png";
    const std::string at = folder.string();
    const std::string command = std::string(PROGRAM) + " --scene " + scene + " --script " + at +
                                "/script --screenshots " + at + " --assets " + ASSETS + " > /dev/null 2>&1";
    const auto secondsToPicture = [&] {
        std::filesystem::remove(picture);
        const auto start = std::filesystem::file_time_type::clock::now();
        benchmark::DoNotOptimize(std::system(command.c_str()));
        std::error_code missing;
        const auto saved = std::filesystem::last_write_time(picture, missing);
        return std::chrono::duration<double>(saved - start).count();
    };
    secondsToPicture();
    for (auto _ : state)
        state.SetIterationTime(secondsToPicture());
    if (!std::filesystem::exists(picture))
        state.SkipWithError("there is no picture");
    std::filesystem::remove_all(folder);
}
BENCHMARK_CAPTURE(Start, loader, "Loader")->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Start, table, "Gin")->UseManualTime()->Iterations(20)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
