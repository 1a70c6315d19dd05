// The piggy bank, from the lobby's header to the coins.
#include "support/MatchScenario.h"

#include "cardGames/piggy/PiggyController.h"
#include "cardGames/store/CashierController.h"
#include "common/store/TestStore.h"
#include "engine/data/Files.h"
#include "foundation/Wording.h"
#include "server/Files.h"
#include "server/World.h"

#include <regex>

using namespace std::chrono_literals;

namespace {

constexpr int table = 110;
constexpr double hour = 3600;
constexpr const char* pig = "Header/PiggyHeaderView";

// Drives the bank from both ends: the helpers change the record on the server or keep its raw
// answers, and the tests check what the client makes of them. Several tests replay an old answer,
// to stand for a server that is slow to show a purchase.
class Piggy : public MatchScenario {
protected:
    void Start(int level = 9) { StartInLobby({.level = level, .isTester = true, .features = {"piggy"}}); }
    // Changes the server's record alone. The client shows the new amount once it has asked again,
    // for example when the bank is opened.
    void Fill(int64_t coins)
    {
        m_server.Change(app::Driver::playerId,
                        [=](server::Player& account) { account.records["piggy"].Set("coins", coins); });
    }
    // After a sign-in the reminder of a bank that is nearly full may have opened it.
    void OpenBank()
    {
        // Gives the reminder a second to appear. Without the check after it, the click would go to
        // the header beneath an open popup.
        m_game.Run(1);
        if (!m_game.IsVisible("PiggyPopup"))
            m_game.Click(pig);
    }
    // Ends the program while the store waits for an approval, which has come by the next start.
    std::string AnswerOfBank()
    {
        std::string present;
        // Passes the answer on unchanged and keeps a copy for later replay. The answer has to come
        // within the second below, because the lambda writes to a local variable of this method.
        m_server.Inject({.where = "/services/piggy/getPiggy",
                         .change = [&](const std::string& answer) { return present = answer; }});
        cardGames::PiggyController::Instance()->RefreshPiggy();
        m_game.Run(1);
        return present;
    }
    void LeavePaymentPending()
    {
        m_game.Click(pig);
        m_game.Click("PiggyPopup/Break");
        m_game.Click("TestStoreDialog/LeavePending");
        m_game.Wait("PurchaseFailedPopup");
        // Killed rather than closed, so the program can't put anything in order first. What the
        // next start needs to know about the payment must be stored by now.
        m_game.Stop(Exit::Kill);
    }
    void WinMatch()
    {
        Join(table);
        EndMatch();
    }

