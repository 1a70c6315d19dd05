// Answers of the server come late, when the player has gone on (docs/stress.md).
#include "scenarios/faults/CoinPath.h"

#include "cardGames/marketing/offers/IMSInterstitialPopup.h"
#include "cardGames/marketing/offers/IMSPopup.h"
#include "cardGames/social/SocialPopup.h"
#include "rummy/match/MatchGate.h"
#include "rummy/match/MatchServices.h"
#include "rummy/profile/RummyPlayerProfilePopup.h"
#include "rummy/startup/LobbyController.h"

#include <set>

using namespace std::chrono_literals;
using namespace rummy;

namespace {

// Before the client gives up. It doesn't wait long for these.
constexpr double longestWait = 25;
constexpr double shortWait = 4;
constexpr std::string_view shortRequests[] = {
    "/services/quests/endGameSingle", "/services/piggy/endGameSingle", "/services/clientcache/getAll"};
constexpr int mostLate = 3; // of one kind of request, so that a series of them ends
constexpr int oneRound = 110;

// Where the player is when the answer arrives.
enum class Place { Searching, Dealing, Playing, Results, Rematch, NextPlayer };
ENUM_NAMES(Place, Searching, Dealing, Playing, Results, Rematch, NextPlayer)
constexpr Place places[] = {Place::Searching, Place::Dealing, Place::Playing,
                            Place::Results,   Place::Rematch, Place::NextPlayer};

// A player who claims nothing and hurries to a table. Each feature has something to tell.
const CoinPath evening{.name = "Evening",
                       .step = "",
                       .act = {},
                       .prepare =
                           [](server::LocalServer& server) {
                               for (const CoinPath& path : RegisteredCoinPath::ByName())
                                   if (path.prepare)
                                       path.prepare(server);
                           },
                       .features = {"all"},
                       .campaigns = {"everyday"}};

struct Outcome {
    std::set<std::string> requests;
    std::map<std::string, int> told; // How often each popup has opened, by its place and name.
};

class LateEvening {
public:
    LateEvening(const CoinPath& path, const std::string& late, Place place, int seed)
        : m_path(path),
          m_late(late),
          m_place(place),
          m_game("Faults/Late-" + path.name, {.seed = uint64_t(seed)}),
          m_player(m_game, uint64_t(seed))
    {
        PlaceServers(m_game, uint64_t(seed));
    }

    Outcome Play()
    {
        IgnoreReportsOfInjectedFaults(m_game);
        for (const char* report : {"MultiRequest failed", "GetQuests"})
            m_game.IgnoreErrors(report);
        try {
            m_game.Skip(m_path.hoursLater * 3600);
            m_game.Start({.level = 21, .features = m_path.features, .campaigns = m_path.campaigns});
            m_other = m_game.Server().CreateAccount("another device", {.level = 21, .coins = 4321});
            m_game.Server().SetFaultPolicy([this](auto where, auto) { return FaultFor(std::string(where)); });
            Popups().OnPopupShown.Add(nullptr, [this](bool isShown) { Note(isShown); });
            if (m_path.prepare)
                m_path.prepare(m_game.Server());
            Spend();
        } catch (const std::exception& failure) {
            ADD_FAILURE() << failure.what();
        }
        m_game.Stop();
        m_game.Server().SetFaultPolicy({});
        for (const std::string& problem : m_game.TakeProblems())
            ADD_FAILURE() << problem;
        return m_outcome;
    }

private:
    void Spend()
    {
        if (m_path.act) {
            m_game.Wait("Lobby Canvas");
            m_game.WaitGone("WelcomeOverlay");
            m_path.act(m_game, m_player);
        }
        for (int match = 0; match < 2; ++match) {
            if (m_place == Place::NextPlayer) {
                ChangePlayers();
                ChangePlayers();
            }
            WinWithGin(oneRound)(m_game, m_player);
            m_player.FinishMatch();
            m_player.ReachResults();
        }
        if (m_place == Place::NextPlayer)
            ChangePlayers();
        if (m_place == Place::Rematch && m_player.TryClick("Controls/Rematch"))
            m_game.WaitUntil([this] { return m_player.IsMatchRunning(); }, "the rematch");
        m_player.FinishMatch();
        m_player.ReachLobby();
        m_game.WaitUntil([this] { return m_underWay == 0; }, "all answers", mostLate * longestWait);
        m_player.ReachLobby();
        m_player.CheckLobby();
    }

