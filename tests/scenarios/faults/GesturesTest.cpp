// Every gesture at every moment of a turn (docs/stress.md).
#include "scenarios/faults/PatientPlayer.h"

#include "engine/scene/Screen.h"
#include "engine/ui/Input.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/PickFromDiscardButtonView.h"
#include "rummy/table/TableViews.h"

using namespace rummy;
using engine::Screen;
using enum RummyGameState;

namespace {

constexpr int tables[] = {7, 4, 112}; // gin, Rummy 51, Oklahoma
constexpr double longestAnswer = 5;

// Clicks and drags without waiting for anything. A gesture that the turn on the screen allows has to be a
// move.
class HastyPlayer {
public:
    HastyPlayer(app::Driver& game, uint64_t seed) : m_game(game), m_random(seed) {}

    void Act()
    {
        const auto table = TableViews::Animation();
        if (!table || !table->GetTableModel() || Popups().IsPopupShown() ||
            TableViews::Hand()->Cards().empty())
            return m_game.Run(0.5);
        // A click that has hurried the deal, or a late one of that kind, presses nothing new.
        const bool plays = table->IsIn(Deal) || table->IsIn(EndRound);
        if (std::exchange(m_wasPlaying, plays) && !plays)
            m_game.Run(0.3);
        const Vector2 stock = m_table.StockPoint();
        const Vector2 pile = m_table.PilePoint();
        CardViews hand = TableViews::Hand()->Cards();
        const auto flies = [&](const auto& card) { return TablePlayer::PointOn(*card).y > stock.y / 2; };
        std::erase_if(hand, flies); // Nobody can grip a card that has just been drawn.
        if (hand.empty())
            return m_game.Run(0.5);
        const auto& chosen = hand[size_t(m_random.Next(int(hand.size())))];
        const Vector2 card = TablePlayer::PointOn(*chosen);
        const bool mayTake = table->pileView->IsAlternativeToStock();
        switch (m_random.Next(7)) {
        case 0:
            return Expect("a click on the stock", table->IsIn(PlayerTurnDraw), [&] { Click(stock); });
        case 1:
            return Expect("a drag from the stock", table->IsIn(PlayerTurnDraw), [&] { Drag(stock, card); });
        case 2:
            return Expect("a click on the pile", mayTake, [&] { Click(pile); });
        case 3:
            return Expect("a drag from the pile", mayTake, [&] { Drag(pile, card); });
        case 4:
            return Expect("a drag to the pile", table->IsIn(PlayerTurnDiscard), [&] { Drag(card, pile); });
        case 5: {
            // While the fan settles, the second click can meet another card, and throws none.
            m_game.Run(engine::Clock::step);
            const bool isAtRest = (TablePlayer::PointOn(*chosen) - card).Length() < 1;
            return Expect("two clicks on a card", isAtRest && table->IsIn(PlayerTurnDiscard), [&] {
                Click(card);
                Click(card);
            });
        }
        default: // Where the button to pass appears, a hand that clicks on and on must not press it.
            return Expect("", false, [&] { Click((stock + pile) * 0.5F); });
        }
    }

private:
    void Expect(const std::string& gesture, bool isMove, const std::function<void()>& make)
    {
        // Whoever has hurried the deal has to pause first.
        if (isMove)
            m_game.WaitUntil([] { return engine::ui::Input::Instance()->TakesPresses(); }, "a pause");
        isMove = isMove && IsOwnTurn();
        const auto before = Cards();
        make();
        if (isMove)
            m_game.WaitUntil([&] { return Cards() != before; }, "the effect of " + gesture, longestAnswer);
        m_game.Run(m_random.Between(0.F, 1.F));
    }

    // The hand slides a little while it clicks.
    void Click(Vector2 point)
    {
        m_game.Press(point);
        m_game.MoveTo(point + Vector2{m_random.Between(-12.F, 12.F), 0});
        m_game.Release();
    }

    void Drag(Vector2 from, Vector2 to) { m_table.Drag(from, to); }

    // The server may have the player's discard already, while its answer is on its way.
    bool IsOwnTurn() const
    {
        const auto match = m_game.Server().MatchOf(app::Driver::playerId);
        return match && !match->round.result && match->round.toMove == m_table.OwnSeat();
    }

    // What the player holds and the pile, as the server knows them. A card that is thrown while its draw is
    // still on its way changes only the pile.
    std::string Cards() const
    {
        const auto match = m_game.Server().MatchOf(app::Driver::playerId);
        if (!match || match->IsOver())
            return "";
        return server::ToText(match->round.hands[m_table.OwnSeat()]) + " " +
               server::ToText(match->round.pile);
    }

    app::Driver& m_game;
    engine::data::Random m_random;
    GinPlayer m_table{m_game};
    bool m_wasPlaying = false; // by itself, at the last gesture
};

void PlayHastily(int seed, int gestures)
{
    SCOPED_TRACE(Format("STRESS_SEED={0}", seed));
    TestDriver game(Format("Faults/Gestures-{0}", seed), {.seed = uint64_t(seed)});
    PlaceServers(game, uint64_t(seed));
    PatientPlayer patient(game, uint64_t(seed));
    HastyPlayer hasty(game, uint64_t(seed));
    try {
        game.Start({.level = 30, .coins = 500'000});
        patient.ReachLobby();
        patient.SitDown(tables[size_t(seed) % std::size(tables)]);
        for (int i = 0; i < gestures && patient.IsMatchRunning(); ++i)
            hasty.Act();
        patient.FinishMatch(); // and compare the screen with the server at each turn
        patient.ReachLobby();
        patient.CheckLobby();
    } catch (const std::exception& failure) {
        ADD_FAILURE() << failure.what();
    }
    game.Stop();
    for (const std::string& problem : game.TakeProblems())
        ADD_FAILURE() << problem;
}

}

TEST(Faults, OfEachGesture)
{
    constexpr int gesturesPerMatch = 120;
    const int first = LengthOfRun("STRESS_SEED", 1);
    const int runs = LengthOfRun("STRESS_GESTURES", 2);
    for (int seed = first; seed < first + runs; ++seed)
        PlayHastily(seed, gesturesPerMatch);
}
