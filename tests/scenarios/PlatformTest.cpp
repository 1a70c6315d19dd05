// Analytics, attribution, consent, ads, links, notifications, the rating and shared images.
#include "support/PlatformScenario.h"

#include "cardGames/platform/ads/AppLovinAdController.h"
#include "common/platform/analytics/TrackingManager.h"
#include "common/services/StateController.h"
#include "common/social/Sharers.h"
#include "engine/device/Analytics.h"
#include "engine/device/Consent.h"
#include "engine/device/Push.h"
#include "engine/device/SocialNetwork.h"
#include "engine/device/StoreReview.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"
#include "rummy/match/GameController.h"
#include "scenarios/faults/PatientPlayer.h"
#include "support/GinPlayer.h"

namespace {

using namespace rummy;
namespace device = engine::device;

// --- what is reported

TEST_F(Platform, ClicksOnTheShelfAreReported)
{
    game.Start({.level = 30, .features = {"all"}});
    PatientPlayer player(game);
    player.ReachLobby();
    Texts buttons;
    for (const auto& button : game.Find("Footer/Buttons")->Children())
        buttons.push_back(button->Name());
    Texts expected;
    for (const auto& feature : Feature::All())
        if (const std::string& event = feature->About().button.clickEvent;
            !event.empty() && LobbyFooterBaseButton::StateOf(*feature) != LobbyFooterButtonState::Inactive)
            expected.push_back(event);
    EXPECT_GE(expected.size(), 7);
    for (const std::string& button : buttons) {
        game.Click("Buttons/" + button);
        player.ReachLobby();
    }
    Texts clicks = Reported("analytics");
    std::erase_if(clicks, [](const auto& event) { return !event.ends_with("_footer_button_clicked"); });
    std::ranges::sort(clicks);
    std::ranges::sort(expected);
    EXPECT_EQ(clicks, expected);
}

TEST_F(Platform, AStartAndAMatchLeaveTheirEventsOnceAndInOrder)
{
    game.Start({.level = 9, .isTester = true});
    ApproachNextLevel();
    WaitForLobby();
    EXPECT_EQ(Reported("analytics", "user"), Texts{"1001"});
    EXPECT_EQ(Reported("analytics", "property"), (Texts{"Level", "UVS", "ActivityLevel"}));
    EXPECT_EQ(Reported("attribution", "user"), Texts{"1001"});
    EXPECT_EQ(Reported("ads", "property"),
              (Texts{"level", "isPaying", "userCreationDate", "uvs_level", "activity_level"}));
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

    GinPlayer player(game);
    player.Join(110, {.firstMover = server::North});
    while (player.WaitForTurn() == GinPlayer::Turn::PassOrTake)
        player.Pass();
    GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 20);
    game.Wait("Results");
    game.Run(3);
    EXPECT_EQ(Reported("attribution"), (Texts{"levelup", "Reached_level_10"}));
    EXPECT_EQ(Reported("analytics"), (Texts{"levelup", "Reached_level_10", "Share_wingame"}));

    std::vector<int> funnel;
    for (const Json& report : Sent("/funnel"))
        funnel.push_back(report["eId"].Int());
    EXPECT_EQ(std::set(funnel.begin(), funnel.end()).size(), 33);
    EXPECT_EQ(funnel.size(), 33);
    for (const std::string& secret : {std::string(device::LocalPush::Token), Account().device})
        EXPECT_EQ(game.Log().find(secret), std::string::npos) << secret;
}

TEST_F(Platform, CountersSendAMilestoneOnlyWhenTheyLandOnIt)
{
    StartInLobby({.settings = {{"SendAppsFlyerEventsToFirebase", false}}});
    const auto track = [](std::initializer_list<int> amounts) {
        for (const int amount : amounts)
            TrackingManager::Instance()->AppsFlyerTrackIncrementalEvent("Total", amount, {20, 50, 100}, true);
        TrackingManager::Instance()->AppsFlyerTrackOneTimeEvent("Once");
    };
    track({15, 5, 50});
    game.Restart();
    WaitForLobby();
    track({30});
    EXPECT_EQ(Reported("attribution"), (Texts{"Total20", "Once", "Total100"}));
    EXPECT_EQ(Reported("analytics"), Texts());
}