    // The expected amounts come from the server's own data, so they follow a change of the offer.
    // m_offer must stay declared first, since members are initialized in this order and the next
    // two read it.
    const engine::data::Json m_offer = server::ReadData("piggy.json")["offers"][size_t(0)];
    const int64_t m_initialCoins = m_offer["initialCoins"].Long();
    const int64_t m_cap = m_offer["cap"].Long();
};

TEST_F(Piggy, IsLockedBelowItsLevelAndThenAnnouncedOnce)
{
    Start(8);
    EXPECT_EQ(m_game.Text(pig), "Level 9");
    Save("locked");
    m_game.Click(pig);
    m_game.Wait("Message", "This opens at level 9.");
    m_game.Click("[OK]");
    m_game.WaitGone("Message");

    // Takes the player so close to level 9 that the next match reaches it.
    ApproachNextLevel();
    WinMatch();
    m_game.Wait("PiggyUnlockedPopup", 60);
    Save("unlocked");
    m_game.Click("PiggyUnlockedPopup");
    m_game.WaitGone("PiggyUnlockedPopup");
    BackToLobby();
    m_game.Click("OverlayTableUnlocked");
    m_game.WaitGone("OverlayTableUnlocked");
    EXPECT_EQ(m_game.Text(pig), "");
    m_game.Click(pig);
    m_game.Wait("PiggyPopup/Offer");
    m_game.Click("PiggyPopup/CloseButton");
    WinMatch();
    BackToLobby(); // A second announcement would be in the way.
}

TEST_F(Piggy, AnEmptyOneIsNotSold)
{
    Start();
    // The two sides of the limit: with no coins the button is dead, and with a single one it
    // works.
    for (const int coins : {0, 1}) {
        Fill(coins);
        m_game.Click(pig);
        m_game.Wait("PiggyPopup/Offer");
        m_game.Run(1);
        EXPECT_EQ(m_game.CanClick("PiggyPopup/Break"), coins > 0);
        m_game.Click("PiggyPopup/CloseButton");
        m_game.WaitGone("PiggyPopup");
    }
}

TEST_F(Piggy, HasThePlaceOfTheHeadersBanner)
{
    // The campaign would put its own banner into the header. With both present, the bank has to
    // win.
    StartInLobby({.level = 9, .features = {"piggy"}, .campaigns = {"starter-purse"}});
    m_game.Wait("Header/Wordmark");
    EXPECT_TRUE(m_game.CanClick(pig));
    EXPECT_FALSE(m_game.IsVisible("StarterPurse"));
}

TEST_F(Piggy, IsBoughtAndBrokenAndSleepsUntilItsTime)
{
    Start();
    Save("header");
    const int64_t before = Account().coins;
    m_game.Click(pig);
    m_game.Wait("PiggyPopup/Offer/Goods", common::wording::Amount(m_initialCoins));
    m_game.Wait("PiggyPopup/Timer", "Gone in 7 days");
    Save("offer");
    m_game.Click("PiggyPopup/Info");
    m_game.Wait("PiggyInfoPopup");
    Save("info");
    m_game.Click("PiggyInfoPopup/CloseButton");

    m_game.Click("PiggyPopup/Break");
    m_game.Click("TestStoreDialog/Buy");
    // Catches the picture between the purchase and the sum, while the bank is breaking.
    m_game.Run(1.3);
    m_game.Screenshot("breaking");
    m_game.Wait("PiggyPopup/Bought/Goods", common::wording::Amount(m_initialCoins));
    Save("broken");
    m_game.Click("PiggyPopup/CloseButton");
    m_game.WaitGone("PiggyPopup");
    // The server's account is checked first, then the header, which must have caught up within a
    // moment.
    EXPECT_EQ(Account().coins, before + m_initialCoins);
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(before + m_initialCoins), 1);

    // The bank that was just broken is still there but asleep, without a button. After 21 hours
    // the next one is for sale.
    m_game.Click(pig);
    m_game.Wait("PiggyPopup/Sleeping");
    EXPECT_FALSE(m_game.IsVisible("PiggyPopup/Break"));
    Save("asleep");
    m_game.Click("PiggyPopup/CloseButton");
    ComeBackAfter(21 * hour);
    m_game.Click(pig);
    m_game.Wait("PiggyPopup/Break", "Break it for $0.99");
}

TEST_F(Piggy, TakesTheCoinsOfAMatchUntilItIsFull)
{
    Start();
    WinMatch();
    m_game.WaitUntil([this] { return m_game.IsVisible("Results/Header/PiggyHeaderView/Coin"); }, "a coin",
                     60);
    m_game.Run(0.25);
    m_game.Screenshot("deposit");
    BackToLobby();
    OpenBank();
    // What a match deposits depends on its result, so the server's sum is read and the popup is
    // held against that.
    const int64_t inside = Account().records["piggy"]["coins"].Long();
    EXPECT_GT(inside, m_initialCoins);
    m_game.Wait("PiggyPopup/Offer/Goods", common::wording::Amount(inside));
    m_game.Click("PiggyPopup/CloseButton");

    // The change is made while the player is away, so that the sign-in already brings it. Just 100
    // coins are missing, fewer than the match deposits, so the bank must stop at its cap.
    ComeBackAfter(0, [this] { Fill(m_cap - 100); });
    WinMatch();
    m_game.Click("Results/Skip", 60);
    BackToLobby();
    OpenBank();
    m_game.Wait("PiggyPopup/Offer/Full");
    m_game.Wait("PiggyPopup/Offer/Goods", common::wording::Amount(m_cap) + "*");
    m_game.Wait("PiggyPopup/Timer", "Gone in 7 days");
    Save("full");
    m_game.Click("PiggyPopup/CloseButton");

    // A match with a full bank still shows a coin on its way, but the sum on the server stays at
    // the cap.
    WinMatch();
    m_game.WaitUntil([this] { return m_game.IsVisible("Results/Header/PiggyHeaderView/Coin"); }, "a coin",
                     60);
    m_game.Run(0.6);
    m_game.Screenshot("refused");
    BackToLobby();
    EXPECT_EQ(Account().records["piggy"]["coins"].Int(), m_cap);
}

