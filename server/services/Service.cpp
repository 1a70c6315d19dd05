#include "server/services/Service.h"

namespace server {

Service::~Service()
{
    for (const std::string& path : m_paths)
        world.api.Remove(path);
}

std::vector<Service::Factory>& Service::Factories()
{
    static std::vector<Factory> factories;
    return factories;
}

std::map<std::string, Service::Factory>& Service::Features()
{
    static std::map<std::string, Factory> features;
    return features;
}

}
