// Hits each request that moves coins or goods with each kind of fault (docs/server.md).
#include "cardGames/rewards/RedeemCodePopup.h"
#include "scenarios/faults/PatientPlayer.h"

#include "common/base/FormatUtils.h"
#include "common/marketing/IMSController.h"
#include "rummy/battlePass/RummyBattlePassController.h"
#include "rummy/match/MatchServices.h"
#include "server/World.h"
#include "server/services/Leftovers.h"

#include <numeric>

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
    int hoursLater = 0; // than other paths, because the feature runs only then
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

void WinAt(int table, app::Driver& game, PatientPlayer& player)
{
    game.Server().PrepareMatch(
        {.firstMover = server::North,
         .deals = {{.west = "KSKHQDQCJSJH0D0C9S9H", .north = "2S3S4S5S3H4H5H7D7C2D", .upCard = "7S"}}});
    player.SitDown(table);
}

void WinWithGin(app::Driver& game, PatientPlayer& player)
{
    WinAt(110, game, player);
}

void WinWithGinFor2500(app::Driver& game, PatientPlayer& player)
{
    WinAt(410, game, player);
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

// Begins a quest, and gives it points and the numbers of the collected stages.
void ChangeQuest(server::LocalServer& server, int design, int points)
{
    server.Access([&](server::World& world) {
        server::Player& account = *world.players.Find(playerId);
        world.api.Run("/services/quests/getQuests", account, Json::Object());
        account.records["quests"].Set("design", design).Set("points", points);
    });
}

void ReachThreeStages(server::LocalServer& server)
{
    ChangeQuest(server, 0, 200);
}

void ApproachStage(server::LocalServer& server)
{
    ChangeQuest(server, 1, 45);
}

// The next level brings coins and an avatar item.
void ApproachNextLevel(server::LocalServer& server)
{
    server.Access([](server::World& world) {
        server::Player& account = *world.players.Find(playerId);
        account.xp = world.wallet.ExperienceOfLevel(account.level) - 1;
    });
}

// In a contest that has just ended.
void WinContest(server::LocalServer& server)
{
    server.Change(playerId, [](server::Player& account) {
        account.records["contests"] = Json::Parse(R"({"entries": {"818040": {"points": 9000000}}})");
    });
}

// The first set is complete, and there are stars for a gift.
void FillTheAlbum(server::LocalServer& server)
{
    server.Access([](server::World& world) {
        server::Player& player = *world.players.Find(playerId);
        world.api.Run("/services/collectibles/getAlbumsList", player, Json::Object());
        Json& record = player.records["albums"];
        Json album = record["albums"][size_t(0)];
        album.Set("cards", std::string(10, '1') + std::string(150, '0'))
            .Set("sets", "C" + std::string(15, 'I'));
        record.Set("albums", Json::Array({album})).Set("stars", 100);
    });
}

void LeavePrizes(server::LocalServer& server)
{
    server.Change(playerId, [](server::Player& account) {
        server::Leftovers::Keep(account, "bingo", Json::Parse(R"([{"gTe": "C", "quy": 5000},
            {"gTe": "G", "quy": 4}, {"gTe": "I", "id": 502, "quy": 1}])"));
    });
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

void BuyTheCalendar(server::LocalServer& server)
{
    server.Change(playerId, [](server::Player& account) {
        account.records["calendar"].Set("bought", Clock::UnixSeconds()).Set("claimed", Json::Array());
    });
}

// The player stands in the sheep pen, or has beaten a boss, or the last one.
auto PrepareBoard(const char* state, int64_t secondsInPen, const char* grandPrize = "I")
{
    return [=](server::LocalServer& server) {
        server.Change(playerId, [=](server::Player& account) {
            Json& record = account.records["board"];
            record = Json::Parse(R"({"tier": 2, "damage": 0, "key": 1, "tile": 14, "price": 10,
                "points": 0, "items": 0, "isGuided": true, "doubled": 0})");
            record.Set("state", state).Set("grand", grandPrize);
            record.Set("penned", Clock::UnixSeconds() + secondsInPen);
        });
    };
}

// One box is broken already, so that no guide explains the first ones.
auto PreparePicker(const char* state, const char* grandPrize = "I")
{
    return [=](server::LocalServer& server) {
        server.Grant(playerId, Json::Parse(R"([{"gTe": "PR", "quy": 5}])"));
        server.Change(playerId, [=](server::Player& account) {
            Json& record = account.records["picker"];
            record = Json::Parse(R"({"tier": 2, "items": 0, "gems": [0, 0, 0, 0, 0], "boxes": [0, 1, 2],
                "contents": [{"gTe": "C", "quy": 1500}, {"gTe": "BF", "id": 35, "quy": 1}]})");
            record.Set("state", state).Set("grand", grandPrize);
        });
    };
}

