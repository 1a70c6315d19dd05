/*
 * Exercises the test driver against an app and a test server that run on one steerable clock.
 * Tests start the app through m_game, act on objects by path or on sockets and requests, and let
 * time pass with Run, Wait or Skip before they check the result. Faults on the server are injected
 * through m_server before the request or message they are meant for. The Driver fixture supplies
 * the shared screen, a record of clicked captions and the last HTTP answer; the seed test builds
 * its own driver instead, because it compares whole runs.
 */
#include "support/Scenario.h"

#include "app/driver/Script.h"
#include "common/base/Deployment.h"
#include "common/services/ExperimentsManager.h"
#include "engine/core/Console.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/data/Random.h"
#include "engine/data/Xml.h"
#include "engine/device/RemoteSettings.h"
#include "engine/net/HttpClient.h"
#include "engine/net/SocketClient.h"
#include "engine/scene/PerRun.h"
#include "engine/scene/World.h"

#include <regex>
#include <sstream>

namespace {

using namespace engine::aliases;
using namespace std::chrono_literals;
using common::Deployment;
using engine::data::Preferences;
using engine::net::HttpResponse;
using engine::net::SocketClient;
using testing::IsSubstring;

constexpr const char* file = "/content/GoodsData.json";

// Positions count from the middle of the screen with y upwards: Score at 300 -400 is dumped as
// 1260 140, so the middle is 960 540. Lid hides the centre of Covered, while SmallLid, 100 wide,
// leaves 100 free on both sides of the 300 wide HalfCovered. Five rows of 80 need 400 in a list
// 200 high, so some are always scrolled out. Changing a size or place here changes what the click
// and dump tests expect.
constexpr const char* screen = R"(
<object name="Screen" anchor="fill">
  <Canvas/>
  <button name="Free" text="Free" at="-600 300"/>
  <button name="Off" text="Off" at="-200 300" interactable="false"/>
  <button name="Covered" text="Covered" at="200 300"/>
  <image name="Lid" at="200 300" size="500 200"/>
  <button name="HalfCovered" text="Half" at="700 300" size="300 80"/>
  <image name="SmallLid" at="700 300" size="100 200"/>
  <button name="Hidden" text="Hidden" active="false"/>
  <scroll name="List" at="-500 -200" size="400 200">
    <button name="Row" text="One" height="80"/>
    <button name="Row" text="Two / 2" height="80"/>
    <button name="Row" text="0" height="80"/>
    <button name="Row" text="Four" height="80"/>
    <button name="Row" text="Five" height="80"/>
  </scroll>
  <field name="Name" at="300 -200"/>
  <rich-label name="Score" text="&lt;b>12&lt;/b> points" at="300 -400" size="400 60"/>
</object>)";

class Driver : public Scenario, public Owner {
protected:
    void ShowScreen()
    {
        m_game.Start({.scene = ""});
        std::vector<std::string> problems;
        const auto root =
            Template("Screen", Template::ReadDraft(engine::data::ParseXml(screen, "test"), problems),
                     problems)
                .Make();
        ASSERT_TRUE(problems.empty()) << problems.front();
        // Clicks append the button's first text without a separator, so m_clicked shows both which
        // buttons reacted and in what order.
        for (const auto& button : root->GetAllBelow<ui::Button>(true))
            button->OnClick.Add(this, [this, button] { m_clicked += app::TextsOf(*button->Object()).at(0); });
        m_game.Run(0.1);
    }

    // Turns a driver failure into its text and a step that succeeds into an empty string. Other
    // exceptions pass through and fail the test.
    static std::string FailureOf(const std::function<void()>& step)
    {
        try {
            step();
        } catch (const app::DriverFailure& failure) {
            return failure.what();
        }
        return "";
    }

    // Sends a request whose answer lands in `response`, and its time in `m_answeredAfter`.
    void Fetch(int timeout = 0)
    {
        // Emptied first, so that a wait for has_value() cannot end on the answer to an earlier
        // request.
        m_response.reset();
        engine::net::HttpClient::Instance()->Send(
            {.url = Deployment::Current().contentUrl + "GoodsData.json", .timeout = timeout},
            [this, start = Clock::RealNow()](HttpResponse answer) {
                m_response = std::move(answer);
                m_answeredAfter = Clock::RealNow() - start;
            });
    }

    void Connect(SocketClient& socket)
    {
        const Json& address = m_server.Deployment()["game"];
        socket.Connect(address["host"].Text(), address["port"].Int());
        // The connection is made while a frame runs, so one step has to pass before the check.
        m_game.Run(Clock::step);
        ASSERT_TRUE(socket.IsConnected());
        // Takes the first event off the queue, so that later calls to NextEvent see just what the
        // test itself causes.
        socket.NextEvent();
    }

