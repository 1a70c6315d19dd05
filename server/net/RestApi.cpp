/*
 * Takes a request from its path to the answer of a command. Answer checks the body and serves
 * handlers and open commands first; the others must pass the checks of session, device, ban and
 * signature before AnswerPlayer gets them. AnswerPlayer replies to repetitions from memory, lets
 * Run carry out what is new, and takes back a change of possessions that cannot be saved. The
 * order of the checks decides which error a client gets if several apply.
 */
#include "server/net/RestApi.h"

#include "engine/core/Error.h"
#include "engine/data/Crypto.h"
#include "engine/data/Numbers.h"
#include "server/World.h"
#include "server/net/HttpServer.h"

#include <algorithm>

namespace server {

namespace {

// Parts of a body may be saved, and the parser could not read a very deep file back.
constexpr int deepestBody = 32;
// Only uploaded logs are longer. Parts of a command may be saved, and its repetitions are recognised by it.
constexpr size_t longestCommand = 64 << 10;

// With 0 levels left, any child is too deep: {} passes, but {"a":1} does not. The limit also
// bounds the recursion itself.
bool IsDeeperThan(const Json& json, int levels)
{
    const auto isTooDeep = [&](const Json& child) { return levels == 0 || IsDeeperThan(child, levels - 1); };
    return std::ranges::any_of(json, isTooDeep) ||
           std::ranges::any_of(json.Members(), isTooDeep, &Json::Member::value);
}

// Returns the last part of the path; the names of two commands begin with a slash and hold another.
std::string NameOf(const std::string& path)
{
    // /a/b gives b, while /a///b/c gives /b/c, as the name starts at the last of the three
    // slashes.
    const size_t odd = path.find("///");
    return path.substr(odd == path.npos ? path.rfind('/') + 1 : odd + 2);
}

// AnswerPlayer compares these before and after a command to find out whether it has moved
// anything.
auto PossessionsOf(const Player& player)
{
    return std::tuple(player.transfers, player.coins, player.gems, player.goods.Write());
}

}

Json Success(std::vector<Json::Member> members)
{
    members.insert(members.begin(), {"sts", "S"});
    return Json::Object(std::move(members));
}

Json Refusal(Refused reason)
{
    return Json::Object({{"sts", "F"}, {"eNr", int(reason)}});
}

void RestApi::Add(const std::string& path, Needs needs, Command command)
{
    RequireFree(path);
    m_commands[path] = {needs, std::move(command)};
}

void RestApi::AddForEverybody(const std::string& path, std::function<Json(const Json&)> command)
{
    RequireFree(path);
    m_openCommands[path] = std::move(command);
}

void RestApi::AddHandler(const std::string& path, std::function<HttpReply(const HttpRequest&)> handler)
{
    RequireFree(path);
    m_handlers[path] = std::move(handler);
}

HttpReply RestApi::Answer(const HttpRequest& request)
{
    const Json body = Json::TryParse(request.body);
    if (!body.IsObject() || IsDeeperThan(body, deepestBody))
        return {"The body is no JSON object, or is nested too deeply.", 400};
    if (const auto handler = m_handlers.find(request.path); handler != m_handlers.end())
        return handler->second(request);

    // The answer is wrapped in the command's name, so /a/b replies with {"b": ...}.
    const auto reply = [&](const Json& answer) {
        m_world.SaveAccounts();
        return HttpReply{Json::Object({{NameOf(request.path), answer}}).Write()};
    };
    if (const auto open = m_openCommands.find(request.path); open != m_openCommands.end())
        return reply(open->second(body));
    // Handlers and open commands have been served by now, so this limit does not apply to them.
    if (request.body.size() > longestCommand)
        return {"The command is too long.", 413};
    if (m_world.isMaintained)
        return reply(Refusal(Refused::Maintenance));
    const std::string token = request.Header("auth-token");
    if (token.empty() || token == "INVALID_LOGIN_TOKEN") // a login is under way
        return reply(Refusal());

    const auto* session = m_world.players.FindSession(token);
    Player* player = session ? m_world.players.Find(session->player) : nullptr;
    if (!player)
        return {"The session has ended.", 401};
    // A session counts only as long as its device is the one that the player's account names.
    if (player->device != session->device)
        return reply(Refusal(Refused::SignedInElsewhere));
    if (player->isBanned)
        return reply(Refusal(Refused::Banned));
    if (!HasValidSignature(request))
        return {"The signature is missing or wrong.", 403};
    return reply(AnswerPlayer(request, *player, body));
}

void RestApi::RequireFree(const std::string& path) const
{
    // Fallbacks are left out on purpose of the check: a path may have both, and Find then prefers
    // the command until it is removed.
    if (m_commands.contains(path) || m_openCommands.contains(path) || m_handlers.contains(path))
        throw engine::Error("Two services answer " + path);
}

std::vector<std::string> RestApi::Paths() const
{
    std::vector<std::string> paths;
    for (const auto& [path, command] : m_commands)
        paths.push_back(path);
    return paths;
}

const RestApi::Entry* RestApi::Find(const std::string& path) const
{
    if (const auto command = m_commands.find(path); command != m_commands.end())
        return &command->second;
    const auto fallback = m_fallbacks.find(path);
    return fallback == m_fallbacks.end() ? nullptr : &fallback->second;
}

// A missing signature is valid if the command needs none.
bool RestApi::HasValidSignature(const HttpRequest& request) const
{
    const std::string digest = request.Header("digest");
    if (digest.empty()) {
        // An unknown path passes, too, so that Run refuses it with an ordinary answer instead of
        // status 403.
        const Entry* command = Find(request.path);
        return !command || command->needs == Needs::Token || command->needs == Needs::UnsignedTester;
    }
    // A digest that is present must match even if the command needs none. It covers the time stamp
    // as well as the body, so neither can be changed alone.
    return digest ==
           engine::data::ToBase64(engine::data::Sha1(request.body + m_signingKey + request.Header("utp")));
}

Json RestApi::AnswerPlayer(const HttpRequest& request, Player& player, const Json& body)
{
    const Time now = m_world.scheduler.Now();
    // A stamp that is missing or no number becomes 0, and then only the retry flag can mark a
    // repetition.
    const Attempt attempt{.player = player.id,
                          .path = request.path,
                          .body = request.body,
                          .session = request.Header("auth-token"),
                          .stamp = engine::data::ParseNumber<int64_t>(request.Header("utp")).value_or(0),
                          .isRetry = request.headers.contains("retry")};
    // The client takes the balance from the answer, and it may have changed since.
    if (auto earlier = m_repetitions.AnswerTo(attempt, now))
        return earlier->Has("cBe") ? earlier->Set("cBe", Wallet::BalanceInAnswer(player, *earlier))
                                   : *earlier;
    if (player.IsDeleted())
        return Refusal();

    const std::map<int, Player> before = m_world.players.All(); // A friend's code changes the friend, too.
    const Json answer = Run(request.path, player, body);
    // A command that moved nothing is not remembered, so a retry runs it again. Answer saves its
    // other changes.
    if (PossessionsOf(player) == PossessionsOf(before.at(player.id)))
        return answer;
    // Nobody is told of goods that a restart would take away again.
    if (!m_world.SaveAccounts()) {
        // The copies are assigned to the existing players, so references such as player stay
        // valid. Commands must not remove a player, or Find would return null here.
        for (const auto& [id, account] : before)
            *m_world.players.Find(id) = account;
        return Refusal(Refused::CannotSave);
    }
    // This comes after saving, so a command that was undone can be tried again and really runs.
    m_repetitions.Remember(attempt, answer, now);
    return answer;
}

Json RestApi::Run(const std::string& path, Player& player, const Json& body) const
{
    const Entry* command = Find(path);
    // If the body names a player, it must be the one for whom the command runs.
    const bool isForOthers = body["uId"] && body["uId"].Int() != player.id;
    if (!command || isForOthers)
        return Refusal();
    const bool needsTester = command->needs == Needs::Tester || command->needs == Needs::UnsignedTester;
    if (needsTester && !m_world.IsTester(player))
        return Refusal();
    return command->run(player, body);
}

}
