/*
 * Drives a FeatureController through opening, failing, closing, server replies and the end of a
 * plan, with TestHost in the place of the game. Controller overrides the steps of an opening; its
 * prepare and fill functions let a test spoil a step, and its counters show which steps ran.
 * FindScreen and FindInfo take their templates from Views, which the fixture hands to the host. An
 * opening proceeds while m_world.Run advances the simulated time, so a test starts an action, runs
 * the world and then checks the controller and the host.
 */
#include "features/framework/screen/FeatureController.h"

#include "engine/WorldTest.h"
#include "engine/net/HttpClient.h"
#include "features/framework/TestHost.h"
#include "features/framework/views/CloseButton.h"
#include "support/LoopbackServer.h"
#include "support/ReadTemplate.h"

namespace features::controllerTest {

class Views final : public TollgroveContentContainerBase {
    COMPONENT(Views)

public:
    TemplatePointer screen = ReadTemplate(R"(<object name="Screen"/>)");
    // Only this template has a CloseButton, so GetSubView<CloseButton>() finds one while the
    // explanation is shown and none on the bare screen.
    TemplatePointer info =
        ReadTemplate(R"(<object name="Info"><button name="Close"><CloseButton/></button></object>)");
};
REGISTER_COMPONENT(Views)
class Controller final : public FeatureController {
public:
    explicit Controller(const GameAdapters& host, std::string url = {})
        : FeatureController(host, "Test", std::move(url))
    {
        OnClosePrompt.Add(this, [this] { ++closed; });
    }

    using FeatureController::LockInteraction;
    using FeatureController::OnErrorReceived;
    using FeatureController::Send;
    using FeatureController::TakePlan;

    std::function<bool()> prepare = [] { return true; };
    // ForgetPlan clears this. The tests read it with std::exchange, which sets it back to true for
    // the next check in the same step.
    bool hasPlan = true;
    std::function<void()> fill = [] {};
    int filled = 0;
    int closed = 0;

protected:
    Task<> Refresh() override { co_return; }
    void ForgetPlan() override { hasPlan = false; }
    std::string ClosedMessage() const override { return "It has ended."; }
    Task<bool> PrepareScreen() override
    {
        // This second keeps the opening under way long enough to be disturbed: after 0.5 seconds a
        // test still finds the loading popup and can cancel it.
        co_await engine::Seconds(1);
        co_return prepare();
    }
    std::string SkinPath() const override { return {}; }
    Task<TemplatePointer> FindScreen() override { co_return (co_await GetContentContainer<Views>())->screen; }
    Task<TemplatePointer> FindInfo() override { co_return (co_await GetContentContainer<Views>())->info; }
    void FillScreen(const Ref<SceneObject>& content) override
    {
        EXPECT_EQ(content->Name(), "Screen");
        ++filled;
        fill();
    }
};

class FeatureControllerTest : public WorldTest {
protected:
    FeatureControllerTest() { m_host->contentContainers = {SceneObject::Make("Views")->Add<Views>()}; }

    bool Open()
    {
        m_controller.OpenPopup();
        m_world.Run(20);
        return m_controller.IsOpen();
    }

