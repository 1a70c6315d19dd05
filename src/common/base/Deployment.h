#pragma once

#include "engine/data/Json.h"

#include <map>
#include <string>

namespace common {

// Where a backend stands.
struct BackendAddress {
    std::string prodUrlConfigKey; // the setting that tells
    std::string baseUrl;          // until it does
};

// What differs from one installation to the next, and what only the servers and the program may know. It is
// read from a file when the program starts: docs/services.md.
struct Deployment {
    std::string gameHost;
    int gamePort = 0;
    BackendAddress mainBackend;
    BackendAddress secondBackend;
    std::string contentUrl; // base of all files of the content server
    std::string signingKey; // 16 characters, in the digest of each signed request
    // The list of forbidden words is encrypted with these 32 and 16 characters.
    std::string censorshipKey{};
    std::string censorshipFirstBlock{};

    // The makers' pages.
    std::string storeUrl;
    std::string supportUrl;
    std::string helpUrl;
    std::string applicationId; // in the store
    std::string settings;      // the file that stands for the settings service, among the assets
    std::map<std::string, std::string> links{}; // further pages that the menus open, by name

    // Outside services. Each is empty where there is none.
    std::string funnelUrl{};
    std::string impressionsUrl{}; // of marketing; remote settings may name others
    std::string clicksUrl{};
    std::string canvasUrl{};   // of the game's pages inside the social network
    std::string webClientId{}; // at the account sign-in

    Json services{}; // the keys and ids of the others, an object for each

    static Deployment& Current();
    static Deployment Read(const Json& configuration); // an Error tells what is missing
};

}
