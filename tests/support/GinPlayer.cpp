#include "support/GinPlayer.h"

#include "common/popups/PopupManager.h"
#include "engine/scene/Screen.h"
#include "rummy/match/GameController.h"
#include "rummy/match/TableViews.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/rules/RummyHandTools.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/table/DrawFromDeckButtonView.h"
#include "rummy/table/OppoHandCardsInfo.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/TableGraphicsLoader.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hud/PlayerView.h"

using namespace rummy;
using engine::Screen;

namespace {

constexpr double frame = Clock::Step;
constexpr double cardsComeToRest = 0.3;
constexpr double longestWait = 120;

CardsList FacesOf(const CardViews& views)
{
    CardsList cards;
    for (const auto& view : views) {
        const bool showsIt =
            view->GetImage()->Sprite() == TableGraphicsLoader::Instance()->CardModelToSprite(view->CardModel);
        cards.push_back(showsIt ? view->CardModel : Card());
    }
    return cards;
}

std::string Sorted(CardsList cards)
{
    std::ranges::sort(cards, {}, &Card::GetHashCode);
    return cards.ToString();
}

GinHand Best(const CardsList& cards, bool isDiscarding)
{
    return RummyHandTools::ArrangeOptimalHand(cards, isDiscarding, AceRankMeldMode::AceLow);
}

}

void GinPlayer::Join(int table, const server::MatchSetup& setup)
{
    m_game.Server().PrepareMatch(setup);
    const auto offer = RummyModelManager::Instance()->GetSingleRummyMatch(std::to_string(table));
    if (!offer)
        throw app::DriverFailure(Format("the lobby has no table {0}", table));
    LobbyController::Instance()->ConnectToTable(offer);
    m_game.WaitUntil([] { return TableViews::Screen() && !GameController::Instance()->GameEnded; },
                     "the table");
}

// --- waiting

std::optional<GinPlayer::Turn> GinPlayer::CurrentTurn() const
{
    const auto match = m_game.Server().MatchOf(app::Driver::PlayerId);
    if (!match || match->winner)
        return Turn::MatchOver;
    if (match->round.phase == server::Phase::BetweenRounds)
        return Turn::RoundOver;

    const auto view = TableViews::Animation();
    const auto game = GameController::Instance();
    if (!view || !view->GetTableModel() || game->IsInReconnect || view->CardInTransit ||
        view->ShuffleView->IsOpponentDiscarding() || PopupManager::Instance()->IsPopupShown() ||
        match->round.toMove != OwnSeat())
        return std::nullopt;
    switch (view->GetTableModel()->State()) {
    case RummyGameState::PlayerPass:
        return Turn::PassOrTake;
    case RummyGameState::PlayerTurnDraw:
        return Turn::Draw;
    case RummyGameState::PlayerTurnDiscard:
        return Turn::Discard;
    default:
        return std::nullopt;
    }
}

GinPlayer::Turn GinPlayer::WaitForTurn()
{
    std::optional<Turn> turn;
    while (!turn) {
        m_game.WaitUntil([this] { return CurrentTurn().has_value(); }, "the player's turn", longestWait);
        m_game.Run(cardsComeToRest);
        turn = CurrentTurn();
    }
    if (turn < Turn::RoundOver)
        ExpectScreenEqualsServer();
    return *turn;
}

void GinPlayer::WaitForNextRound()
{
    const auto isDealt = [this] {
        const auto view = TableViews::Animation();
        const auto table = view ? view->GetTableModel() : nullptr;
        return Match().round.phase != server::Phase::BetweenRounds && table &&
               (table->IsPlayerTurn() || table->IsOpponentTurn());
    };
    m_game.WaitUntil(isDealt, "the next round", longestWait);
}

void GinPlayer::Expect(std::initializer_list<Turn> turns)
{
    const Turn turn = WaitForTurn();
    if (std::ranges::find(turns, turn) == turns.end())
        throw app::DriverFailure(Format("the move does not fit the turn, which is of kind {0}", int(turn)));
}

void GinPlayer::WaitForAnswer()
{
    const auto table = TableViews::Animation()->GetTableModel();
    m_game.WaitUntil([&] { return table->State() != RummyGameState::WaitingForAck; }, "the server's answer");
}

// --- gestures

void GinPlayer::Tap(Vector2 point)
{
    m_game.Press(point);
    m_game.Release();
}

void GinPlayer::Drag(Vector2 from, Vector2 to)
{
    constexpr int steps = 8;
    m_game.Press(from);
    for (int step = 1; step <= steps; ++step)
        m_game.MoveTo(from + (to - from) * (float(step) / steps));
    m_game.Run(frame);
    m_game.Release();
}

void GinPlayer::Take(Vector2 source, By by)
{
    const size_t before = Hand().size();
    if (by == By::Tap)
        Tap(source);
    else
        Drag(source, PointOn(Hand().at(before / 2).ToString()));
    WaitForAnswer();
    ASSERT_EQ(Hand().size(), before + 1);
}

// --- single moves

void GinPlayer::Pass()
{
    Expect({Turn::PassOrTake});
    m_game.Click("PassKnock/[Pass]");
    WaitForAnswer();
}

