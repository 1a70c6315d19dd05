// Hits each request that moves coins or goods with each kind of fault (docs/server.md).
#include "scenarios/faults/PatientPlayer.h"

#include "common/base/FormatUtils.h"
#include "common/marketing/IMSController.h"
#include "rummy/match/MatchServices.h"
#include "server/World.h"

using namespace std::chrono_literals;
using namespace rummy;

namespace {

constexpr int playerId = app::Driver::PlayerId;

enum class Hit { None, CutBefore, CutAfter, Delay, AllAnswersLost, KillBefore, KillAfter };
ENUM_NAMES(Hit, None, CutBefore, CutAfter, Delay, AllAnswersLost, KillBefore, KillAfter)
constexpr Hit hits[] = {Hit::CutBefore,      Hit::CutAfter,   Hit::Delay,
                        Hit::AllAnswersLost, Hit::KillBefore, Hit::KillAfter};

struct CoinPath {
    const char* name;
    std::string step; // the request or message that is hit
    // Begins in the lobby with the popups of the login, and ends when the step is under way.
    std::function<void(app::Driver&, PatientPlayer&)> act;
    std::vector<std::string> campaigns{};
    std::function<void(server::LocalServer&)> prepare{}; // the account, before the login
    int stepsBefore = 0;                                 // of the same kind, which pass unharmed
    std::vector<std::string> features{};
};

auto Clicks(std::vector<std::string> paths)
{
    return [paths](app::Driver& game, PatientPlayer&) {
        for (const std::string& path : paths)
            game.Click(path);
    };
}

void WatchVideo(app::Driver& game, PatientPlayer&)
{
    for (const char* path : {"Videos/FreeCoins", "StandInAd/[Get reward]", "GeneralBonusPopup/Collect"})
        game.Click(path);
}

void WatchTwoVideos(app::Driver& game, PatientPlayer& player)
{
    WatchVideo(game, player);
    WatchVideo(game, player);
}

void Exchange(app::Driver& game, PatientPlayer&)
{
    IMSController::Instance()->TriggerEvent(IMSController::EVENT_CLOSE_CASHIER, false);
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
    Popups().ShowRedeemCodePopup(AddMode::ShowAndRemove, {});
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

void WinWithGin(app::Driver& game, PatientPlayer& player)
{
    game.Server().PrepareMatch(
        {.firstMover = server::North,
         .deals = {{.west = "KSKHQDQCJSJH0D0C9S9H", .north = "2S3S4S5S3H4H5H7D7C2D", .upCard = "7S"}}});
    player.SitDown(110);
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

void CompleteAMission(server::LocalServer& server)
{
    server.Access([&](server::World& world) {
        world.makesTesters = true;
        world.api.Run("/api/cheatMission", *world.players.Find(playerId),
                      Json::Object({{"oId", 1}, {"cPs", 1'000'000}}));
    });
}

void CompleteAMissionOfPlayers(server::LocalServer& server)
{
    server.Change(playerId, [](server::Player& account) {
        account.records["missions"].Set(
            "prizes", Json::Parse(R"([{"mId": 1, "mTe": 5, "gLt": [{"gTe": "C", "quy": 9000}]}])"));
    });
}

void GrantVouchers(server::LocalServer& server)
{
    server.Grant(playerId, Json::Parse(R"([{"gTe": "V", "vae": 250, "quy": 2, "vTe": "C"}])"));
}

// The next level brings coins and an avatar item.
void ApproachNextLevel(server::LocalServer& server)
{
    server.Change(playerId, [](server::Player& account) { account.xp = 2099; });
}

void FillRucksack(server::LocalServer& server)
{
    server.Change(playerId, [](server::Player& account) {
        account.records["minigame"] = Json::Parse(R"({"state": "I", "stage": 3, "best": 3, "revived": 0,
            "won": [{"gTe": "C", "quy": 5000}, {"gTe": "G", "quy": 4}, {"gTe": "I", "id": 502, "quy": 1}],
            "next": [{"gTe": "C", "quy": 100}], "others": [[], [], []]})");
    });
}

void FinishRace(server::LocalServer& server)
{
    server.Change(playerId, [](server::Player& account) {
        account.records["race"] = Json::Parse(R"({"number": 1, "kind": 7, "goal": 5, "items": 5, "start": 1,
            "end": 2, "finish": 2, "prizes": [[{"gTe": "C", "quy": 25000}, {"gTe": "G", "quy": 5}]]})");
    });
}

const std::string purchase = "/api/purchase";
const std::string claim = "/api/claimBonus";
const std::string chest = "/api/claimMissionPrize"; // is offered until it is claimed
const std::string pay = "TestStoreDialog/Buy";

const CoinPath coinPaths[] = {
    {"CoinsVouchersAndDeck", purchase, Clicks({"BuyCoins", "CashierItem4/Button", pay})},
    {"Gems", purchase, Clicks({"BuyGems", "CashierItem3/Button[$4.99]", pay})},
    {"AvatarItem", purchase, Clicks({"Tailor/Item_2/Button", pay}), {"tailor"}},
    {"Offer", purchase, Clicks({"Offer2/Buy", pay}), {"harvest-fair"}},
    {"Wheel", purchase, Clicks({"LuckyPurse/Button_1", pay, "Wheel/buyBtn", pay}), {"lucky-wheel"}, {}, 1},
    {"Raffle", purchase, Clicks({"RaffleBanner/ActionButton", "buyBtn_2", pay}), {"raffle"}},
    {"PiggyBank", purchase, Clicks({"PiggyHeaderView", "PiggyPopup/Break", pay}), {}, {}, 0, {"piggy"}},
    {"DailyMission",
     "/api/claimChallengePrize",
     Clicks({"HarvestHome/closeBtn", "Buttons/Missions", "DailyMissionPopup/[Collect]"}),
     {},
     CompleteAMission,
     0,
     {"missions"}},
    {"MissionOfPlayers",
     chest,
     Clicks({"HarvestHome/closeBtn", "AdHocMissionClaimPopup/Collect"}),
     {},
     CompleteAMissionOfPlayers,
     0,
     {"missions"}},
    {"Exchange", "/api/imsExchange", Exchange, {"gem-swap"}},
    {"SecondExchange", "/api/imsExchange", ExchangeTwice, {"gem-swap"}, {}, 1},
    {"Gift", "/api/claimDynamicBonus", Clicks({"WelcomeBack/Button"}), {"welcome-back"}},
    {"HourlyBonus", claim, Clicks({"HourlyBonus/Collect"}), {}, PostponeDailyBonus},
    {"DailyBonus", claim, Clicks({"DailyBonus/Collect", "DailyBonusPopup/Collect"})},
    {"InviteBonus", claim, Clicks({"ReferRedeemBonusPopup/[Collect]"}), {}, LetAFriendJoin},
    {"Code", claim, RedeemCode},
    {"Video", claim, WatchVideo, {"videos"}},
    {"SecondVideo", claim, WatchTwoVideos, {"videos"}, {}, 1},
    {"VideoWithItsOwnReward", "/api/claimDynamicBonus", WatchVideo, {}, OfferVideoWithGems},
    {"Voucher", ">C3", QuitAtTableFor250, {}, GrantVouchers},
    {"Quit", "C7", QuitAtPointsTable},
    {"LevelUp", ">C5", WinWithGin, {}, ApproachNextLevel},
    {"NightClimb",
     "/services/minigame/play",
     Clicks({"ClimbTicket/closeBtn", "Footer/MiniGame", "Inventory/Claim", "Message/Collect",
             "Collecting/Collect"}),
     {},
     FillRucksack,
     0,
     {"minigame"}},
    {"Race",
     "/services/race/collectPrize",
     Clicks({"Footer/Race", "Collection/Collect"}),
     {},
     FinishRace,
     0,
     {"race"}},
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
    return owned;
}

// The client learns its decks from the server whenever it shows them.
Possessions InClient(const Possessions& onServer)
{
    const auto user = Models().m_user;
    Possessions owned{
        {"coins", user->GetCoins()}, {"gems", user->GetGemBalance()}, {"level", user->GetLevel()}};
    for (const auto& group : Models().m_vouchers)
        owned[Format("V{0}", group->m_vouchersValue)] += group->Count();
    for (const std::string& item : Models().m_inventory.m_itemIds)
        owned["I" + item] = 1;
    for (const auto& entry : onServer)
        if (entry.first.starts_with("CD"))
            owned.insert(entry);
    return owned;
}

// --- one run

struct Outcome {
    Possessions atStep; // when the step was about to reach the other side
    Possessions atEnd;
};

Outcome Play(const CoinPath& path, Hit hit)
{
    const std::string name = Format("{0}-{1}", path.name, hit);
    SCOPED_TRACE(name);
    const bool kills = hit == Hit::KillBefore || hit == Hit::KillAfter;
    const bool arrives = hit != Hit::CutBefore && hit != Hit::KillBefore;
    const int times = hit == Hit::None ? 0 : kills || hit == Hit::AllAnswersLost ? 3 : 1;

    Outcome outcome;
    int seen = -path.stepsBefore;
    const server::Player* account = nullptr;
    TestDriver game("Faults/" + name);
    server::LocalServer& server = game.Server();
    IgnoreReportsOfInjectedFaults(game);
    if (hit == Hit::AllAnswersLost)
        game.IgnoreErrors("Failed to perform exchange");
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
        game.Wait("Header/GemBox/CoinsText", FormatUtils::FormatBalance(account->gems), 5);
    } catch (const std::exception& failure) {
        ADD_FAILURE() << failure.what();
    }
    game.Stop();
    server.SetFaultPolicy({});
    for (const std::string& problem : game.TakeProblems())
        ADD_FAILURE() << name << ": " << problem;
    return outcome;
}

}

