// Analytics, attribution, consent, ads, links, notifications, the rating and shared images.
#include "support/PlatformScenario.h"

#include "cardGames/platform/ads/AppLovinAdController.h"
#include "cardGames/rewards/BonusController.h"
#include "common/base/Deployment.h"
#include "common/marketing/IMSController.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/platform/notifications/NotificationController.h"
#include "common/social/Sharers.h"
#include "engine/device/Analytics.h"
#include "engine/device/Consent.h"
#include "engine/device/Machine.h"
#include "engine/device/Push.h"
#include "engine/device/SocialNetwork.h"
#include "engine/device/StoreReview.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"
#include "rummy/match/GameController.h"
#include "scenarios/faults/PatientPlayer.h"
#include "server/World.h"
#include "support/GinPlayer.h"

namespace {

using namespace rummy;
namespace device = engine::device;

// --- what is reported

TEST_F(Platform, ClicksOnTheShelfAreReported)
{
    m_game.Start({.level = 30, .features = {"all"}});
    PatientPlayer player(m_game);
    player.ReachLobby();
    // The names are copied before the first click, so the loop below holds plain strings and does
    // not depend on button objects while popups open and close around the footer.
    Texts buttons;
    for (const auto& button : m_game.Find("Footer/Buttons")->Children())
        buttons.push_back(button->Name());
    Texts expected;
    // The expectation comes from the feature table and not from a fixed list: a feature counts if
    // it names a click event and its button is not Inactive. A new feature with an event is
    // therefore covered without a change here.
    for (const auto& feature : Feature::All())
        if (const std::string& event = feature->About().button.clickEvent;
            !event.empty() && LobbyFooterBaseButton::StateOf(*feature) != LobbyFooterButtonState::Inactive)
            expected.push_back(event);
    // Without this floor the comparison at the end would also pass if both lists were empty, for
    // instance if no feature had been switched on.
    EXPECT_GE(expected.size(), 7);
    for (const std::string& button : buttons) {
        m_game.Click("Buttons/" + button);
        // A click may open a popup or another screen. The lobby has to be in front again before
        // the next button can be hit.
        player.ReachLobby();
    }
    Texts clicks = Reported("analytics");
    // Start and popups report events of their own, so just those with the footer's suffix are
    // compared. Sorting removes the difference between the order of the buttons and that of the
    // feature table, while a click reported twice still shows as an extra entry.
    std::erase_if(clicks, [](const auto& event) { return !event.ends_with("_footer_button_clicked"); });
    std::ranges::sort(clicks);
    std::ranges::sort(expected);
    EXPECT_EQ(clicks, expected);
}

TEST_F(Platform, AStartAndAMatchLeaveTheirEventsOnceAndInOrder)
{
    // Level 9 is one short of the milestone: the single match below has to produce both "levelup"
    // and "Reached_level_10".
    m_game.Start({.level = 9, .isTester = true});
    ApproachNextLevel();
    WaitForLobby();
    EXPECT_EQ(Reported("analytics", "user"), Texts{"1001"});
    EXPECT_EQ(Reported("analytics", "property"), (Texts{"Level", "UVS", "ActivityLevel"}));
    EXPECT_EQ(Reported("attribution", "user"), Texts{"1001"});
    EXPECT_EQ(Reported("ads", "property"),
              (Texts{"level", "isPaying", "userCreationDate", "uvs_level", "activity_level"}));
    // The tags arrive in several messages, so they are merged first, and a later value replaces an
    // earlier one of the same name. The checks then do not depend on how the game groups its tags.
    Json tags;
    for (const std::string& sent : Reported("push", "tags")) {
        const Json some = Json::Parse(sent);
        for (const auto& [name, value] : some.Members())
            tags.Set(name, value);
    }
    EXPECT_EQ(tags["daily_bonus_active"].Text(), "true");
    EXPECT_EQ(tags["player_level"].Text(), "9");
    EXPECT_EQ(tags["user_id_last_digit"].Text(), "1");
    EXPECT_TRUE(tags.Has("inventory_ids"));

    GinPlayer player(m_game);
    player.Join(110, {.firstMover = server::North});
    // The opening card may be offered more than once before normal play starts. It is declined
    // until the player has an ordinary turn, and then the round is ended by the debug command.
    while (player.WaitForTurn() == GinPlayer::Turn::PassOrTake)
        player.Pass();
    GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 20);
    m_game.Wait("Results");
    m_game.Run(3);
    // Whole lists are compared, so a repeated event fails as well as a missing one or a changed
    // order. Analytics gets the same two events and one more for the win that can be shared.
    EXPECT_EQ(Reported("attribution"), (Texts{"levelup", "Reached_level_10"}));
    EXPECT_EQ(Reported("analytics"), (Texts{"levelup", "Reached_level_10", "Share_wingame"}));

