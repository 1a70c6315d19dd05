// Random input over all screens (docs/stress.md).
#include "scenarios/faults/Lies.h"
#include "scenarios/faults/PatientPlayer.h"

#include "cardGames/popups/OverlayBase.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Screen.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/LabelChecks.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/CardView.h"
#include "rummy/tutorial/TutorialHint.h"

#include <iostream>

using engine::Screen;

using namespace engine::aliases;

namespace {

// Counts the actions by their kind ("action tap") and by the screens that they met ("screen Lobby").
using Tally = std::map<std::string, int>;

// Returns the names of the open popup and the overlays, or else that of the scene, and of the open panels.
std::vector<std::string> ScreensInFront(const app::Driver& game)
{
    std::vector<std::string> names;
    if (const auto popups = common::PopupManager::Instance(); popups && popups->IsPopupShown())
        names.push_back(popups->GetOpenPopup()->Object()->Name());
    for (const auto& overlay : engine::FindAll<cardGames::OverlayBase>())
        names.push_back(overlay->Object()->Name());
    if (names.empty())
        names.push_back(engine::ActiveScene().Name());
    for (const char* panel :
         {"Drawer/Version", "Chat/Panel", "NameEditor/Panel", "OverPopups", "StandInAd", "TestStoreDialog"})
        if (game.IsVisible(panel))
            names.emplace_back(panel);
    for (std::string& name : names)
        name = name.substr(0, name.find(' ')); // an offer's popup carries the name of its zone
    return names;
}

class Monkey {
public:
    Monkey(app::Driver& game, uint64_t seed, Tally& tally) : m_game(game), m_random(seed), m_tally(tally) {}

    void Act()
    {
        for (const std::string& screen : ScreensInFront(m_game))
            ++m_tally["screen " + screen];
        ++m_tally["action " + DoSomething()];
        // Most actions follow each other faster than any animation, but screens have to finish opening too.
        m_game.Run(Clock::step * m_random.Next(m_random.Next(12) == 0 ? 90 : 4));
        if (!m_game.IsRunning())
            m_game.Restart();
        if (cutsConnections && m_random.Next(100) == 0)
            m_game.Server().DropConnections();
    }

    bool cutsConnections = false;

private:
    // Returns the kind of action.
    std::string DoSomething()
    {
        // Only the gesture that the finger shows leads to a tutorial's next step.
        if (const auto hints = engine::FindAll<rummy::TutorialHint>();
            !hints.empty() && m_random.Next(8) == 0)
            return Imitate(*hints.front());
        const int choice = m_random.Next(100);
        if (choice < 60) {
            Tap(Aim());
            return "tap";
        }
        if (choice < 72) {
            const Vector2 point = Aim();
            Tap(point);
            Tap(point);
            return "double-tap";
        }
        if (choice < 92) {
            const Vector2 from = Aim();
            Drag(from, Aim());
            return "drag";
        }
        if (choice < 97) {
            m_game.Key(engine::render::Key::Back);
            return "back";
        }
        if (choice < 99) {
            m_game.Type(m_random.Next(2) ? "x" : "<b>é{0}");
            return "type";
        }
        Minimise();
        return "minimise";
    }

    std::string Imitate(const rummy::TutorialHint& hint)
    {
        const Vector2 from = Screen::FromWorld(hint.From());
        const Vector2 to = Screen::FromWorld(hint.To());
        from == to ? Tap(from) : Drag(from, to);
        return from == to ? "tap" : "drag";
    }

    // Aims at a control, at a card, or anywhere.
    Vector2 Aim()
    {
        const int choice = m_random.Next(4);
        if (const auto point = choice < 2 ? AimAtControl() : choice == 2 ? AimAtCard() : std::nullopt)
            return *point;
        return {float(m_random.Next(int(Screen::Size().x))), float(m_random.Next(int(Screen::Size().y)))};
    }

