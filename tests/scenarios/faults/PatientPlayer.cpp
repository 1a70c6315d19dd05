#include "scenarios/faults/PatientPlayer.h"

#include "cardGames/popups/OverlaysManager.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Control.h"
#include "engine/ui/Input.h"
#include "engine/ui/LabelChecks.h"
#include "foundation/Wording.h"
#include "rummy/match/MatchServices.h"
#include "rummy/match/SearchingForPlayerPopup.h"
#include "rummy/rules/GinVariant.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/TableJoiner.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/gin/PassKnockButtonView.h"
#include "rummy/table/hud/OverlayEndRound.h"
#include "server/bots/Bot.h"

using namespace rummy;

namespace {

constexpr double betweenTwoLooks = 0.4;
constexpr double longestWay = 200; // to the lobby or to a table

// Returns the controls that a press can reach now, each with a point on it.
std::vector<std::pair<app::ObjectRef, Vector2>> ReachableControls()
{
    std::vector<std::pair<app::ObjectRef, Vector2>> found;
    for (const auto& control : engine::FindAll<ui::Control>())
        if (const auto object = control->Object(); control->IsUsable() && app::IsInSight(*object))
            if (const auto point = app::ReachFor(object).point)
                found.emplace_back(object, *point);
    return found;
}

int PlayerId()
{
    const auto user = Models().user;
    return user ? user->userId : app::Driver::playerId;
}

}

void IgnoreReportsOfInjectedFaults(app::Driver& game)
{
    for (const char* report :
         {"Cannot send to socket", "Transferred a partial file", "Timeout was reached",
          "is no number with a file", "Server has not answered", "'Invalid Game Flow' error"})
        game.IgnoreErrors(report);
}

void PlaceServers(app::Driver& game, uint64_t seed)
{
    if (seed % 2 == 0) {
        constexpr std::chrono::milliseconds near{1};
        game.Server().SetDistances({.main = near, .second = near, .game = near, .files = near});
        return;
    }
    engine::data::Random random(seed);
    const auto draw = [&] {
        return std::chrono::milliseconds(int(30 * std::pow(2000 / 30., random.Fraction())));
    };
    server::Distances distances{.spread = 1};
    for (auto* distance : {&distances.main, &distances.second, &distances.game, &distances.files})
        *distance = draw();
    game.Server().SetDistances(distances);
}

int LengthOfRun(const char* variable, int shortRun)
{
    const char* value = std::getenv(variable);
    return value ? std::stoi(value) : shortRun;
}

// --- goals

void PatientPlayer::SitDown(int table)
{
    const auto before = Match();
    const auto isSeated = [&] {
        if (const auto match = Match(); match && (!before || match->id != before->id))
            return true;
        if (IsLobbyClear())
            AskFor(table);
        return false;
    };
    Pursue(isSeated, "a match");
}

void PatientPlayer::Play(double seconds)
{
    const auto end = m_game.Server().Now() + std::chrono::duration<double>(seconds);
    Pursue([&] { return !IsMatchRunning() || m_game.Server().Now() >= end; }, "the end of its play");
}

void PatientPlayer::TryToPlay(int table, double seconds)
{
    m_rummy51.comparesWithServer = false;
    const auto end = m_game.Server().Now() + std::chrono::duration<double>(seconds);
    while (m_game.Server().Now() < end) {
        if (IsLobbyClear())
            AskFor(table);
        try {
            Look();
        } catch (const app::DriverFailure&) {
            // The table has not let the move end.
        }
    }
}

void PatientPlayer::FinishRound()
{
    Pursue([this] { return !IsMatchRunning() || Match()->round.result; }, "the end of the round");
}

void PatientPlayer::FinishMatch()
{
    Pursue([this] { return !IsMatchRunning(); }, "the end of the match");
}

void PatientPlayer::ReachResults()
{
    Pursue([this] { return m_game.CanClick("Controls/Lobby") || IsLobbyClear(); }, "the results");
}

void PatientPlayer::ReachLobby()
{
    constexpr int quietLooks = 8; // coins come to rest, and late popups have come
    int looks = 0;
    const auto staysClear = [&] { return (looks = IsLobbyClear() ? looks + 1 : 0) > quietLooks; };
    Pursue(staysClear, "the lobby");
}

void PatientPlayer::CheckLobby()
{
    const int64_t coins = m_game.Server().Account(PlayerId()).coins;
    m_game.Wait("Header/CoinBox/CoinsText", wording::Amount(coins), 10);
    m_game.WaitUntil([&] { return Models().user->GetCoins() == coins; }, "the server's balance", 1);
    m_game.WaitUntil([this] { return !IsMatchRunning(); }, "the end of a match that nobody plays", 1);
    m_game.PointOn("BuyCoins", 5);
}

std::optional<server::MatchState> PatientPlayer::Match() const
{
    return m_game.Server().MatchOf(PlayerId());
}

bool PatientPlayer::IsMatchRunning() const
{
    const auto match = Match();
    return match && !match->winner;
}

// --- looking and acting

void PatientPlayer::Pursue(const std::function<bool()>& isReached, const std::string& goal)
{
    // Time at a table does not count, because a table that is stuck loses on time.
    for (double waited = 0; !isReached(); waited += IsMatchRunning() ? 0 : betweenTwoLooks) {
        if (waited > longestWay)
            m_game.WaitUntil([] { return false; }, goal, 0);
        Look();
    }
}

void PatientPlayer::AskFor(int table)
{
    const auto match = Models().GetSingleRummyMatch(std::to_string(table));
    if (match && IsPlayable(match->variant)) // The lobby shows no others.
        TableJoiner::Instance()->ConnectToTable(match);
}