    int64_t ServerSeconds() const
    {
        return std::chrono::duration_cast<std::chrono::seconds>(m_server.Now().time_since_epoch()).count();
    }

    std::string m_clicked;
    std::optional<HttpResponse> m_response;
    double m_answeredAfter = 0;
};

TEST_F(Driver, ClicksWhatAPlayerCanReachAndNamesWhatIsInTheWay)
{
    ShowScreen();
    m_game.Run(0.3); // until a player has seen it
    // A case names the path, the caption that must be clicked and a part of the failure text. An
    // empty failure is a substring of any text, so for the successful cases it is m_clicked that
    // decides. Row[1] is the second row, as indexes start at 0, and Row[-1] counts from the end; a
    // slash inside brackets belongs to the text and does not split the path.
    const struct {
        const char* path;
        const char* clicked;
        const char* failure;
    } cases[] = {
        {"Free", "Free", ""},
        {"Screen/Free/Caption", "Free", ""},
        {"[Free]", "Free", ""},
        {"HalfCovered", "Half", ""},
        {"List/Row[1]", "Two / 2", ""},
        {"ScrollView/Row[Two / *]/Caption", "Two / 2", ""},
        {"Off", "", "it is disabled"},
        {"Covered", "", "the pointer meets Screen/Lid"},
        {"Hidden", "", "it is hidden"},
        {"Nowhere", "", "nothing matches"},
        {"Row", "", "objects match"},
        {"Row[-1]", "", "scrolled out of"},
        {"Score", "", "it takes no input"},
    };
    for (const auto& each : cases) {
        m_clicked.clear();
        // With 0 as the time to wait, a blocked click fails at once instead of waiting for the way
        // to clear.
        const std::string failure = FailureOf([&] { m_game.Click(each.path, 0); });
        EXPECT_EQ(m_clicked, each.clicked) << each.path << ": " << failure;
        EXPECT_PRED_FORMAT2(IsSubstring, each.failure, failure);
    }
    const std::string folder = std::string(madeAssetsFolder) + "/../screenshots/Driver." +
                               testing::UnitTest::GetInstance()->current_test_info()->name();
    EXPECT_TRUE(std::filesystem::exists(folder + "/failure.png"));
    EXPECT_TRUE(std::filesystem::exists(folder + "/failure.txt"));
}

TEST_F(Driver, WaitsScrollsDragsTypesAndReads)
{
    ShowScreen();
    // Covered becomes reachable only after the lid starts to move at 2 seconds, so the click below
    // has to keep trying until then.
    motion::Move(m_game.Find("Lid"), {0, 2000, 0}, 0.1).Delay(2);
    m_game.Click("Covered");
    EXPECT_EQ(m_clicked, "Covered");
    EXPECT_GT(Clock::Now(), 2);
    m_game.WaitGone("Lid", 0);

    EXPECT_EQ(m_game.Count("Row"), 5);
    // The quotes select the row by its text; a bare 0 would be read as an index.
    EXPECT_EQ(m_game.Text("Row['0']"), "0");
    EXPECT_FALSE(m_game.IsVisible("Row[Five]"));
    m_game.ScrollTo("Row[Five]");
    m_game.Click("Row[Five]");
    // Dragging down by 400 brings the list back to its top, so Row[One] is visible again. The drag
    // must not count as a click, or m_clicked would end in a second "Five".
    m_game.Drag("Row[Five]", Vector2{0, -400});
    m_game.Wait("Row[One]", 1);
    EXPECT_EQ(m_clicked, "CoveredFive");

    m_game.Click("Name");
    m_game.Type("Anna");
    m_game.Key(Key::Backspace);
    m_game.Wait("Name", "Ann");
    // Text gives what a player reads, without the bold tags of the markup.
    EXPECT_EQ(m_game.Text("Score"), "12 points");
    // The wanted text has to match the whole label, so "12" does not match "12 points".
    EXPECT_PRED_FORMAT2(IsSubstring, "it shows \"12 points\"",
                        FailureOf([&] { m_game.Wait("Score", "12", 0.1); }));
    EXPECT_PRED_FORMAT2(IsSubstring, "can still see", FailureOf([&] { m_game.WaitGone("Score", 0.1); }));

    const std::string dump = m_game.Dump();
    EXPECT_PRED_FORMAT2(IsSubstring, "label Screen/Score \"12 points\" at 1260 140\n", dump);
    EXPECT_PRED_FORMAT2(IsSubstring, "control Screen/Off at 760 840 (it is disabled)\n", dump);
    // The drag above scrolled this row out of view, and the dump leaves out what cannot be seen.
    EXPECT_PRED_FORMAT2(testing::IsNotSubstring, "Five", dump);
}

