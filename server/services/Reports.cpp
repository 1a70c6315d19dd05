#include "server/services/Service.h"

namespace server {

namespace {

// Accepts the logs and the tracking data that the client sends, and keeps none of it.
class Reports : public Service {
public:
    explicit Reports(World& world) : Service(world, "reports")
    {
        const auto accept = [](const auto&...) { return Success(); };
        for (const char* path : {"/api/saveLog", "/api/updateExternalTracking", "/funnel"})
            world.api.AddForEverybody(path, accept);
        for (const char* path : {"/api/savePushToken", "/api/trackVideoImpressions"})
            Add(path, Needs::Token, accept);
        Add("/api/saveAdsData", Needs::Signature, accept);
    }
};

const Registered<Reports> registeredReports;

}

}
