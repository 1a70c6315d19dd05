// The testers' tools that change an account: who sees them, and what each page of the panel does.
#include "support/GinPlayer.h"

#include "cardGames/albums/AlbumCommands.h"
#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "cardGames/comm/AdminCommands.h"
#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/missions/MissionCommands.h"
#include "cardGames/missions/MissionController.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/models/User.h"
#include "cardGames/piggy/PiggyController.h"
#include "cardGames/platform/signIn/SignInProvider.h"
#include "cardGames/quests/QuestCommands.h"
#include "cardGames/quests/QuestsController.h"
#include "cardGames/topicals/TopicalCommands.h"
#include "common/comm/CommManager.h"
#include "common/popups/PopupManager.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/device/Reports.h"
#include "rummy/bingo/BingoService.h"
#include "rummy/topicals/NewTopicalsController.h"

namespace {

using namespace cardGames;
using engine::data::Json;

// The file with the cheats has tests of the same suite.
using Testers = Scenario;

// The first step of the panel's widget paths. It is a plain C string, so it needs a std::string on
// its other side to be joined to a path.
constexpr const char* panel = "QAAdminPanelPopup";

// A tester at the panel of their account.
class Panel {
public:
    explicit Panel(app::Driver& game) : m_game(game) {}

    // Finds the tab by its label and goes there through the testers' menu. The tests call it
    // before each further change, because a change ends in a new sign-in.
    void Open(const std::string& tab)
    {
        m_game.Click("TestersMenu/Open");
        m_game.Click("TestersMenu/List/Admin");
        m_game.Click("QAAdminPanelPopup/Tabs/[" + tab + "]");
    }
    void Fill(const std::string& field, const std::string& text)
    {
        // The parentheses matter: "/Pages/" + field is built first as a std::string. Without them
        // the two C strings would be added, which does not compile.
        m_game.Click(panel + ("/Pages/" + field));
        m_game.Type(text);
    }
    // Presses a button that changes the account, and waits until the player has signed in again.
    void Change(const std::string& button)
    {
        m_game.Click(panel + ("/Pages/" + button));
        // The overlay must be seen before its end is awaited. WaitGone alone could pass at once,
        // before the sign-in has begun, and the checks would read the old values.
        m_game.Wait("WelcomeOverlay");
        m_game.WaitGone("WelcomeOverlay");
        m_game.Run(1);
    }

private:
    app::Driver& m_game;
};

// An account of level 21 that may use the testers' tools. No feature is on unless the test names
// it, so each test shows what its pages depend on.
app::Setup Tester(std::vector<std::string> features = {})
{
    return {.level = 21, .isTester = true, .testTools = true, .features = std::move(features)};
}

}

TEST_F(Testers, TheGeneralPageSetsNumbersThatTheNextSignInShows)
{
    // Bingo is on from the start, so that its missing controller at the end can only come from the
    // lowered level.
    StartInLobby(Tester({"bingo"}));
    Panel tester(m_game);
    // Opens the panel anew for each number, since the change before it signed the player in again.
    const auto set = [&](const std::string& row, const std::string& number) {
        tester.Open("General");
        tester.Fill(row + "/Field", number);
        tester.Change(row + "/Set");
    };
    set("Coins", "123456789012345");
    // The number needs more than 32 bits, so a narrower type anywhere between the field and the
    // account would show here.
    EXPECT_EQ(Account().coins, 123456789012345);
    set("Level", "33");
    set("Uvs", "4");
    set("Gps", "5");
    EXPECT_EQ(Account().records["testing"]["gps"].Int(), 5);
    // The checks above read the server's account, these read the client's model. The reference is
    // taken after the last of these sign-ins and is not used after the next change.
    const auto& user = *ModelManager::Instance()->user;
    EXPECT_EQ(user.GetCoins(), 123456789012345);
    EXPECT_EQ(user.GetLevel(), 33);
    EXPECT_EQ(user.uvsLevel, 4);

    set("Games", "7");
    EXPECT_EQ(Account().ginGames, 7);
    set("GamesAndLevel", "3");
    // This button sets the games and also a level to go with them: 3 games bring the level from 33
    // down to 2, 3 or 4.
    EXPECT_EQ(Account().ginGames, 3);
    EXPECT_GT(Account().level, 1);
    EXPECT_LT(Account().level, 5);
    EXPECT_FALSE(rummy::BingoService::Instance()->Controller()) << "it opens at a higher level";
}

