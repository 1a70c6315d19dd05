#include "cardGames/services/ServerPlayerStateController.h"

#include "cardGames/quests/QuestStoredValues.h"
#include "engine/WorldTest.h"
#include "engine/data/Preferences.h"
#include "support/TestModels.h"

using cardGames::CardGamesStateController;
using cardGames::QuestStoredValues;
using cardGames::ServerPlayerStateController;
using engine::data::Json;
using engine::data::Preferences;

namespace {

class ServerValuesTest : public WorldTest, public engine::Owner, public cardGames::ClientCache {
protected:
    ServerValuesTest()
    {
        Preferences::Instance().DeleteAll();
        values->SetBackend(this);
        SignIn(5);
    }

    void SendCacheRequest(const std::string& command, const Json& parameters, const engine::Owner*,
                          Answer answer) override
    {
        if (isOffline)
            throw engine::Error("no network");
        sent.push_back(command + " " + parameters.Write());
        answers.push_back(std::move(answer));
    }

    void SignIn(int id) { models->SetUser(std::make_shared<testModels::Player>(id)); }
    void Fetch(const char* reply)
    {
        values->GetAll([this] { ++fetches; });
        answers.back()(true, Json::Parse(reply));
    }

    engine::Ref<testModels::Models> models = engine::SceneObject::Make("hub")->Add<testModels::Models>();
    engine::Ref<ServerPlayerStateController> values =
        engine::SceneObject::Make("values")->Add<ServerPlayerStateController>();
    std::vector<std::string> sent;
    std::vector<Answer> answers;
    int fetches = 0;

    bool isOffline = false;
};

}

TEST_F(ServerValuesTest, WritesThroughAndOnlyWhatChanges)
{
    int confirmed = 0;
    const auto confirm = [&] { ++confirmed; };
    values->Set("piggyUnlocked", 1, confirm);
    values->Set("piggyUnlocked", 1, confirm);
    EXPECT_EQ(sent, std::vector<std::string>{R"(set {"uId":5,"key":"pU","value":1})"});
    EXPECT_EQ(values->GetInt("piggyUnlocked", 0), 1) << "before the server answers";
    answers[0](true, {});
    EXPECT_EQ(confirmed, 1);

    values->Set("piggyUnlocked", "1", confirm);
    EXPECT_EQ(sent.size(), 2u) << "a text is another value";
    answers[1](false, {});
    EXPECT_EQ(confirmed, 1);
    EXPECT_EQ(values->GetString("piggyUnlocked", ""), "1") << "a failure changes nothing here";

    values->DeleteKey("piggyUnlocked", confirm);
    EXPECT_EQ(sent.back(), R"(delete {"uId":5,"key":"pU"})");
    EXPECT_EQ(values->GetInt("piggyUnlocked", 7), 7);
}

TEST_F(ServerValuesTest, FetchesAllOfAPlayer)
{
    EXPECT_FALSE(values->ServerCacheFetched());
    Fetch(R"({"cachedData": {"tU": 4, "Table_Unlock": 9, "topicalsUnlocked": "1"}})");
    EXPECT_EQ(fetches, 1);
    EXPECT_TRUE(values->ServerCacheFetched());
    EXPECT_EQ(values->GetInt("Table_Unlock", 0), 4);
    EXPECT_TRUE(Logged("Duplicated keys in the server"));
    EXPECT_EQ(values->GetInt("topicalsUnlocked", 0), 1);

    Fetch("{}");
    EXPECT_EQ(fetches, 2);
    EXPECT_TRUE(Logged("GetAll Response Failed"));

    values->GetAll([this] { ++fetches; });
    answers.back()(false, {});
    EXPECT_EQ(fetches, 3);
    EXPECT_TRUE(values->GetAllRequestFailed());

    isOffline = true;
    values->GetAll([this] { ++fetches; });
    EXPECT_EQ(fetches, 4);
}

TEST_F(ServerValuesTest, PlayersDontShareValues)
{
    Fetch(R"({"cachedData": {"pU": 1}})");
    values->GetAll([this] { ++fetches; });
    SignIn(6);
    EXPECT_FALSE(values->ServerCacheFetched());
    EXPECT_EQ(values->GetInt("piggyUnlocked", 0), 0);
    answers.back()(true, Json::Parse(R"({"cachedData": {"pU": 1}})")); // meant for the first one
    EXPECT_EQ(fetches, 2);
    EXPECT_EQ(values->GetInt("piggyUnlocked", 0), 0);
    values->Set("piggyUnlocked", 1);
    EXPECT_EQ(sent.back(), R"(set {"uId":6,"key":"pU","value":1})");
}

TEST_F(ServerValuesTest, OldValuesOfTheDeviceMoveToTheServer)
{
    Preferences::Instance().Set("5_Bingo_FTUE_Shown", 1);
    EXPECT_EQ(values->GetInt("Bingo_FTUE_Shown", 0), 1);
    EXPECT_EQ(sent, std::vector<std::string>{R"(set {"uId":5,"key":"bF","value":1})"});
    EXPECT_TRUE(Preferences::Instance().Has("5_Bingo_FTUE_Shown")) << "until the server has it";
    answers[0](true, {});
    EXPECT_FALSE(Preferences::Instance().Has("5_Bingo_FTUE_Shown"));

    Preferences::Instance().Set("5_Race_FTUE_Shown", 1);
    values->DeleteKey("Race_FTUE_Shown");
    EXPECT_FALSE(Preferences::Instance().Has("5_Race_FTUE_Shown"));
    EXPECT_EQ(sent.size(), 1u);
    EXPECT_EQ(values->GetInt("Race_FTUE_Shown", -1), -1);
    EXPECT_TRUE(Logged("Couldnt find Race_FTUE_Shown on server and 5_Race_FTUE_Shown on local"));
}

TEST_F(ServerValuesTest, NothingIsWrittenBeforeTheLogin)
{
    SignIn(0);
    values->Set("piggyUnlocked", 1);
    values->DeleteKey("piggyUnlocked");
    values->GetAll([this] { ++fetches; });
    EXPECT_EQ(fetches, 1);
    EXPECT_TRUE(sent.empty());
    EXPECT_EQ(values->GetInt("piggyUnlocked", 0), 0);
}

TEST_F(ServerValuesTest, DeletesOneAfterTheOther)
{
    Fetch(R"({"cachedData": {"a": 1, "b": 2}})");
    sent.clear();
    values->DeleteAll();
    EXPECT_EQ(sent.size(), 1u);
    answers.back()(true, {});
    answers.back()(true, {});
    EXPECT_EQ(sent.size(), 2u);
}

TEST_F(ServerValuesTest, FeaturesAreUnlockedOnEveryDevice)
{
    const auto state = engine::SceneObject::Make("state")->Add<CardGamesStateController>();
    QuestStoredValues::SetShouldShowQuestUnlock();
    EXPECT_EQ(sent.back(), R"(set {"uId":5,"key":"qU","value":1})");
    EXPECT_TRUE(QuestStoredValues::GetShouldShowQuestUnlocked());
    QuestStoredValues::ClearShouldShowQuestUnlocked();
    EXPECT_FALSE(QuestStoredValues::GetShouldShowQuestUnlocked());
    state->SaveLevelUnlocked("table", "room");
    EXPECT_EQ(sent.back(), R"(set {"uId":5,"key":"mIu","value":"table"})");
    EXPECT_EQ(state->GetLevelUnlockedItemKey(), "table");
}
