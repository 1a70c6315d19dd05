// Hits each request that moves coins or goods with each kind of fault (docs/server.md), and interrupts each
// of them by what the player and the clock can do meanwhile.
#include "cardGames/rewards/RedeemCodePopup.h"
#include "scenarios/faults/CoinPath.h"

#include "common/marketing/IMSController.h"
#include "foundation/Wording.h"
#include "rummy/battlePass/RummyBattlePassController.h"
#include "rummy/match/MatchServices.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/startup/TableJoiner.h"
#include "server/Files.h"
#include "server/features/Seasons.h"
#include "support/LeaveOut.h"

#include <numeric>
#include <set>
#include <sstream>

using namespace std::chrono_literals;
using namespace rummy;

namespace {

constexpr int playerId = app::Driver::playerId;

enum class Hit {
    None,
    CutBefore,
    CutAfter,
    Delay,
    AllAnswersLost,
    KillBefore,
    KillAfter,
    Unreadable,
    Unavailable, // until the player tries again
    Refused,
    DoneBefore // A gateway has sent it twice, and hands on the second answer.
};
ENUM_NAMES(Hit, None, CutBefore, CutAfter, Delay, AllAnswersLost, KillBefore, KillAfter, Unreadable,
           Unavailable, Refused, DoneBefore)
constexpr Hit hits[] = {Hit::CutBefore,  Hit::CutAfter,  Hit::Delay,      Hit::AllAnswersLost,
                        Hit::KillBefore, Hit::KillAfter, Hit::Unreadable, Hit::Unavailable,
                        Hit::Refused,    Hit::DoneBefore};

// What happens while the request is under way, or right after its answer.
enum class Meanwhile {
    Nothing,
    Back,
    CloseButton,
    Store,
    Search,
    Message,
    Background,
    Midnight,
    SeasonEnd,
    SignIn, // of the same player
    OtherPlayer
};
ENUM_NAMES(Meanwhile, Nothing, Back, CloseButton, Store, Search, Message, Background, Midnight, SeasonEnd,
           SignIn, OtherPlayer)
constexpr Meanwhile interruptions[] = {Meanwhile::Back,       Meanwhile::CloseButton, Meanwhile::Store,
                                       Meanwhile::Search,     Meanwhile::Message,     Meanwhile::Midnight,
                                       Meanwhile::Background, Meanwhile::SeasonEnd};
constexpr Meanwhile signIns[] = {Meanwhile::SignIn, Meanwhile::OtherPlayer};

void WatchVideo(app::Driver& game, PatientPlayer&)
{
    for (const char* path : {"Videos/FreeCoins", "StandInAd/[Get the bonus]"})
        game.Click(path);
}

void WatchTwoVideos(app::Driver& game, PatientPlayer& player)
{
    WatchVideo(game, player);
    game.Click("GeneralBonusPopup/Collect");
    WatchVideo(game, player);
}

void Exchange(app::Driver& game, PatientPlayer&)
{
    IMSController::Instance()->TriggerEvent(IMSController::CloseCashier, false);
    game.Click("ViewExchange/Item_2/Button");
}

void ExchangeTwice(app::Driver& game, PatientPlayer& player)
{
    Exchange(game, player);
    game.Click("GoodsReceivedPopup/OK");
    game.WaitGone("GoodsReceivedPopup");
    Exchange(game, player);
}

void RedeemCode(app::Driver& game, PatientPlayer&)
{
    Popups().Show<RedeemCodePopup>(AddMode::ShowAndRemove);
    game.Run(1);
    game.Type("summit");
    game.Click("RedeemCodePopup/Redeem");
}

void QuitAtTableFor250(app::Driver&, PatientPlayer& player)
{
    player.wantsToQuit = true;
    player.SitDown(11);
}

void QuitAtPointsTable(app::Driver&, PatientPlayer& player)
{
    player.wantsToQuit = true;
    player.SitDown(222);
}

void BuyAtTable(app::Driver& game, PatientPlayer& player)
{
    QuitAtTableFor250(game, player);
    for (const char* path : {"TableOffer/btn_tooltip", "TableOffer/Item_1/Button", "TestStoreDialog/Buy"})
        game.Click(path);
}

void OfferVideoWithGems(server::LocalServer& server)
{
    server.AddCampaign("gem-video", Json::Parse(R"({"zones": {"gem-video": {"lon": "F5", "acn": {"id": 26},
        "uses": 3, "dCt": {"cot": [{"gLt": [{"gTe": "C", "quy": 900}, {"gTe": "G", "quy": 3}]}]}}}})"));
}

