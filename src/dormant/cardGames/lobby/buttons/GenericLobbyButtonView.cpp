/*
 * Draws a lobby button from a record and holds no knowledge of the feature behind it.
 * SetButtonFromData passes the record to ShowIcon in every state but Uninitialized, switches the
 * object that marks the state, and gives ShowIndicators either the record or, outside Running, a
 * blank one. Countdown, momentum wait and goods clone belong to the last record drawn, so
 * ShowIndicators ends the old ones before it starts new ones. UpdateIndicatorAmount changes the
 * counter alone, between two records.
 */
#include "dormant/cardGames/lobby/buttons/GenericLobbyButtonView.h"

#include "common/base/Log.h"
#include "common/goods/GoodsListItemView.h"
#include "engine/ui/Badge.h"
#include "foundation/DateUtils.h"

namespace cardGames {

REGISTER_COMPONENT(GenericLobbyButtonView, m_goodsOnTop)

namespace {

// Inclusive: a factor of 2 passes the test in ShowIndicators, 1.9 does not.
constexpr double lowestMomentumShown = 2;
constexpr int largestCount = 99;

}

void GenericLobbyButtonView::SetButtonFromData(const GenericLobbyButtonData& data)
{
    const LobbyButtonState state = data.lobbyButtonNewState;
    // Returns before anything is touched, so the old look, currentMetaType and the running timers
    // stay, and no event is raised.
    if (state == LobbyButtonState::Uninitialized)
        return;
    ShowIcon(data);
    Object()->Find("ComingSoon")->SetActive(state == LobbyButtonState::ComingSoon);
    Object()->Find("Closed")->SetActive(state == LobbyButtonState::Closed);
    Object()->Find("Ended")->SetActive(state == LobbyButtonState::Ended);
    Object()->Find("Lock")->SetActive(state == LobbyButtonState::Locked);
    Need<ui::Label>("Lock/Level")->SetText(data.lockText);
    // In other states a default record is drawn instead of skipping the call. That blanks the
    // counter, hides the marks, stops both routines and removes goods left from an earlier Running
    // record.
    ShowIndicators(state == LobbyButtonState::Running ? data : GenericLobbyButtonData());

    // Set before the event, so that a listener of ButtonStateChanged reads the type of the new
    // record.
    currentMetaType = data.buttonMetaType;
    ButtonStateChanged.Raise();
}

void GenericLobbyButtonView::ClearSelf()
{
    GenericLobbyButtonData empty;
    // A fresh record is Uninitialized and would be ignored, so a drawable state must be set. The
    // record also resets currentMetaType to its default, and ButtonStateChanged is raised.
    empty.lobbyButtonNewState = LobbyButtonState::ComingSoon;
    SetButtonFromData(empty);
}

void GenericLobbyButtonView::ShowIcon(const GenericLobbyButtonData& data)
{
    const auto button = Get<ui::Button>();
    // An empty function is not assigned, since it would replace the action that the button already
    // has.
    if (data.onClickAction)
        button->OnClick.Assign(this, data.onClickAction);
    button->SetInteractable(data.isInteractable);
    const ui::StateSprites& sprites = data.buttonSpritesStates;
    button->SetSprites(sprites);
    // One of the three state sprites is enough to choose Sprites; only when all are missing does
    // the button fall back to Tint.
    button->SetLook(sprites.highlighted || sprites.pressed || sprites.selected ? ui::StateLook::Sprites
                                                                               : ui::StateLook::Tint);

    const auto icon = Need<ui::Image>("Thing");
    icon->Object()->SetActive(bool(data.buttonIcon));
    icon->SetSprite(data.buttonIcon);
    // The sprite is set first because the native size is taken from it. A record with neither size
    // nor icon leaves the size alone, as the icon is hidden then.
    if (data.iconDeltaSize != Vector2())
        icon->Object()->SetSize(data.iconDeltaSize);
    else if (data.buttonIcon)
        icon->SetNativeSize();
    icon->Object()->SetAnchoredPosition(data.buttonIconPosition);

    Need<ui::Label>("Name")->SetText(data.bottomText);
    Need<ui::RichLabel>("TextOnIcon")->SetText(data.textOnIcon);
}

void GenericLobbyButtonView::ShowIndicators(const GenericLobbyButtonData& data)
{
    Object()->Find("New")->SetActive(data.shouldShowNewIcon);
    Object()->Find("Collect")->SetActive(data.shouldShowCollect);
    Need<ui::Badge>("Counter")->SetText(data.counterIndicatorAmount);

    Object()->Find("Progress")->SetActive(data.shouldShowProgressBar);
    Need<ui::Image>("Progress/Fill")->SetFill(data.progressAmountFill);
    Need<ui::Label>("Progress/Text")->SetText(data.progressAmountText);

    // The old countdown must end first, or two of them would write to the same label. A record
    // without a getter counts as 0 seconds, which hides EndsIn and starts no timer.
    m_timerRoutine.Stop();
    const int64_t secondsLeft = data.timeLeftGetterFunc ? data.timeLeftGetterFunc() : 0;
    Object()->Find("EndsIn")->SetActive(secondsLeft > 0);
    if (secondsLeft > 0) {
        m_timerRoutine = DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(secondsLeft)),
                                             Need<ui::Label>("EndsIn"), "Ends in ", data.onTimerEnded);
    }

    m_momentumRoutine.Stop();
    Object()->Find("Momentum")->SetActive(false);
    if (data.shouldShowMomentum && data.momentumFactor >= lowestMomentumShown && Object()->IsShown()) {
        Need<ui::Badge>("Momentum")->SetText(data.momentumText);
        m_momentumRoutine = ShowMomentum(data.timeLeftMomentumGetterFunc());
    }

    // Removed on each call, whether or not goods follow, so that clones do not pile up on the
    // button.
    engine::Destroy(m_goodsOnTopClone);
    if (data.shouldShowItemOnTop && data.goodsOnTop.goodsList)
        ShowGoods(data.goodsOnTop);
}