    std::vector<int> funnel;
    for (const Json& report : Sent("/funnel"))
        funnel.push_back(report["eId"].Int());
    // The two sizes work together. 33 different ids among 33 reports means that no step was sent
    // twice; either check alone would let a repeated or a missing step pass.
    EXPECT_EQ(std::set(funnel.begin(), funnel.end()).size(), 33);
    EXPECT_EQ(funnel.size(), 33);
    // The push token and the device id identify the player's device and must not appear in the
    // log, which is searched after a full start and a match so that the usual messages have been
    // written.
    for (const std::string& secret : {std::string(device::LocalPush::token), Account().device})
        EXPECT_EQ(m_game.Log().find(secret), std::string::npos) << secret;
}

TEST_F(Platform, APurchaseReachesTheDepositFiguresOnceHoweverLateItIsAnswered)
{
    StartInLobby({.level = 19});
    // The high count makes the fault outlast repeated requests, so this run cannot learn of its
    // success however often it asks.
    m_server.Inject(
        {.where = "/api/purchase", .times = 99, .cutAfter = true}); // credited, and no answer comes
    m_game.Click("BuyCoins");
    m_game.Click("CashierItem2/Button");
    m_game.Click("TestStoreDialog/Buy");
    m_game.Run(5);
    // The fault goes before the kill, so that the next run is the first one that can get an
    // answer. The purchase has to survive on the device until then.
    m_server.ClearFaults();
    m_game.Restart(Exit::Kill);
    WaitForLobby();
    m_game.Run(20);
    // One purchase passes through two runs and several requests, but the revenue figure may grow
    // once. The list still holds what the first run reported, so a repetition after the restart
    // would show.
    EXPECT_EQ(std::ranges::count(Reported("attribution"), "af_purchase"), 1);
    const Texts events = Reported("analytics");
    // Events and their parameters are parallel lists: entry i of one belongs to entry i of the
    // other.
    const Texts parameters = Reported("analytics", "parameters");
    std::string packages;
    for (size_t i = 0; i < events.size(); ++i)
        if (events[i].starts_with("Purchase_"))
            packages += events[i] + ' ' + Json::Parse(parameters[i])["PackageID"].Text() + ' ';
    // The first run reports the start and a failure, as no answer came, and the second run reports
    // the success. The product id has to be kept over the restart, or the last entry would lack
    // "p2".
    EXPECT_EQ(packages, "Purchase_start p2 Purchase_Failed p2 Purchase_success p2 ");
}

TEST_F(Platform, CountersSendAMilestoneOnlyWhenTheyLandOnIt)
{
    // With this setting off, the attribution events must not be copied to analytics, which is why
    // that list is expected to be empty at the end.
    StartInLobby({.settings = {{"SendAppsFlyerEventsToFirebase", false}}});
    const auto track = [](std::initializer_list<int> amounts) {
        for (const int amount : amounts)
            TrackingManager::Instance()->AppsFlyerTrackIncrementalEvent("Total", amount, {20, 50, 100}, true);
        TrackingManager::Instance()->AppsFlyerTrackOneTimeEvent("Once");
    };
    // The amounts are added up: 15, then 20, then 70. The total lands on 20 and sends "Total20",
    // but it jumps over 50, and a milestone that was passed without being met is not sent later.
    track({15, 5, 50});
    m_game.Restart();
    WaitForLobby();
    // 70 was stored before the restart, so 30 more makes exactly 100. A counter that began again
    // at zero would stand at 30 and send nothing. "Once" is tracked a second time here and must
    // stay silent.
    track({30});
    EXPECT_EQ(Reported("attribution"), (Texts{"Total20", "Once", "Total100"}));
    EXPECT_EQ(Reported("analytics"), Texts());
}

