// Hits each request that moves coins or goods with each kind of fault (docs/server.md).
#include "cardGames/rewards/RedeemCodePopup.h"
#include "scenarios/faults/CoinPath.h"

#include "common/marketing/IMSController.h"
#include "foundation/Wording.h"
#include "rummy/battlePass/RummyBattlePassController.h"
#include "rummy/match/MatchServices.h"
#include "server/services/Leftovers.h"

#include <numeric>

using namespace std::chrono_literals;
using namespace rummy;

namespace {

constexpr int playerId = app::Driver::playerId;

enum class Hit { None, CutBefore, CutAfter, Delay, AllAnswersLost, KillBefore, KillAfter };
ENUM_NAMES(Hit, None, CutBefore, CutAfter, Delay, AllAnswersLost, KillBefore, KillAfter)
constexpr Hit hits[] = {Hit::CutBefore,      Hit::CutAfter,   Hit::Delay,
                        Hit::AllAnswersLost, Hit::KillBefore, Hit::KillAfter};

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
        server::Leftovers::Keep(account, "bingo", Json::Parse(R"([{"gTe": "C", "quy": 5000},
            {"gTe": "G", "quy": 4}, {"gTe": "I", "id": 502, "quy": 1}])"));
    });
}

const std::string purchase = "/api/purchase";
const std::string endOfMatch = "/services/quests/endGameSingle";
const std::string claim = "/api/claimBonus";
const std::string chest = "/api/claimMissionPrize";
const std::string leftovers = "/api/claimLeftovers";
const std::string pay = "TestStoreDialog/Buy";

const CoinPath coinPaths[] = {
    {.name = "CoinsVouchersAndDeck",
     .step = purchase,
     .act = Clicks({"BuyCoins", "CashierItem4/Button", pay})},
    {.name = "Gems", .step = purchase, .act = Clicks({"BuyGems", "CashierItem3/Button[$4.99]", pay})},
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
    {.name = "Leftovers",
     .step = leftovers,
     .act = Clicks({"LeftoversPopup/Collect"}),
     .prepare = LeavePrizes},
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

// --- what the player owns, as the amount of each kind

using Possessions = std::map<std::string, int64_t>;

Possessions OnServer(const server::Player& account)
{
    Possessions owned{{"coins", account.coins}, {"gems", account.gems}, {"level", account.level}};
    for (const Json& good : account.goods) {
        const std::string type = good["gTe"].Text();
        if (type == "V" || type == "I" || type == "CD")
            owned[type + good[type == "V" ? "vae" : "id"].Text()] += good["quy"].Long();
    }
    if (const auto pass = account.records.find("pass");
        pass != account.records.end() && pass->second["passes"].Int() > 0)
        owned["season pass"] = 1;
    return owned;
}

// The client learns its decks from the server whenever it shows them.
Possessions InClient(const Possessions& onServer)
{
    const auto user = Models().user;
    Possessions owned{
        {"coins", user->GetCoins()}, {"gems", user->GetGemBalance()}, {"level", user->GetLevel()}};
    for (const auto& group : Models().vouchers)
        owned[Format("V{0}", group->vouchersValue)] += group->Count();
    for (const std::string& item : Models().inventory.itemIds)
        owned["I" + item] = 1;
    for (const auto& entry : onServer)
        if (entry.first.starts_with("CD"))
            owned.insert(entry);
    const auto pass = rummy::RummyBattlePassController::Instance();
    if (pass && pass->Model()->HasEligiblePaidPlan())
        owned["season pass"] = 1;
    return owned;
}

// --- one run

struct RunResult {
    Possessions atStep; // when the step was about to reach the other side
    Possessions atEnd;
};

RunResult Play(const CoinPath& path, Hit hit)
{
    const std::string name = Format("{0}-{1}", path.name, hit);
    SCOPED_TRACE(name);
    const bool kills = hit == Hit::KillBefore || hit == Hit::KillAfter;
    const bool arrives = hit != Hit::CutBefore && hit != Hit::KillBefore;
    const int times = hit == Hit::None ? 0 : kills || hit == Hit::AllAnswersLost ? 3 : 1;

    RunResult outcome;
    int seen = -path.stepsBefore;
    const server::Player* account = nullptr;
    TestDriver game("Faults/" + name);
    server::LocalServer& server = game.Server();
    IgnoreReportsOfInjectedFaults(game);
    if (hit == Hit::AllAnswersLost)
        for (const char* report : {"Failed to perform exchange", "Failed to claim prize"})
            game.IgnoreErrors(report);
    server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        if (where != path.step || ++seen < 1)
            return std::nullopt;
        if (seen == 1)
            outcome.atStep = OnServer(*account);
        if (seen > times)
            return std::nullopt;
        if (hit == Hit::Delay)
            return server::Fault{.delay = 35s};
        return server::Fault{.cut = !arrives, .cutAfter = arrives};
    });

    PatientPlayer player(game);
    bool mustDie = kills;
    player.betweenLooks = [&] {
        if (seen > 0 && std::exchange(mustDie, false)) {
            game.Stop(app::Driver::Exit::Kill);
            seen = times;
            game.Restart();
        }
        if (const char* leave = "QuestionWithGoodsPopup/[Leave]"; game.CanClick(leave))
            game.Click(leave); // The patient player would stay at the wheel, and in the end buy another spin.
    };
    try {
        game.Skip(path.hoursLater * 3600);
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
        player.ReachLobby();
        player.CheckLobby();

        outcome.atEnd = OnServer(*account);
        EXPECT_EQ(InClient(outcome.atEnd), outcome.atEnd);
        game.Wait("Header/GemBox/CoinsText", wording::Amount(account->gems), 5);
    } catch (const std::exception& failure) {
        ADD_FAILURE() << failure.what();
    }
    game.Stop();
    server.SetFaultPolicy({});
    for (const std::string& problem : game.TakeProblems())
        ADD_FAILURE() << name << ": " << problem;
    return outcome;
}

