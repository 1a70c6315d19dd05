/*
 * Fills the table's header from the match, the table's state and the stars data. UpdateMatchInfo
 * is the main entry: it shows the round, and on a full refresh also the stakes and the help
 * button, and then subscribes to the table. From there OnTableStateEnter keeps the help button in
 * step with the round. The stars part stands apart and reads its data afresh for the multiplier
 * and for the tooltip.
 */
#include "rummy/table/hud/HeaderView.h"

#include "foundation/Wording.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/hud/GameMenuView.h"

#include "cardGames/endGame/StarsAwardingSummaryView.h"
#include "common/services/LoggerController.h"

#include "engine/data/Text.h"
#include "rummy/guide/HowToPlayPopup.h"

namespace rummy {

namespace {

// Help is offered between the scripted first games and the point at which the player knows the game.
constexpr int minGamesToShowHowToPlayButton = 2;
constexpr int maxGamesToShowHowToPlayButton = 7;

bool IsStarsTable()
{
    const auto match = Models().ActiveRummyMatch();
    return match && match->IsStarsMatch();
}

// The multiplier of the first threshold that the gap has not reached.
size_t StarsTier(const StarsDataContainer& stars)
{
    // A gap equal to a threshold has reached it. With thresholds 10 and 20, a gap of 5 gives index
    // 0, 10 gives 1 and 25 gives 2, capped at the last multiplier. The thresholds must ascend, and
    // the multipliers must not be empty, or size() - 1 would wrap around.
    const auto above = std::ranges::upper_bound(stars.thresholds, stars.pointsGap);
    return std::min(size_t(above - stars.thresholds.begin()), stars.multipliers.size() - 1);
}

}

REGISTER_COMPONENT(HeaderView, m_targetTitle, m_targetText, m_betText, m_roundNumberText, m_howToPlayButton,
                   menuView, m_sendLogBtn, m_multiplierHeaderHolder, m_multiplierText, m_goldStar,
                   m_starsTooltip, m_starsSummary, ShowHowToPlay, OnStarsClick, HideStarsTooltip, SendLog)

void HeaderView::OnFirstFrame()
{
    FixSendLogsButton();
}

// --- the match

void HeaderView::UpdateMatchInfo(bool refreshEverything)
{
    // An active match is required here, whereas the table may still be missing; then the round
    // text keeps its value.
    const RummySitAndGoMatch& match = *Models().ActiveRummyMatch();
    if (const auto table = Models().GetTable())
        ShowRound(match, table->currRound);
    if (!refreshEverything)
        return;
    const int games = Models().GetUser()->gamesPlayed.ginGamesPlayed;
    // Both limits are included, so a Gin player with 2 to 7 games sees the button, except in the
    // tutorial.
    m_howToPlayButton->Object()->SetActive(match.gameType == GameType::Gin && !Game().IsInTutorial() &&
                                           games >= minGamesToShowHowToPlayButton &&
                                           games <= maxGamesToShowHowToPlayButton);
    ShowStakes(match);
    ListenToTableEvents();
}

void HeaderView::ShowRound(const RummySitAndGoMatch& match, int round)
{
    using enum RummySitAndGoMatch::RoundKind;
    const auto kind = match.KindOfRound(round);
    const bool isLimited = match.winType != WinType::Points;
    // Round 2 of 3 reads "2/3". A match decided by points has no fixed number of rounds, so it
    // shows just "2".
    m_roundNumberText->SetText(kind == Extra ? "Extra"
                               : isLimited   ? Format("{0}/{1}", round, match.numOfRounds)
                                             : std::to_string(round));
    m_roundNumberText->SetColour(ui::Theme::GetColour(kind == Last || kind == Extra ? "gold" : "cream"));
}

// The first column names what wins the match, or the format of a match that one round decides.
void HeaderView::ShowStakes(const RummySitAndGoMatch& match)
{
    // With WinType::Both and one round, the points target cannot outlast that round, so the match
    // counts as one by rounds.
    const bool isByRounds =
        match.winType == WinType::Rounds || (match.winType == WinType::Both && match.numOfRounds == 1);
    const bool isSudden = match.target == 1;
    const bool isSingle = isSudden || (isByRounds && match.numOfRounds == 1);
    // Three rounds give "Winner" and "Top score", one round gives "Match" and "Single". A target
    // of 1 also gives "Match", with "Turbo" for that variant, whatever the win type.
    m_targetTitle->SetText(isSingle ? "Match" : isByRounds ? "Winner" : "Target");
    m_targetText->SetText(isSudden && match.subVariant == SubVariant::Turbo ? "Turbo"
                          : isSingle                                        ? "Single"
                          : isByRounds                                      ? "Top score"
                                       : wording::Count(match.target, "point"));
    m_betText->SetText(wording::ShortCoins(match.buyIn));
}

void HeaderView::ListenToTableEvents()
{
    // Dropping the former subscription first keeps a repeated call from adding the handler twice,
    // and lets a rematch switch to its new table.
    StopListeningToTableEvents();
    m_table = Models().GetTable();
    if (!m_table)
        return;
    m_table->OnStateEnter.Add(this, &HeaderView::OnTableStateEnter);
    // The event reports later changes, so the present state is applied by hand.
    OnTableStateEnter(m_table->State());
}

void HeaderView::StopListeningToTableEvents()
{
    // The member is cleared in the same step, so a second call does nothing. The temporary pointer
    // keeps the table alive until the handler is removed.
    if (m_table)
        std::exchange(m_table, nullptr)->OnStateEnter.RemoveAllOf(this);
}

void HeaderView::OnTableStateEnter(RummyGameState state)
{
    m_howToPlayButton->SetInteractable(state != RummyGameState::EndRound && state != RummyGameState::EndGame);
}

// --- buttons

void HeaderView::CloseMenuIfOpen()
{
    menuView->CloseMenuPanel(true);
}

void HeaderView::ShowHowToPlayButton()
{
    m_howToPlayButton->Object()->SetActive(true);
}

void HeaderView::ShowHowToPlay()
{
    HowToPlayPopup::Open();
}

void HeaderView::OnGoingToBackground()
{
    CloseMenuIfOpen();
    Object()->SetActive(false);
}

void HeaderView::OnReturningToGame()
{
    Object()->SetActive(true);
}

void HeaderView::FixSendLogsButton()
{
    const auto models = RummyModelManager::Instance();
    const auto ids = engine::data::Split(Settings().GetSetting("UserLogEnabledIds", ""), ",");
    // Ids are compared as whole texts, so 12 does not match 123. Until the user is loaded the
    // button stays hidden, and this has to be called again afterwards.
    m_sendLogBtn->SetActive(models && models->user &&
                            std::ranges::count(ids, std::to_string(models->user->userId)) > 0);
}

void HeaderView::SendLog()
{
    LoggerController::Instance()->OnSendLog();
}

// --- stars

void HeaderView::ShowOrHideStarsStatus(bool flag)
{
    m_starsTooltip->SetActive(false);
    m_multiplierHeaderHolder->SetActive(flag && IsStarsTable());
}

void HeaderView::UpdateButtonStarsMultiplier()
{
    m_starsTooltip->SetActive(false);
    if (!IsStarsTable())
        return;
    const StarsDataContainer stars = Models().GetStarsDataInGame();
    m_multiplierHeaderHolder->SetActive(true);
    // Without multipliers the header shows a factor of 1, and StarsTier is not called.
    m_multiplierText->SetText(
        wording::Times(stars.multipliers.empty() ? 1 : stars.multipliers[StarsTier(stars)]));
    // A tie also shows the gold star.
    m_goldStar->SetActive(stars.playersPoints >= stars.opponentsPoints);
}

void HeaderView::OnStarsClick()
{
    const StarsDataContainer stars = Models().GetStarsDataInGame();
    // A second click closes the open tooltip. Without multipliers there is nothing to summarise,
    // so it stays closed.
    if (m_starsTooltip->IsActive() || stars.multipliers.empty())
        return HideStarsTooltip();
    m_starsTooltip->SetActive(true);
    for (const auto& former : m_starsSummary->Children())
        former->Destroy();
    const auto summary = Template::Find("endGame/parts/PointGap")->Make(m_starsSummary);
    summary->Get<StarsAwardingSummaryTooltipView>()->Setup(stars, nullptr);
}

}
