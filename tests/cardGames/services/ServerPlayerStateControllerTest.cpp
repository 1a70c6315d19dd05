/*
 * Drives the store of per-player values against a fake server. The fixture is itself the backend:
 * a request is written to m_sent, and its answer is kept in m_answers until a test calls it, so
 * the tests decide when and with what result the server replies. A changed value can be read back
 * before the server confirms it. The tests follow what becomes of such a change when the answer
 * fails, another change comes, the values are fetched again or the player is replaced.
 */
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
        // Both steps are needed before a test can see a request: the backend receives it, and
        // without a signed-in player nothing is sent.
        m_values->SetBackend(this);
        SignIn(5);
    }

    void SendCacheRequest(const std::string& command, const Json& parameters, const engine::Owner*,
                          Answer answer) override
    {
        // Thrown before anything is recorded, so an offline request leaves no entry in m_sent or
        // m_answers.
        if (m_isOffline)
            throw engine::Error("no network");
        m_sent.push_back(command + " " + parameters.Write());
        // An entry may be called more than once. A failure followed by a success on the same entry
        // plays a request that was repeated without coming through SendCacheRequest again, so
        // m_sent doesn't grow.
        m_answers.push_back([answer = std::move(answer)](bool success, const Json& reply) {
            foundation::Outcome<Json> outcome;
            // A failure leaves the outcome empty; only the reason tells an answer that refuses
            // from one that never came.
            if (success)
                outcome.emplace(reply);
            outcome.reason = reply["eNr"].Int();
            answer(outcome);
        });
    }

    void SignIn(int id) { m_models->SetUser(std::make_shared<testModels::Player>(id)); }
    void Fetch(const char* reply)
    {
        // GetAll may send unsaved changes first, but its own request goes out last, so back() is
        // the answer to it.
        m_values->GetAll([this] { ++m_fetches; });
        m_answers.back()(true, Json::Parse(reply));
    }

    engine::Ref<testModels::Models> m_models = engine::SceneObject::Make("hub")->Add<testModels::Models>();
    engine::Ref<ServerPlayerStateController> m_values =
        engine::SceneObject::Make("values")->Add<ServerPlayerStateController>();
    std::vector<std::string> m_sent;
    std::vector<std::function<void(bool success, const Json& reply)>> m_answers;
    int m_fetches = 0;

    bool m_isOffline = false;
};

}

TEST_F(ServerValuesTest, WritesThroughAndOnlyWhatChanges)
{
    int confirmed = 0;
    const auto confirm = [&] { ++confirmed; };
    m_values->Set("piggyUnlocked", 1, confirm);
    // The same value again sends nothing, and of the two callbacks only one has run after the
    // answer.
    m_values->Set("piggyUnlocked", 1, confirm);
    EXPECT_EQ(m_sent, std::vector<std::string>{R"(set {"uId":5,"key":"pU","value":1})"});
    EXPECT_EQ(m_values->GetInt("piggyUnlocked", 0), 1) << "before the server answers";
    m_answers[0](true, {});
    EXPECT_EQ(confirmed, 1);

    m_values->Set("piggyUnlocked", "1", confirm);
    EXPECT_EQ(m_sent.size(), 2u) << "a text is another value";
    m_answers[1](false, {});
    EXPECT_EQ(confirmed, 1);
    EXPECT_EQ(m_values->GetString("piggyUnlocked", ""), "1") << "a failure changes nothing here";
    m_answers[1](true, {}); // to the repetition
    EXPECT_EQ(confirmed, 2);

    // The default of 7 comes back although the delete is still unanswered.
    m_values->DeleteKey("piggyUnlocked", confirm);
    EXPECT_EQ(m_sent.back(), R"(delete {"uId":5,"key":"pU"})");
    EXPECT_EQ(m_values->GetInt("piggyUnlocked", 7), 7);
}