TEST_F(Testers, AFailedChangeDoesNotBlockTheNext)
{
    StartInLobby(Tester());
    Panel tester(m_game);
    // The server's answer to the level command is replaced by a failure with error number 1, the
    // number that the expected message repeats.
    m_server.Inject(
        {.where = "/services/admin//updateLevel", .reply = R"({"updateLevel":{"sts":"F","eNr":1}})"});
    // Announced before the click that causes it, so that the logged error does not count against
    // the test.
    m_game.ExpectError("failed to set level to 33. error number: 1");
    tester.Open("General");
    tester.Fill("Level/Field", "33");
    // Clicked directly, because Change would wait for a welcome overlay that must not appear after
    // a failure.
    m_game.Click("QAAdminPanelPopup/Pages/Level/Set");
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("WelcomeOverlay"));

    // The same steps once more, now with the server's real answer: the failure must not leave the
    // panel waiting or the button blocked.
    tester.Open("General");
    tester.Fill("Level/Field", "33");
    tester.Change("Level/Set");
    EXPECT_EQ(Account().level, 33);
}

TEST_F(Testers, ANewAccountReplacesTheOldOne)
{
    StartInLobby(Tester());
    Panel tester(m_game);
    tester.Open("General");
    m_game.Click("QAAdminPanelPopup/Pages/NewAccount");
    m_game.Wait("WelcomeOverlay");
    // The old account has level 21, so level 1 can only belong to the new player.
    m_game.WaitUntil([] { return ModelManager::Instance()->user->GetLevel() == 1; }, "the new player");
    // Account() still reads the account that the test began with, not the new one.
    EXPECT_TRUE(Account().IsDeleted());
}

TEST_F(Testers, ThePagesOfFeaturesChangeTheirProgress)
{
    StartInLobby(Tester({"albums", "quests", "missions", "piggy"}));
    const auto models = ModelManager::Instance();
    Panel tester(m_game);
    // Looks the album up on each call, because every change signs in again and the data may have
    // been loaded anew.
    const auto album = [] { return CardGamesCollectiblesController::Instance()->GetCurrentAlbum(); };
    tester.Open("Albums");
    m_game.Wait("Choice/Set", "1 | *"); // The sets come later than the albums.
    m_game.Screenshot("albums");
    tester.Change("FullSet");
    EXPECT_EQ(Account().records["albums"]["albums"][0]["sets"].Text().front(), 'C');
    tester.Open("Albums");
    tester.Fill("Packs/Count", "3");
    // Counted before the gift, so the check holds for any number of packs that the account already
    // has.
    const int packs = album()->NumberOfPacks();
    tester.Change("Packs/Give");
    EXPECT_EQ(album()->NumberOfPacks(), packs + 3);

    tester.Open("Quests");
    m_game.Click("Choice/Stage");
    // Picks the row by its text. Stage 3 is neither the first stage nor the one that Reset leads
    // back to, so both buttons have a visible effect.
    m_game.Click("Choice/Stage/List/Rows/['3']");
    tester.Change("Progress");
    EXPECT_EQ(QuestsController::Instance()->GetActiveQuest()->currentStageData->currentStageNum, 3);
    tester.Open("Quests");
    tester.Change("Reset");
    EXPECT_EQ(QuestsController::Instance()->GetActiveQuest()->currentStageData->currentStageNum, 1);

    tester.Open("Missions");
    tester.Change("Next");
    EXPECT_EQ(MissionController::Instance()->model.GetMission(MissionTypes::Standard)->ActiveChallengeIndex(),
              1);

    tester.Open("Piggy");
    m_game.Click("Buttons/Fill");
    // Filling the bank closes the panel without a welcome overlay to wait for, so Change would not
    // fit here.
    m_game.WaitGone("QAAdminPanelPopup");
    EXPECT_EQ(PiggyController::Instance()->Bank()->piggyState, PiggyState::Full);
}