TEST_F(Platform, ThePushTokenIsSentUntilTheServerHasIt)
{
    server.Inject({.where = "/api/savePushToken", .times = 3, .status = 503});
    game.IgnoreErrors("savePushToken");
    game.IgnoreErrors("503");
    game.Start();
    for (const size_t expected : {1, 1, 0}) {
        WaitForLobby();
        game.Run(10);
        EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
        EXPECT_EQ(Sent("/api/savePushToken").size(), expected);
        server.ClearFaults();
        game.Restart();
    }
    EXPECT_NE(std::ranges::count(Reported("push", "tags"), R"({"session_duration":"0"})"), 0);
}

// --- consent

struct ConsentCase {
    const char* name;
    const char* button; // null if nobody answers
    engine::device::StandIn::Condition service;
    bool isAllowed;
};

class PlatformConsent : public Platform, public testing::WithParamInterface<ConsentCase> {};

TEST_P(PlatformConsent, DecidesWhatIsReportedAndTheStartGoesOn)
{
    game.IgnoreErrors("Welcome overlay");
    game.Start({.settings = {{"ShowCMPForNewUsers", true}, {"ShowCMPForNewUpdates", true}},
                .campaigns = {"videos"}});
    SetCondition<device::Consent>(GetParam().service);
    if (GetParam().button) {
        game.Wait("StandInConsent");
        game.Screenshot("consent");
        EXPECT_EQ(Reported("attribution", "user"), Texts());
        game.Click(GetParam().button);
    }
    WaitForLobby(200);
    EXPECT_FALSE(game.IsVisible("StandInConsent"));

    // The choice also holds in a later run that does not ask.
    game.CurrentSetup().settings.clear();
    game.Restart();
    WaitForLobby();
    TrackingManager::Instance()->AppsFlyerTrackEvent("anything");
    AnalyticsController::Instance()->LogEvent("something");
    const bool isAllowed = GetParam().isAllowed;
    for (const char* service : {"analytics", "attribution", "ads"})
        EXPECT_EQ(Reported(service, "service").empty(), !isAllowed) << service;
    EXPECT_EQ(game.IsVisible("Videos/FreeCoins"), isAllowed);
}

using enum engine::device::StandIn::Condition;

INSTANTIATE_TEST_SUITE_P(Platform, PlatformConsent,
                         testing::Values(ConsentCase{"Given", "StandInConsent/Accept", Working, true},
                                         ConsentCase{"Refused", "StandInConsent/Refuse", Working, false},
                                         ConsentCase{"NeverAnswered", nullptr, Working, false},
                                         ConsentCase{"ServiceFails", nullptr, Failing, false},
                                         ConsentCase{"ServiceIsSilent", nullptr, Silent, false}),
                         [](const auto& info) { return info.param.name; });

// --- ads

TEST_F(Platform, AVideoPaysOnceAndOnlyIfItWasWatched)
{
    StartInLobby({.coins = 1000, .campaigns = {"videos"}});
    game.Click("Videos/FreeCoins");
    game.Wait("StandInAd", "Your reward in 3 s");
    game.Screenshot("ad");
    game.Key(Key::Back);
    game.Click("StandInAd/Close");
    game.Run(3);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());

    game.Click("Videos/FreeCoins");
    game.Click("StandInAd/[Get reward]");
    CollectBonus();
    game.Run(3);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    ExpectCoins(1750);
    EXPECT_EQ(Reported("analytics"), (Texts{"ad_impression", "ad_impression"}));
    EXPECT_EQ(Reported("attribution", "adRevenue").size(), 2);
    EXPECT_EQ(Sent("/api/saveAdsData").size(), 2) << "one for each kind of ad";
}

