/*
 * Fills the panel that shows what a stars match paid or cost, and the tooltip that explains its
 * multiplier. Init comes first: it stores the outcome and the coins that StampStar, FlyComets and
 * ShowCoinsLimitReached read later. A win shows a payout of zero until StampStar writes the coins
 * and moves the star onto its target, after which the comets fly. A loss shows its final amount
 * from the start and has no star to move.
 */
#include "cardGames/endGame/StarsAwardingSummaryView.h"

#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/endGame/StarsProgressBar.h"
#include "cardGames/endGame/SummaryWidgets.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "foundation/Wording.h"

namespace cardGames {

// --- the tooltip

REGISTER_COMPONENT(StarsAwardingSummaryTooltipView, m_winnerPoints, m_winnerIndicator, m_loserPoints,
                   m_loserIndicator, m_pointsGap, m_gapLoseFont, m_bar)

void StarsAwardingSummaryTooltipView::Setup(const StarsDataContainer& starsData,
                                            const ModularEndgameAvatars* avatarsData)
{
    // Without avatar data the labels use the wording for two single players.
    const bool hasTeams = avatarsData && avatarsData->AvatarsCount() > 3;
    // A tie counts as won, so at 10 to 10 the player takes the winner's labels.
    const bool won = starsData.playersPoints >= starsData.opponentsPoints;
    const auto points = [](int count) { return wording::Count(count, "point"); };

    (won ? m_winnerIndicator : m_loserIndicator)->SetText(hasTeams ? "Your team" : "You");
    (won ? m_winnerPoints : m_loserPoints)->SetText(points(starsData.playersPoints));
    (won ? m_loserIndicator : m_winnerIndicator)->SetText(hasTeams ? "Opponents" : "Opponent");
    (won ? m_loserPoints : m_winnerPoints)->SetText(points(starsData.opponentsPoints));
    m_pointsGap->SetText(std::to_string(starsData.pointsGap));
    if (!won)
        m_pointsGap->SetMaterial(m_gapLoseFont);
    // The last argument turns the animation off, so the bar is complete after Init and needs no
    // call to Fill.
    m_bar->Init(won, starsData.thresholds, starsData.multipliers, starsData.pointsGap, false);
}

void StarsAwardingSummaryTooltipView::ResetData()
{
    m_bar->ResetData();
}

// --- the summary

REGISTER_COMPONENT(StarsAwardingSummaryView, m_winPanel, m_winStarMultiplier, m_targetPosition,
                   m_loseStarMultiplier, m_matchPayout, m_payoutCaption, m_tooltipButton, m_tooltip,
                   m_tooltipOpQuitButton, m_maxCoinsTooltip)

void StarsAwardingSummaryView::Init(const EndGameAwards& awards, const ModularEndgameAvatars* avatarsData)
{
    AwardingSummaryBase::Init(awards);
    m_won = IsWon(awards.endAs);
    m_coinsAmount = awards.coinsPayout;
    // The stars data is dereferenced here on a win, and below for each end that is not a quit, so
    // it must be set in those cases.
    m_maxCoinsReached = m_won && awards.starsData->maximumCoinsReached;

    m_winPanel->SetActive(m_won);
    m_loseStarMultiplier->Object()->SetActive(!m_won);
    (m_won ? m_winStarMultiplier : m_loseStarMultiplier)
        ->Init(awards.multiplier, m_won, GoldStarView::NeedsSmallFont(awards.multiplier));
    m_matchPayout->SetText(wording::ShortAmount(m_won ? 0 : -awards.starsTotalLoss));
    if (!m_won) {
        m_matchPayout->SetMaterial("raised");
        m_payoutCaption->SetText("Coins lost");
    }

    m_tooltipOpQuitButton->SetActive(awards.endAs == EndAs::OpponentQuit);
    // After a quit the tooltip is not filled, so the button that opens it has to be hidden as
    // well.
    m_tooltipButton->SetActive(!IsQuit(awards.endAs));
    if (!IsQuit(awards.endAs))
        m_tooltip->Setup(*awards.starsData, avatarsData);
}

void StarsAwardingSummaryView::StampStar(bool animate)
{
    if (!m_won) {
        if (animate)
            FlyComets();
        return;
    }
    const Ref<SceneObject> star = m_winStarMultiplier->Object();
    // Both ways share one sequence; a time of 0 puts the star on its target without visible
    // movement.
    const double time = animate ? 0.5 : 0;
    m_matchPayout->SetText(wording::ShortAmount(m_coinsAmount));
    motion::Sequence(this)
        .Append(motion::Move(star, m_targetPosition->LocalPosition(), time))
        .Join(motion::Rotate(star, m_targetPosition->LocalRotation(), time))
        .Join(motion::Scale(star, m_targetPosition->LocalScale(), time))
        .Join(motion::Fade(star, 1, time * 0.35).Ease(motion::Ease::Linear))
        .Ease(motion::Ease::InSine)
        .Then(this,
              [this, animate] {
                  // Without animation the star just sparkles: the sound, the punch and the comets
                  // are left out.
                  m_winStarMultiplier->Sparkle();
                  if (!animate)
                      return;
                  CardGamesSoundsController::Instance()->endGameStarStamp();
                  motion::PunchScale(m_matchPayout->Object(), 0.2F, 0.4, 0);
                  FlyComets();
              })
        .Play();
}

void StarsAwardingSummaryView::FlyComets()
{
    HandleItemRewards();
    FlyXpComet();
    if (m_won)
        Overlay()->FlyCoinsComet(m_coinsAmount, m_winPanel, {}, m_initialCometDelay);
}

Routine StarsAwardingSummaryView::ShowCoinsLimitReached()
{
    if (!m_maxCoinsReached)
        co_return;
    m_maxCoinsTooltip->SetActive(true);
    motion::Fade(m_maxCoinsTooltip, 1, 0.3).From(0.F);
    motion::Scale(m_maxCoinsTooltip, 1, 0.3).From(0.01F);
    co_await Seconds(4.5);
    motion::Fade(m_maxCoinsTooltip, 0, 0.22);
    // Awaiting the scale is enough, since the fade beside it lasts equally long; the tooltip must
    // not be deactivated before both end.
    co_await motion::Scale(m_maxCoinsTooltip, 0, 0.22);
    m_maxCoinsTooltip->SetActive(false);
}

}
