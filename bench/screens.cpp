// Opens every screen and popup, and prints the longest frame of each opening and how often the screen is
// drawn once it has come to rest. docs/speed.md explains the columns. Arguments choose tours by name.
#include "TimedFrames.h"
#include "app/driver/Driver.h"
#include "app/driver/ViewStage.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "engine/content/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Jobs.h"
#include "engine/ui/ReleaseUnused.h"
#include "engine/ui/ScenePainter.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/startup/TableJoiner.h"

#include <gtest/gtest.h>

#include "support/GinPlayer.h"
#include "support/Rummy51Player.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

using namespace rummy;
namespace fs = std::filesystem;

namespace {

// Plays scripted tours through the game and reports the costliest frame of each screen. For each
// chosen tour, main calls Play twice, first with an empty art folder and then with the one just
// filled. Play forks a child, in which a Visitor drives the game and passes each frame through its
// Frame method, which times it and books it to the current row. The rows lie in memory shared with
// the parent, which copies them and prints cold and warm times side by side. A tour has to start
// the game before it clicks anything, and only what runs inside Measure or Open is booked.
constexpr double frame = 1000.0 / 60; // in milliseconds
// With 1000 frames, about ten lie above the 99th percentile. With far fewer, it would be little
// more than the longest frame again.
constexpr size_t framesForPercentile = 1000;

// --- measuring

// The times are those of the longest frame, in milliseconds.
struct Row {
    // A plain array, because the parent process reads it. A std::string could hold a pointer into
    // the child's own heap, which means nothing to the parent.
    char name[64];
    double wall;
    double cpu;  // of all threads
    double main; // the CPU time of the main thread
    double own;  // the same without the driver's work of creating textures
    double step; // the CPU time without drawing
    int kept;    // the most frames for which the window waited for a new screen
    double p99;  // of the engine time of all frames; 0 if they are too few
    // Set by Open only. It tells a screen that drew no frame at rest, which prints 0, from one
    // that was not watched, which prints nothing.
    bool hasRested;
    int drawnAtRest;    // frames
    int repeatedAtRest; // those of them whose triangles equal the previous frame's
};

// A child process fills this in shared memory.
struct Rows {
    // The mapping starts as zeros, so the count and all the maxima begin at 0 without a
    // constructor. Rows and Row have to remain plain data for that, and for being read by two
    // processes.
    size_t count;
    Row rows[1000];
};

// Plays the game, draws each frame, and books it to the screen that was opened last.
class Visitor {
public:
    Visitor(Rows& rows, const fs::path& artCache)
        : game({.width = 1920,
                .height = 1080,
                .screenshots = fs::temp_directory_path(),
                .artCache = artCache}),
          m_rows(rows)
    {
        // The callback holds this, so a Visitor must stay where it was made. Frame has to call the
        // step it is given, or the game would not advance.
        game.WrapFrames([this](const std::function<void()>& step) { Frame(step); });
    }

    // Measures the frames of the action and of the seconds after it.
    void Measure(const std::string& name, const std::function<void()>& action, double seconds = 2)
    {
        // From here until m_row is null again, frames are booked to this new row. The row is zero
        // already, and its number is the order in which the screens were opened.
        m_row = &m_rows.rows[m_rows.count++];
        // copy adds no terminating zero. At most 63 characters are written, so the last byte keeps
        // the zero it had from the start and a longer name is merely cut.
        name.copy(m_row->name, sizeof m_row->name - 1);
        m_engineTimes.clear();
        // Frames that the action itself runs, such as those of a wait, count as much as those of
        // the seconds after it.
        action();
        game.Run(seconds);
        // A shorter measurement leaves p99 at 0, and main then prints none.
        if (m_engineTimes.size() >= framesForPercentile)
            m_row->p99 = Percentile(m_engineTimes, 99);
        m_row = nullptr;
    }

    // The same, and then watches the screen for another two seconds.
    void Open(const std::string& name, const std::function<void()>& action, double seconds = 2)
    {
        Measure(name, action, seconds);
        // Takes up the row that Measure has just closed. The frames at rest can therefore still
        // raise its maxima, while p99 is settled already.
        m_row = &m_rows.rows[m_rows.count - 1];
        std::vector<drawCalls::Call> calls;
        // While this pointer is set, Frame compares the calls of successive drawn frames. It
        // points to a local vector, so it has to be reset before this method returns.
        drawCalls::recorded = &calls;
        m_row->hasRested = true;
        game.Run(2);
        drawCalls::recorded = nullptr;
        // Otherwise the first resting frame of the next screen would be compared with the last one
        // of this screen.
        m_previousCalls.clear();
        m_row = nullptr;
    }