TEST_F(Testers, TheOtherPagesServeTheAvatarTheAdsAndTheEvent)
{
    // The clock moves before the sign-in, so the event is already running when the lobby loads.
    m_game.Skip(61 * 3600); // The event begins on Monday.
    StartInLobby(Tester({"topicals"}));
    Panel tester(m_game);
    const auto hasItem = [&] {
        return std::ranges::any_of(Account().goods, [](const Json& each) { return each["id"].Int() == 508; });
    };
    // The order counts: Remove needs the item that Add has just given. The item must be there
    // after the first pass and gone after the second.
    for (const char* button : {"Add", "Remove"}) {
        tester.Open("Avatar");
        tester.Fill("Item", "508");
        tester.Change(button);
        // One side is made a std::string so that the texts are compared and not the addresses of
        // two literals.
        EXPECT_EQ(hasItem(), button == std::string("Add"));
    }

    tester.Open("Ads");
    m_game.Click("Buttons/Remove");
    // The buttons of this page answer in a status line and do not sign in again, so the test waits
    // for the text.
    m_game.Wait("Ads/Status", "Status: Ads removed successfully");
    m_game.Click("Buttons/Ask");
    m_game.Wait("Ads/Status", "Status: Ads disabled till 01/06/2026 * GMT");
    // No sign-in has closed the panel here, so it is closed by hand before the next Open.
    m_game.Click("QAAdminPanelPopup/CloseButton");

    const auto points = [] {
        return rummy::NewTopicalsController::Instance()->CurrentlyActiveTopical()->progressData.topicalPoints;
    };
    tester.Open("Event");
    tester.Fill("Balance/Field", "70");
    tester.Change("Balance/Set");
    EXPECT_EQ(points(), 70);
    tester.Open("Event");
    tester.Fill("Items/Field", "5");
    tester.Change("Items/Set");
    // Balance replaces the points, while Items adds to them: 70 + 5 = 75.
    EXPECT_EQ(points(), 75);
    tester.Open("Event");
    tester.Change("Purge");
    EXPECT_EQ(points(), 0);
}

// --- signing in as another player

TEST_F(Testers, SignInAsAnotherPlayerAndBackWithoutATrace)
{
    // Both the device and the social id of this account contain "borrowed", so one search of the
    // log at the end finds a trace of either.
    const int other = m_server.CreateAccount("the-borrowed-device", {.level = 12, .coins = 1234});
    m_server.Change(other, [](server::Player& account) {
        account.avatar = Json::Object({{"n", "Maren"}});
        account.identities.push_back("eUy:borrowed-social-id");
    });
    // Taken after the avatar was changed above. The visit must leave exactly this on the server.
    const Json before = m_server.Account(other).avatar;
    app::Setup setup = Tester();
    setup.testAccounts = true;
    StartInLobby(setup);
    const int self = ModelManager::Instance()->user->userId;
    const auto openSettings = [&] {
        m_game.Click("OpenMenu");
        m_game.Click("Entries/Settings");
        m_game.Wait("SettingsPopup/UserId");
    };
    openSettings();
    // The tester links a Google account first, so there is an own avatar and identity that the
    // visit could overwrite or pass on.
    m_game.Click("GoogleRow/Google");
    m_game.WaitGone("SettingsPopup");
    m_game.WaitUntil([&] { return Account().identities.size() == 2; }, "the tester's own sign-in");
    m_game.Run(2);
    const std::string ownAvatar = SignIns::StoredAvatar(SignInProvider::Google).Write();
    // Counts the reports that carry push tags. Split yields one piece more than there are matches,
    // which does not matter because only two such counts are compared.
    const auto pushTags = [] {
        const std::string reports = engine::data::ReadFile(engine::device::reportFile).value_or("");
        return engine::data::Split(reports, "\"tags\"").size();
    };
    const size_t ownTags = pushTags();
    openSettings();
    m_game.Click("Testers/LoginAsUser");
    m_game.Click("LogIn/Id");
    m_game.Type(std::to_string(other));
    m_game.Click("LogIn/Enter");
    m_game.Wait("WelcomeOverlay");
    WaitForLobby();
    // Gives late requests time to go out, since the checks below are about things that must not
    // happen.
    m_game.Run(5);
    EXPECT_EQ(ModelManager::Instance()->user->userId, other);
    common::PopupManager::Instance()->RemoveAllPopups(); // the bonus of that player's social account
    m_game.Run(1);
    m_game.Screenshot("other");
    EXPECT_EQ(m_server.Account(other).avatar.Write(), before.Write());
    EXPECT_FALSE(m_game.IsVisible("TestersMenu")) << "that player is no tester";
    EXPECT_EQ(pushTags(), ownTags);
    EXPECT_EQ(SignIns::StoredAvatar(SignInProvider::Google).Write(), ownAvatar);

    openSettings();
    EXPECT_FALSE(m_game.CanClick("GoogleRow/Google")) << "it would sign the tester out";
    m_game.Click("Testers/LoginAsUser");
    m_game.Click("LogOut/Leave");
    m_game.Wait("WelcomeOverlay");
    WaitForLobby();
    EXPECT_EQ(ModelManager::Instance()->user->userId, self);
    EXPECT_EQ(m_game.Log().find("borrowed"), std::string::npos);
    // Both accounts had two identities before the visit, so a third on either side would mean a
    // link made on the way.
    EXPECT_EQ(m_server.Account(self).identities.size(), 2) << "no account was linked to another";
    EXPECT_EQ(m_server.Account(other).identities.size(), 2);
}