TEST_F(Piggy, IsBrokenAlsoIfTheNextOneBeginsWhileThePlayerPays)
{
    Start();
    const int64_t inside = m_initialCoins + 1000;
    Fill(inside); // as on another device
    // An end that lies far in the past, so the server moves on to the next bank when it is asked.
    m_server.Change(app::Driver::playerId,
                    [](server::Player& account) { account.records["piggy"].Set("until", 1); });
    m_server.Inject({.where = "/services/piggy/getPiggy", .delay = 4s});
    m_game.Click(pig);
    m_game.Click("PiggyPopup/Break");
    // Five seconds outlast the delay of 4, so the news of the next bank arrives while the store's
    // dialog is open. The popup must still show the coins of the bank that was paid for.
    m_game.Run(5);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("PiggyPopup/Bought/Goods", common::wording::Amount(inside));
    m_game.Click("PiggyPopup/CloseButton");
}

// The payment is approved after the next start. Meanwhile the next bank has come, and is asked for in vain.
TEST_F(Piggy, PaysTheBankThatWasBoughtThoughItsPaymentTakesDays)
{
    Start();
    ComeBackAfter(0, [this] {
        ChangeRecord("piggy", [this](auto& bank) {
            // This bank is full and has a minute to live, so the 90 seconds between the two
            // purchases bring its successor.
            bank.Set("until", engine::Clock::UnixSeconds() + 60).Set("coins", m_cap);
        });
    });
    const auto buy = [this](bool isShown) {
        OpenBank();
        m_game.Click("PiggyPopup/Break");
        // The store shows its dialog for the first purchase alone. While that one is pending, the
        // second ends at once in the popup about the failure.
        if (isShown)
            m_game.Click("TestStoreDialog/LeavePending");
        m_game.Click("PurchaseFailedPopup/OK");
        m_game.Click("PiggyPopup/CloseButton");
        m_game.WaitGone("PiggyPopup");
    };
    buy(true);
    m_game.Run(90);
    buy(false);
    const int64_t before = Account().coins;
    m_game.Restart();
    WaitForLobby();
    m_game.WaitUntil([&] { return Account().coins > before; }, "the coins");
    // Exactly the full bank that was bought first. The coins of its successor, for which nothing
    // was paid, are not added.
    EXPECT_EQ(Account().coins, before + m_cap);
}

// The store forgets the first payment, which was never made.
TEST_F(Piggy, PaysTheSecondBankIfTheFirstWasNeverPaid)
{
    Start();
    const auto buy = [this] {
        OpenBank();
        m_game.Click("PiggyPopup/Break");
        m_game.Click("TestStoreDialog/LeavePending");
        m_game.Click("PurchaseFailedPopup/OK");
    };
    buy();
    m_game.Stop();
    // Done between stop and restart, so that the store starts without the first payment while the
    // game may still remember it.
    engine::data::DeleteFile(common::TestStore::pendingFile);
    m_game.Restart();
    WaitForLobby();
    // The second bank is full, the first held its initial coins. The sum at the end therefore
    // tells which of the two was paid out.
    ComeBackAfter(0, [this] { Fill(m_cap); });
    buy();
    const int64_t before = Account().coins;
    m_game.Restart();
    WaitForLobby();
    m_game.WaitUntil([&] { return Account().coins > before; }, "the coins");
    EXPECT_EQ(Account().coins, before + m_cap);
}

TEST_F(Piggy, IsSoldOnceIfTheServerShowsItsPurchaseLate)
{
    Start();
    ComeBackAfter(0, [this] { Fill(m_cap); });
    std::string present;
    const auto keep = [&](const std::string& answer) { return present = answer; };
    // Opens and closes the bank first, so that the reminder is out of the way. The next opening
    // then asks again, and that answer is kept as the state before the purchase.
    OpenBank();
    m_game.Click("PiggyPopup/CloseButton");
    m_game.WaitGone("PiggyPopup");
    m_server.Inject({.where = "/services/piggy/getPiggy", .change = keep});
    m_game.Click(pig);
    m_game.Run(1);
    m_game.Click("PiggyPopup/Break");
    // The next two answers show the bank as if it hadn't been bought. The client must trust the
    // purchase it has just made and not offer the bank again.
    m_server.Inject({.where = "/services/piggy/getPiggy", .times = 2, .change = [&](const std::string&) {
                         return present;
                     }});
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("Header/CoinBox/CoinsText", foundation::wording::Amount(Account().coins), 30);
    m_game.Run(3);
    EXPECT_FALSE(cardGames::PiggyController::Instance()->IsAwake());
    m_game.Run(20);
    // After the purchase the client keeps a bank of its own under this id. By now a true answer
    // must have taken its place.
    EXPECT_NE(cardGames::PiggyController::Instance()->Bank()->packageID, "dummy piggy")
        << "the server's state";
}