    void Click(const std::string& name, const app::Path& button, const app::Path& opens)
    {
        // The wait is inside the action, so the frames between the click and the appearance of the
        // new screen are measured too. The two seconds start only after that.
        Open(name, [&] {
            game.Click(button);
            game.Wait(opens);
        });
    }

    void ClosePopups()
    {
        // Looks again after a second of game time, since another popup may have followed the ones
        // removed.
        while (PopupManager::Instance()->IsPopupShown()) {
            PopupManager::Instance()->RemoveAllPopups();
            game.Run(1);
        }
    }

    void WaitForLobby()
    {
        game.Wait("Lobby Canvas");
        game.WaitGone("WelcomeOverlay");
    }

    // Called outside Measure, so the frames of starting up are not booked and do not burden the
    // first screen of a tour.
    void StartInLobby(app::Setup setup = {})
    {
        game.Start(std::move(setup));
        WaitForLobby();
    }

    app::Driver game;

private:
    void Frame(const std::function<void()>& step)
    {
        const auto start = std::chrono::steady_clock::now();
        const double cpuStart = CpuSeconds(CLOCK_PROCESS_CPUTIME_ID);
        const double threadStart = CpuSeconds();
        // The counter only grows over the run, so the share of this frame is the difference
        // between its values before and after.
        const double texturesStart = drawCalls::secondsForTextures;
        step();
        const double stepEnd = CpuSeconds(CLOCK_PROCESS_CPUTIME_ID);
        // Drawing comes after stepEnd is taken, which keeps it out of the step column. The result
        // tells whether anything was drawn, and only drawn frames count at rest.
        const bool isDrawn = ui::ScenePainter::Instance()->Draw();
        const double cpuEnd = CpuSeconds(CLOCK_PROCESS_CPUTIME_ID);
        // Taken before the sleep below, like the CPU times, so that waiting for other threads does
        // not lengthen the frame. A frame that took 5 ms sleeps for about 11 more; one that took
        // over 16 ms does not sleep.
        const std::chrono::duration<double> wall = std::chrono::steady_clock::now() - start;
        const double engineTime = CpuSeconds() - threadStart;
        const double ownTime = engineTime - (drawCalls::secondsForTextures - texturesStart);
        // Other threads open downloads and make art. They need as much time as they have in a real game.
        const int framesKept = ui::ScenePainter::Instance()->FramesKept();
        if (engine::IsBackgroundBusy() || framesKept > 0)
            std::this_thread::sleep_until(start + std::chrono::milliseconds(16));
        // Frames between two measurements end here. They have still been stepped, drawn and given
        // their time for the background.
        if (!m_row)
            return;
        m_engineTimes.push_back(engineTime * 1e3);
        // Each column keeps its own maximum, so the values of a row may stem from different
        // frames. If one frame takes 20 ms with 15 for textures and another 12 ms with none, main
        // is 20 and own is 12, not 5.
        m_row->wall = std::max(m_row->wall, wall.count() * 1e3);
        m_row->cpu = std::max(m_row->cpu, (cpuEnd - cpuStart) * 1e3);
        m_row->main = std::max(m_row->main, engineTime * 1e3);
        m_row->own = std::max(m_row->own, ownTime * 1e3);
        m_row->step = std::max(m_row->step, (stepEnd - cpuStart) * 1e3);
        m_row->kept = std::max(m_row->kept, framesKept);
        if (isDrawn && drawCalls::recorded) {
            ++m_row->drawnAtRest;
            // Adds 1 if the triangles are the same as in the last drawn frame. Frames that were
            // not drawn in between do not matter. The comparison has to come before the next line,
            // which replaces the previous calls.
            m_row->repeatedAtRest += *drawCalls::recorded == m_previousCalls;
            // Moves the calls out and leaves an empty vector, so the next frame records from the
            // beginning.
            m_previousCalls = std::exchange(*drawCalls::recorded, {});
        }
    }