    Ref<TestHost> m_host = SceneObject::Make("Host")->Add<TestHost>();
    // Must stay below m_host, because members are initialized in the order of their declaration
    // and this one calls m_host->All().
    Controller m_controller{m_host->All()};
};

TEST_F(FeatureControllerTest, OpensItsScreenOnce)
{
    m_controller.OpenPopup();
    m_controller.OpenPopup();
    m_world.Run(0.5);
    EXPECT_EQ(m_host->loadingPopups, 1);
    m_world.Run(1);
    m_controller.OpenPopup();
    m_world.Run(2);
    EXPECT_TRUE(m_controller.IsOpen());
    EXPECT_EQ(m_controller.filled, 1);
    EXPECT_EQ(m_host->loadingPopups, 0);
    EXPECT_EQ(m_host->messages, 0);
}

TEST_F(FeatureControllerTest, GivesUpCompletelyWhenAStepFails)
{
    const auto fail = [] { throw Error("broken"); };
    const std::tuple<const char*, std::function<void()>, int> cases[] = {
        {"there is nothing to open", [&] { m_controller.prepare = [] { return false; }; }, 1},
        {"the preparation fails", [&] { m_controller.prepare = [&]() -> bool { return fail(), false; }; }, 1},
        {"there are no views", [&] { m_host->contentContainers.clear(); }, 1},
        {"the session ends while the screen waits", [&] { m_host->dropsScreens = true; }, 0},
        {"the screen can't be filled", [&] { m_controller.fill = fail; }, 1},
    };
    // A copy, because one case clears the host's list and the next opening needs it back.
    const auto views = m_host->contentContainers;
    for (const auto& [name, spoil, messages] : cases) {
        SCOPED_TRACE(name);
        m_host->messages = 0;
        spoil();
        EXPECT_FALSE(Open());
        EXPECT_EQ(m_host->loadingPopups, 0);
        EXPECT_EQ(m_host->messages, messages);
        EXPECT_FALSE(m_host->popup);

        // Nothing of the failure remains.
        m_controller.prepare = [] { return true; };
        m_controller.fill = [] {};
        m_host->contentContainers = views;
        m_host->dropsScreens = false;
        EXPECT_TRUE(Open());
        m_controller.ExitFeature();
    }
}

TEST_F(FeatureControllerTest, EndsAnOpeningThatThePlayerCancels)
{
    m_controller.OpenPopup();
    m_world.Run(0.5);
    m_host->cancelLoading();
    EXPECT_EQ(m_host->loadingPopups, 0);
    // Runs far beyond the one second of PrepareScreen, so a preparation that had survived the
    // cancelling would open the screen here.
    m_world.Run(20);
    EXPECT_FALSE(m_controller.IsOpen());
    EXPECT_TRUE(m_controller.IsInteractable());
    EXPECT_EQ(m_host->messages, 0);
    EXPECT_TRUE(Open());
}

TEST_F(FeatureControllerTest, ReportsTheClosingOnceWhoeverClosesIt)
{
    const std::function<void()> cases[] = {
        [&] { m_controller.ExitFeature(); },
        [&] { m_host->popup->BackClicked.Raise(); },
        [&] { m_host->popup->Object()->Destroy(); },
    };
    for (const auto& close : cases) {
        m_controller.closed = 0;
        ASSERT_TRUE(Open());
        const auto screen = m_host->popup;
        close();
        // The screen is closed already, whichever case closed it, so this second call must not
        // raise OnClosePrompt again; closed has to be 1 at the end.
        m_controller.ExitFeature();
        EXPECT_FALSE(m_controller.GetSubView<CloseButton>());
        // The next screen opens while this one fades out.
        EXPECT_TRUE(Open());
        EXPECT_EQ(m_controller.closed, 1);
        EXPECT_FALSE(screen);
        m_controller.ExitFeature();
    }
}

TEST_F(FeatureControllerTest, OpensTheExplanationOverTheScreen)
{
    ASSERT_TRUE(Open());
    const auto screen = m_host->popup;
    // The first round closes the explanation with its own button, the second with the Back of the
    // screen's popup. Either way the screen below must stay open.
    for (const bool withButton : {true, false}) {
        m_controller.OpenInfo();
        m_world.Run(0.1);
        const auto button = m_controller.GetSubView<CloseButton>();
        ASSERT_TRUE(button);
        withButton ? button->OnClick().Raise() : screen->BackClicked.Raise();
        EXPECT_FALSE(button);
        EXPECT_TRUE(m_controller.IsOpen());
    }
    m_controller.ExitFeature();

    m_controller.OpenInfo();
    m_world.Run(0.1);
    const auto info = m_host->popup;
    info->Object()->GetBelow<CloseButton>()->OnClick().Raise();
    m_world.Run(3);
    EXPECT_FALSE(info);
}

TEST_F(FeatureControllerTest, ReadsAReplyOrReportsWhyNot)
{
    engine::net::HttpClient http;
    engine::net::LoopbackServer server;
    Controller sender(m_host->All(), server.Address(""));
    // The function gets the object under the command's name, not the whole reply. Need throws when
    // "ball" is missing, which turns a successful status into an error.
    const Query<int> draw{{.command = "draw"}, [](const Json& reply) { return reply.Need<int>("ball"); }};

    // The last two may have been carried out.
    const std::tuple<std::string, std::optional<int>, const char*, const char*> cases[] = {
        {Http(R"({"draw":{"sts":"S","ball":5}})"), 5, "", ""},
        {Http(R"({"draw":{"sts":"F","eNr":3}})"),
         {},
         "returned 'Insufficient Entry Fee' error",
         "be done now"},
        {Http(R"({"draw":{"sts":"F","eNr":99}})"), {}, "returned error status 99", "be done now"},
        {Http(R"({"draw":{"sts":"F","eNr":1}})"), {}, "'Plan Does Not Exist'", "It has ended"},
        {Http("", "503 Busy"), {}, "Server has not answered", "did not answer"},
        {Http(R"({"draw":{"sts":"S"}})"), {}, "ball", "answer was lost"},
        {Http(""), {}, "Server has not answered", "answer was lost"},
    };
    for (const auto& [reply, ball, error, message] : cases) {
        SCOPED_TRACE(reply);
        // One entry has to be there, since errors.back() is read below even if the case reports no
        // error.
        m_host->errors = {""};
        m_host->lastMessage.clear();
        sender.TakePlan(1, {.endDate = Clock::UnixSeconds() + 1000});
        std::optional<int> received;
        bool isDone = false;
        // The coroutine uses the captures of this lambda after it has been suspended, so the
        // lambda needs a name and must live until isDone is set; a temporary would leave them
        // dangling.
        const auto receive = [&]() -> Task<> {
            const auto lock = sender.LockInteraction(); // The player waits.
            received = co_await sender.Send(draw);
            isDone = true;
        };
        receive();
        server.AnswerHttp(reply);
        // The server answers in real time and the world runs in simulated time, so each pass gives
        // a millisecond to one and a frame to the other. All 5000 passes make about 83 simulated
        // seconds, well before the plan's end at 1000.
        for (int i = 0; i < 5000 && !isDone; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            m_world.Run(1.0 / 60);
        }
        EXPECT_TRUE(isDone);
        EXPECT_EQ(received, ball);
        EXPECT_NE(m_host->errors.back().find(error), std::string::npos) << m_host->errors.back();
        EXPECT_NE(m_host->lastMessage.find(message), std::string::npos) << m_host->lastMessage;
        // The string_view makes this a comparison of characters; two plain pointers would be
        // compared by address. Only the reply that the plan doesn't exist may make the controller
        // forget it.
        EXPECT_EQ(std::exchange(sender.hasPlan, true), error != std::string_view("'Plan Does Not Exist'"));
    }
}

TEST_F(FeatureControllerTest, TheEndOfAPlanLeavesTheNextOne)
{
    ASSERT_TRUE(Open());
    const int64_t now = Clock::UnixSeconds();
    m_controller.TakePlan(1, {.endDate = now + 5});
    {
        // The first plan ends after 5 seconds, but the lock is held for 10, so the closing has to
        // wait. It follows within a second of the lock's release.
        const auto turn = m_controller.LockInteraction();
        m_controller.TakePlan(2, {.endDate = now + 1000});
        m_world.Run(10);
        EXPECT_TRUE(m_controller.IsOpen());
    }
    m_world.Run(1);
    EXPECT_FALSE(m_controller.IsOpen());
    EXPECT_FALSE(std::exchange(m_controller.hasPlan, true));
    // ForgetPlan has to run once more when plan 3 comes, which shows that the controller still
    // held plan 2 after plan 1 had ended.
    m_controller.TakePlan(3, {.endDate = now + 2000});
    EXPECT_FALSE(m_controller.hasPlan) << "The second one has been forgotten with the first.";
}

TEST_F(FeatureControllerTest, TellsThePlayerOnlyWhenHeWaits)
{
    m_controller.OnErrorReceived("getActivePlan", "no plan", {});
    EXPECT_EQ(m_host->messages, 0);
    {
        const auto lock = m_controller.LockInteraction();
        EXPECT_FALSE(m_controller.IsInteractable());
        // Under the lock the first error gives a message and the second doesn't, while the host's
        // error list receives both, as well as the one from before the lock.
        m_controller.OnErrorReceived("draw", "refused", {});
        m_controller.OnErrorReceived("getUserPlanProgress", "refused too", {}); // He knows already.
    }
    EXPECT_TRUE(m_controller.IsInteractable());
    EXPECT_EQ(m_host->messages, 1);
    EXPECT_EQ(m_host->errors, (std::vector<std::string>{"no plan", "refused", "refused too"}));
}

}
