#include "server/LocalServer.h"

#include <filesystem>
#include <fstream>
#include <iostream>
#include <limits>

namespace {

constexpr const char* usage =
    "server --deployment FILE [options]\n"
    "Serves this machine until its standard input ends.\n"
    "  --deployment FILE  where it tells the client its addresses, once they can be used\n"
    "  --accounts FILE    keeps the players' accounts\n"
    "  --testers          everybody may use the test panels\n";

}

int main(int count, char** words)
{
    server::LocalServer::Options options;
    std::string deployment;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = words[i];
        if (option == "--testers")
            options.testers = true;
        else if (option == "--deployment" && i + 1 < count)
            deployment = words[++i];
        else if (option == "--accounts" && i + 1 < count)
            options.accounts = words[++i];
        else
            deployment.clear(), i = count;
    }
    if (deployment.empty()) {
        std::cerr << usage;
        return 2;
    }

    try {
        const server::LocalServer server(options);
        const std::string fresh = deployment + ".new";
        if (!(std::ofstream(fresh) << server.Deployment().WriteIndented() << std::endl))
            throw std::runtime_error("Cannot write " + fresh);
        std::filesystem::rename(fresh, deployment);
        std::cin.ignore(std::numeric_limits<std::streamsize>::max());
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