TEST_F(Platform, ThePushTokenIsSentUntilTheServerHasIt)
{
    m_server.Inject({.where = "/api/savePushToken", .times = 3, .status = 503});
    m_game.IgnoreErrors("savePushToken");
    m_game.IgnoreErrors("503");
    m_game.Start();
    // The first run sends the token and is refused, the second sends it again and succeeds, and
    // the third has nothing left to send. The ten seconds in each run would reveal a repetition
    // within the run, and no popup may trouble the player about the refusal.
    for (const size_t expected : {1, 1, 0}) {
        WaitForLobby();
        m_game.Run(10);
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
        EXPECT_EQ(Sent("/api/savePushToken").size(), expected);
        // This takes effect from the second run on. In the later rounds there is nothing left to
        // clear.
        m_server.ClearFaults();
        m_game.Restart();
    }
    EXPECT_NE(std::ranges::count(Reported("push", "tags"), R"({"session_duration":"0"})"), 0);
}

// --- consent

struct ConsentCase {
    // It becomes the end of the test's name, so it has to be unique among the cases and made of
    // characters that GoogleTest accepts there.
    const char* name;
    const char* button; // null if nobody answers
    engine::device::StandIn::Condition service;
    // Whether analytics, attribution and ads may work afterwards, in this run and in the next.
    bool isAllowed;
};

class PlatformConsent : public Platform, public testing::WithParamInterface<ConsentCase> {};

TEST_P(PlatformConsent, DecidesWhatIsReportedAndTheStartGoesOn)
{
    m_game.IgnoreErrors("Welcome overlay");
    // The video campaign is there as a visible sign for the ads: its button in the lobby shows at
    // the end whether they were allowed to start.
    m_game.Start({.settings = {{"ShowCMPForNewUsers", true}, {"ShowCMPForNewUpdates", true}},
                  .campaigns = {"videos"}});
    SetCondition<device::Consent>(GetParam().service);
    if (GetParam().button) {
        m_game.Wait("StandInConsent");
        m_game.Screenshot("consent");
        // While the question is open, the attribution service must not have been told who the
        // player is.
        EXPECT_EQ(Reported("attribution", "user"), Texts());
        m_game.Click(GetParam().button);
    }
    // The limit is generous because in some cases nobody answers or the service says nothing, and
    // the start has to go on by itself. In "NeverAnswered" the dialog must also have been taken
    // away by then.
    WaitForLobby(200);
    EXPECT_FALSE(m_game.IsVisible("StandInConsent"));

    // The choice also holds in a later run that does not ask.
    m_game.CurrentSetup().settings.clear();
    m_game.Restart();
    WaitForLobby();
    // Each of these would reach its service if that were running. A refusal is thus tested with
    // something to report, and not just by the silence of a quiet lobby.
    TrackingManager::Instance()->AppsFlyerTrackEvent("anything");
    AnalyticsController::Instance()->LogEvent("something");
    const bool isAllowed = GetParam().isAllowed;
    for (const char* service : {"analytics", "attribution", "ads"})
        EXPECT_EQ(Reported(service, "service").empty(), !isAllowed) << service;
    EXPECT_EQ(m_game.IsVisible("Videos/FreeCoins"), isAllowed);
}

using enum engine::device::StandIn::Condition;

// The last three cases differ in whether the question was put. A player who saw the dialog and did
// not answer counts as having refused. If the service fails or stays silent, no question was
// shown, so nothing was refused and reporting is allowed.
INSTANTIATE_TEST_SUITE_P(Platform, PlatformConsent,
                         testing::Values(ConsentCase{"Given", "StandInConsent/Accept", Working, true},
                                         ConsentCase{"Refused", "StandInConsent/Refuse", Working, false},
                                         ConsentCase{"NeverAnswered", nullptr, Working, false},
                                         ConsentCase{"ServiceFails", nullptr, Failing, true},
                                         ConsentCase{"ServiceIsSilent", nullptr, Silent, true}),
                         [](const auto& info) { return info.param.name; });

