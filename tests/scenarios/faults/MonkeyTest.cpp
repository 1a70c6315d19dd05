// Random input over all screens (docs/stress.md).
#include "scenarios/faults/PatientPlayer.h"

#include "engine/scene/Screen.h"
#include "engine/ui/ElementList.h"
#include "engine/ui/LabelChecks.h"
#include "rummy/table/CardView.h"

#include <iostream>
#include <set>

using engine::Screen;

using namespace engine::aliases;

namespace {

class Monkey {
public:
    Monkey(app::Driver& game, uint64_t seed) : m_game(game), m_random(seed) {}

    void Act()
    {
        const int choice = m_random.Next(100);
        if (choice < 60) {
            Tap(Aim());
        } else if (choice < 72) {
            const Vector2 point = Aim();
            Tap(point);
            Tap(point);
        } else if (choice < 92) {
            Drag();
        } else if (choice < 97) {
            m_game.Key(engine::render::Key::Back);
        } else if (choice < 99) {
            m_game.Type(m_random.Next(2) ? "x" : "<b>é{0}");
        } else {
            Minimise();
        }
        // Most actions follow each other faster than any animation, but screens have to finish opening too.
        m_game.Run(Clock::Step * m_random.Next(m_random.Next(12) == 0 ? 90 : 4));
        if (!m_game.IsRunning())
            m_game.Restart();
    }

    std::set<std::string> pressed; // the paths of controls

private:
    // Aims at a control, at a card, or anywhere.
    Vector2 Aim()
    {
        constexpr int attempts = 40;
        const int choice = m_random.Next(4);
        app::Objects targets;
        if (choice < 2)
            for (const auto& control : engine::FindAll<ui::Control>())
                targets.push_back(control->Object());
        else if (choice == 2)
            for (const auto& card : engine::FindAll<rummy::CardView>())
                targets.push_back(card->Object());
        for (int attempt = 0; attempt < attempts && !targets.empty(); ++attempt) {
            const app::ObjectRef target = targets[size_t(m_random.Next(int(targets.size())))];
            const Vector2 point = Screen::BoundsOf(*target).Centre();
            if (!engine::Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(point))
                continue;
            if (choice == 2)
                return point;
            if (const auto under = ui::ElementsUnder(point);
                !under.empty() && under.front()->Object()->IsBelow(target.Get())) {
                pressed.insert(ui::PathOf(*target));
                return point;
            }
        }
        return {float(m_random.Next(int(Screen::Size().x))), float(m_random.Next(int(Screen::Size().y)))};
    }

    void Tap(Vector2 point)
    {
        m_game.Press(point);
        m_game.Release();
    }

    void Drag()
    {
        const Vector2 from = Aim();
        const Vector2 to = Aim();
        const int steps = m_random.Next(1, 6);
        m_game.Press(from);
        for (int step = 1; step <= steps; ++step)
            m_game.MoveTo(from + (to - from) * (float(step) / float(steps)));
        if (m_random.Next(50) == 0)
            Minimise();
        m_game.Release();
    }

    // The longest stay ends the session.
    void Minimise()
    {
        constexpr double stays[] = {0, 0.5, 1, 2, 4, 8, 15, 40, 120, 400};
        m_game.Minimise();
        m_game.Skip(stays[m_random.Next(m_random.Next(4) == 0 ? int(std::size(stays)) : 5)]);
        m_game.Restore();
    }

    app::Driver& m_game;
    engine::data::Random m_random;
};

// Lets the monkey loose on a fresh installation, and has a player clear up after it now and then.
void Rampage(int seed, int actions, std::set<std::string>& pressed)
{
    constexpr int tables[] = {110, 112, 7, 4, 312, 222, 131};
    constexpr int longestBout = 400;
    SCOPED_TRACE(Format("STRESS_SEED={0}", seed));
    TestDriver game(Format("Faults/Monkey-{0}", seed), {.seed = uint64_t(seed)});
    engine::data::Random random{uint64_t(seed)};
    Monkey monkey(game, uint64_t(seed));
    PatientPlayer player(game, uint64_t(seed));
    game.IgnoreErrors("No account service is connected on this machine");
    try {
        game.Start({.isNew = seed % 8 == 0,
                    .level = 3 + seed % 20,
                    .coins = seed % 5 == 0 ? 300 : 500'000,
                    .campaigns = {seed % 2 ? "all" : "everyday"},
                    .testAccounts = seed % 3 == 0});
        while (actions > 0) {
            for (int bout = random.Next(1, longestBout); bout > 0 && actions > 0; --bout, --actions)
                monkey.Act();
            player.wantsToQuit = random.Next(3) > 0 || actions == 0;
            player.ReachLobby();
            player.CheckLobby();
            // By itself the monkey seldom stays at a table.
            if (actions > 0 && seed % 5 != 0 && seed % 8 != 0 && random.Next(2) == 0)
                player.SitDown(tables[random.Next(int(std::size(tables)))]);
        }
    } catch (const std::exception& failure) {
        ADD_FAILURE() << failure.what();
    }
    game.Stop();
    for (const std::string& problem : game.TakeProblems())
        ADD_FAILURE() << problem;
    pressed.merge(monkey.pressed);
}

}

TEST(Faults, OfAMonkey)
{
    constexpr int actionsPerInstallation = 2500;
    const int actions = LengthOfRun("STRESS_ACTIONS", 1500);
    int seed = LengthOfRun("STRESS_SEED", 1);
    std::set<std::string> pressed;
    for (int left = actions; left > 0; left -= actionsPerInstallation)
        Rampage(seed++, std::min(left, actionsPerInstallation), pressed);
    std::cout << Format("{0} actions, on {1} different controls among other things\n", actions,
                        pressed.size());
}