    // Of a few controls within reach it takes the least pressed, which leads it deeper into the screens.
    std::optional<Vector2> AimAtControl()
    {
        constexpr int attempts = 60;
        const auto controls = engine::FindAll<ui::Control>();
        std::optional<Vector2> best;
        int* fewestPresses = nullptr;
        int candidates = m_random.Next(1, 5);
        for (int attempt = 0; attempt < attempts && candidates > 0 && !controls.empty(); ++attempt) {
            const app::ObjectRef target = controls[size_t(m_random.Next(int(controls.size())))]->Object();
            const Vector2 point = Screen::BoundsOf(*target).Centre();
            if (!IsOnScreen(point))
                continue;
            const auto under = ui::ElementsUnder(point);
            if (under.empty() || !under.front()->Object()->IsBelow(target.Get()))
                continue;
            // It is the only control of a tutorial, which would otherwise end with the first press.
            if (target->Name() == "Skip" && m_random.Next(100) > 0)
                break;
            --candidates;
            if (int& presses = m_presses[ui::PathOf(*target)]; !best || presses < *fewestPresses) {
                best = point;
                fewestPresses = &presses;
            }
        }
        if (best)
            ++*fewestPresses;
        return best;
    }

    std::optional<Vector2> AimAtCard()
    {
        std::vector<Vector2> points;
        for (const auto& card : engine::FindAll<rummy::CardView>())
            if (const Vector2 point = Screen::BoundsOf(*card->Object()).Centre(); IsOnScreen(point))
                points.push_back(point);
        if (points.empty())
            return std::nullopt;
        return points[size_t(m_random.Next(int(points.size())))];
    }

    static bool IsOnScreen(Vector2 point)
    {
        return engine::Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(point);
    }

    void Tap(Vector2 point)
    {
        m_game.Press(point);
        m_game.Release();
    }

    void Drag(Vector2 from, Vector2 to)
    {
        const int steps = m_random.Next(1, 6);
        m_game.Press(from);
        for (int step = 1; step <= steps; ++step)
            m_game.MoveTo(from + (to - from) * (float(step) / float(steps)));
        if (m_random.Next(50) == 0)
            Minimise();
        m_game.Release();
    }

    // The longest stay ends the session. During a match, only a sleep of the machine is one.
    void Minimise()
    {
        constexpr double stays[] = {0, 0.5, 1, 2, 4, 8, 15, 40, 120, 400};
        const double stay = stays[m_random.Next(m_random.Next(4) == 0 ? int(std::size(stays)) : 5)];
        if (m_random.Next(2))
            return m_game.Sleep(stay);
        m_game.Minimise();
        m_game.Run(stay);
        m_game.Restore();
    }