TEST_F(Piggy, TheBoughtOneAndTheNextAreToldApartByTheirPlansOrAfterAMinute)
{
    Start();
    std::string present = AnswerOfBank();
    // Unlike an injected fault this holds for the rest of the test and answers with whatever the
    // variable holds at that moment. Other requests pass untouched.
    m_server.SetFaultPolicy([&](std::string_view where, std::string_view) -> std::optional<server::Fault> {
        if (where != "/services/piggy/getPiggy")
            return std::nullopt;
        return server::Fault{.where = std::string(where),
                             .change = [&](const std::string&) { return present; }};
    });
    m_game.Click(pig);
    m_game.Click("PiggyPopup/Break");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Run(5);
    EXPECT_FALSE(cardGames::PiggyController::Instance()->IsAwake());
    // Puts a 9 in front of the number, so that 20000 would become 920000. More coins under the
    // same plan are still the bank that was sold, so it stays asleep.
    present = std::regex_replace(present, std::regex(R"lit("cBe":)lit"), R"("cBe":9)"); // after a match
    cardGames::PiggyController::Instance()->RefreshPiggy();
    m_game.Run(1);
    EXPECT_FALSE(cardGames::PiggyController::Instance()->IsAwake());
    // Another plan id marks another bank, which wakes up as soon as the client has asked again.
    present = std::regex_replace(present, std::regex(R"lit("pPId":)lit"), R"("pPId":9)");
    m_game.Run(30);
    EXPECT_TRUE(cardGames::PiggyController::Instance()->IsAwake());

    // The next one may belong to the same plan, and begin with what the player has just paid for.
    const auto buyNext = [&] {
        m_game.Click("PiggyPopup/CloseButton");
        m_game.WaitGone("PiggyPopup");
        m_game.Click(pig);
        m_game.Click("PiggyPopup/Break");
        m_game.Click("TestStoreDialog/Buy");
    };
    buyNext();
    // Plan and coins are now the same as in the bank just paid for, so only time can tell the two
    // apart. After 30 seconds it still counts as the old one, after 150 as the next.
    m_game.Run(30);
    EXPECT_FALSE(cardGames::PiggyController::Instance()->IsAwake());
    m_game.Run(120);
    EXPECT_TRUE(cardGames::PiggyController::Instance()->IsAwake());

    buyNext();
    // Takes the 9 away again. A bank never loses coins by matches, so a smaller sum is enough to
    // know the next one, long before the minute is over.
    present = std::regex_replace(present, std::regex(R"lit("cBe":9)lit"), R"("cBe":)");
    m_game.Run(10);
    EXPECT_TRUE(cardGames::PiggyController::Instance()->IsAwake()) << "It holds less, so it is the next one.";
}

TEST_F(Piggy, IsSoldOnceIfTheAnswerToItsPurchaseWasLost)
{
    Start();
    m_game.Click(pig);
    m_game.Click("PiggyPopup/Break");
    // The faults are used in this order: the first purchase is booked but its answer is cut off,
    // and the repetition is refused. The client must not take that refusal for a failed sale.
    m_server.Inject({.where = "/api/purchase", .cutAfter = true});
    m_server.Inject({.where = "/api/purchase", .reply = R"({"purchase": {"sts": "F", "eNr": 802}})"});
    m_game.Click("TestStoreDialog/Buy");
    m_game.Wait("MessagePopup", "Your purchase is on its way*");
    EXPECT_FALSE(cardGames::PiggyController::Instance()->IsAwake());
}