TEST_F(Platform, WithoutAnAdNobodyWaitsAndLoadsAreTriedAgain)
{
    StartInLobby();
    game.IgnoreErrors("AppLovinAdController");
    const auto ads = AppLovinAdController::Instance();
    std::vector<bool> answers;
    const auto show = [&] {
        ads->ShowInterstitial("test", {}, Unowned([&](bool shown) { answers.push_back(shown); }));
    };

    SetCondition<device::Ads>(Failing);
    show(); // the loaded ad fails to appear, and so does the next load
    game.Run(1);
    show();
    EXPECT_EQ(answers, (std::vector{false, false}));

    SetCondition<device::Ads>(Working);
    game.WaitUntil([&] { return ads->IsInterstitialAvailable(); }, "another load");
    show();
    game.Click("StandInAd/Close");
    game.Run(1);

    SetCondition<device::Ads>(Silent);
    show();
    game.Run(AppLovinAdController::DisplayTimeout + 1);
    EXPECT_EQ(answers, (std::vector{false, false, true, false}));
}

// --- links

TEST_F(Platform, TheBonusCodeOfALinkPaysOnce)
{
    game.Start({.coins = 1000, .link = "marrowfell://open?dl=SUMMIT"});
    game.Wait("GeneralBonusPopup");
    game.WaitGone("GeneralBonusPopup");
    WaitForLobby();
    ExpectCoins(3500);

    game.Minimise();
    device::Push::Instance()->Opened.Raise({"A gift", "marrowfell://open?bc=FREESEAT"});
    game.Restore();
    game.Wait("GeneralBonusPopup");
    EXPECT_EQ(Sent("/api/claimBonus").size(), 2);

    game.IgnoreErrors("claimBonus");
    game.Restart();
    WaitForLobby();
    game.Run(3);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
    ExpectCoins(3500);
    for (const char* code : {"SUMMIT", "FREESEAT"})
        EXPECT_EQ(game.Log().find(code), std::string::npos) << code;
}

// --- the away reminder

TEST_F(Platform, RemindersAreRareAndWithdrawnOnAnEarlyReturn)
{
    StartInLobby({.level = 10, .settings = {{"LocalPushDailyLimitV2", 2}}, .experiments = {{"36", 2}}});
    size_t seen = 0;
    const auto leaveFor = [&](double seconds) {
        game.Minimise();
        game.Skip(seconds);
        game.Restore();
        game.Run(0.5);
        const Texts events = Reported("notifications");
        return Texts(events.begin() + ptrdiff_t(std::exchange(seen, events.size())), events.end());
    };
    const Texts shown{"scheduled", "shown"};

    EXPECT_EQ(leaveFor(5), (Texts{"scheduled", "cancelled"}));
    EXPECT_EQ(leaveFor(15), shown) << "a withdrawn reminder does not count";
    EXPECT_EQ(leaveFor(120), Texts()) << "too soon after the last one";

    game.Click("OpenMenu");
    game.Click("MoreGames");
    game.Click("RummyAppsPopup/Orwyn/Open");
    EXPECT_TRUE(game.OpenedAddresses().back().ends_with("/store/orwyn"));
    EXPECT_EQ(leaveFor(15), Texts()) << "the game has sent the player out";

    StateController::Instance()->SaveNotifications(false);
    EXPECT_EQ(leaveFor(15), Texts()) << "switched off";
    StateController::Instance()->SaveNotifications(true);
    EXPECT_EQ(leaveFor(130), shown);
    EXPECT_EQ(leaveFor(15), Texts()) << "the daily limit";
}

// --- the rating

TEST_F(Platform, FiveStarsLeadToTheStoreAndThePrizeComesOnTheReturn)
{
    StartInLobby({.coins = 1000, .campaigns = {"rate-us"}});
    game.Wait("RateUsPopup", "Rate Marrowfell");
    game.Run(1);
    game.Screenshot("stars");
    EXPECT_FALSE(game.CanClick("Internal/Rate"));
    game.Click("Star5");
    game.Click("Internal/Rate");
    game.Wait("RateUsPopup", "Thank you");
    game.Screenshot("store");
    game.Click("RateUsPopup/Store/Rate");
    game.WaitUntil([&] { return game.OpenedAddresses().size() == 1; }, "the store's page");
    game.Minimise();
    game.Restore();
    CollectBonus();
    ExpectCoins(3500);

    game.Minimise();
    game.Restore();
    game.Run(2);
    EXPECT_FALSE(PopupManager::Instance()->IsPopupShown());
}