TEST_F(Platform, APlayerWhoWasNeverAskedForConsentHasRefusedNothing)
{
    m_game.IgnoreErrors("Welcome overlay");
    m_game.Start({.settings = {{"ShowCMPForNewUsers", true}}, .campaigns = {"videos"}});
    SetCondition<device::Consent>(Silent);
    m_game.Run(15);
    m_game.Restart(); // The player has not waited for the service.
    // The second run gets a silent service as well, so its first 15 seconds again bring no
    // decision. What the first run left behind is all that could wrongly count as a refusal.
    SetCondition<device::Consent>(Silent);
    m_game.Run(15);
    device::Consent::Instance()->Ready.Raise({}); // as outside Europe
    WaitForLobby();
    // The button depends on the ads, so its appearance shows that the interrupted first run was
    // not stored as a "no".
    m_game.Wait("Videos/FreeCoins");
}

// --- ads

TEST_F(Platform, AVideoPaysOnceAndOnlyIfItWasWatched)
{
    StartInLobby({.coins = 1000, .campaigns = {"videos"}});
    m_game.Click("Videos/FreeCoins");
    m_game.Wait("StandInAd", "Your bonus in 3 s");
    m_game.Screenshot("ad");
    // The next click needs the ad's own button, so the Back key must have left the ad open.
    m_game.Key(Key::Back);
    m_game.Click("StandInAd/Close");
    m_game.Run(3);
    // The ad was closed before its time was up: no bonus popup may appear. The coins are checked
    // after the second video, where 1750 leaves room for one payment of 750 and not for two.
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());

    m_game.Click("Videos/FreeCoins");
    m_game.Click("StandInAd/[Get the bonus]");
    CollectBonus();
    m_game.Run(3);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    ExpectCoins(1750);
    // An impression counts as soon as an ad is shown, so the video that was closed early is
    // reported and brings revenue like the one that was watched.
    EXPECT_EQ(Reported("analytics"), (Texts{"ad_impression", "ad_impression"}));
    EXPECT_EQ(Reported("attribution", "adRevenue").size(), 2);
    EXPECT_EQ(Sent("/api/saveAdsData").size(), 2) << "one for each kind of ad";
}

TEST_F(Platform, AVideoPaysBeforeThePlayerCollectsUntilTheDaysLimitIsReached)
{
    StartInLobby({.coins = 1000, .campaigns = {"videos"}});
    constexpr int videosADay = 5;
    for (int video = 1; video <= videosADay; ++video) {
        m_game.Click("Videos/FreeCoins");
        m_game.Click("StandInAd/[Get the bonus]");
        m_game.Wait("GeneralBonusPopup", "This is yours:");
        // The first video ends with a kill while the popup is open and Collect has not been
        // clicked. The expected 1750 coins after it prove that the server had already paid, and
        // the popup must not come back in the next run.
        if (video == 1)
            m_game.Restart(Exit::Kill); // The amount was in sight, so nothing is left to tell.
        else
            m_game.Click("GeneralBonusPopup/Collect");
        WaitForLobby();
        m_game.WaitGone("GeneralBonusPopup");
        // The sum grows by 750 for each video, from 1750 after the first to 4750 after the fifth.
        // A second payment by the Collect button would show at once.
        ExpectCoins(1000 + 750 * video);
    }
    // The sixth video can still be opened and watched. The limit is told afterwards, and then the
    // button disappears.
    m_game.Click("Videos/FreeCoins");
    m_game.Click("StandInAd/[Get the bonus]");
    m_game.Wait("MessagePopup", "You have seen all videos for today.");
    m_game.Click("MessagePopup/OK");
    m_game.WaitGone("Videos/FreeCoins");
    // A claim of some other bonus makes the lobby look at its offers again, and that must not
    // bring back a button whose limit is used up.
    BonusController::Instance()->BonusClaimed.Raise(); // of another kind
    EXPECT_FALSE(m_game.IsVisible("Videos/FreeCoins"));
}