    app::Driver& m_game;
    engine::data::Random m_random;
    Tally& m_tally;
    std::map<std::string, int> m_presses; // by the path of the control
};

// Ten seeds in a row bring each of these players at least once.
enum class Kind { Regular, Learner, Poor, BadlyConnected, Newcomer, Deceived };

Kind KindOf(int seed)
{
    using enum Kind;
    constexpr Kind kinds[] = {Regular, Regular,        Learner, Regular,  Learner,
                              Poor,    BadlyConnected, Regular, Newcomer, Deceived};
    return kinds[seed % 10];
}

app::Setup SetupFor(int seed)
{
    constexpr const char* campaigns[] = {"everyday", "all", "none", "all"};
    constexpr int gamesOfLearners[] = {0, 1, 0, 2, 6}; // each count has its own tutorial or tips
    const Kind kind = KindOf(seed);
    const int variation = seed / 10 + seed % 10;
    return {.isNew = kind == Kind::Newcomer,
            .level = kind == Kind::Learner ? 1 : 4 + seed % 23,
            .coins = kind == Kind::Poor ? 90 : 500'000,
            .games = kind == Kind::Learner ? gamesOfLearners[variation % 5] : 25,
            .settings = {{"PromoCodeLevel", 10}},
            .experiments = {{"33", 11 + variation % 3}},
            .features = {"all"},
            .campaigns = {campaigns[variation % 4]},
            .testAccounts = seed % 3 == 0};
}

// By itself the monkey seldom stays at a table, and never wins a round. The player sits down for it and
// hands over at some moment between the deal and the results.
void LeadToATable(PatientPlayer& player, engine::data::Random& random)
{
    constexpr int tables[] = {7, 4, 110, 112, 13, 312, 222, 131, 412}; // the first two have the tutorials
    const auto user = rummy::Models().GetUser();
    const bool isLearning = user->GetLevel() < 4;
    const int table = tables[random.Next(isLearning ? 2 : int(std::size(tables)))];
    if (user->GetCoins() < rummy::Models().GetSingleRummyMatch(std::to_string(table))->buyIn)
        return;
    player.wantsToQuit = false;
    player.SitDown(table);
    const int moment = random.Next(isLearning ? 2 : 8);
    if (moment == 1 && isLearning)
        player.Play(7);
    else if (moment >= 1 && moment <= 5)
        player.Play(random.Next(5, 60));
    else if (moment == 6)
        player.FinishRound();
    else if (moment == 7)
        player.FinishMatch();
}

// These lie several presses away from the lobby, where each press could also close the way.
void LeadToAPopup(app::Driver& game, engine::data::Random& random)
{
    std::vector<std::vector<std::string>> ways{
        {"OpenMenu", "Entries/Settings"},
        {"OpenMenu", "Entries/Settings"},
        {"OpenMenu", "Entries/PromoCode"},
        {"OpenMenu", "Entries/Invite"},
        {"OpenMenu", "Entries/MoreGames"},
        {"LobbyHeaderView/Player"},
        {"LobbyHeaderView/Player", "EditAvatar"},
        {"PiggyHeaderView"},
        {"LeftPanel/BattlePassButton"},
        {"AlbumButton", "PacksButton"},
        {"AlbumButton", "GiftBox"},
        {"GiftCalendarBanner/ActionButton"},
        {"Buttons/Contest", "Row[0]/Players"},
    };
    for (const auto& feature : game.Find("Footer/Buttons")->Children())
        ways.push_back({"Footer/Buttons/" + feature->Name()});
    for (const std::string& path : ways[size_t(random.Next(int(ways.size())))]) {
        if (!game.CanClick(path))
            return;
        game.Click(path);
        game.Run(1);
    }
}

// Lets the monkey loose on a fresh installation, and has a player clear up after it now and then.
void Rampage(int seed, int actions, Tally& tally)
{
    constexpr int longestBout = 400;
    SCOPED_TRACE(Format("STRESS_SEED={0}", seed));
    std::cout << "seed " << seed << std::endl; // for a crash
    TestDriver game(Format("Faults/Monkey-{0}", seed), {.seed = uint64_t(seed)});
    PlaceServers(game, uint64_t(seed));
    engine::data::Random random{uint64_t(seed)};
    Monkey monkey(game, uint64_t(seed), tally);
    PatientPlayer player(game, uint64_t(seed));
    game.IgnoreErrors("No account service is connected on this machine");
    game.IgnoreErrors("No advertisement is ready"); // A campaign can come before an advertisement is loaded.
    if (KindOf(seed) == Kind::BadlyConnected) {
        IgnoreReportsOfInjectedFaults(game);
        monkey.cutsConnections = true;
    }
    Lies lies{uint64_t(seed)};
    const bool isDeceived = KindOf(seed) == Kind::Deceived;
    if (isDeceived)
        game.IgnoreErrors(""); // the client may complain as it likes
    try {
        game.Start(SetupFor(seed));
        while (actions > 0) {
            if (isDeceived)
                game.Server().SetFaultPolicy(std::ref(lies));
            for (int bout = random.Next(1, longestBout); bout > 0 && actions > 0; --bout, --actions)
                monkey.Act();
            game.Server().SetFaultPolicy({});
            game.Run(0.5); // The monkey's last tap must not be the first half of a double one.
            player.wantsToQuit = random.Next(6) > 0 || actions == 0;
            player.ReachLobby();
            if (isDeceived) { // Only a new start makes up for every lie.
                game.Restart();
                player.ReachLobby();
            }
            player.CheckLobby();
            if (const int next = random.Next(6); actions > 0 && next < 4)
                LeadToATable(player, random);
            else if (actions > 0 && next == 4)
                LeadToAPopup(game, random);
        }
    } catch (const std::exception& failure) {
        ADD_FAILURE() << failure.what();
    }
    game.Stop();
    for (const std::string& problem : game.TakeProblems())
        ADD_FAILURE() << problem;
}

}

TEST(Faults, OfAMonkey)
{
    constexpr int actionsPerInstallation = 2500;
    const int actions = LengthOfRun("STRESS_ACTIONS", 1500);
    int seed = LengthOfRun("STRESS_SEED", 1);
    Tally tally;
    for (int left = actions; left > 0; left -= actionsPerInstallation)
        Rampage(seed++, std::min(left, actionsPerInstallation), tally);
    // tools/stress adds these lines up.
    for (const auto& [name, count] : tally)
        std::cout << Format("tally {0} {1}\n", name, count);
}
