// From the start of the real program to its first picture, with the art drawn at an earlier start.
// It is to take less than half a second.
#include <benchmark/benchmark.h>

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
    const std::string at = folder.string();
    const std::string command = std::string(PROGRAM) + " --scene " + scene + " --script " + at +
                                "/script --pictures " + at + " --data " + at + " --assets " + ASSETS +
                                " > /dev/null 2>&1"; // it misses its servers aloud
    const auto start = [&] { return std::system(command.c_str()); };
    start();
    for (auto _ : state)
        start();
    if (!std::filesystem::exists(folder / "first.png"))
        state.SkipWithError("there is no picture");
    std::filesystem::remove_all(folder);
}
BENCHMARK_CAPTURE(Start, loader, "Loader")->UseRealTime()->Iterations(20)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Start, table, "Table")->UseRealTime()->Iterations(20)->Unit(benchmark::kMillisecond);

}

BENCHMARK_MAIN();
