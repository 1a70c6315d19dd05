#include "features/framework/host/FeatureController.h"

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
    TemplatePointer info =
        ReadTemplate(R"(<object name="Info"><button name="Close"><CloseButton/></button></object>)");
};
REGISTER_COMPONENT(Views)
class Controller final : public FeatureController {
public:
    explicit Controller(const GameAdapters& host, std::string url = {})
        : FeatureController(host, "Test", std::move(url))
    {
        onClosePrompt.Add(this, [this] { ++closed; });
    }

    using FeatureController::LockInteraction;
    using FeatureController::OnErrorReceived;
    using FeatureController::Send;

    std::function<bool()> prepare = [] { return true; };
    std::function<void()> fill = [] {};
    int filled = 0;
    int closed = 0;

protected:
    Task<> Refresh() override { co_return; }
    Task<bool> PrepareScreen() override
    {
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
    FeatureControllerTest() { host->contentContainers = {SceneObject::Make("Views")->Add<Views>()}; }

    bool Open()
    {
        controller.OpenPopup();
        world.Run(20);
        return controller.IsOpen();
    }

    Ref<TestHost> host = SceneObject::Make("Host")->Add<TestHost>();
    Controller controller{host->All()};
};

TEST_F(FeatureControllerTest, OpensItsScreenOnce)
{
    controller.OpenPopup();
    controller.OpenPopup();
    world.Run(0.5);
    EXPECT_EQ(host->loadingPopups, 1);
    world.Run(1);
    controller.OpenPopup();
    world.Run(2);
    EXPECT_TRUE(controller.IsOpen());
    EXPECT_EQ(controller.filled, 1);
    EXPECT_EQ(host->loadingPopups, 0);
    EXPECT_EQ(host->messages, 0);
}

TEST_F(FeatureControllerTest, GivesUpCompletelyWhenAStepFails)
{
    const auto fail = [] { throw Error("broken"); };
    const std::tuple<const char*, std::function<void()>, int> cases[] = {
        {"the server refuses", [&] { controller.prepare = [] { return false; }; }, 0},
        {"the preparation fails", [&] { controller.prepare = [&]() -> bool { return fail(), false; }; }, 1},
        {"there are no views", [&] { host->contentContainers.clear(); }, 1},
        {"the session ends while the screen waits", [&] { host->dropsScreens = true; }, 0},
        {"the screen can't be filled", [&] { controller.fill = fail; }, 1},
    };
    const auto views = host->contentContainers;
    for (const auto& [name, spoil, messages] : cases) {
        SCOPED_TRACE(name);
        host->messages = 0;
        spoil();
        EXPECT_FALSE(Open());
        EXPECT_EQ(host->loadingPopups, 0);
        EXPECT_EQ(host->messages, messages);
        EXPECT_FALSE(host->popup);

        // Nothing of the failure remains.
        controller.prepare = [] { return true; };
        controller.fill = [] {};
        host->contentContainers = views;
        host->dropsScreens = false;
        EXPECT_TRUE(Open());
        controller.ExitFeature();
    }
}

TEST_F(FeatureControllerTest, EndsAnOpeningThatThePlayerCancels)
{
    controller.OpenPopup();
    world.Run(0.5);
    host->cancelLoading();
    EXPECT_EQ(host->loadingPopups, 0);
    world.Run(20);
    EXPECT_FALSE(controller.IsOpen());
    EXPECT_TRUE(controller.isInteractable());
    EXPECT_EQ(host->messages, 0);
    EXPECT_TRUE(Open());
}

TEST_F(FeatureControllerTest, ReportsTheClosingOnceWhoeverClosesIt)
{
    const std::function<void()> cases[] = {
        [&] { controller.ExitFeature(); },
        [&] { host->popup->BackClicked.Raise(); },
        [&] { host->popup->Object()->Destroy(); },
    };
    for (const auto& close : cases) {
        controller.closed = 0;
        ASSERT_TRUE(Open());
        const auto screen = host->popup;
        close();
        controller.ExitFeature();
        EXPECT_FALSE(controller.GetSubView<CloseButton>());
        // The next screen opens while this one fades out.
        EXPECT_TRUE(Open());
        EXPECT_EQ(controller.closed, 1);
        EXPECT_FALSE(screen);
        controller.ExitFeature();
    }
}

TEST_F(FeatureControllerTest, OpensTheExplanationOverTheScreen)
{
    ASSERT_TRUE(Open());
    const auto screen = host->popup;
    for (const bool withButton : {true, false}) {
        controller.OpenInfo();
        world.Run(0.1);
        const auto button = controller.GetSubView<CloseButton>();
        ASSERT_TRUE(button);
        withButton ? button->OnClick().Raise() : screen->BackClicked.Raise();
        EXPECT_FALSE(button);
        EXPECT_TRUE(controller.IsOpen());
    }
    controller.ExitFeature();

    controller.OpenInfo();
    world.Run(0.1);
    const auto info = host->popup;
    info->Object()->GetBelow<CloseButton>()->OnClick().Raise();
    world.Run(3);
    EXPECT_FALSE(info);
}

TEST_F(FeatureControllerTest, ReadsAReplyOrReportsWhyNot)
{
    engine::net::HttpClient http;
    engine::net::LoopbackServer server;
    Controller sender(host->All(), server.Address(""));
    const Query<int> draw{{.Command = "draw"}, [](const Json& reply) { return reply.Need<int>("ball"); }};

    const std::tuple<const char*, std::optional<int>, const char*> cases[] = {
        {R"({"draw":{"sts":"S","ball":5}})", 5, ""},
        {R"({"draw":{"sts":"F","eNr":3}})", {}, "returned 'Insufficient Entry Fee' error"},
        {R"({"draw":{"sts":"F","eNr":99}})", {}, "returned error status 99"},
        {R"({"draw":{"sts":"S"}})", {}, "ball"},
        {"", {}, "Server response is null"},
    };
    for (const auto& [reply, ball, error] : cases) {
        host->errors = {""};
        std::optional<int> received;
        bool isDone = false;
        const auto receive = [&]() -> Task<> {
            received = co_await sender.Send(draw);
            isDone = true;
        };
        receive();
        server.AnswerHttp(Http(reply));
        for (int i = 0; i < 5000 && !isDone; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            world.Run(1.0 / 60);
        }
        EXPECT_TRUE(isDone);
        EXPECT_EQ(received, ball);
        EXPECT_NE(host->errors.back().find(error), std::string::npos) << host->errors.back();
    }
}

TEST_F(FeatureControllerTest, TellsThePlayerOnlyWhenHeWaits)
{
    controller.OnErrorReceived("getActivePlan", "no plan");
    EXPECT_EQ(host->messages, 0);
    {
        const auto lock = controller.LockInteraction();
        EXPECT_FALSE(controller.isInteractable());
        controller.OnErrorReceived("draw", "refused");
        controller.OnErrorReceived("getUserPlanProgress", "refused too"); // He knows already.
    }
    EXPECT_TRUE(controller.isInteractable());
    EXPECT_EQ(host->messages, 1);
    EXPECT_EQ(host->errors, (std::vector<std::string>{"no plan", "refused", "refused too"}));
}

}
