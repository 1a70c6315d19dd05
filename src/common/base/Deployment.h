#pragma once

#include "engine/data/Json.h"

#include <map>
#include <string>

namespace common {

// The address of a backend.
struct BackendAddress {
    std::string prodUrlConfigKey; // the remote setting that overrides it
    std::string baseUrl;          // the default
};

// The addresses and secrets that differ between installations. They are read from a file at start-up: see
// docs/services.md.
struct Deployment {
    std::string gameHost;
    int gamePort = 0;
    BackendAddress mainBackend;
    BackendAddress secondBackend;
    std::string contentUrl; // base of all files of the content server
    std::string contentVersion{};
    std::string signingKey; // 16 characters, in the digest of each signed request
    // The list of forbidden words is encrypted with these 32 and 16 characters.
    std::string censorshipKey{};
    std::string censorshipFirstBlock{};

    // The studio's web pages.
    std::string storeUrl;
    std::string supportUrl;
    std::string helpUrl;
    std::string applicationId;                  // in the store
    std::string settings;                       // the asset that replaces the remote-settings service
    std::map<std::string, std::string> links{}; // further pages that the menus open, by name

    // External services. Each is empty if it is not used.
    std::string funnelUrl{};
    std::string impressionsUrl{}; // of marketing; remote settings may name others
    std::string clicksUrl{};
    std::string slotsUrl{};    // of the slot machines' service
    std::string canvasUrl{};   // of the game's pages inside the social network
    std::string webClientId{}; // at the account sign-in

    Json services{}; // the keys and ids of the others, an object for each

    static Deployment& Current();
    static Deployment Read(const Json& configuration); // throws if a required member is missing
};

}
