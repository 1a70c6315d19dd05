/*
 * Builds the services the game runs on from the start options, and passes campaign links on to
 * them. Construction begins by reading the deployment from JSON into a shared record, from which
 * the settings path, the application id and a default content version are then taken. A link given
 * at the start goes to the machine's information and to the attribution. One followed later goes
 * to the external parameters and to the attribution.
 */
#include "app/Platform.h"

#include "common/base/Deployment.h"
#include "common/platform/consent/SourcePointController.h"
#include "common/startup/ExternalParamsManager.h"
#include "engine/content/Assets.h"
#include "engine/data/Json.h"
#include "foundation/HttpUtils.h"
#include "foundation/TestTools.h"

#include <fstream>
#include <iterator>

namespace app {

using common::Deployment;
using engine::data::Json;

namespace {

constexpr const char* version = "1.0.0";

engine::device::MachineInfo ThisMachine(const Options& options)
{
    auto info = engine::device::MachineInfo::OfThisMachine();
    info.appVersion = version;
    info.applicationId = Deployment::Current().applicationId;
    info.launchAddress = options.link;
    return info;
}

std::optional<engine::device::AccountSignIn::Account> TestAccount(const Options& options)
{
    // An empty id stands both for a run without test accounts and for an id that could not be had;
    // either way there is no account.
    const std::string id = options.testAccounts ? engine::device::StandInId("Google_user_id.txt") : "";
    if (id.empty())
        return std::nullopt;
    return {{.userId = id,
             .displayName = "Rowan Stand-in",
             .familyName = "Stand-in",
             .givenName = "Rowan",
             .idToken = "stand-in"}};
}

// The parameter "dl" of a link stands for the value of a campaign's link.
std::optional<std::string> DeepLinkValue(const std::string& link)
{
    // If a link repeats "dl", the first one counts.
    for (const auto& [name, value] : common::HttpUtils::ParseQueryParams(link))
        if (name == "dl")
            return value;
    return std::nullopt;
}

// Reads this installation's configuration, and returns the path of its settings file.
std::string Configure(const std::string& option)
{
    const auto& assets = engine::content::AssetsFolder();
    const std::filesystem::path path =
        option.empty() ? assets / "config/deployment.json" : std::filesystem::path(option);
    std::ifstream file(path);
    if (!file)
        throw engine::Error("no configuration " + path.string());
    Deployment::Current() =
        Deployment::Read(Json::Parse(std::string(std::istreambuf_iterator<char>(file), {})));
    // The path comes from the deployment just stored, so the assignment above has to come first.
    return assets / Deployment::Current().settings;
}

}

// The members are built in the order of their declaration in the header, whatever the order here.
// ThisMachine reads the deployment that Configure has stored, so settings has to stay ahead of
// machine.
Platform::Platform(const Options& options, engine::device::Machine::Opener opener)
    : settings(Configure(options.config)),
      machine(ThisMachine(options), std::move(opener)),
      accounts(TestAccount(options)),
      attribution(DeepLinkValue(options.link)),
      consent(common::SourcePointController::PurposeIds())
{
    if (const std::string& content = Deployment::Current().contentVersion; !content.empty())
        settings.SetDefault("files_cache_version", content);
    if (!options.testers)
        return;
    foundation::TestTools::SwitchOn();
    testerSettings.emplace(settings);
}

std::string Platform::UserAgent()
{
    return std::string("Marrowfell/") + version;
}

void Platform::FollowLink(const std::string& link)
{
    common::ExternalParamsManager::Instance()->Follow(link);
    attribution.Follow(DeepLinkValue(link));
}

}
