#include "server/LocalServer.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <limits>

namespace {

using server::Json;

constexpr const char* usage =
    "server --config FILE [options]\n"
    "Serves this machine until its standard input ends.\n"
    "  --config FILE    where it tells the client its addresses, once they can be used\n"
    "  --like FILE      takes the rest of that configuration from this one\n"
    "  --accounts FILE  keeps the players' accounts\n"
    "  --testers        everybody may use the test panels\n";

Json ReadConfiguration(const std::string& path)
{
    std::ifstream file(path);
    if (!file)
        return Json::Object();
    return Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
}

// As a whole: whoever waits for the file may read it at once.
void Write(const Json& configuration, const std::string& path)
{
    const std::string fresh = path + ".new";
    if (!(std::ofstream(fresh) << configuration.WriteIndented() << std::flush))
        throw std::runtime_error("Cannot write " + fresh);
    std::filesystem::rename(fresh, path);
}

}

int main(int count, char** words)
{
    server::LocalServer::Options options;
    std::string config;
    std::string like;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = words[i];
        std::string* text = option == "--config"     ? &config
                            : option == "--like"     ? &like
                            : option == "--accounts" ? &options.accounts
                                                     : nullptr;
        if (option == "--testers") {
            options.testers = true;
        } else if (text && i + 1 < count) {
            *text = words[++i];
        } else {
            std::cerr << usage;
            return 2;
        }
    }
    if (config.empty()) {
        std::cerr << usage;
        return 2;
    }

    try {
        const server::LocalServer server(options);
        Json configuration = ReadConfiguration(like);
        for (const auto& [key, value] : server.Deployment().Members())
            configuration.Set(key, value);
        Write(configuration, config);
        std::cin.ignore(std::numeric_limits<std::streamsize>::max());
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
