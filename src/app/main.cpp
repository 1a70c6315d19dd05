#include "app/Game.h"
#include "engine/content/Assets.h"
#include "engine/core/Console.h"
#include "engine/data/Files.h"
#include "engine/scene/SceneLoader.h"

#include <cstdlib>
#include <fstream>
#include <iostream>
#include <iterator>

int main(int count, char** words)
{
    std::string problem;
    const auto options = app::Options::Read(count, words, problem);
    if (!options) {
        std::cerr << problem << "\n\n" << app::Options::Usage();
        return 2;
    }
    if (options->help) {
        std::cout << app::Options::Usage();
        return 0;
    }
    try {
        engine::data::SetDataFolder(options->data);
        engine::content::SetAssetsFolder(options->assets);
        engine::content::SetMadeAssetsFolder(MADE_ASSETS);
        engine::SceneLoader::SetNames({"Loader", "Lobby", "Gin", "Rummy51", "Transition"});
        if (options->script.empty()) {
            app::Game(*options).Run();
            return 0;
        }
        std::ifstream file(options->script);
        if (!file)
            throw engine::Error("no script " + options->script);
        // A driver that the caller has chosen stays.
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        app::Game(*options).Play({std::istreambuf_iterator<char>(file), {}});
        return engine::console::ErrorCount() == 0 ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << "marrowfell: " << error.what() << "\n";
        return 1;
    }
}