// --- players

TEST_F(Testers, PlayersSeeNoEntryAndTheServerRefusesTheirCommands)
{
    // The features are on and only the tester's mark is missing, so hidden entries and refusals
    // follow from that mark alone.
    app::Setup setup = Tester({"albums", "quests", "missions", "topicals"});
    setup.isTester = false;
    m_game.Skip(61 * 3600);
    StartInLobby(setup);
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("TestersMenu"));
    m_game.Click("OpenMenu");
    m_game.Click("Entries/Settings");
    m_game.Wait("SettingsPopup/UserId");
    EXPECT_FALSE(m_game.IsVisible("Testers/LoginAsUser"));
    EXPECT_FALSE(m_game.IsVisible("QAEnvSelectionPanel"));

    const int player = app::Driver::playerId;
    const std::string before = Account().records["albums"].Write();
    const RequestSignature commands[] = {
        AdminCommands::UpdateCoins(7),
        AdminCommands::UpdateLevel(7),
        AdminCommands::UpdateGamesPlayed(7),
        AdminCommands::UpdateGamesAndLevel(7),
        AdminCommands::UpdateGPS(7),
        AdminCommands::UpdateUvs(7),
        AdminCommands::AddAvatarItem(501),
        AdminCommands::RemoveAvatarItem(501),
        AdminCommands::GetAdsRemovalData(),
        AdminCommands::RemoveAds(),
        AdminCommands::ResetGinGames(),
        AdminCommands::ResetContractGames(),
        AlbumCommands::FullAlbumAwarded(3650),
        AlbumCommands::FullAlbum(3650),
        AlbumCommands::AlmostFullAlbum(3650),
        AlbumCommands::ClearAlbum(3650),
        AlbumCommands::FinishSet(3650, 1),
        AlbumCommands::AlmostFinishSet(3650, 1),
        AlbumCommands::ClearSet(3650, 1),
        AlbumCommands::GetPacks(3650, 1, 1, 2),
        AlbumCommands::ClearPacks(3650, 1),
        AlbumCommands::GetStars(3650, 1),
        AlbumCommands::GiveJokers(1, 1, 1, 1),
        QuestCommands::ProgressStageForQuest(1, 2),
        QuestCommands::ResetAllQuests(),
        TopicalCommands::PurgePlanTopical(1),
        TopicalCommands::ResetBalanceTopical(1),
        TopicalCommands::GetTopicalItem(1, 1),
        TopicalCommands::ResetTopicalFTUE(1),
        TopicalCommands::UpdateTopicalProgressBar(1),
        JavaCommands::GetUserIdentity(player, player),
    };
    int refused = 0;
    // Adds one only for a failure with error number 1. A success, another error or no answer
    // leaves the count short, and the check below fails.
    const auto answered = [&](bool success, const Json& reply) {
        refused += !success && reply["eNr"].Int() == 1;
    };
    const auto java = CommManagerJava::Instance();
    for (const RequestSignature& command : commands)
        java->SendRequest(command.Then(java.Get(), answered));
    // The mission command goes through the other manager, which is why it is sent apart from the
    // list.
    CommManager::Instance()->SendRequest(
        MissionCommands::SetMission(player, 1, 1, 1).Then(java.Get(), answered));
    m_game.Run(3);
    // The list has 31 commands and the mission command makes 32.
    EXPECT_EQ(refused, std::ssize(commands) + 1);
    EXPECT_EQ(Account().coins, app::Setup().coins);
    EXPECT_EQ(Account().records["albums"].Write(), before);
}

