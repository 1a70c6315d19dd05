/*
 * Checks how Players reads and writes the accounts file, and what becomes of the files beside it:
 * the copy, the damaged ones set aside, and the new ones being written. Most tests put texts into
 * a temporary folder, construct Players on them and then compare the files. The last two run a
 * LocalServer on the file instead and put a folder in the way of a save, to see that requests are
 * still answered and that the save is made up for later.
 */
#include "server/accounts/Players.h"

#include "server/Files.h"
#include "support/ErrorText.h"
#include "support/TemporaryFolder.h"
#include "support/WireClient.h"

#include <sys/stat.h>

#include <filesystem>

namespace server {

namespace {

// Each test gets a new fixture and so an empty folder. The folder has to be declared before the
// file name, which is built from its path.
class PlayersTest : public testing::Test {
protected:
    const TemporaryFolder m_folder;
    const std::string m_file = m_folder.path + "/accounts.json";
};

TEST_F(PlayersTest, AFileThatTheNextSaveWouldDamageIsRefused)
{
    // Each text is paired with a part of the message that it must cause. Entries are counted from
    // 1, so the bad coins are in entry 2. The last text breaks off, and as no copy exists to
    // replace it, the message has to name the copy.
    const std::pair<const char*, const char*> cases[] = {
        {R"([{"id": 1001}, {"id": 1002, "coins": "1,000,000"}])",
         R"(in entry 2, with the id 1002, "coins" cannot be "1,000,000")"},
        {R"([{"id": 1001, "coins": 5}, {"id": 1001, "coins": 6}])", "another entry has the same id"},
        {R"([{"id": 1001, "conis": 5}])", "a newer version"},
        {R"([{"coins": 5}])", "it has no id"},
        {R"([{"id": 1001, "coins": 5)", "accounts.json.copy"},
    };
    for (const auto& [text, problem] : cases) {
        WritePrivateFile(m_file, text);
        EXPECT_NE(ErrorText([&] { Players players(m_file); }).find(problem), std::string::npos) << text;
        // Refusing must not touch the file, or whoever wants to repair it would find something
        // else than the message describes.
        EXPECT_EQ(ReadFile(m_file), text);
    }

    // A number may stand in quotes as long as it is plain digits, and null is accepted for the
    // avatar. The amount is above 4,294,967,295, so it would not survive 32 bits.
    WritePrivateFile(m_file, R"([{"id": 1001, "coins": "5000000000", "isTester": true, "avatar": null}])");
    Players players(m_file);
    EXPECT_EQ(players.Find(1001)->coins, 5'000'000'000);
    EXPECT_TRUE(players.Save());
    EXPECT_EQ(ReadFile(m_file + ".copy"), ReadFile(m_file));
}

TEST_F(PlayersTest, TheMembersMayStandInAnyOrder)
{
    WritePrivateFile(m_file, R"([{"records": {"quests": {"points": 3, "count": 1}, "albums": {"stars": 2}},
                                  "coins": 5, "id": 1001}])");
    Players players(m_file);
    EXPECT_EQ(players.Find(1001)->records["quests"]["points"].Int(), 3);
}

TEST_F(PlayersTest, ALostOrDamagedFileIsReplacedByItsCopy)
{
    const std::string good = R"([{"id": 1001, "coins": 700}])";
    const std::optional<std::string> files[] = {std::nullopt, "", "[{\"id\": 10"};
    // Absent, empty and broken off: each time the 700 coins have to come from the copy. The copy
    // is written anew in every round because Save replaces it.
    for (const auto& bad : files) {
        WritePrivateFile(m_file + ".copy", good);
        std::filesystem::remove(m_file);
        if (bad)
            WritePrivateFile(m_file, *bad);
        Players players(m_file);
        EXPECT_EQ(players.Find(1001)->coins, 700);
        EXPECT_TRUE(players.Save());
    }
    // The absent file leaves nothing to set aside, the empty one becomes .damaged, and the third
    // gets a number so that it does not overwrite the second.
    EXPECT_EQ(ReadFile(m_file + ".damaged"), "");
    EXPECT_EQ(ReadFile(m_file + ".damaged2"), "[{\"id\": 10");
}

TEST_F(PlayersTest, AFileThatCannotBeOpenedIsNotCalledDamaged)
{
    // First the file itself cannot be opened, then the file is absent and its copy cannot be
    // opened. The message must name the one concerned.
    for (const std::string& closed : {m_file, m_file + ".copy"}) {
        std::filesystem::remove(m_file);
        WritePrivateFile(m_file + ".copy", R"([{"id": 1001, "coins": 700}])");
        // mknod fails if the name is taken, so the file has to go first.
        std::filesystem::remove(closed);
        ASSERT_EQ(mknod(closed.c_str(), S_IFSOCK | 0600, 0), 0); // Nobody can open that, not even root.
        EXPECT_NE(ErrorText([&] { Players players(m_file); }).find(closed), std::string::npos);
        EXPECT_TRUE(std::filesystem::exists(closed));
        EXPECT_FALSE(std::filesystem::exists(m_file + ".damaged"));
    }
}

TEST_F(PlayersTest, ANewerFileIsLeftAlone)
{
    // A member that Players does not know is a sign of a newer version, not of damage. The copy
    // here is readable, yet falling back to it would lose what the newer version had stored.
    const std::string newer = R"([{"id": 1001, "coins": 700, "stable": ["Bess"]}])";
    WritePrivateFile(m_file, newer);
    WritePrivateFile(m_file + ".copy", R"([{"id": 1001}])");
    EXPECT_THROW(Players players(m_file), UnreadableAccounts);
    EXPECT_EQ(ReadFile(m_file), newer);
}

// A claim that was refused must not be there after a restart.
TEST_F(PlayersTest, WithoutACopyTheFileStillCounts)
{
    LocalServer server({.accounts = m_file, .clock = Clock::Manual()});
    WireClient client(server);
    client.SignIn(Json::Object({{"dId", "phone"}}));
    // A folder that is not empty can neither be opened for writing nor be replaced by a file, so
    // writing the copy fails while the accounts file can still be saved.
    std::filesystem::create_directories(m_file + ".copy.new/in the way");
    EXPECT_EQ(client.Ask("/api/claimBonus", Json::Object({{"bTe", 1}}))["sts"].Text(), "S");
    // A second Players reads the file as a restart would, and has to find the same coins as the
    // running server.
    EXPECT_EQ(Players(m_file).Find(client.player)->coins, server.Account(client.player).coins);

    std::filesystem::remove_all(m_file + ".copy.new");
    // Any later request will do here: its save also brings the copy up to date.
    client.Ask("/api/playerProfile", Json::Object());
    EXPECT_EQ(ReadFile(m_file + ".copy"), ReadFile(m_file));
}

TEST_F(PlayersTest, AFullDiskStopsNobodyAndIsTriedAgain)
{
    LocalServer server({.accounts = m_file, .clock = Clock::Manual()});
    WireClient client(server);
    // This time the accounts file itself cannot be saved. The sign-in is answered nevertheless,
    // and the account lives only in memory.
    std::filesystem::create_directories(m_file + ".new/in the way");
    EXPECT_GT(client.SignIn(Json::Object({{"dId", "phone"}}))["plr"]["cBe"].Long(), 0);
    EXPECT_EQ(ReadFile(m_file).find("dId:phone"), std::string::npos);

    std::filesystem::remove_all(m_file + ".new");
    // No request is sent after the obstacle is gone. The server has to try again by itself within
    // these 10 seconds.
    server.Advance(std::chrono::seconds(10));
    EXPECT_NE(ReadFile(m_file).find("dId:phone"), std::string::npos);
}

}

}
