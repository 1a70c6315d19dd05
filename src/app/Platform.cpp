#include "app/Platform.h"

#include "common/Deployment.h"
#include "engine/content/Assets.h"

#include <fstream>
#include <iterator>

namespace app {

namespace {

constexpr const char* version = "1.0.0";

engine::device::MachineInfo ThisMachine()
{
    auto info = engine::device::MachineInfo::OfThisMachine();
    info.appVersion = version;
    info.applicationId = common::Deployment()["applicationId"].Text();
    return info;
}

// Reads the installation's values, and answers with the place of its settings.
std::string Configure(const std::string& option)
{
    const std::filesystem::path path = option.empty()
                                           ? engine::content::AssetsFolder() / "config/deployment.json"
                                           : std::filesystem::path(option);
    std::ifstream file(path);
    if (!file)
        throw engine::Error("no configuration " + path.string());
    common::SetDeployment(engine::data::Json::Parse(std::string(std::istreambuf_iterator<char>(file), {})));
    return path.parent_path() / common::Deployment()["settings"].Text();
}

}

Platform::Platform(const Options& options) : settings(Configure(options.config)), machine(ThisMachine()) {}

}
