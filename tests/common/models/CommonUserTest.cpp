/*
 * Checks when a user and the list of social requests tell their listeners of a change. The fixture
 * writes each balance and experience event of one player into m_log, and the cases compare that
 * log after each call. A separate test follows the counts that SocialModel passes on as requests
 * come and go.
 */
#include "common/models/CommonUser.h"
#include "common/base/Log.h"
#include "common/platform/signIn/FacebookData.h"
#include "common/social/SocialModel.h"

#include "engine/core/Console.h"

using namespace common;

namespace {

// Both answers are fixed at false, so a change in NeverPlayed can come only from the level and the
// experience.
class Player final : public CommonUser {
public:
    bool IsNeverPlayedInThisApp() const override { return false; }
    bool IsNeverPlayedInAnyApp() const override { return false; }
    std::string Nickname() const override { return ""; }
};

}

class CommonUserTest : public testing::Test {
protected:
    CommonUserTest()
    {
        // The sink is set outside the fixture and stays after it, so the destructor puts an empty
        // one back.
        engine::console::SetSink([](auto, auto&) {});
        m_player.OnBalanceChange.Add(&m_listener, [this] { m_log.push_back("coins"); });
        m_player.OnXPChange.Add(&m_listener, [this] { m_log.push_back("xp"); });
        m_player.OnGemBalanceChange.Add(
            &m_listener, [this](int64_t gems) { m_log.push_back("gems " + std::to_string(gems)); });
    }
    ~CommonUserTest() override { engine::console::SetSink({}); }

    using Lines = std::vector<std::string>;
    Lines m_log;
    engine::Owner m_listener;
    // Declared last and so destroyed first, while the listener and the log that its events write
    // to still exist.
    Player m_player;
};

TEST_F(CommonUserTest, TellsOfChangedBalancesAndLevels)
{
    struct Case {
        const char* name;
        std::function<void()> change;
        Lines expected;
    };
    // The cases share one player and build on each other, so their order matters. Setting the same
    // 5 coins tells again, whereas setting the same 7 gems is silent.
    const Case cases[] = {
        {"coins", [&] { m_player.SetCoins(5); }, {"coins"}},
        {"the same coins", [&] { m_player.SetCoins(5); }, {"coins"}},
        {"below zero", [&] { m_player.AddCoins(-8); }, {"coins"}},
        {"gems", [&] { m_player.SetGemsBalance(7); }, {"gems 7"}},
        {"the same gems", [&] { m_player.SetGemsBalance(7); }, {}},
        {"level", [&] { m_player.SetLevel(3, 100, 20, true); }, {"xp"}},
        {"level in silence", [&] { m_player.SetLevel(4, 100, 20, false); }, {}},
        {"experience", [&] { m_player.SetXPInLevel(30, true); }, {"xp"}},
        {"experience in silence", [&] { m_player.SetXPInLevel(40, false); }, {}},
    };
    for (const auto& [name, change, expected] : cases) {
        m_log.clear();
        change();
        EXPECT_EQ(m_log, expected) << name;
    }
    // Silent changes are stored all the same: level 4 and 40 experience came from calls that told
    // nobody.
    EXPECT_EQ(m_player.GetLevel(), 4);
    EXPECT_EQ(m_player.GetXPInLevel(), 40);
}

TEST_F(CommonUserTest, HasNeverPlayedAtTheStartOfLevelOne)
{
    // A new player does not count as one who never played; level 1 with 0 experience does, and a
    // single point ends it.
    EXPECT_FALSE(m_player.NeverPlayed());
    m_player.SetLevel(1, 100, 0, false);
    EXPECT_TRUE(m_player.NeverPlayed());
    m_player.SetXPInLevel(1, false);
    EXPECT_FALSE(m_player.NeverPlayed());
}

TEST(SocialModel, TellsHowManyRequestsThereAre)
{
    SocialModel social;
    engine::Owner listener;
    std::vector<std::pair<int32_t, bool>> changes;
    social.AppRequestsChanged.Add(&listener,
                                  [&](int32_t count, bool added) { changes.emplace_back(count, added); });

    const auto gift = std::make_shared<common::FBRequestData>();
    // The null entry counts like the real one, so the first report is 2.
    social.AddAppRequest({gift, nullptr});
    social.RemoveAppRequest({gift});
    social.RemoveAllAppRequests();
    // Emptying a list that is already empty still reports 0.
    social.RemoveAllAppRequests();
    EXPECT_EQ(changes,
              (std::vector<std::pair<int32_t, bool>>{{2, true}, {1, false}, {0, false}, {0, false}}));
}
