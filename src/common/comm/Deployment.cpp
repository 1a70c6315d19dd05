/*
 * Reads the servers' addresses and the signing key from the configuration, and holds the set in
 * use.
 */
#include "common/comm/Deployment.h"

#include "engine/data/Json.h"

namespace common::comm {

using engine::data::Json;

namespace {

BackendAddress ReadBackend(const Json& backend)
{
    return {backend["setting"].Text(), backend.Need<std::string>("url")};
}

}

Deployment& Deployment::Current()
{
    // Starts out empty: Read returns its result without storing it here, so the caller has to
    // assign it.
    static Deployment current;
    return current;
}

Deployment Deployment::Read(const Json& configuration)
{
    const Json game = configuration.NeedObject("game");
    return {game.Need<std::string>("host"), game.Need<int>("port"),
            ReadBackend(configuration.NeedObject("main")), ReadBackend(configuration.NeedObject("second")),
            configuration.Need<std::string>("signingKey")};
}

}