// Returns the game's own ways and those of the features, by name.
std::vector<CoinPath> AllPaths()
{
    std::vector<CoinPath> all = RegisteredCoinPath::All();
    all.insert(all.end(), std::begin(coinPaths), std::end(coinPaths));
    std::ranges::sort(all, {}, &CoinPath::name);
    return all;
}

class FaultsOnPath : public testing::TestWithParam<CoinPath> {};

// A short run gives each path one kind of fault. It depends on the name alone, so that a new path leaves it
// to the others.
size_t FirstHit(std::string_view path)
{
    return size_t(std::accumulate(path.begin(), path.end(), 0)) % std::size(hits);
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
        const Hit hit = hits[(FirstHit(path.name) + i) % std::size(hits)];
        const RunResult outcome = Play(path, hit);
        // The features send a claim only once. After a failure the player has the choice again. What a match
        // has won is paid at the next start at the latest.
        const bool isOfFeature = path.step.starts_with("/services/") && path.step != endOfMatch;
        if (isOfFeature && (hit == Hit::CutBefore || hit == Hit::KillBefore))
            continue;
        // A claim that dies with the program is not made. What has been paid for is never lost, and the
        // prizes of contests, missions and ended seasons are offered again. So are gifts, which the patient
        // player then gets by closing their popup.
        const bool isVoid = hit == Hit::KillBefore && path.step.starts_with("/api/") &&
                            path.step != purchase && path.step != chest && path.step != leftovers &&
                            path.step != "/api/claimContestPrize" && path.name != "Gift";
        EXPECT_EQ(outcome.atEnd, isVoid ? undisturbed.atStep : undisturbed.atEnd) << engine::NameOf(hit);
    }
}

INSTANTIATE_TEST_SUITE_P(CoinPaths, FaultsOnPath, testing::ValuesIn(AllPaths()),
                         [](const auto& path) { return path.param.name; });
