#include "server/services/Service.h"

namespace server {

namespace {

// The general commands of the second backend.
class SecondBackend : public Service {
public:
    explicit SecondBackend(World& world) : Service(world, "secondBackend")
    {
        Add("/services/multirequests/getMultiRequests", Needs::Signature, &SecondBackend::RunBatch);
        world.api.AddFallback("/services/quests/getQuests", Needs::Signature,
                              [](Player&, const Json&) { return Success({{"uQDa", Json::Array()}}); });
        for (const std::string name : {"startGame", "reconnectGame"})
            Add("/services/features/" + name, Needs::Signature,
                [this, name](Player& player, const Json&) { return DescribeMatchFeatures(player, name); });
        Add("/services/general/accessClientLogs", Needs::Signature,
            [&world](Player& player, const Json&) { return Success({{"aCe", world.IsTester(player)}}); });
    }

private:
    // Each feature's data is a member named after the command, as if it had been asked by itself.
    Json DescribeMatchFeatures(Player& player, const std::string& command)
    {
        Json features;
        for (const auto& service : m_world.services)
            service->AddToMatchFeatures(player, features);
        Json reply = Success();
        for (const auto& [key, data] : features.Members())
            reply.Set(key, Json::Object({{command, data}}));
        return reply;
    }

    // The body is { "mRs": { "/piggy/getPiggy": { ... }, ... } }. The answers come in the same order, each
    // under the name of its command.
    Json RunBatch(Player& player, const Json& body)
    {
        Json answers = Json::Array();
        for (const auto& [path, parameters] : body["mRs"].Members())
            answers.Add(Json::Object({{path.substr(path.rfind('/') + 1),
                                       m_world.api.Run("/services" + path, player, parameters)}}));
        return Success({{"res", answers}});
    }
};

const Registered<SecondBackend> registeredSecondBackend;

}

}