TEST(Faults, OnEveryCoinPath)
{
    // A short run gives each path one kind of fault, and the next path the next kind.
    const size_t hitsPerPath = std::min(std::size(hits), size_t(LengthOfRun("STRESS_RUNS", 1)));
    const char* only = std::getenv("STRESS_STEP");
    size_t firstHit = 0;
    for (const CoinPath& path : coinPaths) {
        ++firstHit;
        if (only && !app::Matches(path.name, only))
            continue;
        const Outcome undisturbed = Play(path, Hit::None);
        EXPECT_TRUE(undisturbed.atEnd != undisturbed.atStep || path.step.starts_with('>')) << path.name;
        for (size_t i = 0; i < hitsPerPath; ++i) {
            const Hit hit = hits[(firstHit + i) % std::size(hits)];
            const Outcome outcome = Play(path, hit);
            // The features send a claim only once. After a failure the player has the choice again.
            const bool isOfFeature = path.step.starts_with("/services/");
            if (isOfFeature && (hit == Hit::CutBefore || hit == Hit::KillBefore))
                continue;
            // A claim that dies with the program is not made. What has been paid for is never lost.
            const bool isVoid = hit == Hit::KillBefore && path.step.starts_with("/api/") &&
                                path.step != purchase && path.step != chest;
            EXPECT_EQ(outcome.atEnd, isVoid ? undisturbed.atStep : undisturbed.atEnd)
                << Format("{0} {1}", path.name, hit);
        }
    }
}