TEST_F(Driver, CollectsErrorsAndFaultyLabels)
{
    ShowScreen();
    // An expected error is matched by a part of its text: "planned" accounts for "a planned
    // error", while "missing" matches nothing and becomes a problem itself.
    m_game.ExpectError("planned");
    m_game.ExpectError("missing");
    engine::console::Error("a planned error");
    engine::console::Error("a surprise");
    m_game.Find("Score")->Get<ui::LabelBase>()->SetText("{0} points");
    // Taking the picture also checks the labels on view, and its name, "score", opens the problem
    // reported for the placeholder.
    m_game.Screenshot("score");
    const std::vector<std::string> expected{
        "error on the console: a surprise", "an expected error did not come: missing",
        "score: label Screen/Score \"{0} points\" still has a placeholder (Placeholder)"};
    EXPECT_EQ(m_game.TakeProblems(), expected);
}

TEST_F(Driver, AnswersTakeNoTimeButDelaysAndTimeOutsRunOnTheClock)
{
    m_server.SetDistances({}); // every frame counts
    m_game.Start({.scene = ""});
    // A delay shorter than the timeout is waited out in full, 20 of 30 seconds; a longer one ends
    // at the timeout, 5 of 100 seconds, as Failed. The last case shows that a request that timed
    // out does not hold up the next.
    const struct {
        std::chrono::seconds delay;
        int timeout;
        HttpResponse::Outcome outcome;
        double seconds;
    } cases[] = {
        {0s, 30, HttpResponse::Outcome::Answered, 0},
        {20s, 30, HttpResponse::Outcome::Answered, 20},
        {100s, 5, HttpResponse::Outcome::Failed, 5},
        {0s, 30, HttpResponse::Outcome::Answered, 0},
    };
    for (const auto& each : cases) {
        m_server.Inject({.where = file, .delay = each.delay});
        Fetch(each.timeout);
        m_game.WaitUntil([&] { return m_response.has_value(); }, "the answer");
        EXPECT_EQ(m_response->outcome, each.outcome);
        EXPECT_NEAR(m_answeredAfter, each.seconds, 3.5 * Clock::step);
    }
}

TEST_F(Driver, MessagesArriveInTheNextFrame)
{
    m_server.SetDistances({}); // every frame counts
    m_game.Start({.scene = ""});
    SocketClient socket;
    Connect(socket);
    for (int round = 0; round < 50; ++round) {
        socket.Send("XX{}");
        // Nothing may arrive in the frame of sending; the echo is due after exactly one step.
        ASSERT_FALSE(socket.NextEvent());
        m_game.Run(Clock::step);
        ASSERT_EQ(socket.NextEvent().value().data, "XX{}");
    }
    m_server.Inject({.where = "XX", .delay = 2s});
    socket.Send("XX{}");
    // The delay is 2 seconds, so nothing is there at 1.9, and the message has come by 2.1.
    m_game.Run(1.9);
    EXPECT_FALSE(socket.NextEvent());
    m_game.Run(0.2);
    EXPECT_TRUE(socket.NextEvent());

    m_server.DropConnections();
    m_game.Run(Clock::step);
    EXPECT_FALSE(socket.IsConnected());
}

TEST_F(Driver, BothSidesAgreeOnTheTime)
{
    m_game.Start({.scene = ""});
    const int64_t start = ServerSeconds();
    m_game.Skip(24 * 3600);
    EXPECT_EQ(Clock::UnixSeconds(), start + 24 * 3600);
    EXPECT_EQ(Clock::UnixSeconds(), ServerSeconds());

    std::string notices;
    engine::World::Current().OnBackground.Add(this, [&] { notices += "away "; });
    engine::World::Current().OnReturn.Add(this, [&] { notices += "back"; });
    m_game.Minimise();
    // While the app is minimised the clock moves on by 20 seconds but no frame is run, so the
    // frame number must stay the same.
    const int64_t frame = Clock::Frame();
    m_game.Run(20);
    EXPECT_EQ(Clock::Frame(), frame);
    m_game.Restore();
    EXPECT_EQ(notices, "away back");
    EXPECT_EQ(Clock::UnixSeconds(), start + 24 * 3600 + 20);

    engine::data::WriteFile("note", "");
    m_game.Stop();
    // This hour passes while the app is stopped. After the restart the note must be 1 hour and 0
    // minutes old, which shows that file times follow the same clock.
    m_game.Skip(3600);
    m_game.Restart();
    EXPECT_EQ(Clock::UnixSeconds(), ServerSeconds());
    EXPECT_EQ((DateTime::UtcNow() - engine::data::WrittenAt("note").value()).Minutes(), 0);
    EXPECT_EQ((DateTime::UtcNow() - engine::data::WrittenAt("note").value()).Hours(), 1);
}