void PostponeDailyBonus(server::LocalServer& server)
{
    server.Change(playerId, [](server::Player& account) {
        account.records["bonuses"].Set("nextDaily", Clock::UnixSeconds() + 5000);
    });
}

void LetAFriendJoin(server::LocalServer& server)
{
    const int joined = server.CreateAccount("a friend");
    server.Access([&](server::World& world) {
        world.api.Run("/api/addInvitedFriend", *world.players.Find(joined),
                      Json::Object({{"frd", playerId}}));
    });
}

void GrantVouchers(server::LocalServer& server)
{
    server.Grant(playerId, Json::Parse(R"([{"gTe": "V", "vae": 250, "quy": 2, "vTe": "C"}])"));
}

// The next level brings coins and an avatar item.
void ApproachNextLevel(server::LocalServer& server)
{
    server.Access([](server::World& world) {
        server::Player& account = *world.players.Find(playerId);
        account.xp = world.wallet.ExperienceOfLevel(account.level) - 1;
    });
}

void LeavePrizes(server::LocalServer& server)
{
    server.Change(playerId, [](server::Player& account) {
        server::Wallet::Owe(account, Json::Parse(R"([{"gTe": "C", "quy": 5000}, {"gTe": "G", "quy": 4},
            {"gTe": "I", "id": 502, "quy": 1}])"));
    });
}

const std::string purchase = "/api/purchase";
const std::string endOfMatch = "/services/quests/endGameSingle";
const std::string claim = "/api/claimBonus";
const std::string chest = "/api/claimMissionPrize";
const std::string pay = "TestStoreDialog/Buy";

const CoinPath coinPaths[] = {
    {.name = "CoinsVouchersAndDeck",
     .step = purchase,
     .act = Clicks({"BuyCoins", "CashierItem4/Button", pay})},
    {.name = "Gems",
     .step = purchase,
     .act = Clicks({"BuyGems", "CashierItem3/Button[$4.99]", pay}),
     .features = {"bingo"}},
    {.name = "AvatarItem",
     .step = purchase,
     .act = Clicks({"Tailor/Item_2/Button", pay}),
     .campaigns = {"tailor"}},
    {.name = "Offer", .step = purchase, .act = Clicks({"Offer2/Buy", pay}), .campaigns = {"harvest-fair"}},
    {.name = "Wheel",
     .step = purchase,
     .act = Clicks({"LuckyPurse/Button_1", pay, "Wheel/buyBtn", pay}),
     .stepsBefore = 1,
     .campaigns = {"lucky-wheel"}},
    {.name = "Raffle",
     .step = purchase,
     .act = Clicks({"RaffleBanner/ActionButton", "buyBtn_2", pay}),
     .campaigns = {"raffle"}},
    {.name = "Leftovers", .step = claim, .act = Clicks({}), .prepare = LeavePrizes},
    {.name = "Exchange", .step = "/api/imsExchange", .act = Exchange, .campaigns = {"gem-swap"}},
    {.name = "SecondExchange",
     .step = "/api/imsExchange",
     .act = ExchangeTwice,
     .stepsBefore = 1,
     .campaigns = {"gem-swap"}},
    {.name = "Gift",
     .step = "/api/claimDynamicBonus",
     .act = Clicks({"WelcomeBack/Button"}),
     .campaigns = {"welcome-back"}},
    {.name = "Banner",
     .step = "/api/claimDynamicBonus",
     .act = Clicks({"InnGift/ActionButton"}),
     .campaigns = {"inn-gift"}},
    {.name = "OfferAtTable", .step = purchase, .act = BuyAtTable, .campaigns = {"table-offer"}},
    {.name = "HourlyBonus",
     .step = claim,
     .act = Clicks({"HourlyBonus/Collect"}),
     .prepare = PostponeDailyBonus},
    {.name = "DailyBonus", .step = claim, .act = Clicks({"DailyBonus/Collect", "DailyBonusPopup/Collect"})},
    {.name = "InviteBonus",
     .step = claim,
     .act = Clicks({"ReferRedeemBonusPopup/[Collect]"}),
     .prepare = LetAFriendJoin},
    {.name = "Code", .step = claim, .act = RedeemCode},
    {.name = "Video", .step = claim, .act = WatchVideo, .campaigns = {"videos"}},
    {.name = "SecondVideo", .step = claim, .act = WatchTwoVideos, .stepsBefore = 1, .campaigns = {"videos"}},
    {.name = "VideoWithItsOwnReward",
     .step = "/api/claimDynamicBonus",
     .act = WatchVideo,
     .prepare = OfferVideoWithGems},
    {.name = "Voucher", .step = ">C3", .act = QuitAtTableFor250, .prepare = GrantVouchers},
    {.name = "Quit", .step = "C7", .act = QuitAtPointsTable},
    {.name = "LevelUp", .step = ">C5", .act = WinWithGin(110), .prepare = ApproachNextLevel},
};
const std::vector<RegisteredCoinPath> registered(std::begin(coinPaths), std::end(coinPaths));