TEST_F(Platform, WithoutAnAdNobodyWaitsAndLoadsAreTriedAgain)
{
    StartInLobby();
    m_game.IgnoreErrors("AppLovinAdController");
    const auto ads = AppLovinAdController::Instance();
    // One entry for each answer, in order. A caller that was never answered would leave the list
    // short, and one answered twice would make it too long.
    std::vector<bool> answers;
    const auto show = [&] {
        ads->ShowInterstitial("test", {}, Unowned([&](bool shown) { answers.push_back(shown); }));
    };

    SetCondition<device::Ads>(Failing);
    show(); // the loaded ad fails to appear, and so does the next load
    m_game.Run(1);
    // There is no loaded ad now, so the answer has to be a plain false, well before any display
    // timeout.
    show();
    EXPECT_EQ(answers, (std::vector{false, false}));

    SetCondition<device::Ads>(Working);
    // Nobody asks for an ad here. The controller has to repeat the failed load on its own once the
    // service works.
    m_game.WaitUntil([&] { return ads->IsInterstitialAvailable(); }, "another load");
    show();
    m_game.Click("StandInAd/Close");
    m_game.Run(1);

    SetCondition<device::Ads>(Silent);
    show();
    // A silent service neither shows the ad nor reports a failure, so the controller's own timeout
    // has to give the answer. The extra second lets it expire first.
    m_game.Run(AppLovinAdController::displayTimeout + 1);
    EXPECT_EQ(answers, (std::vector{false, false, true, false}));
}

TEST_F(Platform, NoVideoIsOfferedWhereNoAdsAreConfigured)
{
    StartInLobby({.campaigns = {"videos"}});
    // The button must have been there before, or its absence at the end would prove nothing.
    m_game.Wait("Videos/FreeCoins");
    common::Deployment::Current().services = {};
    // Changing the deployment tells nobody. This event makes the lobby work out its offers again,
    // now without an ad service.
    common::IMSController::Instance()->IMSEventDataChanged.Raise();
    m_game.WaitGone("Videos/FreeCoins");
}

TEST_F(Platform, TheRefusalOfAVideoIsTold)
{
    StartInLobby({.coins = 1000, .campaigns = {"videos"}});
    const auto bonus = ModelManager::Instance()->FindBonus(Bonus::BonusTypes::RewardedVideoBonus, 0);
    // This changes the game's own copy of the bonus, so the refusal needs no video and must come
    // within a second. It is set back below, as the next two refusals have to come from the ads.
    bonus->isEntitled = false;
    m_game.Click("Videos/FreeCoins");
    m_game.Wait("MessagePopup", "No video brings a bonus*", 1);
    m_game.Click("MessagePopup/OK");
    bonus->isEntitled = true;
    m_game.IgnoreErrors("AppLovinAdController");
    SetCondition<device::Ads>(Silent);
    m_game.Click("Videos/FreeCoins");
    // The loaded ad was asked to appear and nothing happened, so the message waits for the display
    // timeout.
    m_game.Wait("MessagePopup", "The video did not start*", AppLovinAdController::displayTimeout + 1);
    m_game.Click("MessagePopup/OK");
    m_game.Click("Videos/FreeCoins");
    // The silent service has delivered no new ad after that attempt. The player is told at once
    // and does not sit through the timeout again.
    m_game.Wait("MessagePopup", "No video is ready*", 1);
    m_game.Click("MessagePopup/OK");
}

// --- links

TEST_F(Platform, TheBonusCodeOfALinkPaysOnce)
{
    m_game.Start({.coins = 1000, .link = "marrowfell://open?dl=SUMMIT"});
    m_game.Wait("GeneralBonusPopup");
    // The popup of the link goes away without a click, and the lobby follows. The code is worth
    // 2500 coins, which makes 3500.
    m_game.WaitGone("GeneralBonusPopup");
    WaitForLobby();
    ExpectCoins(3500);

    m_game.Minimise();
    // The notification is opened while the game is in the background, so its code has to be kept
    // until the game returns. It comes as "bc" where the link had "dl", and both must lead to a
    // claim.
    device::Push::Instance()->Opened.Raise({"A gift", "marrowfell://open?bc=FREESEAT"});
    m_game.Restore();
    m_game.Wait("GeneralBonusPopup");
    EXPECT_EQ(Sent("/api/claimBonus").size(), 2);

    m_game.IgnoreErrors("claimBonus");
    m_game.Restart();
    WaitForLobby();
    m_game.Run(3);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    // The second code paid no coins, and the restart must not pay the first one again, so the sum
    // is still 3500.
    ExpectCoins(3500);
    // A code is worth something to whoever reads it, so neither may be written to the log.
    for (const char* code : {"SUMMIT", "FREESEAT"})
        EXPECT_EQ(m_game.Log().find(code), std::string::npos) << code;
}

