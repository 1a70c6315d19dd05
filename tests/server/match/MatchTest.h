#pragma once

#include "support/WirePlayer.h"

namespace server {

using namespace std::chrono_literals;

// Tables of data/rooms.json.
namespace tables {
constexpr int toFiftyPoints = 7;    // buy-in 100
constexpr int oneRound = 110;       // buy-in 100
constexpr int rummy51 = 112;        // one round, buy-in 250
constexpr int coinsForPoints = 222; // to 50 points, buy-in 750, 15 coins a point, at most 1,500
constexpr int stars = 321; // to 50 points, buy-in 1,500; 1x below a gap of 20, 1.5x below 40, else 2x
}

inline Message Parsed(const std::string& text)
{
    return Message::Read(text).value_or(Message{text});
}

// Returns the message with "..." in the place of each packed JSON value.
inline std::string Outline(const std::string& text)
{
    Message message = Parsed(text);
    for (Message::Field& field : message.fields)
        if (field.text.starts_with("H4sI"))
            field.text = "...";
    return message.Write();
}

class MatchTest : public testing::Test {
protected:
    // Returns the deal.
    std::string Start(int table, const MatchSetup& setup = {.firstMover = North}, bool withVoucher = false)
    {
        m_server.PrepareMatch(setup);
        EXPECT_EQ(m_player.Join(table, withVoucher), "C1{0}");
        return m_player.Await("C3");
    }
    // The player sits at N.
    std::string StartAgainst(WirePlayer& other, int table, const MatchSetup& setup = {.firstMover = North})
    {
        EXPECT_EQ(other.Join(table), "C1{0}");
        return Start(table, setup);
    }
    int64_t Coins(const WirePlayer& who) const { return m_server.Account(who.Id()).coins; }
    // Signs in, claims what has become due since the last time, and returns it.
    Json ClaimOwed()
    {
        constexpr int generalBonus = 5;
        Json goods = Json::Array();
        for (const Json& bonus : m_player.SignIn()["bDa"])
            if (bonus["bTe"].Int() == generalBonus)
                for (const Json& good : m_player.Rest().Ask("/api/claimBonus", bonus)["bAd"]["rGs"])
                    goods.Add(good);
        return goods;
    }

    static constexpr int64_t startCoins = 20'000;
    static constexpr AccountSetup account{.level = 20, .coins = startCoins};

    LocalServer m_server{{.clock = Clock::Manual(), .seed = 7, .ownThread = false}};
    WirePlayer m_player{m_server, account};
};

}