server::Fault FaultOf(Hit hit, const std::string& step)
{
    const auto refusal = [&](server::Refused reason) {
        return Json::Object({{step.substr(step.rfind('/') + 1), server::Refusal(reason)}}).Write();
    };
    switch (hit) {
    case Hit::Delay:
        return {.delay = 35s};
    case Hit::Unreadable:
        return {.change = [](const std::string& answer) { return answer.substr(0, answer.size() / 2); }};
    case Hit::Unavailable:
        return {.status = 503};
    case Hit::Refused:
        return {.reply = refusal(server::Refused::Quietly)};
    case Hit::DoneBefore:
        return {.change = [answer = refusal(server::Refused::AlreadyDone)](const auto&) { return answer; }};
    default:
        return {.cut = hit == Hit::CutBefore || hit == Hit::KillBefore,
                .cutAfter = hit != Hit::CutBefore && hit != Hit::KillBefore};
    }
}

// --- what the player owns, as the amount of each kind

using Possessions = std::map<std::string, int64_t>;
const std::string seasonPass = "season pass";

Possessions OnServer(const server::Player& account)
{
    Possessions owned{{"coins", account.coins}, {"gems", account.gems}, {"level", account.level}};
    for (const Json& good : account.goods) {
        const std::string type = good["gTe"].Text();
        if (type == "K") // Each pack has an id of its own.
            ++owned["packs"];
        else
            owned[type + good[type == "V" ? "vae" : "id"].Text()] += good["quy"].Long();
    }
    const auto isRecorded = [&](const char* service, const char* key) {
        const auto record = account.records.find(service);
        return record != account.records.end() && record->second[key].Long() > 0;
    };
    if (isRecorded("pass", "passes"))
        owned[seasonPass] = 1;
    if (isRecorded("calendar", "bought"))
        owned["gift calendar"] = 1;
    return owned;
}

// The client learns its decks and the goods of features from the server whenever it shows them.
Possessions InClient(const Possessions& onServer)
{
    const auto user = Models().user;
    Possessions owned{
        {"coins", user->GetCoins()}, {"gems", user->GetGemBalance()}, {"level", user->GetLevel()}};
    for (const auto& group : Models().vouchers)
        owned[Format("V{0}", group->vouchersValue)] += group->Count();
    for (const std::string& item : Models().inventory.itemIds)
        owned["I" + item] = 1;
    const auto pass = rummy::RummyBattlePassController::Instance();
    if (pass && pass->Model()->HasEligiblePaidPlan())
        owned[seasonPass] = 1;
    for (const auto& entry : onServer)
        if (!entry.first.starts_with("V") && !entry.first.starts_with("I") && entry.first != seasonPass)
            owned.insert(entry);
    return owned;
}

// --- interruptions

struct Interruption {
    Meanwhile what = Meanwhile::Nothing;
    bool isAnswered = false; // the answer has come before; at a sign-in it is on its way
    double timeToStep = 0;   // in a run without it
};

int64_t Now(const server::LocalServer& server)
{
    return std::chrono::duration_cast<std::chrono::seconds>(server.Now().time_since_epoch()).count();
}

// Returns the moment of an interruption that the clock brings, or else 0.
int64_t MomentOf(Meanwhile what, const CoinPath& path, int64_t now)
{
    constexpr int64_t day = 86'400;
    if (what == Meanwhile::Midnight)
        return (now / day + 1) * day;
    // The sale of a feature's packages ends earlier, and contests pay after their end.
    if (what != Meanwhile::SeasonEnd || path.features.empty() || path.step == purchase ||
        path.step == "/api/claimContestPrize")
        return 0;
    const std::string& feature = path.features.front();
    const Json data = server::ReadData(feature + ".json");
    const Json& season = feature == "missions" ? data["missions"]["daily"] : data;
    return season.Has("hours") ? server::Seasons(season).At(now).end : 0;
}