void PatientPlayer::Look()
{
    Act();
    m_game.Run(betweenTwoLooks);
    if (betweenLooks)
        betweenLooks();
    if (!m_game.IsRunning())
        m_game.Restart();
}

bool PatientPlayer::IsLobbyClear() const
{
    return LobbyController::Instance()->IsLobbyScene() && !Scenes().isLoading && !Popups().IsPopupShown() &&
           !OverlaysManager::Instance()->IsOverlayShown() && m_game.CanClick("BuyCoins");
}

void PatientPlayer::Act()
{
    const auto popup = Popups().GetOpenPopup();
    const std::string name = popup ? popup->Object()->Name() : "";
    if (std::exchange(m_popup, name) != name)
        m_looksAtPopup = 0;
    // After a change of the screen, what the player is about to press may be gone by the time it counts.
    if (popup.As<SearchingForPlayerPopup>() || popup.As<OverlayEndRound>() || Scenes().isLoading ||
        !ui::Input::Instance()->TakesPresses())
        return;
    // These can be left open over a table, and would take the clicks that are meant for its cards.
    if (TryClick("TestStoreDialog/Cancel") || TryClick("Chat/CloseArea") ||
        TryClick("InGameDecksButton/Menu/Blocker"))
        return;
    const bool isQuitting = wantsToQuit && IsAtTable() && IsMatchRunning();
    if (isQuitting && (TryClick("QuestionPopup/[Leave]") || TryClick("QuitPopup/Quit")))
        return;
    if (!popup && IsAtTable() && !OverlaysManager::Instance()->IsOverlayShown()) {
        m_looksAtPopup = 0;
        if (!isQuitting)
            Move();
        else if (!TryClick("Drawer/Quit") && !TryClick("OpenMenu"))
            AnswerPopup();
    } else if (IsLobbyClear() || (!popup && TryClick("Controls/Lobby"))) {
        m_looksAtPopup = 0;
    } else {
        AnswerPopup();
    }
}

// Reads for a moment, then tries in turn the usual ways out and any button that buys no coins.
void PatientPlayer::AnswerPopup()
{
    constexpr int looksToRead = 3;
    constexpr int looksAtOneButton = 9; // a single button can explain a prize and lead nowhere
    constexpr int looksUntilAnyButton = 30;
    if (++m_looksAtPopup % looksToRead != 0)
        return;
    const bool triesAnyButton = m_looksAtPopup / looksUntilAnyButton % 2 == 1;
    for (const char* way : {"[Stay]", "[Click to go on]", "CloseButton", "CloseMenu"})
        if (!triesAnyButton && TryClick(way))
            return;
    auto controls = ReachableControls();
    std::erase_if(controls,
                  [](const auto& each) { return app::Matches(ui::PathOf(*each.first), "*/CashierItem*"); });
    if ((controls.size() == 1 && Popups().IsPopupShown() && m_looksAtPopup <= looksAtOneButton) ||
        (!controls.empty() && triesAnyButton))
        m_gin.Tap(controls[size_t(m_random.Next(int(controls.size())))].second);
    else if (controls.empty()) { // A tooltip can cover everything, too.
        // The last step of a lesson has no button to skip it, and waits for a move such as taking the open
        // card.
        const bool mayBeLesson = !Popups().IsPopupShown() && IsAtTable() && m_looksAtPopup % 2 == 0;
        m_gin.Tap(mayBeLesson ? m_gin.PilePoint() : engine::Screen::Size() * 0.5F);
    } else if (Popups().IsPopupShown())
        m_game.Key(engine::render::Key::Back);
}

bool PatientPlayer::TryClick(const std::string& path)
{
    for (const app::ObjectRef& object : app::FindObjects(path)) {
        if (const auto point = app::ReachFor(object).point) {
            m_gin.Tap(*point);
            return true;
        }
    }
    return false;
}

bool PatientPlayer::TryOnlyControl()
{
    const auto controls = ReachableControls();
    if (controls.size() == 1)
        m_gin.Tap(controls.front().second);
    return controls.size() == 1;
}

// It plays as the server's bot would in its seat.
void PatientPlayer::Move()
{
    const auto match = Match();
    if (!match)
        return;
    TablePlayer& player = match->table.isRummy51 ? static_cast<TablePlayer&>(m_rummy51) : m_gin;
    const auto isToMove = [&] {
        const auto turn = player.CurrentTurn();
        return turn && turn < TablePlayer::Turn::RoundOver && GameServer().connected;
    };
    // While a banner's tooltip or the menu is open, a tap on the table only closes it.
    if (!isToMove() || TryClick("TableBanners/Close") || TryClick("CloseMenu"))
        return;
    m_game.Run(betweenTwoLooks);
    if (!isToMove())
        return;

    using Kind = server::MoveKind;
    const server::Move move = server::ChooseBotMove(Match()->round);
    const std::string cards = server::ToText(move.cards);
    if (move.kind == Kind::Draw)
        player.Tap(player.StockPoint());
    else if (move.kind == Kind::PickUp)
        player.Tap(player.PilePoint());
    else if (move.kind == Kind::Pass)
        TryClick("PassKnock/[Pass]");
    else if (move.kind == Kind::Discard)
        player.Drag(player.PointOn(cards), player.PilePoint());
    else if (move.kind != Kind::Knock)
        m_rummy51.PlayMove();
    else if (!TableViews::Animation()->passKnockView->IsShown() || !TryClick("PassKnock/Button"))
        TryClick("SortButton");
}
