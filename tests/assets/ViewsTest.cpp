#include "support/Scenario.h"

#include "app/driver/ViewStage.h"
#include "common/popups/PopupBase.h"
#include "engine/content/Assets.h"
#include "engine/scene/Screen.h"

namespace {

using namespace engine::aliases;

// Unknown classes, fields, paths, operations and art are errors on the console, which fail a scenario.
class EveryView : public Scenario, public testing::WithParamInterface<std::string> {};
class EveryScene : public EveryView {};

TEST_P(EveryView, IsSoundAndReadable)
{
    game.Start({.scene = ""});
    const auto view = game.OpenView(GetParam());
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
}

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