void Interrupt(Meanwhile what, app::Driver& game, PatientPlayer& player)
{
    const auto leave = [&] {
        for (int i = 0; i < 4 && !player.IsLobbyClear(); ++i) {
            game.Key(engine::render::Key::Back);
            game.Run(0.5);
            player.betweenLooks();
        }
        return player.IsLobbyClear();
    };
    if (what == Meanwhile::Back) {
        game.Key(engine::render::Key::Back);
    } else if (what == Meanwhile::CloseButton) {
        (void)(player.TryClick("CloseButton") || player.TryClick("closeBtn"));
    } else if (what == Meanwhile::Store && leave()) {
        player.TryClick("BuyCoins");
    } else if (what == Meanwhile::Search && leave()) {
        player.wantsToQuit = true;
        TableJoiner::Instance()->ConnectToTable(Models().GetSingleRummyMatch("7"));
    } else if (what == Meanwhile::Message) {
        Popups().ShowMessagePopup("News", AddMode::ShowAndRemove);
    } else if (what == Meanwhile::Background) { // ends the session
        game.Sleep(400);
    } else if (what == Meanwhile::SignIn || what == Meanwhile::OtherPlayer) {
        LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
    }
}

// The next sign-in on this device opens another account.
int GiveDeviceAway(server::LocalServer& server)
{
    const int other = server.CreateAccount(server.Account(playerId).device, {.level = 21, .coins = 4321});
    server.Change(playerId, [](server::Player& account) { account.identities.clear(); });
    return other;
}

// Returns what the lobby offers, without the tables, whose page depends on the balance, and without times.
std::set<std::string> OffersOfLobby()
{
    std::set<std::string> lines;
    std::istringstream screen(app::DescribeScreen());
    for (std::string line; std::getline(screen, line);)
        if (line.find("/Worlds/") == line.npos && line.find("/Rooms/") == line.npos &&
            !app::Matches(line, "*\"*:*\"*"))
            lines.insert(line);
    return lines;
}

// --- one run

struct RunResult {
    Possessions atStep; // when the step was about to reach the other side
    Possessions atEnd;
    double timeToStep = 0; // in seconds since the start
    bool isTold = false;   // The player has seen the goods fly, or a receipt.
    bool mayTryAgain = false;
};

