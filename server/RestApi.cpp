/*
 * Takes a request through a fixed row of checks and then runs the command registered for its path.
 * Answer parses the body, locks the world and looks at open commands, maintenance, token, session,
 * device, ban and signature, in this order. What passes goes to AnswerPlayer, which repeats a
 * stored answer for a retry or calls Run. A bad body, an ended session and a bad signature give
 * HTTP errors, while other refusals are ordinary answers with a number.
 */
#include "server/RestApi.h"

#include "engine/data/Crypto.h"
#include "server/World.h"

namespace server {

namespace {

// The client tries three times, and waits 30 seconds for each answer.
constexpr int64_t retrySeconds = 100;

// The last part of the path; the names of two commands begin with a slash and hold another.
std::string NameOf(const std::string& path)
{
    // "/api/login" gives "login". In "/api///a/b" the three slashes start at 4, so the name starts
    // at 6 and is "/a/b".
    const size_t odd = path.find("///");
    return path.substr(odd == path.npos ? path.rfind('/') + 1 : odd + 2);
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
    m_commands[path] = {needs, std::move(command)};
}

void RestApi::AddForEverybody(const std::string& path, std::function<Json(const Json&)> command)
{
    m_openCommands[path] = std::move(command);
}

HttpReply RestApi::Answer(const HttpRequest& request)
{
    const Json body = Json::TryParse(request.body);
    if (!body.IsObject())
        return {"The body is no JSON object.", 400};

    // Held until the reply is built, so requests change the world one at a time. It guards m_done
    // as well.
    const std::lock_guard lock(m_world.mutex);
    // Saves before the reply exists, so a client isn't told of a success that failed to reach the
    // file.
    const auto reply = [&](const Json& answer) {
        m_world.players.Save();
        return HttpReply{Json::Object({{NameOf(request.path), answer}}).Write()};
    };
    // Comes before the maintenance and token checks, so these commands answer during maintenance
    // and without a session.
    if (const auto open = m_openCommands.find(request.path); open != m_openCommands.end())
        return reply(open->second(body));
    if (m_world.isMaintained)
        return reply(Refusal(Refused::Maintenance));
    if (request.token.empty() || request.token == "INVALID_LOGIN_TOKEN") // a login is under way
        return reply(Refusal());

    const auto* session = m_world.players.FindSession(request.token);
    Player* player = session ? m_world.players.Find(session->player) : nullptr;
    if (!player)
        return {"The session has ended.", 401};
    // A login elsewhere changes the player's device but leaves the old token in place. This
    // comparison is what makes that token useless.
    if (player->device != session->device)
        return reply(Refusal(Refused::SignedInElsewhere));
    if (player->isBanned)
        return reply(Refusal(Refused::Banned));
    if (!IsSigned(request))
        return {"The signature is missing or wrong.", 403};
    return reply(AnswerPlayer(request, *player, body));
}

// Whether the signature is right, or neither there nor needed.
bool RestApi::IsSigned(const HttpRequest& request) const
{
    const auto command = m_commands.find(request.path);
    // An unknown path passes too, so that Run can refuse it with an ordinary answer instead of a
    // 403.
    if (request.digest.empty())
        return command == m_commands.end() || command->second.needs == Needs::Token;
    // A digest that was sent has to be right even where the command needs none. The order of body,
    // key and time is part of the signature.
    return request.digest ==
           engine::data::ToBase64(engine::data::Sha1(request.body + m_signingKey + request.time));
}

Json RestApi::AnswerPlayer(const HttpRequest& request, Player& player, const Json& body)
{
    // What was done for an answer that got lost isn't done again.
    Done& done = m_done[{player.id, request.path}];
    // The time is that of the run and isn't renewed by a repeat: a retry after 99 seconds gets the
    // stored answer, one after 100 runs the command again. Another body on the same path replaces
    // the entry.
    if (request.isRetry && done.body == request.body && Now() - done.time < retrySeconds)
        return done.answer;
    // The command runs before the assignment, so if it throws, the former entry stays.
    done = {request.body, Run(request.path, player, body), Now()};
    return done.answer;
}

Json RestApi::Run(const std::string& path, Player& player, const Json& body) const
{
    const auto command = m_commands.find(path);
    // A body without "uId" counts as the player's own. Needs::Signature isn't looked at here,
    // since Answer has checked it before.
    const bool isForOthers = body["uId"] && body["uId"].Int() != player.id;
    if (command == m_commands.end() || isForOthers ||
        (command->second.needs == Needs::Tester && !player.isTester))
        return Refusal();
    return command->second.run(player, body);
}

}
