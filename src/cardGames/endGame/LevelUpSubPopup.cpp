/*
 * Plays the phase for a new level. Setup fills the popup and must come before Play, because it
 * takes the amount that will fly. Play starts the clip, the clip calls FlyComet, and once the
 * coins have landed the popup offers a video or closes. OnCloseLevelUp and Skip can both end the
 * phase, and they share m_isClosed so that the next phase is asked for once.
 */
#include "cardGames/endGame/LevelUpSubPopup.h"

#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/endGame/SummaryWidgets.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/base/Log.h"
#include "common/goods/GoodsListView.h"
#include "common/goods/GoodsText.h"
#include "engine/ui/EnterKey.h"

namespace cardGames {

static constexpr int mostGoodsInARow = 4; // between the badge and the edge of the screen

REGISTER_COMPONENT(LevelUpSubPopup, m_level, m_reward, m_goods, m_skipButton, m_bottomText, m_videoGroup,
                   m_videoText, FlyComet, OnWatchVideo, OnCloseLevelUp)

Ref<ModularEndGameOverlay> LevelUpSubPopup::Overlay() const
{
    return Object()->GetAbove<ModularEndGameOverlay>();
}

void LevelUpSubPopup::Setup(const LevelData& data)
{
    m_level->SetText(std::to_string(data.level));
    const auto& reward = data.levelBonus;
    m_coinsAmount = reward ? reward->goodsList->CoinsValue() : 0;
    m_reward->Object()->SetActive(m_coinsAmount > 0);
    if (!reward)
        return LogError("The new level has no reward to show");
    m_reward->SetBalance(m_coinsAmount, ShowsCoinSprite());
    const int cells = reward->goodsList->CountOfGoods();
    if (cells == 0 || !m_goods)
        return;
    // Six goods make 4 columns and (6 + 4 - 1) / 4 = 2 rows. The return above keeps columns from
    // being 0 in the division.
    const int columns = std::min(cells, mostGoodsInARow);
    const int rows = (cells + columns - 1) / columns;
    const float side = m_goods->Size().y;
    // The cells are square, with the area's height as their side. The area stops growing at three
    // rows, though the list gets them all: 14 goods make 4 rows in a height of 3.
    m_goods->SetSize({float(columns) * side, float(std::min(rows, 3)) * side});
    GoodsListView::Make(m_goods)->InitGoodsListView(*reward->goodsList, {.columns = columns, .rows = rows});
}

void LevelUpSubPopup::Play()
{
    Log("playing level up");
    Overlay()->FadeSelf(false);
    CardGamesSoundsController::Instance()->LevelUp();
    Object()->SetActive(true);
    Get<motion::Animator>()->SetTrigger("levelUp");
}

void LevelUpSubPopup::FlyComet()
{
    // Set before the flight starts, so that a Skip from now on does not add the same coins again.
    m_areCoinsSent = true;
    if (m_coinsAmount > 0)
        Overlay()->FlyCoinsComet(m_coinsAmount, m_reward->GetOrigin(),
                                 {this, &LevelUpSubPopup::OfferVideoOrClose}, 0);
    else
        OfferVideoOrClose();
}

void LevelUpSubPopup::OfferVideoOrClose()
{
    // Skip may have closed the popup while the coins flew. No video is offered then, and
    // OnCloseLevelUp returns at once.
    const auto video = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::RewardedVideoLevelUp, 0);
    if (!m_isClosed && video && video->isEntitled && HasBannerAt(levelUpVideoBonusBannerLocation) &&
        AppLovinAdController::MayShowAds())
        ShowVideoButton(*video);
    else
        OnCloseLevelUp();
}

void LevelUpSubPopup::ShowVideoButton(const Bonus& videoBonus)
{
    m_videoText->SetText(Format(m_videoText->Pattern(), GoodsText::OfPrize(*videoBonus.imsGoodsList)));
    m_videoGroup->SetActive(true);
    m_bottomText->SetText("No thanks");
    m_skipButton->Object()->SetActive(true);
    m_reward->Object()->SetActive(false);
    // The popup's own button now declines the video, so the overlay's button for skipping steps
    // aside until the popup closes.
    Overlay()->EnableSkipButton(false);
}

Routine LevelUpSubPopup::OnWatchVideo()
{
    m_reward->Object()->SetActive(m_coinsAmount > 0);
    m_videoGroup->SetActive(false);
    m_bottomText->SetText("Click to go on");
    m_skipButton->SetInteractable(false);
    co_await NextFrame();
    AppLovinAdController::Instance()->ShowRewardVideo("LevelUpSubPopup",
                                                      Bonus::BonusTypes::RewardedVideoLevelUp, {}, {},
                                                      nullptr, PopupManager::AddMode::ShowAndKeep);
    // The button stays locked for a second after the video is asked for, so a hasty click does not
    // close the popup.
    co_await Seconds(1);
    m_skipButton->SetInteractable(true);
}

Routine LevelUpSubPopup::OnCloseLevelUp()
{
    if (std::exchange(m_isClosed, true))
        co_return;
    Get<motion::Animator>()->Play("Level_Up_Fade");
    Overlay()->FadeSelf(true);
    Overlay()->EnableSkipButton(true);
    // The next phase starts while this one is still fading; the object is switched off half a
    // second later.
    EndGameController::Instance()->PlayNextPhase();
    co_await RealSeconds(0.5);
    Disable();
}

void LevelUpSubPopup::OnBack()
{
    ui::EnterKey::PressIfInReach(m_skipButton);
}

void LevelUpSubPopup::Skip()
{
    if (!Object()->IsActive())
        return Play(); // Nothing else tells what the level brings, so only its own time is cut short.
    if (std::exchange(m_isClosed, true))
        return;
    // Coins that never took off go to the header without a flight.
    if (!m_areCoinsSent)
        Overlay()->AddAmountToCoinbox(m_coinsAmount);
    Overlay()->FadeSelf(true, 0);
    Disable();
    EndGameController::Instance()->PlayNextPhase();
}

}
