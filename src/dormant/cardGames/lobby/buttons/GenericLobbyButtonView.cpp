#include "dormant/cardGames/lobby/buttons/GenericLobbyButtonView.h"

#include "common/base/Log.h"
#include "common/goods/GoodsListItemView.h"
#include "engine/ui/Badge.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(GenericLobbyButtonView, m_goodsOnTop)

namespace {

constexpr double lowestMomentumShown = 2;
constexpr int largestCount = 99;

}

void GenericLobbyButtonView::SetButtonFromData(const GenericLobbyButtonData& data)
{
    const LobbyButtonState state = data.LobbyButtonNewState;
    if (state == LobbyButtonState::Uninitialzed)
        return;
    ShowIcon(data);
    Object()->Find("ComingSoon")->SetActive(state == LobbyButtonState::ComingSoon);
    Object()->Find("Closed")->SetActive(state == LobbyButtonState::Closed);
    Object()->Find("Ended")->SetActive(state == LobbyButtonState::Ended);
    Object()->Find("Lock")->SetActive(state == LobbyButtonState::Locked);
    Need<ui::Label>("Lock/Level")->SetText(data.LockText);
    ShowIndicators(state == LobbyButtonState::Running ? data : GenericLobbyButtonData());

    CurrentMetaType = data.ButtonMetaType;
    ButtonStateChanged.Raise();
}

void GenericLobbyButtonView::ClearSelf()
{
    GenericLobbyButtonData empty;
    empty.LobbyButtonNewState = LobbyButtonState::ComingSoon;
    SetButtonFromData(empty);
}

void GenericLobbyButtonView::ShowIcon(const GenericLobbyButtonData& data)
{
    const auto button = Get<ui::Button>();
    if (data.OnclickAction)
        button->OnClick.Assign(this, data.OnclickAction);
    button->SetInteractable(data.IsInteractable);
    const ui::StateSprites& sprites = data.buttonSpritesStates;
    button->SetSprites(sprites);
    button->SetLook(sprites.highlighted || sprites.pressed || sprites.selected ? ui::StateLook::Sprites
                                                                               : ui::StateLook::Tint);

    const auto icon = Need<ui::Image>("Thing");
    icon->Object()->SetActive(bool(data.ButtonIcon));
    icon->SetSprite(data.ButtonIcon);
    if (data.IconDeltaSize != Vector2())
        icon->Object()->SetSize(data.IconDeltaSize);
    else if (data.ButtonIcon)
        icon->SetNativeSize();
    icon->Object()->SetAnchoredPosition(data.ButtonIconPosition);

    Need<ui::Label>("Name")->SetText(data.BottomText);
    Need<ui::RichLabel>("TextOnIcon")->SetText(data.TextOnIcon);
}

void GenericLobbyButtonView::ShowIndicators(const GenericLobbyButtonData& data)
{
    Object()->Find("New")->SetActive(data.ShouldShowNewIcon);
    Object()->Find("Collect")->SetActive(data.ShouldShowCollect);
    Need<ui::Badge>("Counter")->SetText(data.CounterIndicatorAmount);

    Object()->Find("Progress")->SetActive(data.ShouldShowProgressBar);
    Need<ui::Image>("Progress/Fill")->SetFill(data.ProgressAmountFill);
    Need<ui::Label>("Progress/Text")->SetText(data.ProgressAmountText);

    m_timerRoutine.Stop();
    const int64_t secondsLeft = data.TimeLeftGetterFunc ? data.TimeLeftGetterFunc() : 0;
    Object()->Find("EndsIn")->SetActive(secondsLeft > 0);
    if (secondsLeft > 0) {
        m_timerRoutine = DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(secondsLeft)),
                                             Need<ui::Label>("EndsIn"), "ENDS IN: ", data.OnTimerEnded);
    }

    m_momentumRoutine.Stop();
    Object()->Find("Momentum")->SetActive(false);
    if (data.ShouldShowMomentum && data.MomentumFactor >= lowestMomentumShown && Object()->IsShown()) {
        Need<ui::Badge>("Momentum")->SetText(data.MomentumText);
        m_momentumRoutine = ShowMomentum(data.TimeLeftMomemntumGetterFunc());
    }

    engine::Destroy(m_goodsOnTopClone);
    if (data.ShouldShowItemOnTop && data.goodsOnTop.GoodsList)
        ShowGoods(data.goodsOnTop);
}

Routine GenericLobbyButtonView::ShowMomentum(int64_t seconds)
{
    Log(Format("running momentum timer in quest button for {0} seconds", seconds));
    co_await RealSeconds(double(seconds));
    Object()->Find("Momentum")->SetActive(false);
}

void GenericLobbyButtonView::ShowGoods(const GoodsListOnLobbyButtonData& goods)
{
    m_goodsOnTopClone = m_goodsOnTop->Make(Object());
    m_goodsOnTopClone->SetAnchors(goods.AnchorsMin, goods.AnchorsMax);
    m_goodsOnTopClone->SetSizeDelta(goods.SizeDelta);
    m_goodsOnTopClone->SetAnchoredPosition(goods.GoOnTopPos);
    m_goodsOnTopClone->SetLocalScale(goods.Scale);
    const auto [type, index] = goods.GoodsList->GetTypeFromGoods();
    m_goodsOnTopClone->Get<GoodsListItemView>()->Init(goods.GoodsList, type, index, true, true);
}

void GenericLobbyButtonView::UpdateIndicatorAmount(int numOfIndicated)
{
    if (numOfIndicated > largestCount)
        Need<ui::Badge>("Counter")->SetText(Format("+{0}", largestCount));
    else
        Need<ui::Badge>("Counter")->SetCount(numOfIndicated);
}

}
