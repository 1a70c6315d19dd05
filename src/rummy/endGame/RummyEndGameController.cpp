/*
 * Runs what follows a match: it shows the results, plays their phases in a fixed order, credits
 * the goods and carries out the player's next choice. A match result leads to
 * InitializeEndGamePhases, which works out the awards, lets other features add to a plan, and
 * queues the phases. The goods are credited by the last phase, or by CloseWithTheTable if the
 * table goes away first. m_outcome, the overlay of the results, is shared by all these steps and
 * also marks that a sequence has been set up.
 */
#include "rummy/endGame/RummyEndGameController.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/contests/ContestsController.h"
#include "cardGames/endGame/AwardingSummaryBase.h"
#include "cardGames/endGame/EndGameExtraData.h"
#include "cardGames/endGame/EndGameUserControls.h"
#include "cardGames/endGame/LevelUpSubPopup.h"
#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/endGame/StarsSummaryView.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/services/CardGamesStateController.h"
#include "cardGames/table/TableViewBase.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "foundation/SignIn.h"
#include "rummy/match/MatchServices.h"
#include "rummy/startup/LobbyEntry.h"
#include "rummy/store/RummyVoucherController.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hud/GameMenuView.h"

namespace rummy {

REGISTER_COMPONENT(RummyEndGameController)

namespace {

using Position = EndOfMatch::Position;

constexpr int numberOfPlayers = 2;
constexpr int firstExperimentWithLongGuide = 12;
constexpr int lastGuidedGame = 4;

// Any outcome that is not listed counts as a loss.
EndAs EndAsOf(MatchResult::Outcome outcome)
{
    switch (outcome) {
    case MatchResult::Outcome::Win:
        return EndAs::Win;
    case MatchResult::Outcome::Quit:
        return EndAs::Quit;
    case MatchResult::Outcome::OpponentQuit:
        return EndAs::OpponentQuit;
    default:
        return EndAs::Lose;
    }
}

// The table and the active match are both dereferenced, so this has to run while they still exist.
EndGameAwards AwardsOf(EndAs endAs, const EndGameExtraData& data)
{
    const RummyTable& table = *Models().GetTable();
    const RummySitAndGoMatch& match = *Models().ActiveRummyMatch();
    const auto [own, other] = table.score;
    StarsDataContainer stars(match, &table, own, other, false);
    // With a voucher, the stars are worked out as for a match without a buy-in.
    if (Ending().UsedVoucher())
        stars.buyIn = 0;

    SideBetContainer sideBet;
    if (match.PaysForPoints())
        sideBet = {match, table, data.additionalPayout, Models().user->GetCoins()};
    // Someone's quitting costs the match's fixed penalty, whatever the score. Otherwise the points
    // are the gap between the scores: 100 against 64 gives 36, and so does 64 against 100.
    sideBet.OverridePoints(IsQuit(endAs) ? match.coins4PointsQuitPenaltyPoints : std::abs(own - other));
    return {endAs, data.xpPayout, sideBet, stars, data.coinsPayout};
}

// This waits for the end of the sequence, because a new deck opens a popup. The player is told of the goods
// that no row of the results has shown.
void CreditGoods(const EndGameExtraData& data, const std::vector<EndOfMatch::SummaryRow>& rows)
{
    if (data.isTold)
        return;
    const IMSGoodsList& goods = *data.imsGoodsList;
    IMSGoodsList shown, others;
    // Each kind goes as a whole into one of two lists. It counts as shown only if a row has the
    // same kind and a count above zero, so a row that stands at 0 still leaves its goods to the
    // popup.
    for (const auto& [kind, count] : goods.GetGoodsTypeList()) {
        IMSGoodsList& list =
            std::ranges::any_of(rows, [=](const auto& row) { return row.goods == kind && row.count() > 0; })
                ? shown
                : others;
        for (int i = 0; i < count; ++i)
            list = list + goods.Entry(kind, i);
    }
    if (!shown.IsEmpty())
        Balances::AddGoods(shown);
    if (!others.IsEmpty())
        GoodsReceivedPopup::Tell(Balances::AddGoods(others));
    // The bonus for a new level is a list of its own, apart from the goods above, and is added
    // here without a popup.
    if (data.levelData && data.levelData->levelBonus)
        Balances::AddGoods(*data.levelData->levelBonus->goodsList);
}

int PlayedGames()
{
    return Models().GetUser()->GetTotalGamesPlayed();
}

}

void RummyEndGameController::OnFirstFrame()
{
    InitAnswerContainer(numberOfPlayers);
    // The opponent may have quit and refused before the table shows a later round. After a reconnection, the
    // server repeats the answers.
    MatchLife::RoundStarted.Add(this, [this](const MatchLife::RoundStart& round) {
        if (round.isFirstRound || round.isReconnect)
            InitAnswerContainer(numberOfPlayers);
    });
    Ending().OnMatchResult.Add(this, &RummyEndGameController::OnMatchResult);
    GameServer().OnRematchAnswer.Add(this, &EndGameController::HandleRematchAnswer);
    // The seat at the results is lost with the connection. The server may have begun the rematch already.
    GameServer().SocketDisconnectedEvent.Add(this,
                                             [this] { HandleRematchAnswer(GameController::client, false); });
}

// --- the sequence

void RummyEndGameController::OnMatchResult(const MatchResult& result)
{
    InitializeEndGamePhases(EndAsOf(result.outcome), *result.data);
}

void RummyEndGameController::InitializeEndGamePhases(EndAs endAs, const EndGameExtraData& data)
{
    // A second result is ignored while the overlay of the first exists, which keeps the phases and
    // the goods from being doubled.
    if (m_outcome)
        return;
    EndGameController::InitializeEndGamePhases(endAs, data);

    const EndGameAwards awards = AwardsOf(endAs, data);
    ModularEndGameOverlay::Result result{endAs, awards.starsData.has_value(), Models().GetTable()->score};
    if (const auto table = TableViewBase::Instance()) {
        result.table = table->GetTableBG();
        result.tableIcon = table->GetTableIcon();
    }
    result.isTold = data.isTold;
    m_outcome = OverlaysManager::Instance()->Show<ModularEndGameOverlay>(false, {}, result);
    m_outcome->endGameUserControls->Init(rematchEnabled && Ending().allowRematch);
    if (IsWon(endAs))
        AnalyticsController::Instance()->LogEvent("Share_wingame", {{"type", "Shown"}});

    EndOfMatch::Plan plan{awards, data};
    // The listeners fill in the rows and phases of the plan, so this has to come before anything
    // below reads them.
    EndOfMatch::Planning.Raise(plan);
    const auto summary = m_outcome->SetAwards(awards);
    // The rows are copied into the callback, because the plan is local and is gone by the time the
    // phase starts.
    summary->PhaseStarted.Add(this, [summary, rows = plan.rows] { summary->SetRows(rows); });
    // This must be asked before the square brackets below are used: on a map they create a missing
    // entry, and contains would then be true.
    summary->keepsHeader = plan.phases.contains(Position::PiggyDeposit);

    // The order of these calls is the order of the sequence. Steps without content are filled with
    // an empty phase in the helpers, so the later ones keep their places.
    AddPhase(m_outcome);
    AddStarsPhase(awards);
    AddPhase(summary);
    AddLevelUpPhase(data);
    AddFeaturePhase(plan.phases[Position::PiggyDeposit]);
    AddFeaturePhase(plan.phases[Position::AdHocMissions]);
    AddPhase({this, &RummyEndGameController::UnlockContent});
    AddFeaturePhase(plan.phases[Position::Contest]);
    AddEmptyPhase();
    AddFeaturePhase(plan.phases[Position::Quest]);
    AddFeaturePhase(plan.phases[Position::MissionProgress]);
    AddFeaturePhase(plan.phases[Position::Topical]);
    // The function holds copies of the data and the rows, since it is called long after this
    // method has returned. It has two users: the last phase below and CloseWithTheTable.
    const auto creditGoods = [data, rows = plan.rows] { CreditGoods(data, rows); };
    // The goods are credited before control returns to the player. CloseWithTheTable relies on
    // that order when it takes a returned control to mean that they have been credited.
    AddPhase({m_outcome.Get(), [this, creditGoods] {
                  creditGoods();
                  m_outcome->ReturnControlToUser();
              }});
    if (plan.phases.contains(Position::RaceLeaderboard))
        AddFeaturePhase(plan.phases[Position::RaceLeaderboard]);
    StartPhases();
    CloseWithTheTable(creditGoods);
}

// Overlays outlive scenes, and the results must not. A panel above them may lead to another table before they
// have been played to their end.
Routine RummyEndGameController::CloseWithTheTable(std::function<void()> creditGoods)
{
    // The wait ends when either the overlay or the table screen is gone. Both are captured now, so
    // a table opened later does not count as this one.
    const auto isOver = [outcome = m_outcome, table = TableViews::Screen()] { return !outcome || !table; };
    const auto outcome = m_outcome;
    // This is taken before the wait, so that the check afterwards is about the sign-in under which
    // the match ended.
    const foundation::SignIn signIn;
    co_await Until(isOver);
    // If the overlay went first, there is nothing left to close. If the table went first, goods
    // not yet credited are credited before the phases are reset and the overlays hidden.
    if (outcome) {
        if (!outcome->HasReturnedControl() && signIn.IsPresent()) // A login has told them already.
            creditGoods();
        ResetPhases();
        OverlaysManager::Instance()->HideAllOverlays();
    }
}

void RummyEndGameController::AddStarsPhase(const EndGameAwards& awards)
{
    // A match without stars, or one that ended by quitting, still takes up a phase.
    if (!awards.starsData || IsQuit(awards.endAs)) {
        AddEmptyPhase();
        return;
    }
    m_outcome->starsSummary->SetData(awards.endAs == EndAs::Win, *awards.starsData);
    AddPhase(m_outcome->starsSummary);
}

void RummyEndGameController::AddLevelUpPhase(const EndGameExtraData& data)
{
    const auto& levelUp = data.levelData;
    if (!levelUp) {
        AddEmptyPhase();
        return;
    }
    m_outcome->levelUpSubPopup->Setup(*levelUp);
    AddPhase(m_outcome->levelUpSubPopup);

    // The avatars are told of the new level while the sequence is being built, not when the level
    // phase plays.
    MAvatarController::Instance()->UserLeveledUp(
        CardGamesStateController::Instance()->GetLastLevelInAvatarCreatorPopup(), Models().user->GetLevel());
}

void RummyEndGameController::UnlockContent()
{
    // Without a contest, the lobby announces new tables when the player is back there.
    const auto contests = ContestsController::Instance();
    if (contests && !contests->contests.OngoingContests().empty())
        LobbyEntry::Instance()->HandleUnlockTable();
    EndOfMatch::UnlockingContent.Raise();
    EndGameController::UnlockContent();
}

// --- the table

bool RummyEndGameController::VerifyCloseMenuPanel()
{
    const auto table = TableViews::Screen();
    // The menu is looked up below the table's screen each time. The answer is false only if there
    // is no table or no menu, not if the menu was closed already.
    const auto menu = table ? table->Object()->GetBelow<GameMenuView>() : nullptr;
    if (menu)
        menu->CloseMenuPanel(false);
    return bool(menu);
}

void RummyEndGameController::RefreshTable()
{
    if (const auto animation = TableViews::Animation())
        animation->HideAndDestroyToRefresh(false);
}

// --- the player's choice

std::string RummyEndGameController::PriceOfNextMatch() const
{
    const auto match = Models().ActiveRummyMatch();
    // Without an active match there is no price, and the text is empty.
    return match ? RummyVoucherController::Instance()->PriceOf(*match) : "";
}

void RummyEndGameController::NewMatch()
{
    Ending().GoOnAt(Models().ActiveRummyMatch());
}

void RummyEndGameController::ReturnToLobby()
{
    // Three steps are chained here: the rematch is declined, then the lobby scene is loaded, and
    // only on arrival is LobbyEntry told. The last step is tied to the life of this controller.
    const auto arrived = WhileAlive(this, [] { LobbyEntry::Instance()->OnBackToLobbyAfterGame(); });
    Ending().RematchDeclined([arrived] { Scenes().LoadLobbyScene(arrived, false); });
}

void RummyEndGameController::OnRematch(Callback<> doIfRematch)
{
    // If another game at this table is not possible, no request is sent and the callback is not
    // called.
    if (!Game().CanPlayAgainAtTable())
        return;
    Ending().SendRequestRematch();
    doIfRematch();
}

bool RummyEndGameController::IsFirstMatch() const
{
    // The match that has just ended is already in the total, so the first one gives 1 and not 0.
    return PlayedGames() == 1;
}

bool RummyEndGameController::ShowsPlayAgainHint() const
{
    // From experiment group 12 on, the hint stays through the fourth game: 4 played games show it,
    // 5 do not. Lower groups see it only while totalNumOfGames is 0.
    return Game().experimentFTUE >= firstExperimentWithLongGuide ? PlayedGames() <= lastGuidedGame
                                                                 : Models().totalNumOfGames == 0;
}

}
