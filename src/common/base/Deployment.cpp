/*
 * Builds the installation's settings from one JSON object. Read returns a new value and does not
 * touch Current(), which keeps its defaults until something is assigned through its reference.
 * Members fetched with Need or NeedObject are required; the others may be absent.
 */
#include "common/base/Deployment.h"

namespace common {

namespace {

BackendAddress ReadBackend(const Json& backend)
{
    // Only the url is required; a backend without a setting has no override.
    return {backend["setting"].Text(), backend.Need<std::string>("url")};
}

std::map<std::string, std::string> ReadLinks(const Json& links)
{
    std::map<std::string, std::string> addresses;
    for (const auto& [name, address] : links.Members())
        addresses[name] = address.Text();
    return addresses;
}

}

Deployment& Deployment::Current()
{
    // Created at the first call and shared from then on. Its construction is thread-safe by the
    // language, later assignments are not.
    static Deployment current;
    return current;
}

Deployment Deployment::Read(const Json& configuration)
{
    const Json game = configuration.NeedObject("game");
    // Designated initializers must follow the order in which the struct declares its fields, so a
    // new field goes to the same place in both.
    return {
        .gameHost = game.Need<std::string>("host"),
        .gamePort = game.Need<int>("port"),
        .mainBackend = ReadBackend(configuration.NeedObject("main")),
        .secondBackend = ReadBackend(configuration.NeedObject("second")),
        .contentUrl = configuration["contentUrl"].Text(),
        .contentVersion = configuration["contentVersion"].Text(),
        .signingKey = configuration.Need<std::string>("signingKey"),
        .censorshipKey = configuration["censorshipKey"].Text(),
        .censorshipFirstBlock = configuration["censorshipFirstBlock"].Text(),
        .storeUrl = configuration["storeUrl"].Text(),
        .supportUrl = configuration["supportUrl"].Text(),
        .helpUrl = configuration["helpUrl"].Text(),
        .applicationId = configuration["applicationId"].Text(),
        .settings = configuration["settings"].Text(),
        .links = ReadLinks(configuration["links"]),
        .funnelUrl = configuration["funnelUrl"].Text(),
        .impressionsUrl = configuration["impressionsUrl"].Text(),
        .clicksUrl = configuration["clicksUrl"].Text(),
        .slotsUrl = configuration["slotsUrl"].Text(),
        .canvasUrl = configuration["canvasUrl"].Text(),
        .webClientId = configuration["webClientId"].Text(),
        .services = configuration["services"],
    };
}

}