// One card is complete, and its season too if the grand prize waits.
auto PrepareBingo(const char* state)
{
    return [=](server::LocalServer& server) {
        server.Change(playerId, [=](server::Player& account) {
            Json card =
                Json::Parse(R"({"nRBs": 1, "gLt": [{"gTe": "C", "quy": 15000}], "dTs": [0, 1, 2, 3, 4],
                "bTs": [], "sTs": [], "mTs": [], "bmTs": [], "cTs": []})");
            Json numbers = Json::Array();
            for (int number = 1; number <= 25; ++number)
                numbers.Add(number);
            card.Set("tTs", numbers).Set("collected", std::string_view(state) == "C");
            account.records["bingo"]
                .Set("cards", Json::Array({card}))
                .Set("minis", Json::Array())
                .Set("state", state)
                .Set("isGuided", true);
        });
    };
}

const std::string purchase = "/api/purchase";
const std::string endOfMatch = "/services/quests/endGameSingle";
const std::string claim = "/api/claimBonus";
const std::string chest = "/api/claimMissionPrize";
const std::string leftovers = "/api/claimLeftovers";
const std::string pay = "TestStoreDialog/Buy";

const CoinPath coinPaths[] = {
    {"CoinsVouchersAndDeck", purchase, Clicks({"BuyCoins", "CashierItem4/Button", pay})},
    {"Gems", purchase, Clicks({"BuyGems", "CashierItem3/Button[$4.99]", pay})},
    {"AvatarItem", purchase, Clicks({"Tailor/Item_2/Button", pay}), {"tailor"}},
    {"Offer", purchase, Clicks({"Offer2/Buy", pay}), {"harvest-fair"}},
    {"Wheel", purchase, Clicks({"LuckyPurse/Button_1", pay, "Wheel/buyBtn", pay}), {"lucky-wheel"}, {}, 1},
    {"Raffle", purchase, Clicks({"RaffleBanner/ActionButton", "buyBtn_2", pay}), {"raffle"}},
    {"PiggyBank", purchase, Clicks({"PiggyHeaderView", "PiggyPopup/Break", pay}), {}, {}, 0, {"piggy"}},
    {"QuestStage",
     "/services/quests/collectStagePrizes",
     Clicks({"Buttons/Quest", "Stage3/CollectButton"}),
     {},
     ReachThreeStages,
     0,
     {"quests"}},
    {"QuestStageInMatch", endOfMatch, WinWithGinFor2500, {}, ApproachStage, 0, {"quests"}},
    {"HarvestChest",
     "/services/topicalactivity/collectStagePrizes",
     Clicks({"Buttons/Topical", "Chest/Collect"}),
     {},
     {},
     0,
     {"topical"},
     61},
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
    {"Contest", "/api/claimContestPrize", Clicks({"ContestWinPopup/Claim"}), {}, WinContest, 0, {"contests"}},
    {"AlbumPrize",
     "/services/collectibles/claimSetGoods",
     Clicks({"AlbumButton", "Award/Collect"}),
     {},
     FillTheAlbum,
     0,
     {"albums"}},
    {"AlbumGift",
     "/services/collectibles/openGift",
     Clicks({"AlbumButton", "Award/Collect", "GiftBox", "Panel/Gift1"}),
     {},
     FillTheAlbum,
     0,
     {"albums"}},
    {"CalendarGift",
     "/api/claimDynamicBonus",
     Clicks({"GiftCalendarBanner/ActionButton", "Day[Day 1]/Claim"}),
     {},
     BuyTheCalendar,
     0,
     {"calendar"}},
    {"Leftovers", leftovers, Clicks({"LeftoversPopup/Collect"}), {}, LeavePrizes},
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
     Clicks({"ClimbTicket/closeBtn", "Footer/MiniGame", "Inventory/Claim", "Message/Collect"}),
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
    {"BoardPrize",
     "/services/monopoly/collectPrize",
     Clicks({"Footer/Monopoly", "TierPrize/Collect"}),
     {},
     PrepareBoard("C", 0),
     0,
     {"board"}},
    {"BoardGrandPrize",
     "/services/monopoly/collectPrize",
     Clicks({"Footer/Monopoly", "PlanPrize/Collect"}),
     {},
     PrepareBoard("R", 0, "C"),
     0,
     {"board"}},
    {"BoardGate",
     "/services/monopoly/handleOutOfPrison",
     Clicks({"Footer/Monopoly", "Prison/Pay"}),
     {},
     PrepareBoard("I", 3600),
     0,
     {"board"}},
    {"PickerBox",
     "/services/picker/openBox",
     Clicks({"Footer/Picker", "Box1"}),
     {},
     PreparePicker("I"),
     0,
     {"picker"}},
    {"PickerPrize",
     "/services/picker/collectPrize",
     Clicks({"Footer/Picker", "TierCollection/CollectButton"}),
     {},
     PreparePicker("C"),
     0,
     {"picker"}},
    {"PickerGrandPrize",
     "/services/picker/collectPrize",
     Clicks({"Footer/Picker", "PlanPrize/CollectButton"}),
     {},
     PreparePicker("A", "C"),
     0,
     {"picker"}},
    {"BingoCard",
     "/services/bingo/collectTierJackpot",
     Clicks({"Buttons/Bingo", "Card/Collect/Button"}),
     {},
     PrepareBingo("I"),
     0,
     {"bingo"}},
    {"BingoJackpot",
     "/services/bingo/collectPlanJackpot",
     Clicks({"Buttons/Bingo", "PlanCollection/Panel/Collect"}),
     {},
     PrepareBingo("C"),
     0,
     {"bingo"}},
    {"PassStep",
     "/services/battlepass/collectStagePrizes",
     Clicks({"LeftPanel/BattlePassButton", "Step1/Free/Collect"}),
     {},
     {},
     0,
     {"pass"}},
    {"SeasonPass",
     purchase,
     Clicks({"LeftPanel/BattlePassButton", "Heads/Paid/Activate", "BattlePassActivatePopup/Buy", pay}),
     {},
     {},
     0,
     {"pass"}},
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
    const auto pass = rummy::RummyBattlePassController::Instance();
    if (pass && pass->Model()->HasEligiblePaidPlan())
        owned["season pass"] = 1;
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
    const Outcome undisturbed = Play(path, Hit::None);
    EXPECT_TRUE(undisturbed.atEnd != undisturbed.atStep || path.step.starts_with('>'));
    for (size_t i = 0; i < count; ++i) {
        const Hit hit = hits[(FirstHit(path.name) + i) % std::size(hits)];
        const Outcome outcome = Play(path, hit);
        // The features send a claim only once. After a failure the player has the choice again. What a match
        // has won is paid at the next start at the latest.
        const bool isOfFeature = path.step.starts_with("/services/") && path.step != endOfMatch;
        if (isOfFeature && (hit == Hit::CutBefore || hit == Hit::KillBefore))
            continue;
        // A claim that dies with the program is not made. What has been paid for is never lost, and the
        // prizes of contests, missions and ended seasons are offered again.
        const bool isVoid = hit == Hit::KillBefore && path.step.starts_with("/api/") &&
                            path.step != purchase && path.step != chest && path.step != leftovers &&
                            path.step != "/api/claimContestPrize";
        EXPECT_EQ(outcome.atEnd, isVoid ? undisturbed.atStep : undisturbed.atEnd) << engine::NameOf(hit);
    }
}

INSTANTIATE_TEST_SUITE_P(CoinPaths, FaultsOnPath, testing::ValuesIn(coinPaths),
                         [](const auto& path) { return std::string(path.param.name); });