TEST_F(Platform, FewerStarsPayTheSmallPrizeAndThePlayerIsNotAskedAgain)
{
    StartInLobby({.coins = 1000, .campaigns = {"rate-us"}});
    game.Click("Star5");
    game.Click("Star4");
    game.Wait("RateUsPopup", "I like it");
    game.Click("Internal/Rate");
    CollectBonus();
    ExpectCoins(1500);
    EXPECT_TRUE(game.OpenedAddresses().empty());

    game.Restart();
    WaitForLobby();
    game.Run(2);
    EXPECT_FALSE(game.IsVisible("RateUsPopup"));
}

// --- a shared image

TEST_F(Platform, ASharedImageIsAPngOfTheMarkedArea)
{
    StartInLobby();
    // The lower left quarter of a red area is blue.
    const auto root = SceneObject::Make("Sharing", game.Find("Lobby Canvas"));
    const auto patch = [](const Ref<SceneObject>& parent, Vector2 size, Vector2 at, Colour colour) {
        const auto image = SceneObject::Make("Patch", parent)->Add<ui::Image>();
        image->SetColour(colour);
        image->Object()->SetSize(size);
        image->Object()->SetAnchoredPosition(at);
        return image;
    };
    const auto config = root->Add<SharingConfig>();
    config->croppingArea = patch(root, {600, 480}, {300, 120}, {1, 0, 0, 1})->Object();
    patch(config->croppingArea, {300, 240}, {-150, -120}, {0, 0, 1, 1});
    config->croppedImageHolderForTests = patch(root, {}, {-500, 0}, {1, 1, 1, 1});
    const auto sharer = root->Add<CropTestSharer>();
    sharer->sharingConfig = config;
    std::string heard;
    sharer->Config(
        "1001", [&] { heard += "click "; }, [&] { heard += "end "; }, "abcdef");

    const auto share = [&] {
        sharer->OnClick();
        game.Run(0.2);
        return engine::render::ReadImage(engine::data::ReadFile("screenshot.png").value());
    };
    const auto colourAt = [](const Pixels& image, int x, int y) {
        return std::vector<int>(image.At(x, y), image.At(x, y) + 3);
    };
    const std::vector red{255, 0, 0}, blue{0, 0, 255};

    const Pixels plain = share();
    EXPECT_EQ(heard, "click end ");
    ASSERT_EQ(std::pair(plain.width, plain.height),
              std::pair(500, 400)); // the window has 5 pixels to 6 units
    EXPECT_EQ(colourAt(plain, 1, 1), red);
    EXPECT_EQ(colourAt(plain, 498, 398), red);
    EXPECT_EQ(colourAt(plain, 1, 398), blue);

    config->useFrame = config->useBackground = true;
    const Pixels story = share();
    game.Screenshot("story");
    ASSERT_EQ(std::pair(story.width, story.height), std::pair(460, 819));
    EXPECT_EQ(colourAt(story, 230, 175), (std::vector{0xF9, 0xEF, 0xDA})) << "the frame";
    EXPECT_EQ(colourAt(story, 60, 200), red);
    EXPECT_EQ(colourAt(story, 60, 470), blue);
}

// --- services that fail

struct Outage {
    const char* name;
    void (*apply)(engine::device::StandIn::Condition);
};

class PlatformOutage : public Platform, public testing::WithParamInterface<Outage> {
public:
    using Platform::SetCondition;
};

TEST_P(PlatformOutage, LeavesNobodyWaiting)
{
    game.IgnoreErrors("");
    game.Start({.campaigns = {"videos", "rate-us"}});
    for (const Condition condition : {Failing, Silent}) {
        GetParam().apply(condition);
        WaitForLobby();
        game.Click("Star5");
        game.Click("Internal/Rate");
        const size_t pages = game.OpenedAddresses().size();
        game.Click("RateUsPopup/Store/Rate");
        game.WaitUntil([&] { return game.OpenedAddresses().size() > pages; }, "the store's page");
        game.Click("RateUsPopup/Cancel");

        game.Click("Videos/FreeCoins");
        game.Run(1);
        if (game.IsVisible("StandInAd"))
            game.Click("StandInAd/Close");
        game.Click("InviteFriend");
        game.Click("Channels/Facebook");
        game.Run(0.5);
        game.Click("SocialPopup/CloseButton", 70);
        game.WaitGone("SocialPopup");
        game.Restart();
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
