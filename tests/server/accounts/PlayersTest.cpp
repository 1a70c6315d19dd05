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
    const TemporaryFolder folder;
    const std::string file = folder.path + "/accounts.json";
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
        WritePrivateFile(file, text);
        EXPECT_NE(ErrorText([&] { Players players(file); }).find(problem), std::string::npos) << text;
        EXPECT_EQ(ReadFile(file), text);
    }

    WritePrivateFile(file, R"([{"id": 1001, "coins": "5000000000", "isTester": true, "avatar": null}])");
    Players players(file);
    EXPECT_EQ(players.Find(1001)->coins, 5'000'000'000);
    EXPECT_TRUE(players.Save());
    EXPECT_EQ(ReadFile(file + ".copy"), ReadFile(file));
}

TEST_F(PlayersTest, AFullDiskStopsNobodyAndIsTriedAgain)
{
    LocalServer server({.accounts = file, .clock = Clock::Manual()});
    WireClient client(server);
    std::filesystem::create_directories(file + ".new/in the way");
    EXPECT_GT(client.SignIn(Json::Object({{"dId", "phone"}}))["plr"]["cBe"].Long(), 0);
    EXPECT_EQ(ReadFile(file).find("dId:phone"), std::string::npos);

    std::filesystem::remove_all(file + ".new");
    server.Advance(std::chrono::seconds(10));
    EXPECT_NE(ReadFile(file).find("dId:phone"), std::string::npos);
}

}

}
