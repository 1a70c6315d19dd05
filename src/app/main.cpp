/*
 * Starts the game in one of two ways, after reading the options and checking the assets. A script,
 * or a view together with a screenshot folder, is played by a driver without a window; everything
 * else opens the game's window under a lock on its data folder. The exit code is 0 for success, 1
 * for a failed run and 2 for options that cannot be read.
 */
#include "app/FolderLock.h"
#include "app/Game.h"
#include "app/LogFile.h"
#include "app/driver/Script.h"
#include "engine/content/Assets.h"
#include "engine/core/Console.h"
#include "engine/core/ProcessLimits.h"
#include "engine/data/Collections.h"
#include "engine/data/Files.h"
#include "engine/data/LateWrites.h"
#include "engine/device/Reports.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>

namespace {

// Returns the folder with what the build has made, such as the sounds. It lies beside the program, also if
// both have been moved.
std::string MadeAssetsFolder()
{
    // The link leads to the running program itself, so the current folder does not matter.
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
}

void CheckAssets(const app::Options& options)
{
    // A folder without a single scene is taken for the wrong folder. The list also serves to check
    // the scene's name below.
    const auto scenes = engine::content::ListAssets("scenes", ".xml");
    if (scenes.empty())
        throw engine::Error("the game's assets are not in " +
                            std::filesystem::absolute(options.assets).string() +
                            ": start it with ./play, or name their folder with --assets");
    if (!options.scene.empty() && std::ranges::find(scenes, options.scene) == scenes.end())
        throw engine::Error("there is no scene " + options.scene + ": choose one of " +
                            engine::data::Join(scenes, ", "));
}

std::string ReadScript(const app::Options& options)
{
    // For the view "Popups/album.bundle/Album" the script is "1.5 save Album".
    if (options.script.empty()) // a screenshot of the view is all that was asked for
        return "1.5 save " + std::filesystem::path(options.view).filename().string();
    std::ifstream file(options.script == "-" ? "/dev/stdin" : options.script);
    if (!file)
        throw engine::Error("no script " + options.script);
    return {std::istreambuf_iterator<char>(file), {}};
}

// Returns whether the script ran to its end without a problem.
bool Play(const app::Options& options)
{
    // A video driver that the caller has chosen is kept.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    // SDL reads both variables when it initialises, so they are set before the driver is made.
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    app::Driver driver({.seed = options.seed,
                        .width = options.width,
                        .height = options.height,
                        .screenshots = options.screenshots.empty() ? "." : options.screenshots,
                        .artCache = MadeAssetsFolder() + "/../art"});
    // Kept until the end, so that the problems gathered before the failure are printed first.
    // Other exceptions go on to main.
    std::string failure;
    try {
        app::PlayScript(ReadScript(options), driver,
                        {.link = options.link, .scene = options.scene, .view = options.view}, std::cout);
    } catch (const app::DriverFailure& error) {
        failure = std::string(error.what()) + "\n";
    }
    const auto problems = driver.TakeProblems();
    for (const std::string& problem : problems)
        std::cerr << problem << "\n";
    std::cerr << failure;
    // A script that reached its end still counts as failed if the driver noted a problem.
    return problems.empty() && failure.empty();
}

// Returns the exit code.
int PlayInWindow(const app::Options& options)
{
    // Held until this function returns, and so for as long as the game runs.
    const app::FolderLock lock(options.data, options.link);
    // Asked before IsTaken, because a hanging owner needs another message, with its process
    // number, and a failing exit code.
    if (const int hanging = lock.HangingOwner()) {
        std::cerr
            << "The game is already running, but has not answered for some seconds. If it hangs, end it "
               "with: kill -9 "
            << hanging << "\n";
        return 1;
    }
    if (lock.IsTaken()) {
        std::cerr << "The game is already running, and its window should be in front now. For a second "
                     "player, start it with --data and another folder.\n";
        return 0;
    }
    // Comes after the lock, so a second start leaves before it sets up the data folder.
    engine::data::SetDataFolder(options.data);
    engine::data::FinishWritesOnCrash(options.data + "/" + std::string(engine::device::logFile));
    using Level = app::LogFile::Level;
    // Lives outside the try block, so that the error which ends the game can still be logged in
    // the handler.
    const app::LogFile log(options.data, std::cerr, options.verbose ? Level::Note : Level::Error);
    try {
        app::Game(options).Run();
        return 0;
    } catch (const std::exception& error) {
        engine::console::Error(engine::Explain(error)); // into the log, too
        return 1;
    }
}

}

// Graphics drivers keep memory until the process ends. The tests, which use none, look for leaks.
extern "C" const char* __asan_default_options()
{
    // The AddressSanitizer runtime looks for a function of this name at its start; in a build
    // without it, nothing calls this.
    return "detect_leaks=0";
}

int main(int count, char** words)
{
    engine::OutliveFileSizeLimit();
    std::string problem;
    const auto options = app::Options::Read(count, words, problem);
    if (!options) {
        std::cerr << problem << "\n\n" << app::Options::Usage();
        return 2;
    }
    // Answered before the assets are checked, so the help also works where they are missing.
    if (options->help) {
        std::cout << app::Options::Usage();
        return 0;
    }
    try {
        engine::content::SetAssetsFolder(options->assets);
        engine::content::SetMadeAssetsFolder(MadeAssetsFolder());
        CheckAssets(*options);
        // A view without a script or a screenshot folder is shown in the window.
        if (!options->script.empty() || (!options->view.empty() && !options->screenshots.empty()))
            return Play(*options) ? 0 : 1;
        return PlayInWindow(*options);
    } catch (const std::exception& error) {
        std::cerr << "marrowfell: " << engine::Explain(error) << "\n";
        return 1;
    }
}