TEST_F(Driver, AKillLosesWhatAQuitSavesAndSends)
{
    m_server.SetDistances({}); // so that an answer comes before the end
    static engine::PerRun<int> counter;
    m_game.Start({.scene = ""});
    // Kill has to come first: Quit stores "unsaved", and a Kill after it would still find the
    // value from that pass.
    for (const Exit exit : {Exit::Kill, Exit::Quit}) {
        SocketClient socket;
        Connect(socket);
        m_server.Inject({.where = "XX", .reply = "still waiting"});
        bool hasQuit = false;
        engine::World::Current().OnQuit.Add(this, [&] { hasQuit = true; });
        // The value differs between the two passes, so a leftover from the first cannot satisfy
        // the second. Save must run before "unsaved" is set, or it would store that too.
        Preferences::Instance().Set("saved", int(exit) + 1);
        Preferences::Instance().Save();
        Preferences::Instance().Set("unsaved", 1);
        socket.Send("XX{}");
        // Makes the counter nonzero, so that the 0 after the restart proves a PerRun value is
        // reset even though the variable is static.
        ++*counter;

        m_game.Restart(exit);
        const bool isClean = exit == Exit::Quit;
        EXPECT_EQ(hasQuit, isClean);
        EXPECT_EQ(Preferences::Instance().Int("saved"), int(exit) + 1);
        EXPECT_EQ(Preferences::Instance().Has("unsaved"), isClean);
        // The socket belongs to the test and outlives the restart. The reply is there only if the
        // message still went out on the way down; after a kill some other event must be waiting,
        // since value() throws on an empty optional.
        EXPECT_EQ(socket.NextEvent().value().data == "still waiting", isClean);
        EXPECT_EQ(*counter, 0);
    }
}

TEST_F(Driver, StartsAsTheChosenPlayer)
{
    m_game.Start({.level = 7, .coins = 1234, .settings = {{"Limit", 3}}, .experiments = {{"shop", 2}}});
    const auto settings = engine::device::RemoteSettings::Instance();
    // The remote settings arrive some time after Start, so the checks below have to wait for them.
    // The number 3 is read back as text.
    m_game.WaitUntil([&] { return settings->Text("Limit") == "3"; }, "the remote settings");
    EXPECT_EQ(settings->Text("ActivateLogFile"), "true");
    EXPECT_EQ(common::ExperimentsManager::Instance()->GetValue("shop"), 2);
    EXPECT_EQ(Account().level, 7);
    EXPECT_EQ(Account().coins, 1234);
}

// The log holds every request and message of a run with its time.
TEST(DriverSeed, RepeatsARun)
{
    const auto run = [](uint64_t seed) {
        TestDriver game("DriverSeed", {.seed = seed});
        game.Start();
        game.Run(10);
        // Each server has other ports and keys.
        const std::regex secrets(R"(127\.0\.0\.1:\d+|[0-9a-f]{16,})");
        // The extra random draw shows that both runs also left the generator at the same point,
        // which the log and dump alone might not reveal.
        return std::regex_replace(game.Log(), secrets, "") + game.Dump() +
               std::to_string(engine::data::Random::Shared().Next(1'000'000));
    };
    const std::string first = run(5);
    EXPECT_EQ(run(5), first);
    EXPECT_NE(run(6), first);
}

TEST_F(Driver, PlaysAScriptAndNamesTheLineThatFails)
{
    std::ostringstream output;
    const std::string failure = FailureOf([&] {
        app::PlayScript(R"(# a comment
            view QuestionPopup
            set Question Shall we "play  again"?
            1 expect Question Shall we*
            dump
            click QuestionPopup/[No]
            gone QuestionPopup
            wait QuestionPopup 0.5)",
                        m_game, {}, output);
    });
    EXPECT_PRED_FORMAT2(IsSubstring, "script line 8: cannot see QuestionPopup", failure);
    // The script drops the quotes but keeps the two spaces between them; the text reaches the
    // output through the dump command.
    EXPECT_PRED_FORMAT2(IsSubstring, "\"Shall we play  again?\"", output.str());
}

}
