// A server whose clock is behind, or that keeps what is over for a while, still names it after its end.
#include "support/Scenario.h"

#include <regex>

namespace {

std::string EndAll(std::string reply)
{
    const std::string past = std::to_string(engine::Clock::UnixSeconds() - 10);
    reply = std::regex_replace(reply, std::regex(R"lit("eDe":\d+)lit"), R"("eDe":)" + past);
    reply = std::regex_replace(reply, std::regex(R"lit("eDIl":\d+)lit"), R"("eDIl":0)"); // counts no further
    return std::regex_replace(reply, std::regex(R"lit("(tTs|gTe)":\d+)lit"), R"("$1":-10)");
}

class LateEnds : public Scenario, public testing::WithParamInterface<int> {};

// The second time is a Monday, on which the harvest takes the place of the quests.
INSTANTIATE_TEST_SUITE_P(Hour, LateEnds, testing::Values(0, 61));

TEST_P(LateEnds, AreAskedAboutMoreAndMoreSeldom)
{
    m_game.Skip(GetParam() * 3600);
    StartInLobby({.level = 21, .features = {"albums", "quests", "topicals", "missions", "contests"}});
    m_server.SetFaultPolicy([](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        if (!where.starts_with("/api/") && !where.starts_with("/services/"))
            return std::nullopt;
        return server::Fault{.where = std::string(where), .change = EndAll};
    });
    m_game.Restart();
    WaitForLobby();
    m_server.TakeReceived();
    m_game.Run(300);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    std::map<std::string, int> questions;
    for (const auto& request : m_server.TakeReceived())
        ++questions[request.path];
    const std::string season =
        GetParam() == 0 ? "/services/quests/getQuests" : "/services/topicalactivity/getActivePlans";
    for (const std::string& path :
         {std::string("/services/collectibles/getAlbumsList"), std::string("/api/getChallenges"),
          std::string("/api/getContests"), season}) {
        EXPECT_GE(questions[path], 2) << path;
        EXPECT_LE(questions[path], 10) << path;
    }
}

}
