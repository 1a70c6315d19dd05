#pragma once

#include <optional>
#include <string>

namespace app {

// The command-line options.
struct Options {
    std::string scene = "Loader";
    int width = 1600;
    int height = 900;
    bool isSized = false; // The caller has chosen the size. Otherwise the window fits the screen.
    std::string assets = "assets";
    std::string config{};      // the servers' configuration; empty for the shipped one
    std::string data{};        // where the game keeps its own files
    std::string link{};        // that started the game
    std::string view{};        // is shown alone, in place of the scene
    std::string script{};      // is played without a display
    std::string screenshots{}; // the folder that receives them
    uint64_t seed = 1;         // of a script's run
    bool testAccounts = false; // the stand-ins of the sign-in services have an account
    bool testers = false;      // the testers' tools are available to testers
    bool verbose = false;      // the terminal shows the whole log, not only the errors
    bool help = false;

    static const char* Usage();
    // Returns nullopt for invalid arguments, and sets `problem` to the reason.
    static std::optional<Options> Read(int count, const char* const* words, std::string& problem);
};

}