TEST_F(Piggy, IsSoldOnceIfItsPaymentCameAfterARestartAndTheServerShowsThatLate)
{
    Start();
    // Kept before the payment, so it shows the bank as unsold. It is played back once after the
    // restart, when the payment has been approved.
    std::string present = AnswerOfBank();
    LeavePaymentPending();
    m_server.Inject(
        {.where = "/services/piggy/getPiggy", .change = [&](const std::string&) { return present; }});
    m_server.Inject({.where = "/api/purchase", .delay = 4s}); // until the bank is known
    m_game.Restart();
    WaitForLobby();
    m_game.Run(8);
    EXPECT_FALSE(cardGames::PiggyController::Instance()->IsAwake());
}

TEST_F(Piggy, IsSoldOnceIfItsPaymentCameBeforeTheBankIsKnown)
{
    Start();
    LeavePaymentPending();
    std::string first;
    // Stores the first answer and gives it again for the second request, so that the bank looks
    // unsold even if the purchase was booked between them.
    const auto showLate = [&](const std::string& answer) { return first.empty() ? first = answer : first; };
    m_server.Inject({.where = "/services/multirequests/getMultiRequests",
                     .times = 2,
                     .travel = 1500ms,
                     .change = showLate});
    m_game.Restart();
    WaitForLobby();
    // The payment may be settled before the client has any bank. When the bank comes, it has to be
    // put to sleep at once.
    m_game.WaitUntil([] { return bool(cardGames::PiggyController::Instance()->Bank()); }, "the bank");
    m_game.Run(3);
    EXPECT_FALSE(cardGames::PiggyController::Instance()->IsAwake());
}

TEST_F(Piggy, RemindsOfItselfAlsoIfItIsKnownLate)
{
    Start();
    ComeBackAfter(0, [this] {
        Fill(m_cap);
        // The bank's data come 8 seconds late, after the usual moment for a reminder. The full
        // bank must still open by itself.
        m_server.Inject({.where = "/services/multirequests/getMultiRequests", .delay = 8s});
    });
    m_game.Wait("PiggyPopup");
}

