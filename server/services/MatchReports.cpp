/*
 * Follows a match through the player's record: the start writes "running", the end copies that,
 * adds the result and moves it to "open", and a call-off does the same with fewer members.
 * Sign-ins and the get command send the open list, and the drop command takes entries out by id.
 * Keep is the one way into that list, and it clears "running" in the same step.
 */
#include "server/services/MatchReports.h"

#include <algorithm>

namespace server {

namespace {

const Addition matchReports("matchReports", {"getMatchReports", "dropMatchReports", "mRs"});

// The constructor passes this as the service's name too, so the static methods, which can't call
// Record(), reach the same record.
constexpr const char* recordName = "matchReports";
constexpr size_t mostReports = 10; // of a client that never confirms them

const Registered<MatchReports> registeredMatchReports;

}

MatchReports::MatchReports(World& world) : Service(world, recordName)
{
    Add("/api/getMatchReports", Needs::Token,
        [this](Player& player, const Json&) { return Success({{"mRs", Describe(player)}}); });
    Add("/api/dropMatchReports", Needs::Signature, &MatchReports::Drop);
}

void MatchReports::AddToMatchStart(const SeatedPlayer& who, Json&)
{
    const Json& avatar = who.match.seats[Other(who.seat)].avatar;
    const Json running = Json::Object({{"gId", who.match.id}, {"tId", who.Table().id}, {"opp", avatar}});
    Record(who.player).Set("running", running);
}

void MatchReports::OnMatchEnded(const SeatedPlayer& who, bool, Json& data)
{
    const MatchState& match = who.match;
    // The id, the table and the opponent's avatar come from the entry made at the start; only the
    // result is added here.
    Json report = Record(who.player)["running"];
    report.Set("won", int(who.HasWon()))
        .Set("how", int(match.ending))
        .Set("scs", Json::Array({match.scores[who.seat], match.scores[Other(who.seat)]}))
        .Set("cns", match.gains[who.seat]);
    if (const Json& levelUp = data["lUp"])
        report.Set("lel", levelUp["lel"]).Set("gLt", levelUp["bAd"]["rGs"]);
    Keep(who.player, report);
}

void MatchReports::KeepCalledOff(Player& player, const Json& goods)
{
    Json report = player.records[recordName]["running"];
    Keep(player, report.Set("how", int(Ending::CalledOff)).Set("gLt", goods));
}

void MatchReports::Keep(Player& player, Json report)
{
    Json& record = player.records[recordName];
    std::vector<Json> open(record["open"].begin(), record["open"].end());
    open.push_back(std::move(report));
    // Each call adds one report, so removing one holds the limit: with ten open, the new one makes
    // eleven and the oldest, at the front, goes.
    if (open.size() > mostReports)
        open.erase(open.begin());
    record.Set("open", Json::Array(open)).Remove("running");
}

void MatchReports::AddToLogin(Player& player, Json& reply)
{
    if (m_world.isPlain) // Its players hear of none, and would hear of all of them on another server.
        Record(player).Remove("open");
    reply.Set("mRs", Describe(player));
}

// The match that an earlier version had to call off has no id, which the client needs.
Json MatchReports::Describe(Player& player)
{
    Json reports = Json::Array();
    for (Json report : Record(player)["open"])
        reports.Add(report.Set("gId", report["gId"].Int()));
    return m_world.wallet.DescribeAll(reports);
}

Json MatchReports::Drop(Player& player, const Json& body)
{
    Json left = Json::Array();
    // Describe sends each id through Int(), and the comparison does the same, so a report without
    // an id matches the number that the client was given for it.
    for (const Json& report : Record(player)["open"])
        if (std::ranges::none_of(body["ids"],
                                 [&](const Json& id) { return id.Int() == report["gId"].Int(); }))
            left.Add(report);
    Record(player).Set("open", left);
    return Success();
}

}
