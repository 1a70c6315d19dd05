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

// The error numbers that the client knows. It shows nothing for the first one and for AlreadyDone. Only the
// clients of some features know 2 to 5.
enum class Refused {
    Quietly = 1,
    NoPlan = 1, // the feature has no season at present
    UnknownAction = 2,
    CannotPay = 3,
    OutOfTurn = 4, // the feature's game is in another state, or the player has guessed too many codes
    InternalError = 5,
    SignedInElsewhere = 801,
    AlreadyDone = 802,
    Banned = 803,
    Maintenance = 5002,
    CannotSave = 5003 // nothing has been granted or charged
};

// The answers of commands: { "sts": "S", ... } and { "sts": "F", "eNr": 1 }.
Json Success(std::vector<Json::Member> members = {});
Json Refusal(Refused reason = Refused::Quietly);

// Holds the commands of both REST backends by their full paths, checks each request before its command runs,
// and saves the accounts afterwards. A command that has moved goods is undone if that is not possible.
class RestApi {
public:
    // Both kinds of tester's commands need a token. The clients of some features do not sign theirs.
    enum class Needs { Token, Signature, Tester, UnsignedTester };
    using Command = std::function<Json(Player&, const Json& body)>;

    RestApi(World& world, std::string signingKey) : m_world(world), m_signingKey(std::move(signingKey)) {}

    // These throw if the path has a command already.
    void Add(const std::string& path, Needs needs, Command command);
    void AddForEverybody(const std::string& path, std::function<Json(const Json& body)> command);
    // For a path with its own rules and answers. The handler does all checks itself.
    void AddHandler(const std::string& path, std::function<HttpReply(const HttpRequest&)> handler);
    void Remove(const std::string& path) { m_commands.erase(path); }
    // Answers a path that the client also asks while no running service has a command for it.
    void AddFallback(const std::string& path, Needs needs, Command command)
    {
        m_fallbacks[path] = {needs, std::move(command)};
    }

    std::vector<std::string> Paths() const; // of the commands that need a player
    HttpReply Answer(const HttpRequest& request);
    // Runs one command for a player whose session has been checked.
    Json Run(const std::string& path, Player& player, const Json& body) const;

private:
    struct Entry {
        Needs needs;
        Command run;
    };

    void RequireFree(const std::string& path) const;
    const Entry* Find(const std::string& path) const; // or null
    bool HasValidSignature(const HttpRequest& request) const;
    Json AnswerPlayer(const HttpRequest& request, Player& player, const Json& body);

    World& m_world;
    std::string m_signingKey;
    std::map<std::string, Entry> m_commands;
    std::map<std::string, Entry> m_fallbacks;
    std::map<std::string, std::function<Json(const Json&)>> m_openCommands;
    std::map<std::string, std::function<HttpReply(const HttpRequest&)>> m_handlers;
    Repetitions m_repetitions;
};

}