RunResult Play(const CoinPath& path, Hit hit, const Interruption& interruption = {})
{
    const Meanwhile meanwhile = interruption.what;
    const std::string name =
        meanwhile == Meanwhile::Nothing
            ? Format("{0}-{1}", path.name, hit)
            : Format("{0}-{1}{2}", path.name, meanwhile, interruption.isAnswered ? "-after-answer" : "");
    SCOPED_TRACE(name);
    const bool kills = hit == Hit::KillBefore || hit == Hit::KillAfter;
    const bool isAnswerLost = hit == Hit::CutAfter || hit == Hit::AllAnswersLost || hit == Hit::Unreadable;
    const bool failsThrice = kills || hit == Hit::AllAnswersLost || hit == Hit::Unavailable;
    const int times = hit == Hit::None ? 0 : failsThrice ? 3 : 1;

    RunResult outcome;
    int seen = -path.stepsBefore;
    const server::Player* account = nullptr;
    TestDriver game("Faults/" + name);
    server::LocalServer& server = game.Server();
    IgnoreReportsOfInjectedFaults(game);
    if (hit != Hit::None || meanwhile == Meanwhile::SeasonEnd)
        for (const char* report : {"Failed to perform exchange", "Failed to claim prize",
                                   "Cannot parse response", "Error response for", "unfamiliar to the client"})
            game.IgnoreErrors(report);
    game.Skip(path.hoursLater * 3600);
    const int64_t moment = MomentOf(meanwhile, path, Now(server));
    if (moment)
        game.Skip(double(moment - Now(server)) - interruption.timeToStep - 10);
    const auto start = server.Now();
    // While the game waits for a payment, it takes no input for some seconds.
    const bool isSignIn = std::ranges::count(signIns, meanwhile) > 0;
    const double wait = path.step == purchase && !isSignIn ? 5 : 1;
    constexpr double longestSignIn = 10;
    const auto delay = [&] {
        double seconds = isSignIn ? wait + longestSignIn : interruption.isAnswered ? 0 : wait + 3;
        if (moment)
            seconds = double(moment - Clock::UnixSeconds()) + (interruption.isAnswered ? -2 : 2);
        return std::chrono::milliseconds(int64_t(std::max(seconds, 0.0) * 1000));
    };
    server.SetFaultPolicy([&](std::string_view where, std::string_view text) -> std::optional<server::Fault> {
        const auto usual = LeaveOutDefaults(where, text);
        if (where != path.step || ++seen < 1)
            return usual;
        if (seen == 1)
            outcome.atStep = OnServer(*account);
        if (seen == 1 && isSignIn && interruption.isAnswered)
            return server::Fault{.travel = delay()};
        if (seen == 1 && meanwhile != Meanwhile::Nothing)
            return server::Fault{.delay = delay()};
        if (seen > times)
            return usual;
        return FaultOf(hit, path.step);
    });

    PatientPlayer player(game);
    bool mustDie = kills;
    player.betweenLooks = [&] {
        for (const char* sign : {"CometOverlay", "GoodsReceivedPopup"})
            outcome.isTold |= seen > 0 && game.IsVisible(sign);
        outcome.mayTryAgain |= seen > 0 && game.IsVisible("MessagePopup/[Try again]");
        for (const char* loss :
             {"[*can't be collected*]", "[*could not be collected*]", "[*did not arrive*]",
              "[*did not open*]", "[*can't be opened*]", "[*did not go through*]", "[*can't be done*]"})
            EXPECT_FALSE((isAnswerLost || meanwhile != Meanwhile::Nothing) && game.IsVisible(loss)) << loss;
        if (seen > 0 && std::exchange(mustDie, false)) {
            game.Stop(app::Driver::Exit::Kill);
            seen = times;
            game.Restart();
        }
        if (const char* leave = "QuestionWithGoodsPopup/[Leave]"; game.CanClick(leave))
            game.Click(leave); // The patient player would stay at the wheel, and in the end buy another spin.
    };
    const auto look = [&](double seconds) {
        for (const auto end = server.Now() + std::chrono::duration<double>(seconds); server.Now() < end;) {
            game.Run(0.4);
            player.betweenLooks();
        }
    };
    try {
        game.Start({.level = 21, .features = path.features, .campaigns = path.campaigns});
        server.Access([&](server::World& world) { account = world.players.Find(playerId); });
        if (path.prepare)
            path.prepare(server);
        game.Wait("Lobby Canvas");
        game.WaitGone("WelcomeOverlay");
        path.act(game, player);
        player.FinishMatch();
        game.WaitUntil([&] { return seen > 0; }, path.step);
        player.betweenLooks();
        if (hit == Hit::Delay || hit == Hit::AllAnswersLost)
            game.Run(40); // for the delayed request, and for the store to deliver a purchase again
        outcome.timeToStep = std::chrono::duration<double>(server.Now() - start).count();
        if (hit == Hit::None) {
            look((interruption.isAnswered && !isSignIn) || meanwhile == Meanwhile::Nothing ? 1 : wait);
            if (meanwhile == Meanwhile::OtherPlayer) {
                const int other = GiveDeviceAway(server);
                server.Access([&](server::World& world) { account = world.players.Find(other); });
            }
            Interrupt(meanwhile, game, player);
            look(moment || isSignIn ? 14 : 5);
        }
        player.ReachLobby();
        player.CheckLobby();

        outcome.atEnd = OnServer(*account);
        EXPECT_EQ(InClient(outcome.atEnd), outcome.atEnd);
        bool takesGems = false; // Otherwise the header doesn't count them.
        server.Access([&](server::World& world) { takesGems = world.TakesGems(); });
        if (takesGems)
            game.Wait("Header/GemBox/CoinsText", wording::Amount(account->gems), 5);
        if (meanwhile != Meanwhile::Nothing) { // What the lobby offers now, it also offers after a restart.
            const auto offers = OffersOfLobby();
            game.Restart();
            player.ReachLobby();
            const auto right = OffersOfLobby();
            // A new day brings goods and offers at the sign-in.
            if (meanwhile != Meanwhile::Midnight && OnServer(*account) == outcome.atEnd)
                for (const std::string& line : offers)
                    EXPECT_TRUE(right.contains(line)) << line;
        }
    } catch (const std::exception& failure) {
        ADD_FAILURE() << failure.what();
    }
    game.Stop();
    server.SetFaultPolicy({});
    for (const std::string& problem : game.TakeProblems())
        ADD_FAILURE() << name << ": " << problem;
    return outcome;
}

class FaultsOnPath : public testing::TestWithParam<CoinPath> {};