// --- the away reminder

TEST_F(Platform, RemindersAreRareAndWithdrawnOnAnEarlyReturn)
{
    StartInLobby({.level = 10, .settings = {{"LocalPushDailyLimitV2", 2}}, .experiments = {{"36", 2}}});
    size_t seen = 0;
    // Leaves the game for that many seconds and returns just the events of this absence.
    // std::exchange yields the old count as the start and stores the new one: after two events in
    // the first call, the second begins at index 2.
    const auto leaveFor = [&](double seconds) {
        m_game.Minimise();
        m_game.Skip(seconds);
        m_game.Restore();
        m_game.Run(0.5);
        const Texts events = Reported("notifications");
        return Texts(events.begin() + ptrdiff_t(std::exchange(seen, events.size())), events.end());
    };
    const Texts shown{"scheduled", "shown"};

    // The reminder falls due somewhere between 5 and 15 seconds. A return after 5 withdraws it,
    // and an absence of 15 lets it appear.
    EXPECT_EQ(leaveFor(5), (Texts{"scheduled", "cancelled"}));
    EXPECT_EQ(leaveFor(15), shown) << "a withdrawn reminder does not count";
    EXPECT_EQ(leaveFor(120), Texts()) << "too soon after the last one";

    m_game.Click("OpenMenu");
    m_game.Click("MoreGames");
    m_game.Click("RummyAppsPopup/Orwyn/Open");
    EXPECT_TRUE(m_game.OpenedAddresses().back().ends_with("/store/orwyn"));
    EXPECT_EQ(leaveFor(15), Texts()) << "the game has sent the player out";

    NotificationController::Instance()->SetEnabled(false);
    EXPECT_EQ(leaveFor(15), Texts()) << "switched off";
    NotificationController::Instance()->SetEnabled(true);
    // Three reminders have been scheduled by now, but the first was withdrawn, so this is the
    // second that counts and the limit of 2 still allows it.
    EXPECT_EQ(leaveFor(130), shown);
    EXPECT_EQ(leaveFor(15), Texts()) << "the daily limit";
}

TEST_F(Platform, APageThatNoProgramOpensShowsItsAddress)
{
    StartInLobby();
    const std::string page = "https://help.example/form";
    engine::device::Machine::Instance()->NotOpened.Raise(page + "?uid=7");
    // The address stands on a line of its own, so the pattern also proves that "?uid=7" is not
    // shown. The clipboard below gets the full address, since the page needs the query.
    m_game.Wait("QuestionPopup/Question", "*\n" + page + "\n*");
    m_game.Run(1);
    m_game.Screenshot("address");
    m_game.Click("QuestionPopup/[Copy]");
    EXPECT_EQ(engine::device::Machine::Clipboard(), page + "?uid=7");
}

// --- the rating

// The campaign asks after a match that was won. This one asks at once.
void AskForRating(server::LocalServer& server)
{
    // The name "rate-us" ties the parts together: the event lists the zone, the zone holds the
    // action, and the tests name the campaign in their setup. They call this before the game
    // starts, so that the lobby finds it at once.
    server.AddCampaign("rate-us", server::Json::Parse(R"({"events": {"1": [{"id": 19, "iZs": ["rate-us"]}]},
                                                          "zones": {"rate-us": {"acn": {"id": 12}}}})"));
}