void GinPlayer::Draw(By by)
{
    Expect({Turn::Draw});
    Take(StockPoint(), by);
}

void GinPlayer::TakeFromPile(By by)
{
    Expect({Turn::PassOrTake, Turn::Draw});
    Take(PilePoint(), by);
}

void GinPlayer::DrawAndDiscard()
{
    Expect({Turn::Draw});
    Drag(StockPoint(), PilePoint());
    WaitForAnswer();
}

void GinPlayer::Discard(std::string_view card, By by)
{
    Expect({Turn::Discard});
    const Vector2 point = PointOn(card);
    if (by == By::Drag) {
        Drag(point, PilePoint());
    } else {
        Tap(point);
        Tap(point);
    }
    WaitForAnswer();
    if (Pile().back() != Card(card))
        throw app::DriverFailure(std::string(card) + " was not discarded");
}

void GinPlayer::Knock()
{
    Expect({Turn::Discard});
    m_game.Click("PassKnock/Button");
    m_game.WaitUntil([this] { return CurrentTurn() >= Turn::RoundOver; }, "the knock");
    m_game.Run(2 * frame);
}

void GinPlayer::Sort()
{
    m_game.Click("SortButton");
    m_game.Run(cardsComeToRest);
}

// --- playing by itself

bool GinPlayer::WantsTopOfPile() const
{
    const Card top = Pile().back();
    if (top.IsJoker() || TableViews::Animation()->pileView->IsTopCardPassedOn())
        return false;
    CardsList cards = Hand();
    const int deadwood = Best(cards, false).Deadwood;
    cards.push_back(top);
    const GinHand withTop = Best(cards, true);
    return !withTop.Leftovers.Contains(top) && withTop.Deadwood < deadwood;
}

GinPlayer::Turn GinPlayer::PlayMove()
{
    const Turn turn = WaitForTurn();
    // Three moves make a cycle, so that takes and discards both get each gesture.
    const By by = ++m_moves % 3 == 0 ? By::Tap : By::Drag;
    if (turn == Turn::PassOrTake || turn == Turn::Draw) {
        if (WantsTopOfPile())
            TakeFromPile(by);
        else
            turn == Turn::Draw ? Draw(by) : Pass();
    } else if (turn == Turn::Discard) {
        Sort();
        if (TableViews::Animation()->passKnockView->IsShown())
            Knock();
        else
            Discard(Best(Hand(), true).DiscardCard.ToString(), by);
    }
    return turn;
}

void GinPlayer::PlayRound()
{
    while (PlayMove() < Turn::RoundOver && !testing::Test::HasFailure())
        continue;
}

void GinPlayer::PlayMatch()
{
    for (PlayRound(); CurrentTurn() == Turn::RoundOver && !testing::Test::HasFailure(); PlayRound())
        WaitForNextRound();
}

// --- the screen and the server

CardsList GinPlayer::Hand() const
{
    return FacesOf(TableViews::Hand()->Cards());
}

CardsList GinPlayer::Pile() const
{
    return FacesOf(CardsUnder(*TableViews::Animation()->pileView->PileHolder));
}

int GinPlayer::Stock() const
{
    return std::stoi(TableViews::Animation()->deckView->Need<ui::Label>("Count/Number")->Text());
}

Vector2 GinPlayer::PointOn(std::string_view card) const
{
    for (const auto& view : TableViews::Hand()->Cards())
        if (view->CardModel == Card(card))
            return Screen::FromWorld(view->Object()->ToWorld({-view->Object()->Width() / 3, 0}));
    throw app::DriverFailure(std::string(card) + " is not in the hand " + Hand().ToString());
}

Vector2 GinPlayer::StockPoint() const
{
    return Screen::FromWorld(TableViews::Animation()->deckView->Object()->Position());
}

Vector2 GinPlayer::PilePoint() const
{
    return Screen::FromWorld(TableViews::Animation()->pileView->Object()->Position());
}

server::MatchState GinPlayer::Match() const
{
    return m_game.Server().MatchOf(app::Driver::PlayerId).value();
}

server::Seat GinPlayer::OwnSeat() const
{
    return Match().seats[server::West].player == app::Driver::PlayerId ? server::West : server::North;
}

void GinPlayer::ExpectScreenEqualsServer()
{
    const server::MatchState match = Match();
    const server::Seat own = OwnSeat();
    const server::Round& round = match.round;
    EXPECT_EQ(Sorted(Hand()), Sorted(CardsList(server::ToText(round.hands[own]))));
    EXPECT_EQ(Pile().ToString(), server::ToText(round.pile));
    EXPECT_EQ(Stock(), int(round.stock.size()));
    EXPECT_EQ(OppoHandCardsInfo::Instance()->Count(), int(round.hands[Other(own)].size()));

    const auto contents = TableViews::Contents();
    const auto pointsOn = [](const auto& panel) {
        return std::stoi(panel->template Need<ui::LabelBase>("Plate/Points")->Text());
    };
    EXPECT_EQ(pointsOn(contents->userPlayerView), match.scores[own]);
    EXPECT_EQ(pointsOn(contents->opponentPlayerView), match.scores[Other(own)]);
}
