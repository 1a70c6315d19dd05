#include "server/services/Service.h"

namespace server {

namespace {

// The general commands of the second backend.
class SecondBackend : public Service {
public:
    explicit SecondBackend(World& world) : Service(world, "secondBackend")
    {
        Add("/services/multirequests/getMultiRequests", Needs::Signature, &SecondBackend::RunBatch);
        world.api.AddFallback("/services/quests/getQuests", Needs::Signature, [](Player&, const Json&) {
            return Success({{"uQDa", Json::Array()}});
        });
        Add("/services/general/accessClientLogs", Needs::Signature, [&world](Player& player, const Json&) {
            return Success({{"aCe", world.IsTester(player)}});
        });
    }

private:
    // The body is { "mRs": { "/piggy/getPiggy": { ... }, ... } }. The answers come in the same order, each
    // under the name of its command.
    Json RunBatch(Player& player, const Json& body)
    {
        Json answers = Json::Array();
        for (const auto& [path, parameters] : body["mRs"].Members())
            answers.Add(Json::Object(
                {{path.substr(path.rfind('/') + 1), world.api.Run("/services" + path, player, parameters)}}));
        return Success({{"res", answers}});
    }
};

const Registered<SecondBackend> registered;

}

}