// Waits in real seconds and then hides Momentum. ShowIndicators stops this routine before it draws
// the next record, so an old wait does not hide what a newer record shows.
Routine GenericLobbyButtonView::ShowMomentum(int64_t seconds)
{
    Log(Format("running momentum timer in quest button for {0} seconds", seconds));
    co_await RealSeconds(double(seconds));
    Object()->Find("Momentum")->SetActive(false);
}

// Needs a non-null goods list, which ShowIndicators has checked. The layout comes wholly from the
// record, so the template's own anchors, size, position and scale do not matter.
void GenericLobbyButtonView::ShowGoods(const GoodsListOnLobbyButtonData& goods)
{
    m_goodsOnTopClone = m_goodsOnTop->Make(Object());
    m_goodsOnTopClone->SetAnchors(goods.anchorsMin, goods.anchorsMax);
    m_goodsOnTopClone->SetSizeDelta(goods.sizeDelta);
    m_goodsOnTopClone->SetAnchoredPosition(goods.goOnTopPos);
    m_goodsOnTopClone->SetLocalScale(goods.scale);
    const auto [type, index] = goods.goodsList->GetTypeFromGoods();
    m_goodsOnTopClone->Get<GoodsListItemView>()->Init(goods.goodsList, type, index, true, true);
}

void GenericLobbyButtonView::UpdateIndicatorAmount(int numOfIndicated)
{
    // The cap itself is still shown as a count: 99 goes to SetCount, while 100 becomes "+99".
    if (numOfIndicated > largestCount)
        Need<ui::Badge>("Counter")->SetText(Format("+{0}", largestCount));
    else
        Need<ui::Badge>("Counter")->SetCount(numOfIndicated);
}

}