TEST_F(Platform, FiveStarsLeadToTheStoreAndThePrizeComesOnTheReturn)
{
    AskForRating(m_server);
    StartInLobby({.coins = 1000, .campaigns = {"rate-us"}});
    m_game.Wait("RateUsPopup", "Rate Marrowfell");
    m_game.Run(1);
    m_game.Screenshot("stars");
    // Nothing can be sent before a star has been chosen.
    EXPECT_FALSE(m_game.CanClick("Internal/Rate"));
    m_game.Click("Star5");
    m_game.Click("Internal/Rate");
    m_game.Wait("RateUsPopup", "One more step");
    m_game.Screenshot("store");
    m_game.Click("RateUsPopup/Store/Rate");
    m_game.WaitUntil([&] { return m_game.OpenedAddresses().size() == 1; }, "the store's page");
    // Going to the background and back stands for the visit to the store. The prize depends on
    // this return and not on the click that opened the page.
    m_game.Minimise();
    m_game.Restore();
    CollectBonus();
    ExpectCoins(3500);

    // A second return looks the same to the game, but the prize of 2500 has been paid and must not
    // be offered again.
    m_game.Minimise();
    m_game.Restore();
    m_game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Platform, FewerStarsPayTheSmallPrizeAndThePlayerIsNotAskedAgain)
{
    AskForRating(m_server);
    StartInLobby({.coins = 1000, .campaigns = {"rate-us"}});
    m_game.Click("Star5");
    // The last choice counts. If the five stars were still in force, the popup would lead to the
    // store, and the list of opened addresses would not stay empty.
    m_game.Click("Star4");
    m_game.Wait("RateUsPopup", "I like it");
    // The claim fails once. The popup has to stay usable behind the message, so that the second
    // click on Rate can repeat the claim and bring the 500 coins.
    m_server.Inject({.where = "/api/claimBonus", .reply = R"({"claimBonus":{"sts":"F","eNr":5003}})"});
    m_game.Click("Internal/Rate");
    m_game.Click("MessagePopup/OK");
    m_game.Click("Internal/Rate");
    CollectBonus();
    ExpectCoins(1500);
    EXPECT_TRUE(m_game.OpenedAddresses().empty());

    m_game.Restart();
    WaitForLobby();
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("RateUsPopup"));
}

// --- a shared image

TEST_F(Platform, ASharedImageIsAPngOfTheMarkedArea)
{
    StartInLobby();
    // The lower left quarter of a red area is blue.
    const auto root = SceneObject::Make("Sharing", m_game.Find("Lobby Canvas"));
    const auto patch = [](const Ref<SceneObject>& parent, Vector2 size, Vector2 at, Colour colour) {
        const auto image = SceneObject::Make("Patch", parent)->Add<ui::Image>();
        image->SetColour(colour);
        image->Object()->SetSize(size);
        image->Object()->SetAnchoredPosition(at);
        return image;
    };
    const auto config = root->Add<SharingConfig>();
    config->croppingArea = patch(root, {600, 480}, {300, 120}, {1, 0, 0, 1})->Object();
    // The position is relative to the middle of the red area. 300 by 240 around (-150, -120)
    // covers x from -300 to 0 and y from -240 to 0, which is the lower left quarter.
    patch(config->croppingArea, {300, 240}, {-150, -120}, {0, 0, 1, 1});
    config->croppedImageHolderForTests = patch(root, {}, {-500, 0}, {1, 1, 1, 1});
    const auto sharer = root->Add<CropTestSharer>();
    sharer->sharingConfig = config;
    std::string heard;
    sharer->Config("1001", [&] { heard += "click "; }, [&] { heard += "end "; }, "abcdef");

    // Each share writes the same file, so the picture is read at once, before the next call
    // replaces it. The short run gives the game the frames it needs to draw and save.
    const auto share = [&] {
        sharer->OnClick();
        m_game.Run(0.2);
        return engine::render::ReadImage(engine::data::ReadFile("screenshot.png").value());
    };
    // Takes the first three bytes of the pixel, so the transparency plays no part in the
    // comparison.
    const auto colourAt = [](const Pixels& image, int x, int y) {
        return std::vector<int>(image.At(x, y), image.At(x, y) + 3);
    };
    const std::vector red{255, 0, 0}, blue{0, 0, 255};

    const Pixels plain = share();
    EXPECT_EQ(heard, "click end ");
    // An ASSERT, because the lines below read fixed positions that would lie outside a smaller
    // picture. 600 by 480 units at 5 pixels to 6 units give 500 by 400.
    ASSERT_EQ(std::pair(plain.width, plain.height),
              std::pair(500, 400)); // the window has 5 pixels to 6 units
    EXPECT_EQ(colourAt(plain, 1, 1), red);
    EXPECT_EQ(colourAt(plain, 498, 398), red);
    // Rows count from the top, so a large y is the lower edge. Blue here and red at the other two
    // corners show that the picture is neither upside down nor mirrored.
    EXPECT_EQ(colourAt(plain, 1, 398), blue);

    config->useFrame = config->useBackground = true;
    const Pixels story = share();
    m_game.Screenshot("story");
    ASSERT_EQ(std::pair(story.width, story.height), std::pair(460, 819));
    EXPECT_EQ(colourAt(story, 230, 175), (std::vector{0xF9, 0xEF, 0xDA})) << "the frame";
    // The area is now scaled and set into the frame. Red above blue on its left side shows that it
    // is still upright and in its place.
    EXPECT_EQ(colourAt(story, 60, 200), red);
    EXPECT_EQ(colourAt(story, 60, 470), blue);
}

