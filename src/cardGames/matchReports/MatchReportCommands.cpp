/*
 * Converts the server's list of unseen results into MatchReport values, and builds the request
 * that removes them from that list once the player has seen them. The match id links the two
 * directions.
 */
#include "cardGames/matchReports/MatchReportCommands.h"

#include "common/base/OrLeaveOut.h"
#include "foundation/Addition.h"

namespace cardGames {

namespace {

const Addition addition("matchReports", {"getMatchReports", "dropMatchReports", "mRs"},
                        "How matches have ended whose results the player has not seen.");

}

std::vector<MatchReport> MatchReportCommands::ParseReports(const Json& reply)
{
    std::vector<MatchReport> reports;
    // Each entry is read in a call of its own, and it joins the list only after all its fields
    // were read, so a failed entry leaves no half-filled report.
    for (const Json& json : addition.In(reply)["mRs"])
        OrLeaveOut("match report", [&] {
            // The id is the one field read with Need, because confirming and dropping a report
            // depend on it. Scores of [120, 85] mean 120 for the player and 85 for the opponent.
            reports.push_back({.matchId = json.Need<int>("gId"),
                               .ending = ReadEndingKind(json["how"]),
                               .isWon = json["won"].Bool(),
                               .opponent = json["opp"],
                               .score = json["scs"][0].Int(),
                               .opponentScore = json["scs"][1].Int(),
                               .coins = json["cns"].Long(),
                               .newLevel = json["lel"].Int(),
                               .goods = CardGamesModelParser::ParseGoodsList(json["gLt"])});
        });
    return reports;
}

RequestSignature MatchReportCommands::DropReports(const std::vector<int>& matchIds)
{
    return Signed("dropMatchReports", {{"ids", matchIds}}).ThatMovesNothing().ThatFailsQuietly();
}

}
