#include "qa/kit/KitWidgets.h"

#include "common/goods/IMSGoodsList.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/scene/Members.h"
#include "engine/ui/Image.h"
#include "rummy/widgets/TooltipsBuilder.h"

namespace qa {

using motion::Ease;
using ui::Image;

REGISTER_COMPONENT(KitWidgets, m_goods, m_tables, m_menu, ShowGoods, Hint, HintWithClip, Transition,
                   ShowTable, ShowMenu)

SpritePointer KitWidgets::SampleArt::GetTopicalIcon() const
{
    return ui::Theme::Sprites().Find("thing/compass");
}

void KitWidgets::OnFirstFrame()
{
    ShowGoods(60);
    ShowTable("3");
}

void KitWidgets::ShowGoods(int points)
{
    auto goods = std::make_shared<IMSGoodsList>();
    goods->topicalItems.push_back({1, points});
    goods->lootBoxes.emplace_back();
    const GoodsListType types[] = {GoodsListType::TopicalPoints, GoodsListType::LootBoxes};
    for (size_t i = 0; i < m_goods.size(); ++i)
        m_goods[i]->Init(goods, types[i], 0, true, true);
}

void KitWidgets::Hint(bool isLong)
{
    TooltipsBuilder(&*Object()->Root())
        .CreateEmptyBox(isLong ? Position::TopRight : Position::Bottom, 460, isLong ? 190 : 100)
        .SetText(isLong ? "Draw from the stock, or take the card that <b>Aldous</b> has thrown. Then throw "
                          "one of yours: the round goes on until somebody knocks."
                        : "Draw a card",
                 24)
        .SetShowAnimation(0.3F, Ease::OutBack)
        .SetHideAnimation(0.2F, Ease::InQuad)
        .SetLimitTime(isLong ? 6 : 3)
        .GetView()
        ->Show();
}

void KitWidgets::HintWithClip()
{
    TooltipsBuilder(&*Object()->Root(), *Template::Find("qa/kit/Hint"))
        .SetWaitAndEndTimes(0.8F, 0.5F)
        .GetView()
        ->Show();
}

void KitWidgets::Transition(bool isFromGame)
{
    Change(isFromGame);
}

Routine KitWidgets::Change(bool isFromGame)
{
    const auto loader = BaseAsyncSceneLoader::Instance();
    using Scene = BaseAsyncSceneLoader::ActiveScene;
    loader->currentScene = isFromGame ? Scene::Game : Scene::Lobby;
    const auto transition = Template::Make("startup/Transition");
    co_await Seconds(2);
    loader->animateTransitionOut();
    co_await Seconds(0.45);
    transition->Destroy();
    loader->currentScene = Scene::Loader;
}

void KitWidgets::ShowTable(const std::string& zone)
{
    m_tables->FireInvokeForItem(zone);
}

}
