#include "support/Scenario.h"

#include "app/driver/ViewStage.h"
#include "common/popups/PopupBase.h"
#include "engine/content/Assets.h"
#include "engine/scene/Screen.h"

namespace {

using namespace engine::aliases;

// Unknown classes, fields, paths, operations and art are errors on the console, and so among the problems.
std::vector<std::string> ProblemsOf(const std::string& name, app::Driver& game)
{
    try {
        engine::Screen::SetWindow(1600, 900);
        const auto view = game.OpenView(name);
        const auto popup = view ? view->Get<common::PopupBase>() : nullptr;
        if (popup)
            game.Run(0.6);
        game.CheckLabels("at 16:9");
        engine::Screen::SetWindow(1024, 768);
        game.Run(2 * Clock::Step);
        game.CheckLabels("at 4:3");

        const auto isClosed = [&] { return !popup || popup->IsClosing(); };
        if (!isClosed() && game.IsVisible("CloseButton")) {
            game.Click("CloseButton", 3);
            game.WaitUntil(isClosed, "the close button to close the popup", 3);
        }
        engine::Destroy(view);
        game.Run(Clock::Step);
        return game.TakeProblems();
    } catch (const app::DriverFailure& failure) {
        auto problems = game.TakeProblems();
        problems.push_back(failure.what());
        return problems;
    }
}

// The views share one game, because a start costs far more than a view.
class EveryView : public testing::TestWithParam<std::string> {
protected:
    static void TearDownTestSuite() { game.reset(); }

    static inline std::optional<TestDriver> game;
};

TEST_P(EveryView, IsSoundAndReadable)
{
    if (game && ProblemsOf(GetParam(), *game).empty())
        return;
    // An earlier view may be to blame, so only a fresh game decides.
    game.emplace("EveryView." + GetParam());
    game->Start({.scene = ""});
    for (const std::string& problem : ProblemsOf(GetParam(), *game))
        ADD_FAILURE() << problem;
}

class EveryScene : public Scenario, public testing::WithParamInterface<std::string> {};

TEST_P(EveryScene, CanBeFilled)
{
    game.Start({.scene = GetParam()});
    game.Run(1);
}

std::vector<std::string> ViewNames()
{
    engine::content::SetAssetsFolder(AssetsFolder);
    return app::ViewStage::AllNames();
}

std::vector<std::string> SceneNames()
{
    engine::content::SetAssetsFolder(AssetsFolder);
    return engine::content::ListAssets("scenes", ".xml");
}

std::string TestName(const testing::TestParamInfo<std::string>& info)
{
    std::string name = info.param;
    std::ranges::replace_if(
        name, [](unsigned char letter) { return !std::isalnum(letter); }, '_');
    return name;
}

INSTANTIATE_TEST_SUITE_P(, EveryView, testing::ValuesIn(ViewNames()), TestName);
INSTANTIATE_TEST_SUITE_P(, EveryScene, testing::ValuesIn(SceneNames()), TestName);

}