// A short run gives each path one kind of fault and one interruption. They depend on the name alone, so that
// a new path leaves them to the others.
size_t FirstOf(size_t kinds, std::string_view path)
{
    return size_t(std::accumulate(path.begin(), path.end(), 0)) % kinds;
}

void CheckInterruptions(const CoinPath& path, const RunResult& undisturbed)
{
    const size_t kinds = std::size(interruptions) * 2;
    const size_t count = std::min(kinds, size_t(LengthOfRun("STRESS_RUNS", 1)));
    for (size_t i = 0; i < count; ++i) {
        const size_t kind = (FirstOf(kinds, path.name) + i) % kinds;
        const Interruption interruption{interruptions[kind / 2], kind % 2 == 1, undisturbed.timeToStep};
        const Meanwhile what = interruption.what;
        if (what == Meanwhile::SeasonEnd && !MomentOf(what, path, Clock::UnixSeconds()))
            continue;
        RunResult outcome = Play(path, Hit::None, interruption);
        SCOPED_TRACE(Format("{0}, {1} {2}", path.name, what, interruption.isAnswered));
        // What is bought is told, unless another popup has taken the place of the one that draws the prize.
        const bool isReplaced = what == Meanwhile::Message || what == Meanwhile::Background;
        if (path.step == purchase && !isReplaced)
            EXPECT_TRUE(outcome.isTold || !undisturbed.isTold);
        // The day and the season bring and take goods, too.
        if (what == Meanwhile::Midnight || what == Meanwhile::SeasonEnd)
            continue;
        if (what == Meanwhile::Search && outcome.atEnd != undisturbed.atEnd)
            outcome.atEnd["coins"] += 100; // the buy-in of the match
        EXPECT_EQ(outcome.atEnd, undisturbed.atEnd);
    }
}

}

TEST_P(FaultsOnPath, OnEveryCoinPath)
{
    const CoinPath& path = GetParam();
    const size_t count = std::min(std::size(hits), size_t(LengthOfRun("STRESS_RUNS", 1)));
    const char* only = std::getenv("STRESS_STEP");
    if (only && !app::Matches(path.name, only))
        return;
    const RunResult undisturbed = Play(path, Hit::None);
    EXPECT_TRUE(undisturbed.atEnd != undisturbed.atStep || path.step.starts_with('>'));
    for (size_t i = 0; i < count; ++i) {
        const Hit hit = hits[(FirstOf(std::size(hits), path.name) + i) % std::size(hits)];
        if (hit >= Hit::Unreadable && !path.step.starts_with('/'))
            continue; // It is no request.
        const RunResult outcome = Play(path, hit);
        // The features send a claim only once. After a failure the player has the choice again. What a match
        // has won is paid at the next start at the latest.
        const bool isOfFeature = path.step.starts_with("/services/") && path.step != endOfMatch;
        if (isOfFeature && (hit == Hit::CutBefore || hit == Hit::KillBefore))
            continue;
        if (hit == Hit::Refused || (hit == Hit::Unavailable && !outcome.mayTryAgain))
            continue;
        // A claim that dies with the program is not made. What has been paid for is never lost, and the
        // prizes of contests, missions and ended seasons are offered again. So are gifts.
        const bool isVoid = hit == Hit::KillBefore && path.step.starts_with("/api/") &&
                            path.step != purchase && path.step != chest && path.name != "Leftovers" &&
                            path.step != "/api/claimContestPrize" && path.name != "Gift";
        EXPECT_EQ(outcome.atEnd, isVoid ? undisturbed.atStep : undisturbed.atEnd) << engine::NameOf(hit);
    }
    CheckInterruptions(path, undisturbed);
}

// What a login has told is not credited again, and nobody gets what another player has claimed. The request
// reaches the server before that login or after it.
TEST_P(FaultsOnPath, AcrossASignIn)
{
    const CoinPath& path = GetParam();
    if (!path.step.starts_with('/'))
        return; // The game socket has closed by then.
    const size_t kinds = std::size(signIns) * 2;
    const size_t count = std::min(kinds, size_t(LengthOfRun("STRESS_RUNS", 1)));
    for (size_t i = 0; i < count; ++i) {
        const size_t kind = (FirstOf(kinds, path.name) + i) % kinds;
        Play(path, Hit::None, {signIns[kind / 2], kind % 2 == 1});
    }
}

INSTANTIATE_TEST_SUITE_P(CoinPaths, FaultsOnPath, testing::ValuesIn(RegisteredCoinPath::ByName()),
                         [](const auto& path) { return path.param.name; });
