/*
 * Starts the local server from its command line and keeps it alive for as long as games need it.
 * The standard input serves as the sign of life: its end means that no game is left, and a named
 * pipe can get a new one afterwards. Serve locks the accounts, builds the server, publishes the
 * configuration file and then waits in two nested loops, until neither a game nor an unfinished
 * match is left. Errors travel as exceptions up to main, which turns them into a message and an
 * exit code.
 */
#include "engine/core/Error.h"
#include "engine/core/ProcessLimits.h"
#include "engine/data/Numbers.h"
#include "server/Files.h"
#include "server/LocalServer.h"
#include "server/World.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <iostream>
#include <span>
#include <sstream>
#include <thread>

namespace {

using namespace std::chrono_literals;
using engine::data::ParseNumber;
using server::Json;

constexpr const char* usage =
    "server --config FILE [options]\n"
    "Serves this machine until its standard input ends. If a match runs then, it waits for the players.\n"
    "  --config FILE    where it writes the client's configuration, once the ports are open\n"
    "  --like FILE      takes the rest of that configuration from this one\n"
    "  --earlier FILE   takes addresses and keys over from this one, so that open games find the server\n"
    "  --accounts FILE  keeps the players' accounts\n"
    "  --testers        every player counts as a tester, and may use the cheats\n"
    "  --campaigns A,B  runs these marketing campaigns in place of the everyday ones; or all, or none\n"
    "  --features A,B   runs these features; or all, or none. By default all\n"
    "  --level N        makes new accounts start at this level, past the tutorials\n"
    "  --seed N         deals the same cards at every start\n"
    "  --speed N        runs its clock N times as fast, at most 1000\n";

// The usage text repeats this limit, so the two have to change together.
constexpr double highestSpeed = 1000;
constexpr int highestLevel = 999;

struct Arguments {
    server::LocalServer::Options options{.campaigns = {"everyday"}, .features = {"all"}};
    std::string config;
    std::string like;
    std::string earlier;
};

// An empty list gives no items, and a comma at the end adds none, but "A,,B" has an empty item in
// the middle.
std::vector<std::string> SplitAtCommas(const std::string& list)
{
    std::vector<std::string> items;
    std::istringstream stream(list);
    for (std::string item; std::getline(stream, item, ',');)
        items.push_back(item);
    return items;
}

// The numeric branches test the value along with the option, so a bad number falls through to the
// end like an unknown option: "--level 0" fits no branch and returns false. A negative seed is
// accepted and wraps round to a large unsigned one.
bool ReadValue(Arguments& arguments, std::string_view option, const std::string& value)
{
    if (option == "--config")
        arguments.config = value;
    else if (option == "--like")
        arguments.like = value;
    else if (option == "--earlier")
        arguments.earlier = value;
    else if (option == "--accounts")
        arguments.options.accounts = value;
    else if (option == "--campaigns")
        arguments.options.campaigns = SplitAtCommas(value);
    else if (option == "--features")
        arguments.options.features = SplitAtCommas(value);
    else if (const int level = ParseNumber<int>(value).value_or(0);
             option == "--level" && level >= 1 && level <= highestLevel)
        arguments.options.level = level;
    else if (const auto seed = ParseNumber<int64_t>(value); option == "--seed" && seed)
        arguments.options.seed = uint64_t(*seed);
    else if (const double speed = ParseNumber<double>(value).value_or(0);
             option == "--speed" && speed > 0 && speed <= highestSpeed)
        arguments.options.clock = server::Clock::Real(speed);
    else
        return false;
    return true;
}

// Returns nullopt when the usage should be printed, and throws for an option or a value that isn't
// known. With "--help" as the last word, no value follows, so it leads to the usage as well. A
// missing --config does the same.
std::optional<Arguments> ReadArguments(std::span<char*> words)
{
    Arguments arguments;
    for (size_t i = 1; i < words.size(); ++i) {
        const std::string_view option = words[i];
        if (option == "--testers")
            arguments.options.testers = true;
        else if (++i == words.size())
            return std::nullopt;
        else if (!ReadValue(arguments, option, words[i]))
            throw engine::Error("There is no option \"" + std::string(option) + " " + words[i] +
                                "\": ./play --help lists them.");
    }
    return arguments.config.empty() ? std::nullopt : std::optional(arguments);
}

// Two servers would overwrite each other's changes. The lock is held until the process ends.
void LockAccounts(const std::string& accounts)
{
    const std::string path = accounts + ".lock";
    // The descriptor is left open on purpose, as closing it would give up the lock. O_CLOEXEC
    // keeps it from programs that this process might start, which could otherwise hold the lock
    // for longer.
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0)
        throw engine::Error("Cannot create " + path);
    // LOCK_NB makes this fail at once instead of waiting for the other server. A lock file left on
    // the disk does no harm, since the lock counts and not the file.
    if (flock(file, LOCK_EX | LOCK_NB) != 0)
        throw engine::Error("Another server uses " + accounts);
}