    // The device goes to its other owner, who signs in.
    void ChangePlayers()
    {
        m_player.ReachLobby();
        const int present = Models().user->userId;
        const int next = present == m_other ? app::Driver::playerId : m_other;
        m_game.Server().Access([&](server::World& world) {
            std::swap(world.players.Find(present)->identities, world.players.Find(next)->identities);
        });
        LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
        m_game.WaitUntil([&] { return Models().user->userId == next; }, "the next player", 60);
    }

    std::optional<server::Fault> FaultFor(const std::string& where)
    {
        if (!where.starts_with("/api/") && !where.starts_with("/services/"))
            return std::nullopt;
        m_outcome.requests.insert(where);
        if (where != m_late || ++m_answersHeld > mostLate)
            return std::nullopt;
        ++m_underWay;
        const auto user = Models().user;
        const double wait = std::ranges::count(shortRequests, where) > 0 ? shortWait : longestWait;
        const auto isHeld = [this, sender = user ? user->userId : 0, end = Clock::RealNow() + wait] {
            const bool hasArrived = IsAtPlace(sender) || Clock::RealNow() >= end;
            m_underWay -= hasArrived;
            return !hasArrived;
        };
        return server::Fault{.travel = 100ms, .isHeld = isHeld};
    }

    bool IsAtPlace(int sender) const
    {
        if (m_place == Place::NextPlayer)
            return Models().user && Models().user->userId != sender;
        return engine::NameOf(Game().progress) == std::string(engine::NameOf(m_place));
    }

    // In the lobby, marketing repeats its popups by rules of its own, and the patient player can press the
    // portrait when an avatar item flies there. The bonus for friends who have joined leads on to more
    // invitations, but not a player who has left it.
    void Note(bool isShown)
    {
        const auto popup = Popups().GetOpenPopup();
        if (!isShown || !popup || std::ranges::count(m_seen, popup) > 0) // It comes back from behind another.
            return;
        m_seen.push_back(popup);
        const bool isInLobby = Game().progress == MatchProgress::None;
        const bool tellsNothing = popup.As<IMSPopup>() || popup.As<IMSInterstitialPopup>() ||
                                  popup.As<RummyPlayerProfilePopup>() || popup.As<SocialPopup>();
        if (!isInLobby || !tellsNothing)
            ++m_outcome.told[Format("{0}{1}", isInLobby ? "" : "at the table: ", popup->Object()->Name())];
    }

    const CoinPath& m_path;
    const std::string m_late; // the kind of request
    const Place m_place;
    TestDriver m_game;
    PatientPlayer m_player;
    Outcome m_outcome;
    std::vector<Ref<PopupBase>> m_seen;
    int m_other = 0; // player
    int m_answersHeld = 0;
    int m_underWay = 0;
};

}

TEST(Faults, OfLateAnswers)
{
    struct Run {
        const CoinPath* path;
        std::string request;
        Place place;
        std::string Name() const { return Format("{0} {1} {2}", path->name, request, place); }
    };
    const int seed = LengthOfRun("STRESS_SEED", 1);
    std::vector<Run> runs;
    const auto add = [&](const CoinPath& path, const std::string& request) {
        for (const Place place : places)
            runs.push_back({&path, request, place});
    };
    for (const std::string& request : LateEvening(evening, "", Place::Playing, seed).Play().requests)
        add(evening, request);
    const auto paths = RegisteredCoinPath::ByName();
    for (const CoinPath& path : paths)
        if (path.step.starts_with('/') &&
            path.step != "/api/purchase") // While one pays, nothing else is possible.
            add(path, path.step);

    const char* only = std::getenv("STRESS_STEP");
    std::erase_if(runs, [&](const Run& run) { return only && !app::Matches(run.Name(), only); });
    engine::data::Random random{uint64_t(seed)};
    random.Shuffle(runs);
    runs.resize(std::min(runs.size(), size_t(LengthOfRun("STRESS_LATE", 4))));
    for (const Run& run : runs) {
        SCOPED_TRACE(run.Name());
        Outcome right = LateEvening(*run.path, "", run.place, seed).Play();
        Outcome late = LateEvening(*run.path, run.request, run.place, seed).Play();
        // Who has left the screen that waited for a prize gets a receipt in its place.
        const std::string receipt = "GoodsReceivedPopup";
        const int receipts = late.told[receipt] - right.told[receipt];
        for (const auto& [popup, times] : late.told)
            EXPECT_LE(times, right.told[popup] + int(popup == receipt)) << popup;
        if (run.place != Place::NextPlayer) // who does not see what somebody else has claimed
            for (const auto& [popup, times] : right.told)
                EXPECT_GE(late.told[popup] + std::max(receipts, 0), times) << popup;
    }
}