TEST_F(ServerValuesTest, FetchesAllOfAPlayer)
{
    EXPECT_FALSE(m_values->ServerCacheFetched());
    // "tU" is the short key of Table_Unlock, so the reply holds that value twice: the short key
    // wins, 4 over 9, and the conflict is logged. The text "1" can be read as a number.
    Fetch(R"({"cachedData": {"tU": 4, "Table_Unlock": 9, "topicalsUnlocked": "1"}})");
    EXPECT_EQ(m_fetches, 1);
    EXPECT_TRUE(m_values->ServerCacheFetched());
    EXPECT_EQ(m_values->GetInt("Table_Unlock", 0), 4);
    EXPECT_TRUE(Logged("the server has two values for Table_Unlock"));
    EXPECT_EQ(m_values->GetInt("topicalsUnlocked", 0), 1);

    // A reply without cachedData counts as failed, yet the callback runs. The same holds below for
    // a failed answer and for a request that throws, so whoever waits for the fetch can go on.
    Fetch("{}");
    EXPECT_EQ(m_fetches, 2);
    EXPECT_TRUE(Logged("GetAll Response Failed"));

    m_values->GetAll([this] { ++m_fetches; });
    m_answers.back()(false, {});
    EXPECT_EQ(m_fetches, 3);
    EXPECT_TRUE(m_values->GetAllRequestFailed());

    m_isOffline = true;
    m_values->GetAll([this] { ++m_fetches; });
    EXPECT_EQ(m_fetches, 4);
}

TEST_F(ServerValuesTest, PlayersDontShareValues)
{
    Fetch(R"({"cachedData": {"pU": 1}})");
    // Left unanswered while the player changes. The late answer still runs the callback, the
    // second of the two, but its values must not become those of player 6.
    m_values->GetAll([this] { ++m_fetches; });
    SignIn(6);
    EXPECT_FALSE(m_values->ServerCacheFetched());
    EXPECT_EQ(m_values->GetInt("piggyUnlocked", 0), 0);
    m_answers.back()(true, Json::Parse(R"({"cachedData": {"pU": 1}})")); // meant for the first one
    EXPECT_EQ(m_fetches, 2);
    EXPECT_EQ(m_values->GetInt("piggyUnlocked", 0), 0);
    m_values->Set("piggyUnlocked", 1);
    EXPECT_EQ(m_sent.back(), R"(set {"uId":6,"key":"pU","value":1})");
}

TEST_F(ServerValuesTest, AValueThatTheServerHasNotTakenIsSentAgainAfterALogin)
{
    m_values->Set("piggyUnlocked", 1);
    // The first pass has an unconfirmed set, the second an unconfirmed delete, made at the end of
    // the first. Both times the fetched value contradicts the change, 0 against 1 and then 1
    // against nothing, and the local change wins.
    for (const auto& [change, value] :
         {std::pair{R"(set {"uId":5,"key":"pU","value":1})", 1}, {R"(delete {"uId":5,"key":"pU"})", 0}}) {
        m_answers.back()(false, {});
        m_sent.clear();
        Fetch(value == 1 ? R"({"cachedData": {"pU": 0}})" : R"({"cachedData": {"pU": 1}})");
        // The change goes out ahead of the fetch, so its answer is the last but one in m_answers.
        EXPECT_EQ(m_sent, (std::vector<std::string>{change, R"(getAll {"uId":5})"}));
        EXPECT_EQ(m_values->GetInt("piggyUnlocked", 0), value);
        m_answers[m_answers.size() - 2](true, {});
        m_sent.clear();
        // Now that the change is confirmed, the fetch is the only request.
        Fetch(R"({"cachedData": {"pU": 1}})");
        EXPECT_EQ(m_sent.size(), 1u) << "it is saved";
        m_values->DeleteKey("piggyUnlocked");
    }
}

TEST_F(ServerValuesTest, TheLastOfSeveralQuickChangesArrivesLast)
{
    int confirmed = 0;
    m_values->Set("piggyUnlocked", 1, [&] { ++confirmed; });
    // While the first request is unanswered, later changes wait, and a newer one replaces the one
    // that waits: 2 is never sent. The callback of the first set is held back too, until the
    // server has taken the delete, so both run together.
    m_values->Set("piggyUnlocked", 2);
    m_values->DeleteKey("piggyUnlocked", [&] { ++confirmed; });
    EXPECT_EQ(m_sent.size(), 1u);
    m_answers[0](true, {});
    EXPECT_EQ(confirmed, 0);
    m_answers[1](false, {});
    m_answers[1](true, {}); // to the repetition
    EXPECT_EQ(confirmed, 2);
    EXPECT_EQ(m_sent, (std::vector<std::string>{R"(set {"uId":5,"key":"pU","value":1})",
                                                R"(delete {"uId":5,"key":"pU"})"}));
}