// Each game holds the other end of the standard input open. Returns when none does any more.
void AwaitLastGame()
{
    // What arrives is dropped; only the end of the input matters, and a failed read counts as the
    // end too.
    char ignored[256];
    while (read(STDIN_FILENO, ignored, sizeof ignored) > 0) {
    }
}

// Only a named pipe can be opened again after it has ended.
bool HasNewGame()
{
    struct stat input{};
    // The timeout of 0 makes this a mere look. After the last writer has gone, the pipe reports
    // POLLHUP until another one opens it.
    pollfd polled{STDIN_FILENO, POLLIN, 0};
    return fstat(STDIN_FILENO, &input) == 0 && S_ISFIFO(input.st_mode) && poll(&polled, 1, 0) >= 0 &&
           (polled.revents & POLLHUP) == 0;
}

// A game that has crashed leaves its match running. Its player can come back to it, or see how it has ended.
void AwaitReturn(const server::LocalServer& server)
{
    constexpr auto longestWait = 10min;
    // The steady clock keeps changes of the machine's date, and the server's own speed, out of
    // this wait.
    const auto end = std::chrono::steady_clock::now() + longestWait;
    while (server.HasMatchToReturnTo() && !HasNewGame() && std::chrono::steady_clock::now() < end)
        std::this_thread::sleep_for(100ms);
}

void Serve(Arguments arguments)
{
    // The lock comes before the server is built, so that a second server stops before it gets to
    // the accounts.
    if (!arguments.options.accounts.empty())
        LockAccounts(arguments.options.accounts);
    // Without --earlier the path is empty and doesn't exist, so this is skipped, as it is for a
    // file that isn't there yet.
    if (std::filesystem::exists(arguments.earlier))
        arguments.options.earlier = Json::TryParse(server::ReadFile(arguments.earlier));
    const auto server = std::make_unique<server::LocalServer>(arguments.options);
    const Json configuration = server->Configure(
        arguments.like.empty() ? Json::Object() : Json::Parse(server::ReadFile(arguments.like)));
    // A game that starts meanwhile first opens the standard input, and then looks for the configuration. So
    // it either keeps this server running, or sees that it has to start another one.
    do {
        // Written again on each round, since the end of the round removes it. A game may have
        // opened the input between the inner loop's last look and the removal; the outer check
        // notices it, and the file comes back for it.
        server::WritePrivateFile(arguments.config, configuration.WriteIndented());
        do {
            AwaitLastGame();
            AwaitReturn(*server);
        } while (HasNewGame());
        std::filesystem::remove(arguments.config);
    } while (HasNewGame());
}

}

int main(int count, char** words)
{
    // Comes first, before anything is written to a file.
    engine::OutliveFileSizeLimit();
    try {
        const auto arguments = ReadArguments({words, size_t(count)});
        if (!arguments) {
            std::cerr << usage;
            // Exit code 2 stands for a wrong call and 1 for an error. A normal end gives 0, which
            // main returns by itself.
            return 2;
        }
        Serve(*arguments);
    } catch (const std::exception& error) {
        std::cerr << engine::Explain(error) << "\n";
        return 1;
    }
}
