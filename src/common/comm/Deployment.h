#pragma once

#include <string>

namespace engine::data {
class Json;
}

namespace common::comm {

// Where a backend stands.
struct BackendAddress {
    std::string prodUrlConfigKey; // the setting that tells
    std::string baseUrl;          // until it does
};

// What differs from one set of servers to the next, and what only they and the program may know. It is read
// from a file when the program starts:
//
//     { "game": { "host": "", "port": 0 }, "signingKey": "",
//       "main": { "url": "", "setting": "" }, "second": { "url": "", "setting": "" } }
struct Deployment {
    std::string gameHost;
    int gamePort = 0;
    BackendAddress mainBackend;
    BackendAddress secondBackend;
    std::string signingKey; // 16 characters, in the digest of each signed request

    static Deployment& Current();
    static Deployment Read(const engine::data::Json& configuration); // an Error tells what is missing
};

}
