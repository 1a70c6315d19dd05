#include "server/accounts/Players.h"

#include "server/Files.h"
#include "support/ErrorText.h"
#include "support/TemporaryFolder.h"
#include "support/WireClient.h"

#include <filesystem>

namespace server {

namespace {

class PlayersTest : public testing::Test {
protected:
    const TemporaryFolder m_folder;
    const std::string m_file = m_folder.path + "/accounts.json";
};

TEST_F(PlayersTest, AFileThatTheNextSaveWouldDamageIsRefused)
{
    const std::pair<const char*, const char*> cases[] = {
        {R"([{"id": 1001}, {"id": 1002, "coins": "1,000,000"}])",
         R"(in entry 2, with the id 1002, "coins" cannot be "1,000,000")"},
        {R"([{"id": 1001, "coins": 5}, {"id": 1001, "coins": 6}])", "another entry has the same id"},
        {R"([{"id": 1001, "conis": 5}])", R"("conis" cannot be 5)"},
        {R"([{"coins": 5}])", "it has no id"},
        {R"([{"id": 1001, "coins": 5)", "accounts.json.copy"},
    };
    for (const auto& [text, problem] : cases) {
        WritePrivateFile(m_file, text);
        EXPECT_NE(ErrorText([&] { Players players(m_file); }).find(problem), std::string::npos) << text;
        EXPECT_EQ(ReadFile(m_file), text);
    }

    WritePrivateFile(m_file, R"([{"id": 1001, "coins": "5000000000", "isTester": true, "avatar": null}])");
    Players players(m_file);
    EXPECT_EQ(players.Find(1001)->coins, 5'000'000'000);
    EXPECT_TRUE(players.Save());
    EXPECT_EQ(ReadFile(m_file + ".copy"), ReadFile(m_file));
}

TEST_F(PlayersTest, AFullDiskStopsNobodyAndIsTriedAgain)
{
    LocalServer server({.accounts = m_file, .clock = Clock::Manual()});
    WireClient client(server);
    std::filesystem::create_directories(m_file + ".new/in the way");
    EXPECT_GT(client.SignIn(Json::Object({{"dId", "phone"}}))["plr"]["cBe"].Long(), 0);
    EXPECT_EQ(ReadFile(m_file).find("dId:phone"), std::string::npos);

    std::filesystem::remove_all(m_file + ".new");
    server.Advance(std::chrono::seconds(10));
    EXPECT_NE(ReadFile(m_file).find("dId:phone"), std::string::npos);
}

}

}