TEST_F(Piggy, CountsDownInItsLastHoursAndOffersMoreDuringABoost)
{
    Start();
    EXPECT_FALSE(m_game.IsVisible("PiggyHeaderView/Timer/Left"));
    // Thirteen hours after Friday noon it is one o'clock on Saturday, and the boost has 47 hours
    // left, until midnight on Sunday. It adds half: 40,000 become 60,000.
    ComeBackAfter(13 * hour, [this] { Fill(40'000); }); // from Friday noon
    m_game.Wait("PiggyHeaderView/Boost");
    OpenBank();
    m_game.Wait("PiggyPopup/Boost/Goods", "60,000");
    m_game.Wait("PiggyPopup/Boost/Saved", "*40,000*");
    m_game.Wait("PiggyPopup/Boost/Timer", "The extra coins end in 46:5*");
    Save("boost");
    m_game.Click("PiggyPopup/CloseButton");

    // 46.98 of the 47 hours pass, which leaves about 72 seconds. The wait of 90 below sees the
    // boost end while the popup is open, and the plain offer take its place.
    ComeBackAfter(46.98 * hour);
    OpenBank();
    m_game.Wait("PiggyPopup/Boost");
    m_game.WaitGone("PiggyPopup/Boost", 90);
    m_game.Wait("PiggyPopup/Break");

    // The campaign reminds the player, although the bank's data come after the sign-in.
    ComeBackAfter(112 * hour, [this] {
        m_server.Inject({.where = "/services/multirequests/getMultiRequests", .delay = 600ms});
    });
    // The popup was not opened by the test, so this click also proves that the reminder came.
    m_game.Click("PiggyPopup/CloseButton");
    m_game.Wait("PiggyHeaderView/Timer", "07:5*");
    Save("last-hours");
}

TEST_F(Piggy, DoesNotRemindAPlayerWhoHasJustOpenedIt)
{
    Start();
    ComeBackAfter(0, [this] {
        Fill(m_cap);
        m_server.Inject({.where = "/services/multirequests/getMultiRequests", .travel = 8s});
    });
    // The player opens and closes the bank before its data arrive. The ten seconds below outlast
    // the 8 of the answer, which must not bring the reminder any more.
    m_game.Click(pig);
    m_game.Click("PiggyPopup/CloseButton");
    m_game.WaitGone("PiggyPopup");
    m_game.Run(10);
    EXPECT_FALSE(m_game.IsVisible("PiggyPopup"));
}

TEST_F(Piggy, GivesWayToTheNextOneInSilenceWhileTheServerFails)
{
    Start();
    ComeBackAfter(hour, [this] {
        ChangeRecord("piggy", [](auto& bank) {
            // The old bank holds 20,800 and the next one 20,000, so the pattern at the end can't
            // match the old sum.
            bank.Set("until", engine::Clock::UnixSeconds() + 30).Set("coins", 20'800);
        });
    });
    m_game.Click("PiggyPopup/CloseButton"); // of the reminder
    m_server.Inject({.where = "/services/piggy/getPiggy", .times = 3, .status = 503});
    // The bank's time is up after 30 seconds and the requests for the next one fail. The player
    // hasn't asked for anything, so no message may appear.
    m_game.Run(40);
    EXPECT_FALSE(m_game.IsVisible("MessagePopup"));
    m_game.Run(60);
    m_game.Click(pig);
    m_game.Wait("PiggyPopup/Offer/Goods", "20,000*");
}

TEST_F(Piggy, IsLeftAloneWhileItSleeps)
{
    Start();
    ComeBackAfter(hour, [this] {
        ChangeRecord("piggy", [](auto& bank) { bank.Set("until", engine::Clock::UnixSeconds() + 30); });
    });
    // A sleeping bank without an end. The reply is prepared for 99 requests, so that a client that
    // kept asking would be counted and not get another answer.
    m_server.Inject({.where = "/services/piggy/getPiggy",
                     .times = 99,
                     .reply = R"({"getPiggy": {"sts": "S", "pPId": 1, "pSe": 2, "eDe": 0}})"});
    m_server.TakeReceived();
    m_game.Run(600);
    // One request in ten minutes: the one at the end of the old bank. A second would mean that the
    // client keeps polling while there is nothing to wait for.
    EXPECT_EQ(std::ranges::count(m_server.TakeReceived(), "/services/piggy/getPiggy",
                                 &server::LocalServer::Received::path),
              1);
}

TEST_F(Piggy, LetsThePlayerGoIfThePurchaseFails)
{
    Start();
    for (const char* way : {"Cancel", "Decline", "LeavePending"}) {
        SCOPED_TRACE(way);
        m_game.Click(pig);
        m_game.Click("PiggyPopup/Break");
        m_game.Wait("TestStoreDialog");
        // The late answer to another purchase changes nothing.
        cardGames::CashierController::Instance()->PurchaseCompleted.Raise({"another"}, {});
        m_game.Click(std::string("TestStoreDialog/") + way);
        m_game.WaitGone("TestStoreDialog");
        m_game.Run(2);
        m_game.Key(Key::Back);
        m_game.Run(1);
        // The Back key may already have closed the popup, depending on which popup was on top.
        if (m_game.IsVisible("PiggyPopup"))
            m_game.Click("PiggyPopup/CloseButton");
        m_game.WaitGone("PiggyPopup");
        m_game.Run(1);
    }
}

TEST_F(Piggy, CanBeOpenedAgainWhileItsPurchaseIsOnItsWay)
{
    Start();
    const int64_t before = Account().coins;
    m_server.Inject({.where = "/api/purchase", .delay = 15s});
    m_game.Click(pig);
    m_game.Click("PiggyPopup/Break");
    m_game.Click("TestStoreDialog/Buy");
    // The player leaves the wait, but the purchase goes on. The bank then opens as before, and a
    // second attempt to buy it ends in a message instead of another payment.
    m_game.Click("WaitingNotice/Leave");
    m_game.Click("MessagePopup/OK");
    m_game.Click(pig);
    m_game.Wait("PiggyPopup/Break", "Break it for $0.99");
    m_game.Click("PiggyPopup/Break");
    m_game.Wait("MessagePopup", "Your purchase is on its way*");
    m_game.Click("MessagePopup/OK");

    m_game.Wait("GoodsReceivedPopup", 30); // The receipt alone tells it.
    m_game.Click("GoodsReceivedPopup/OK");
    // The popup is still open when the receipt comes, and changes from the offer to the sleeping
    // bank by itself.
    m_game.Wait("PiggyPopup/Sleeping");
    EXPECT_FALSE(m_game.IsVisible("PiggyPopup/Bought"));
    m_game.Wait("Header/CoinBox/CoinsText", common::wording::Amount(before + m_initialCoins), 5);
}

TEST_F(Piggy, IsAskedForAgainAfterALostAnswer)
{
    m_game.IgnoreErrors("MultiRequest failed");
    // The sign-in normally brings the bank's data. Three failures keep the client from knowing
    // them, so the first click on the bank has to ask.
    m_server.Inject({.where = "/services/multirequests/getMultiRequests", .times = 3, .status = 503});
    Start();
    const server::Fault outage{.where = "/services/piggy/getPiggy", .times = 3, .status = 503};
    m_server.Inject(outage);
    m_game.Click(pig);
    m_game.Wait("MessagePopup", "The piggy bank did not open*");
    m_game.Click("MessagePopup/OK");
    m_game.Click(pig);
    m_game.Click("PiggyPopup/Break");
    m_game.Wait("TestStoreDialog/Buy");
    m_game.Run(1);
    m_server.TakeReceived();
    // The same outage again, this time after the purchase. Three failed requests and the one that
    // succeeds make the 4 counted below, so the client neither gives up nor goes on asking.
    m_server.Inject(outage);
    m_game.Click("TestStoreDialog/Buy");
    m_game.Run(20);
    EXPECT_EQ(std::ranges::count(m_server.TakeReceived(), outage.where, &server::LocalServer::Received::path),
              4);
}

TEST_F(Piggy, OpensWithWhatTheServerKnows)
{
    m_game.IgnoreErrors("MultiRequest failed");
    m_server.Inject({.where = "/services/multirequests/getMultiRequests", .times = 3, .status = 503});
    Start();
    // In the first round the client hears of the bank for the first time. In the second it
    // remembers 30,000 and has to show 40,000 instead.
    for (const int64_t coins : {30'000, 40'000}) { // also if another device has changed it
        m_server.Change(app::Driver::playerId,
                        [&](server::Player& account) { account.records["piggy"].Set("coins", coins); });
        m_game.Click(pig);
        m_game.Wait("PiggyPopup/Offer/Goods", common::wording::Amount(coins));
        m_game.Click("PiggyPopup/CloseButton");
        m_game.WaitGone("PiggyPopup");
    }
}

// Some servers book the deposit with this request.
TEST_F(Piggy, AsksForTheDepositOfAMatchAlsoIfItIsNotKnownYet)
{
    m_game.IgnoreErrors("MultiRequest failed");
    m_server.Inject({.where = "/services/multirequests/getMultiRequests", .times = 3, .status = 503});
    m_server.Inject(
        {.where = "/services/piggy/getPiggy", .reply = R"({"getPiggy": {"sts": "F", "eNr": 1}})"});
    Start();
    Join(table);
    // The test makes sense only if the bank is still unknown here, so it stops at once otherwise.
    ASSERT_FALSE(cardGames::PiggyController::Instance()->Bank());
    m_server.TakeReceived();
    EndMatch();
    BackToLobby();
    std::vector<std::string> requests;
    // Keeps the last part of each path that concerns the bank: /services/piggy/getPiggy becomes
    // getPiggy. The comparison then also checks the order, with the end of the match before the
    // question about the bank.
    for (const auto& request : m_server.TakeReceived())
        if (request.path.find("/piggy/") != std::string::npos)
            requests.push_back(request.path.substr(request.path.rfind('/') + 1));
    EXPECT_EQ(requests, (std::vector<std::string>{"endGameSingle", "getPiggy"}));
    EXPECT_TRUE(cardGames::PiggyController::Instance()->IsAwake());
}

TEST_F(Piggy, StaysAwayWithoutItsBannerOrItsPlan)
{
    StartInLobby({.level = 9});
    EXPECT_FALSE(m_game.IsVisible(pig));
    // Now the banner is there but the server has no plan behind it. The header shows the bank, no
    // reminder comes up, and a click ends in a message.
    m_server.AddCampaign("piggy-banner", engine::data::Json::Parse(
                                             R"({"zones": {"piggy": {"lon": "PG", "acn": {"id": 37}}}})"));
    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(common::PopupManager::Instance()->IsPopupShown());
    m_game.Click(pig);
    m_game.Wait("Message", "The piggy bank did not open*");
}

}
