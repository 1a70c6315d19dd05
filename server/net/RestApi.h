#pragma once

#include "engine/data/Json.h"
#include "server/net/Repetitions.h"

#include <functional>
#include <map>
#include <string>

namespace server {

using engine::data::Json;
struct HttpReply;
struct HttpRequest;
struct Player;
struct World;

// The error numbers that the client knows. It shows nothing for Quietly and AlreadyDone.
enum class Refused {
    Quietly = 1,
    SignedInElsewhere = 801,
    AlreadyDone = 802,
    Banned = 803,
    Maintenance = 5002
};

// The answers of commands: { "sts": "S", ... } and { "sts": "F", "eNr": 1 }.
Json Success(std::vector<Json::Member> members = {});
Json Refusal(Refused reason = Refused::Quietly);

// Holds the commands of both REST backends by their full paths, checks each request before its command runs,
// and saves the accounts afterwards.
class RestApi {
public:
    enum class Needs { Token, Signature, Tester }; // each includes those before it
    using Command = std::function<Json(Player&, const Json& body)>;

    RestApi(World& world, std::string signingKey) : m_world(world), m_signingKey(std::move(signingKey)) {}

    // Both throw if the path has a command already.
    void Add(const std::string& path, Needs needs, Command command);
    void AddForEverybody(const std::string& path, std::function<Json(const Json& body)> command);

    HttpReply Answer(const HttpRequest& request);
    // Runs one command for a player whose session has been checked.
    Json Run(const std::string& path, Player& player, const Json& body) const;

private:
    struct Entry {
        Needs needs;
        Command run;
    };

    void RequireFree(const std::string& path) const;
    bool HasValidSignature(const HttpRequest& request) const;
    Json AnswerPlayer(const HttpRequest& request, Player& player, const Json& body);

    World& m_world;
    std::string m_signingKey;
    std::map<std::string, Entry> m_commands;
    std::map<std::string, std::function<Json(const Json&)>> m_openCommands;
    Repetitions m_repetitions;
};

}