TEST_F(ServerValuesTest, AChangeIsSentAlsoAfterARefusedOne)
{
    // Unlike the empty replies used for failures elsewhere, this one carries an error number. A
    // refused change is not waited for: the first refusal lets the waiting 2 go out, and after the
    // second the 3 is sent at once.
    const Json refusal = Json::Parse(R"({"sts": "F", "eNr": 1})");
    m_values->Set("piggyUnlocked", 1);
    m_values->Set("piggyUnlocked", 2); // waits for the first answer
    m_answers[0](false, refusal);
    ASSERT_EQ(m_sent.size(), 2u);
    m_answers[1](false, refusal);
    m_values->Set("piggyUnlocked", 3);
    EXPECT_EQ(m_sent.back(), R"(set {"uId":5,"key":"pU","value":3})");
}

TEST_F(ServerValuesTest, OldValuesOfTheDeviceMoveToTheServer)
{
    // On the device the key starts with the player's id. Reading the value is enough to send it to
    // the server, and the device's copy stays until the answer, so a failure in between can't lose
    // it.
    Preferences::Instance().Set("5_Bingo_FTUE_Shown", 1);
    EXPECT_EQ(m_values->GetInt("Bingo_FTUE_Shown", 0), 1);
    EXPECT_EQ(m_sent, std::vector<std::string>{R"(set {"uId":5,"key":"bF","value":1})"});
    EXPECT_TRUE(Preferences::Instance().Has("5_Bingo_FTUE_Shown")) << "until the server has it";
    m_answers[0](true, {});
    EXPECT_FALSE(Preferences::Instance().Has("5_Bingo_FTUE_Shown"));

    Preferences::Instance().Set("5_Race_FTUE_Shown", 1);
    // This value was never moved, so deleting it only removes the device's copy; the count of
    // requests stays at 1.
    m_values->DeleteKey("Race_FTUE_Shown");
    EXPECT_FALSE(Preferences::Instance().Has("5_Race_FTUE_Shown"));
    EXPECT_EQ(m_sent.size(), 1u);
    EXPECT_EQ(m_values->GetInt("Race_FTUE_Shown", -1), -1);
    EXPECT_TRUE(Logged("nothing is stored as Race_FTUE_Shown"));
}

TEST_F(ServerValuesTest, NothingIsWrittenBeforeTheLogin)
{
    // Id 0 stands for nobody being signed in. Changes are dropped even locally, as the last
    // expectation shows, but GetAll still calls back.
    SignIn(0);
    m_values->Set("piggyUnlocked", 1);
    m_values->DeleteKey("piggyUnlocked");
    m_values->GetAll([this] { ++m_fetches; });
    EXPECT_EQ(m_fetches, 1);
    EXPECT_TRUE(m_sent.empty());
    EXPECT_EQ(m_values->GetInt("piggyUnlocked", 0), 0);
}

TEST_F(ServerValuesTest, DeletesOneAfterTheOther)
{
    Fetch(R"({"cachedData": {"a": 1, "b": 2}})");
    m_sent.clear();
    m_values->DeleteAll();
    EXPECT_EQ(m_sent.size(), 1u);
    // The answer to the first delete sends the second, whose answer is then the last entry. Two
    // keys make two requests.
    m_answers.back()(true, {});
    m_answers.back()(true, {});
    EXPECT_EQ(m_sent.size(), 2u);
}

TEST_F(ServerValuesTest, FeaturesAreUnlockedOnEveryDevice)
{
    engine::SceneObject::Make("state")->Add<CardGamesStateController>();
    // These static calls name no controller or player, yet they arrive here as requests of player
    // 5 with the short keys.
    QuestStoredValues::SetShouldShowQuestUnlock();
    EXPECT_EQ(m_sent.back(), R"(set {"uId":5,"key":"qU","value":1})");
    EXPECT_TRUE(QuestStoredValues::GetShouldShowQuestUnlocked());
    QuestStoredValues::ClearShouldShowQuestUnlocked();
    EXPECT_FALSE(QuestStoredValues::GetShouldShowQuestUnlocked());
    CardGamesStateController::SetOnServer("Match_Item_Unlock_Key", "table");
    EXPECT_EQ(m_sent.back(), R"(set {"uId":5,"key":"mIu","value":"table"})");
    EXPECT_EQ(m_values->GetString("Match_Item_Unlock_Key", ""), "table");
}