    Rows& m_rows;
    // Null while nothing is measured.
    Row* m_row = nullptr;
    std::vector<double> m_engineTimes;
    std::vector<drawCalls::Call> m_previousCalls;
};

// --- the tours. Calls into the game are posted, so that they run inside a measured frame.

void Lobby(Visitor& visitor)
{
    app::Driver& game = visitor.game;
    // Starts the game inside the measurement, unlike StartInLobby, because the loader is a screen
    // of its own here. Half a second is enough before the next row takes over the way to the
    // lobby.
    visitor.Measure("loader", [&] { game.Start({.level = 30, .settings = {{"PromoCodeLevel", 1}}}); }, 0.5);
    visitor.Open("lobby", [&] { visitor.WaitForLobby(); }, 6);
    visitor.Open("another tab", [&] { game.Click("Tabs/[Long]"); });
    // Goes back as far as the first arrow allows and then forward to the other end, however many
    // rooms there are. The step number keeps the names of the rows apart.
    for (const char* arrow : {"PreviousRoom", "NextRoom"})
        for (int step = 1; game.CanClick(arrow); ++step)
            visitor.Open(Format("{0} {1}", arrow, step), [&] { game.Click(arrow); });

    visitor.Click("menu", "OpenMenu", "Drawer/Version");
    // Clicks made directly on the game are not booked. They only prepare the next screen.
    game.Click("CloseMenu");
    const std::pair<const char*, const char*> entries[] = {
        {"Settings", "SettingsPopup"},    {"HowToPlay", "HowToPlayPopup"}, {"Invite", "SocialPopup"},
        {"PromoCode", "RedeemCodePopup"}, {"MoreGames", "RummyAppsPopup"},
    };
    for (const auto& [entry, popup] : entries) {
        game.Click("OpenMenu");
        visitor.Click(popup, Format("Entries/{0}", entry), popup);
        visitor.ClosePopups();
    }
    visitor.Open("daily bonus", [&] { game.Click("Bonuses/DailyBonus/Collect"); });
}

void Store(Visitor& visitor)
{
    visitor.StartInLobby({.level = 14, .coins = 10, .campaigns = {"store-shelf", "gem-swap"}});
    visitor.Click("store", "BuyCoins", "IMSCashierPopup");
    visitor.Click("gem store", "GemStore", "IMSCashierPopup");
    // Back to the coins without a row, as that page was measured when the store opened.
    visitor.game.Click("CoinStore");
    visitor.Click("payment", "CashierItem2/Button", "TestStoreDialog");
    visitor.Click("goods received", "TestStoreDialog/Buy", "GoodsReceivedPopup");
    visitor.Open("back in the lobby", [&] { visitor.game.Click("GoodsReceivedPopup/OK"); }, 5);
}

void Piggy(Visitor& visitor)
{
    visitor.StartInLobby({.features = {"piggy"}});
    visitor.Click("piggy bank", "PiggyHeaderView", "PiggyPopup");
    visitor.Click("payment", "PiggyPopup/Break", "TestStoreDialog");
    visitor.Open("broken", [&] { visitor.game.Click("TestStoreDialog/Buy"); }, 6);
    visitor.Open("back in the lobby", [&] { visitor.game.Click("PiggyPopup/CloseButton"); }, 5);
}

void Bingo(Visitor& visitor)
{
    visitor.StartInLobby({.level = 18, .features = {"bingo"}});
    visitor.Click("bingo", "Buttons/Bingo", "FirstGuide/Panel");
    visitor.Open("guide collected", [&] { visitor.game.Click("FirstGuide/Panel/Paper/Collect"); }, 3);
    visitor.Open("cards turned", [&] { visitor.game.Click("Arrows/Next"); }, 2);
    visitor.Open("a draw", [&] { visitor.game.Click("DrawMany"); }, 12);
    visitor.Open("back in the lobby", [&] { visitor.game.Key(engine::render::Key::Back); }, 5);
}

void Quest(Visitor& visitor)
{
    visitor.StartInLobby({.features = {"quests"}});
    visitor.Click("quest", "Buttons/Quest", "QuestStagesHolder");
    visitor.Open("back in the lobby", [&] { visitor.game.Click("Quest/closeBtn"); }, 5);
}

void Harvest(Visitor& visitor)
{
    // 61 hours are two days and 13 hours. They are skipped before the start, so the game already
    // begins on that day.
    visitor.game.Skip(61 * 3600); // to a Monday
    visitor.StartInLobby({.level = 21, .features = {"topicals"}});
    visitor.Click("chests", "Buttons/Topical", "RummyTopicalsPopupV2");
    visitor.Click("chest opened", "Chest/Collect", "TopicalRewardOverlay");
    visitor.Open("collected", [&] { visitor.game.Click("TopicalRewardOverlay/Collect"); }, 5);
    visitor.Open("back in the lobby", [&] { visitor.game.Click("RummyTopicalsPopupV2/CloseButton"); }, 5);
}

void Missions(Visitor& visitor)
{
    visitor.StartInLobby({.features = {"missions"}});
    visitor.Click("daily missions", "Buttons/Missions", "DailyMissionPopup");
    visitor.Open("back in the lobby", [&] { visitor.game.Click("DailyMissionPopup/CloseButton"); }, 5);
}

void Race(Visitor& visitor)
{
    visitor.StartInLobby({.features = {"race"}});
    visitor.Open("race joined", [&] { visitor.game.Click("Footer/Race"); }, 12);
    visitor.game.Click("Introduction/Panel/OK");
    visitor.Open("back in the lobby", [&] { visitor.game.Click("RacePopup/CloseButton"); }, 5);
    // The second opening has neither the joining nor the introduction, so it shows the race alone.
    visitor.Open("race", [&] { visitor.game.Click("Footer/Race"); }, 6);
    visitor.Open("back in the lobby again", [&] { visitor.game.Click("RacePopup/CloseButton"); }, 5);
}

void Albums(Visitor& visitor)
{
    visitor.StartInLobby({.level = 15, .features = {"albums"}});
    visitor.Click("album", "AlbumButton", "CollectiblesPopup/Book/Album/Sets");
    visitor.Click("set", "Sets/Set1", "Set/Title");
    visitor.game.Key(engine::render::Key::Back);
    visitor.Click("packs", "PacksButton", "Packs/Message");
    visitor.Open("opened pack", [&] { visitor.game.Click("Piles/Pack2"); }, 6);
    visitor.game.Click("Packs/Close");
    visitor.Click("gift", "GiftBox", "Gift/Panel");
    visitor.game.Key(engine::render::Key::Back);
    visitor.Open("back in the lobby", [&] { visitor.game.Click("Screen/Back"); }, 5);
}

void MiniGame(Visitor& visitor)
{
    visitor.StartInLobby({.level = 14, .gems = 100, .features = {"miniGame"}});
    visitor.game.Click("ClimbTicket/closeBtn");
    visitor.Open("night climb", [&] { visitor.game.Click("Footer/MiniGame"); }, 6);
    visitor.Open(
        "its first box",
        [&] {
            // Clicks through the narrator's words until the start button can be clicked, so their
            // number need not be known here. All of it falls into this row.
            while (!visitor.game.CanClick("Start/Climb"))
                visitor.game.Click("Narrator/Bubble");
            visitor.game.Click("Start/Climb");
        },
        3);
    visitor.Open("opened", [&] { visitor.game.Click("Row/Box2"); }, 8);
    visitor.Open("explanation", [&] { visitor.game.Click("Info/InfoButton"); });
    visitor.game.Click("MiniGameInfoView/CloseButton");
}

void Pass(Visitor& visitor)
{
    visitor.StartInLobby({.level = 17, .features = {"battlePass"}});
    visitor.Open("season's road", [&] { visitor.game.Click("LeftPanel/BattlePassButton"); }, 4);
    visitor.Open("offer of the pass", [&] { visitor.game.Click("Heads/Paid/Activate"); });
}

void Board(Visitor& visitor)
{
    visitor.StartInLobby({.level = 18, .gems = 100, .features = {"monopoly"}});
    visitor.Open("village walk", [&] { visitor.game.Click("Footer/Monopoly"); }, 6);
    visitor.Open("its rolls", [&] { visitor.game.Click("Guide/Collect"); }, 3);
    for (const char* turn : {"first roll", "second roll", "third roll"})
        visitor.Open(turn, [&] { visitor.game.Click("RollButton/Disc"); }, 12);
    visitor.Open("back in the lobby", [&] { visitor.game.Click("MonopolyLounge/CloseButton"); }, 5);
    // Opens the place a second time in the same process, to compare with the first visit above.
    visitor.Open("village walk again", [&] { visitor.game.Click("Footer/Monopoly"); }, 6);
}

void Mine(Visitor& visitor)
{
    visitor.StartInLobby({.level = 15, .gems = 100, .features = {"picker"}});
    visitor.Open("slate mine", [&] { visitor.game.Click("Footer/Picker"); }, 6);
    // The same button leads through both steps, so only the row names differ.
    for (const char* step : {"its cup", "its first box"})
        visitor.Open(step, [&] { visitor.game.Click("Ftue/ContinueButton"); }, 3);
    visitor.Open("a gem", [&] { visitor.game.Click("Box0"); }, 6);
    visitor.game.Click("Ftue/ContinueButton");
    for (const char* box : {"Box1", "Box2"})
        visitor.Open(box, [&] { visitor.game.Click(box); }, 6);
    visitor.Open("back in the lobby", [&] { visitor.game.Key(engine::render::Key::Back); }, 5);
    visitor.Open("slate mine again", [&] { visitor.game.Click("Footer/Picker"); }, 6);
}

void Contests(Visitor& visitor)
{
    visitor.StartInLobby({.features = {"contests"}});
    visitor.Click("contests", "Buttons/Contest", "ContestsPopupView");
    visitor.Click("leaderboard", "Row[0]/Players", "Leaderboard/List/LeaderboardRow");
    visitor.Open("back in the lobby", [&] { visitor.game.Click("ContestsPopupView/CloseButton"); }, 5);
}

void Profile(Visitor& visitor)
{
    app::Driver& game = visitor.game;
    game.Start({.level = 30});
    // The grant needs the server of a started game and is made before the lobby is awaited, so
    // this tour cannot use StartInLobby.
    game.Server().Grant(app::Driver::playerId,
                        Json::Parse(R"([{"gTe": "CD", "id": "1"}, {"gTe": "CD", "id": "2"}])"));
    visitor.WaitForLobby();
    visitor.Click("profile", "LobbyHeaderView/Player", "RummyPlayerProfilePopup");
    visitor.Click("decks", "ChangeDeck", "CardDeckSelectionPopup");
    game.Click("Deck 1/Select");
    visitor.Open("another deck", [&] { game.Click("CardDeckSelectionPopup/CloseButton"); });
    visitor.ClosePopups();
    game.Click("LobbyHeaderView/Player");
    visitor.Click("editor", "EditAvatar", "AvatarCreationPopup");
    for (const char* tab : {"Face", "Hair", "Outfit"})
        visitor.Click(Format("editor: {0}", tab), Format("Tabs/{0}", tab), "ACContent");
}

void Join(Visitor& visitor, TablePlayer& player, const char* table)
{
    // The match has to be prepared before the connection is made below. North moves first, and the
    // second row lasts until the player's turn has come.
    visitor.game.Server().PrepareMatch({.firstMover = server::North});
    visitor.Measure(
        "search",
        [table] {
            // The table is captured by value, because the posted call runs in a later frame, when
            // the action has already returned.
            engine::Post([table] {
                TableJoiner::Instance()->ConnectToTable(
                    RummyModelManager::Instance()->GetSingleRummyMatch(table));
            });
        },
        0.3);
    visitor.Open("table and deal", [&] {
        visitor.game.Wait("OpenChat");
        player.WaitForTurn();
    });
}

void PlayToTheEnd(Visitor& visitor, TablePlayer& player)
{
    app::Driver& game = visitor.game;
    // With 0 seconds added, the row holds just the frames of the play itself. Long play easily
    // passes 1000 frames and then gets a p99. Measure is used because there is no single screen to
    // watch at rest.
    visitor.Measure("a round", [&] { player.PlayRound(); }, 0);
    visitor.Measure("round's results", [&] { player.WaitForNextRound(); }, 0);
    visitor.Measure("later rounds", [&] { player.PlayMatch(); }, 0);
    visitor.Open("match's results", [&] {
        game.WaitUntil([&] { return game.CanClick("Controls/Lobby"); }, "the results' buttons", 90);
    });
    visitor.Open(
        "back to the lobby",
        [&] {
            game.Click("Controls/Lobby");
            visitor.WaitForLobby();
        },
        5);
}

void GinTable(Visitor& visitor)
{
    app::Driver& game = visitor.game;
    GinPlayer player(game);
    visitor.StartInLobby();
    Join(visitor, player, "13");
    const std::array<const char*, 3> popups[] = {
        {"rules", "RulesButton", "GameRulesPopup"},
        {"opponent's profile", "Opponent/Portrait", "RummyPlayerProfilePopup"},
    };
    for (const auto& [name, button, popup] : popups) {
        visitor.Click(name, button, popup);
        visitor.ClosePopups();
        // A move after each popup carries the match on, so the next popup opens over a later state
        // of the table.
        player.PlayMove();
    }
    visitor.Click("chat", "OpenChat", "Chat/Panel");
    game.Click("Chat/[Good luck]");
    visitor.Click("menu", "OpenMenu", "Drawer/Quit");
    game.Click("CloseMenu");
    PlayToTheEnd(visitor, player);
}

void Rummy51Table(Visitor& visitor)
{
    Rummy51Player player(visitor.game);
    visitor.StartInLobby();
    Join(visitor, player, "4");
    PlayToTheEnd(visitor, player);
}

void NewPlayer(Visitor& visitor)
{
    app::Driver& game = visitor.game;
    visitor.Open("sign-in", [&] {
        game.Start({.isNew = true});
        game.Wait("SignIn/Guest");
    });
    visitor.Click("tutorial", "SignIn/Guest", "Steps/TakeFive");
}

// The offer opens by a marketing event, or else by a click on its banner.
std::function<void(Visitor&)> Offer(const char* campaign, std::optional<foundation::marketing::Event> event,
                                    const char* banner = nullptr)
{
    // Captures by value, since the returned tour is played long after this function has ended. The
    // two texts are held as pointers only and have to live as long as the list of tours, as
    // literals do.
    return [=](Visitor& visitor) {
        app::Driver& game = visitor.game;
        visitor.StartInLobby({.level = 14, .campaigns = {campaign}});
        visitor.Open(campaign, [&] {
            if (event)
                engine::Post([event] { IMSController::Instance()->TriggerEvent(*event, false); });
            else if (banner)
                game.Click(banner);
            // Any popup counts as the offer. The setup names just this one campaign.
            game.WaitUntil([] { return PopupManager::Instance()->IsPopupShown(); }, "the offer");
        });
    };
}

// Each view is shown alone and unfilled, after the previous one has been released.
void Views(Visitor& visitor)
{
    visitor.game.Start({.scene = ""});
    for (const std::string& name : app::ViewStage::AllNames()) {
        // The name may be captured by reference, because Open runs the game for seconds before the
        // loop goes on to the next name.
        visitor.Open(name, [&] { engine::Post([&] { app::ViewStage::Open(name); }); });
        visitor.ClosePopups();
        // Follows the closing of the popups, when the view no longer holds what it used. Without
        // it, a later view could find shared things loaded and look cheaper than it is.
        engine::ui::ReleaseUnused();
        visitor.game.Run(0.1);
    }
}

// The name selects the tour on the command line and precedes its rows in the output. It need not
// be unique: the word offers plays ten tours.
struct Tour {
    std::string name;
    std::function<void(Visitor&)> play;
};

const Tour tours[] = {
    {"lobby", Lobby},
    {"store", Store},
    {"piggy", Piggy},
    {"contests", Contests},
    {"quests", Quest},
    {"topicals", Harvest},
    {"bingo", Bingo},
    {"missions", Missions},
    {"albums", Albums},
    {"miniGame", MiniGame},
    {"battlePass", Pass},
    {"race", Race},
    {"monopoly", Board},
    {"picker", Mine},
    {"profile", Profile},
    {"gin", GinTable},
    {"rummy51", Rummy51Table},
    {"newPlayer", NewPlayer},
    {"offers", Offer("top-up", foundation::marketing::Event::InsufficientBalance)},
    {"offers", Offer("gem-swap", foundation::marketing::Event::CloseCashier)},
    {"offers", Offer("invitation", foundation::marketing::Event::BackToLobby)},
    {"offers", Offer("store-news", foundation::marketing::Event::BonusAward)},
    {"offers", Offer("raffle", {}, "RaffleBanner/ActionButton")},
    {"offers", Offer("variant-room", {}, "VariantRoomBanner/ActionButton")},
    {"offers", Offer("tailor", foundation::marketing::Event::Login)},
    {"offers", Offer("lucky-wheel", foundation::marketing::Event::Login)},
    {"offers", Offer("harvest-fair", foundation::marketing::Event::Login)},
    {"offers", Offer("welcome-back", foundation::marketing::Event::Login)},
    {"views", Views},
};

// --- running

// Plays the tour in a new process, so that nothing but the art on disk is left from an earlier one.
std::vector<Row> Play(const Tour& tour, const fs::path& artCache)
{
    // Shared and anonymous, so what the child writes after the fork is seen by the parent, and no
    // file is needed.
    auto* shared = static_cast<Rows*>(
        mmap(nullptr, sizeof(Rows), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    // The child gets a copy of whatever still waits in the buffer, and could print it a second
    // time.
    std::fflush(stdout);
    if (fork() == 0) {
        try {
            Visitor visitor(*shared, artCache);
            tour.play(visitor);
        } catch (const std::exception& error) {
            std::fprintf(stderr, "%s\n", error.what());
            // _exit runs no exit handlers or static destructors and flushes no buffers, as these
            // are copies of the parent's.
            _exit(1);
        }
        _exit(0);
    }
    // If the fork fails, there is no child to wait for and wait leaves this 1 alone, so the tour
    // is reported as failed. A child that crashes gives a status other than 0 as well.
    int status = 1;
    wait(&status);
    // Copied before the memory is unmapped. The error is thrown only after that, so the mapping is
    // released in either case.
    const std::vector<Row> rows(shared->rows, shared->rows + shared->count);
    munmap(shared, sizeof(Rows));
    if (status != 0)
        throw Error("the tour " + tour.name + " has failed");
    return rows;
}

}

int main(int count, char** words)
{
    // The 0 keeps a value that the caller has already set, so another video driver can be chosen
    // from outside.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    engine::content::SetAssetsFolder(ASSETS);
    engine::content::SetMadeAssetsFolder(MADE_ASSETS);
    drawCalls::reachLibrary = false;
    engine::StartBackground();
    // Leaves out the program's name. An empty set plays all tours, and a word that names no tour
    // has no effect.
    const std::set<std::string> chosen(words + 1, words + count);
    // The process number keeps two runs at the same time from filling each other's folder, which
    // would spoil the cold times.
    const fs::path artCache =
        fs::temp_directory_path() / Format("art-of-the-screens-benchmark-{0}", getpid());

    int screens = 0, slow = 0, repeating = 0;
    std::printf("%-64s %34s %41s %15s\n%-64s %7s %7s %6s %6s %4s %7s %7s %6s %6s %6s %4s %6s %8s\n", "",
                "cold, ms", "warm, ms", "frames at rest", "", "wall", "cpu", "main", "own", "kept", "wall",
                "cpu", "main", "own", "step", "kept", "drawn", "repeated");
    for (const Tour& tour : tours) {
        if (!chosen.empty() && !chosen.contains(tour.name))
            continue;
        // The order matters: the first play finds no art and leaves its own for the second.
        // Removing the folder afterwards makes the next tour start cold too.
        const auto cold = Play(tour, artCache);
        const auto warm = Play(tour, artCache);
        fs::remove_all(artCache);
        // Rows are paired by their position, so both plays of a tour have to open the same screens
        // in the same order. The step, rest and p99 values are those of the warm play.
        for (size_t i = 0; i < warm.size(); ++i) {
            const Row& row = warm[i];
            std::printf("%-64s %7.1f %7.1f %6.1f %6.1f %4d %7.1f %7.1f %6.1f %6.1f %6.1f %4d",
                        (tour.name + ": " + row.name).c_str(), cold[i].wall, cold[i].cpu, cold[i].main,
                        cold[i].own, cold[i].kept, row.wall, row.cpu, row.main, row.own, row.step, row.kept);
            if (row.hasRested)
                std::printf(" %6d %8d", row.drawnAtRest, row.repeatedAtRest);
            if (row.p99 > 0)
                std::printf("  p99 %.2f", row.p99);
            // The limits are about 16.7 ms warm and 33.3 ms cold. A screen with 12 ms warm and 40
            // ms cold is slow; with 12 and 30 it is not.
            const bool isSlow = row.main > frame || cold[i].main > 2 * frame;
            std::printf("%s\n", isSlow ? "  slow" : "");
            ++screens;
            slow += isSlow;
            // Counts screens, not frames: one with five repeated frames adds 1.
            repeating += row.repeatedAtRest > 0;
        }
    }
    std::printf("%d screens: %d take more than a frame of the main thread, or two on a cold cache; %d draw a "
                "frame twice\n",
                screens, slow, repeating);
}
