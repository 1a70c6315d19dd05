#include "engine/core/Error.h"
#include "engine/data/Numbers.h"
#include "server/Files.h"
#include "server/LocalServer.h"
#include "server/accounts/Players.h"

#include <fcntl.h>
#include <sys/file.h>

#include <csignal>
#include <iostream>
#include <limits>
#include <span>
#include <sstream>
#include <thread>

namespace {

using engine::data::ParseNumber;
using server::Json;

constexpr const char* usage =
    "server --config FILE [options]\n"
    "Serves this machine until its standard input ends.\n"
    "  --config FILE    where it writes the client's configuration, once the ports are open\n"
    "  --like FILE      takes the rest of that configuration from this one\n"
    "  --accounts FILE  keeps the players' accounts\n"
    "  --testers        every player counts as a tester, and may use the cheats\n"
    "  --campaigns A,B  runs these marketing campaigns in place of the everyday ones; or all, or none\n"
    "  --features A,B   runs these features; or all, or none. By default all\n"
    "  --level N        makes new accounts start at this level, past the tutorials\n"
    "  --seed N         deals the same cards at every start\n"
    "  --speed N        runs its clock N times as fast, at most 1000\n";

constexpr double highestSpeed = 1000;
constexpr int highestLevel = 999;

struct Arguments {
    server::LocalServer::Options options{.campaigns = {"everyday"}, .features = {"all"}};
    std::string config;
    std::string like;
};

std::vector<std::string> SplitAtCommas(const std::string& list)
{
    std::vector<std::string> items;
    std::istringstream stream(list);
    for (std::string item; std::getline(stream, item, ',');)
        items.push_back(item);
    return items;
}

bool ReadValue(Arguments& arguments, std::string_view option, const std::string& value)
{
    if (option == "--config")
        arguments.config = value;
    else if (option == "--like")
        arguments.like = value;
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

std::optional<Arguments> ReadArguments(std::span<char*> words)
{
    Arguments arguments;
    for (size_t i = 1; i < words.size(); ++i) {
        const std::string_view option = words[i];
        if (option == "--testers")
            arguments.options.testers = true;
        else if (++i == words.size() || !ReadValue(arguments, option, words[i]))
            return std::nullopt;
    }
    return arguments.config.empty() ? std::nullopt : std::optional(arguments);
}

// Two servers would overwrite each other's changes. The lock is held until the process ends.
void LockAccounts(const std::string& accounts)
{
    const std::string path = accounts + ".lock";
    const int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0)
        throw engine::Error("Cannot create " + path);
    if (flock(file, LOCK_EX | LOCK_NB) != 0)
        throw engine::Error("Another server uses " + accounts);
}

// The system closes the connections of a game that was killed a moment after its end of the standard input.
void AwaitLastConnections(const server::LocalServer& server)
{
    for (int tries = 0; tries < 100 && !server.Traffic().sockets.empty(); ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
}

// A server that can't read the accounts runs without them, because only the game can tell the player so.
std::unique_ptr<server::LocalServer> Start(server::LocalServer::Options options)
{
    try {
        return std::make_unique<server::LocalServer>(options);
    } catch (const server::UnreadableAccounts& error) {
        std::cerr << "server: " << error.what() << "\n";
        options.accounts.clear();
        options.closedBecause = error.notice;
        return std::make_unique<server::LocalServer>(options);
    }
}

void Serve(const Arguments& arguments)
{
    if (!arguments.options.accounts.empty())
        LockAccounts(arguments.options.accounts);
    const auto server = Start(arguments.options);
    Json configuration =
        arguments.like.empty() ? Json::Object() : Json::Parse(server::ReadFile(arguments.like));
    for (const auto& [key, value] : server->Deployment().Members())
        configuration.Set(key, value);
    server::WritePrivateFile(arguments.config, configuration.WriteIndented());
    std::cin.ignore(std::numeric_limits<std::streamsize>::max());
    AwaitLastConnections(*server);
    server->SettleLeftMatches();
}

}

int main(int count, char** words)
{
    const auto arguments = ReadArguments({words, size_t(count)});
    if (!arguments) {
        std::cerr << usage;
        return 2;
    }
    // The process may have a limit for the size of files. A write beyond it then fails, as on a full disk.
    std::signal(SIGXFSZ, SIG_IGN);
    try {
        Serve(*arguments);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
