#include "support/EveryView.h"

namespace {

TEST_P(EveryView, IsSoundAndReadable)
{
    Check();
}

class EveryScene : public Scenario, public testing::WithParamInterface<std::string> {};

TEST_P(EveryScene, CanBeFilled)
{
    m_game.Start({.scene = GetParam()});
    m_game.Run(1);
}

std::vector<std::string> SceneNames()
{
    engine::content::SetAssetsFolder(assetsFolder);
    return engine::content::ListAssets("scenes", ".xml");
}

INSTANTIATE_TEST_SUITE_P(, EveryView, testing::ValuesIn(EveryView::Names()), TestName);
INSTANTIATE_TEST_SUITE_P(, EveryScene, testing::ValuesIn(SceneNames()), TestName);

}
