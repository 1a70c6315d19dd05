#include "server/services/Service.h"

namespace server {

std::vector<Service::Factory>& Service::Factories()
{
    static std::vector<Factory> factories;
    return factories;
}

}