TEST_F(Testers, TheSecureStoreTellsThatAValueIsThereAndNotWhichOne)
{
    StartInLobby(Tester());
    m_game.Click("TestersMenu/Open");
    m_game.Click("TestersMenu/List/SecureStore");
    const auto fill = [&](const std::string& field, const std::string& text) {
        m_game.Click("TestKeyChain/" + field);
        m_game.Type(text);
    };
    fill("Get/Key", "trial");
    m_game.Click("TestKeyChain/Get/Read");
    // Read before anything is stored, which proves that the later answer comes from the value set
    // below.
    m_game.Wait("TestKeyChain/Get/Value", "Empty string");
    fill("Set/Key", "trial");
    fill("Set/Value", "hidden");
    m_game.Click("TestKeyChain/Set/Store");
    m_game.Click("TestKeyChain/Get/Read");
    // "hidden" has six letters: the length is shown, the text is not.
    m_game.Wait("TestKeyChain/Get/Value", "present, 6 bytes");
    m_game.Screenshot("secure-store");
}

TEST_F(Testers, ATypedAccountSignsInAsThePlayersOwnWould)
{
    const int other = m_server.CreateAccount("another device", {.level = 12});
    // Replaces the identities instead of adding one, so only the typed id can lead to this
    // account. The test types it without the prefix, which the sign-in has to put in front.
    m_server.Change(other, [](server::Player& account) { account.identities = {"eUy3:typed-id"}; });
    StartInLobby(Tester());
    m_game.Click("TestersMenu/Open");
    m_game.Click("TestersMenu/List/SignIn");
    m_game.Wait("FakeGoogleConnectPopup");
    EXPECT_FALSE(m_game.CanClick("FakeGoogleConnectPopup/Connect")) << "the id has not been typed yet";
    m_game.Click("FakeGoogleConnectPopup/Id");
    m_game.Type("typed-id");
    m_game.Click("FakeGoogleConnectPopup/Connect");
    m_game.WaitUntil([&] { return ModelManager::Instance()->user->userId == other; }, "the other account");
    m_game.WaitGone("SocialButtons/Google");

    // The typed sign-in lasts only until the restart: the player is no longer the other account,
    // the Google button is back and no popup asks to reconnect.
    m_game.Restart();
    WaitForLobby();
    m_game.Run(1);
    EXPECT_NE(ModelManager::Instance()->user->userId, other);
    EXPECT_TRUE(m_game.IsVisible("SocialButtons/Google"));
    EXPECT_FALSE(m_game.IsVisible("PlatformsReconnectPopup"));
}

TEST_F(Testers, ButtonsThatCannotWorkAreDisabled)
{
    StartInLobby(Tester({"quests", "race"}));
    Panel tester(m_game);
    tester.Open("General");
    EXPECT_FALSE(m_game.CanClick("QAAdminPanelPopup/Pages/Level/Set")) << "there is no number yet";
    tester.Fill("Level/Field", "33");
    EXPECT_TRUE(m_game.CanClick("QAAdminPanelPopup/Pages/Level/Set"));
    // Avatar works without any feature and Quests has its feature on. The other four tabs belong
    // to features that this account lacks.
    for (const auto& [tab, isUsable] :
         {std::pair("Avatar", true), std::pair("Quests", true), std::pair("Albums", false),
          std::pair("Missions", false), std::pair("Piggy", false), std::pair("Event", false)})
        EXPECT_EQ(m_game.CanClick("QAAdminPanelPopup/Tabs/[" + std::string(tab) + "]"), isUsable) << tab;
    m_game.Screenshot("account");
    m_game.Click("QAAdminPanelPopup/CloseButton");
    m_game.WaitGone("QAAdminPanelPopup");
    m_game.Click("TestersMenu/Open");
    m_game.Run(0.5);
    EXPECT_TRUE(m_game.CanClick("OfFeatures/Race"));
    EXPECT_FALSE(m_game.CanClick("OfFeatures/Bingo"));
    // The test stays in the lobby, so there is no table for this entry to work on.
    EXPECT_FALSE(m_game.CanClick("TestersMenu/List/Table"));
    m_game.Screenshot("menu");
}

TEST_F(Testers, AChangeDuringAMatchLeadsBackToTheTable)
{
    StartInLobby(Tester());
    GinPlayer player(m_game);
    // North moves first, so the player's turn comes only once the match is really under way.
    player.Join(220, {.firstMover = server::North});
    player.WaitForTurn();
    Panel tester(m_game);
    tester.Open("General");
    tester.Fill("Level/Field", "33");
    tester.Change("Level/Set");
    // Passes only if the new sign-in has led back to the match, as there is no turn to wait for in
    // the lobby.
    player.WaitForTurn();
    EXPECT_EQ(Account().level, 33);
}