// --- services that fail

struct Outage {
    const char* name;
    // A plain function pointer, so that one test body can break any of the services whose types
    // are named in the list below.
    void (*apply)(engine::device::StandIn::Condition);
};

// The using declaration makes the inherited SetCondition public. The list of cases stands outside
// the class and could not take its address otherwise.
class PlatformOutage : public Platform, public testing::WithParamInterface<Outage> {
public:
    using Platform::SetCondition;
};

TEST_P(PlatformOutage, LeavesNobodyWaiting)
{
    m_game.IgnoreErrors("");
    AskForRating(m_server);
    m_game.Start({.campaigns = {"videos", "rate-us"}});
    for (const Condition condition : {Failing, Silent}) {
        // Applied in each run before the lobby is reached, so that the start itself also has to
        // cope with the broken service.
        GetParam().apply(condition);
        WaitForLobby();
        m_game.Click("Star5");
        m_game.Click("Internal/Rate");
        // The list of opened pages grows over both runs, so the test waits for one more than
        // before and not for a fixed number.
        const size_t pages = m_game.OpenedAddresses().size();
        m_game.Click("RateUsPopup/Store/Rate");
        m_game.WaitUntil([&] { return m_game.OpenedAddresses().size() > pages; }, "the store's page");
        // Cancelling must leave the question open, because the second round needs the popup again.
        m_game.Click("RateUsPopup/Cancel");

        m_game.Click("Videos/FreeCoins");
        m_game.Run(1);
        // In most cases the ads work and the video has to be closed. When they are the broken
        // service, a message takes its place. Either way one click must lead back to the lobby.
        m_game.Click(m_game.IsVisible("StandInAd") ? "StandInAd/Close" : "MessagePopup/OK");
        m_game.Click("InviteFriend");
        m_game.Click("Channels/Facebook");
        const auto isRefused = [&] { return m_game.IsVisible("MessagePopup/OK"); };
        // A failing network is expected to refuse, while a silent one must at least offer a way
        // out of the waiting notice. A refusal leaves the invitation open, so it is closed by
        // hand; leaving the notice closes both.
        m_game.WaitUntil([&] { return isRefused() || m_game.IsVisible("WaitingNotice/Leave"); },
                         "an answer, or a way to go on without one");
        if (isRefused()) {
            m_game.Click("MessagePopup/OK");
            m_game.Click("SocialPopup/CloseButton");
        } else {
            m_game.Click("WaitingNotice/Leave");
        }
        m_game.WaitGone("SocialPopup");
        m_game.Restart();
    }
}

INSTANTIATE_TEST_SUITE_P(
    Platform, PlatformOutage,
    testing::Values(Outage{"Analytics", PlatformOutage::SetCondition<device::Analytics>},
                    Outage{"Attribution", PlatformOutage::SetCondition<device::Attribution>},
                    Outage{"Ads", PlatformOutage::SetCondition<device::Ads>},
                    Outage{"Push", PlatformOutage::SetCondition<device::Push>},
                    Outage{"Review", PlatformOutage::SetCondition<device::StoreReview>},
                    Outage{"Network", PlatformOutage::SetCondition<device::SocialNetwork>}),
    [](const auto& info) { return info.param.name; });

}
