#pragma once

#include "engine/data/Json.h"
#include "server/HttpServer.h"

#include <functional>
#include <map>
#include <string>

namespace server {

using engine::data::Json;
struct Player;
struct World;

// The numbers that the client knows. It shows nothing for the first and goes on.
enum class Refused { Quietly = 1, SignedInElsewhere = 801, Banned = 803, Maintenance = 5002 };

// Answers of commands: { "sts": "S", ... } and { "sts": "F", "eNr": 1 }.
Json Success(std::vector<Json::Member> members = {});
Json Refusal(Refused reason = Refused::Quietly);

// The commands of both REST backends by their full paths, and what a request has to bring before one runs.
class RestApi {
public:
    enum class Needs { Token, Signature, Tester };
    using Command = std::function<Json(Player&, const Json& body)>;

    RestApi(World& world, std::string signingKey) : m_world(world), m_signingKey(std::move(signingKey)) {}

    void Add(const std::string& path, Needs needs, Command command);
    void AddForEverybody(const std::string& path, std::function<Json(const Json& body)> command);

    HttpReply Answer(const HttpRequest& request);
    // One command for a player who has been let in.
    Json Run(const std::string& path, Player& player, const Json& body) const;

private:
    struct Entry {
        Needs needs;
        Command run;
    };
    struct Done {
        std::string body;
        Json answer;
        int64_t time;
    };

    bool IsSigned(const HttpRequest& request) const;
    Json AnswerPlayer(const HttpRequest& request, Player& player, const Json& body);

    World& m_world;
    std::string m_signingKey;
    std::map<std::string, Entry> m_commands;
    std::map<std::string, std::function<Json(const Json&)>> m_openCommands;
    std::map<std::pair<int, std::string>, Done> m_done; // the last of each player's commands
};

}
