/*
 * Plays through everything that concerns a player's looks and card decks: the editor, the profile,
 * the table, goods and the store. A test usually starts with a known look, acts by clicks or
 * through the controllers, and then compares the parts that the scene shows with what the server
 * has stored. Delays and errors are set up at the server before the step that sends the request,
 * to see what stands in while content is on its way. Shown items are identified by the names of
 * their objects, and decks by the names of their sprites.
 */
#include "support/GinPlayer.h"
#include "support/WirePlayer.h"

#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarPartViews.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/decks/CardDeckGoodsViewItem.h"
#include "cardGames/decks/DeckController.h"
#include "cardGames/goods/CardGamesGoodsListItemView.h"
#include "cardGames/models/CardGamesModelParser.h"
#include "cardGames/models/ModelManager.h"
#include "common/goods/GoodsText.h"
#include "common/platform/signIn/FacebookController.h"
#include "engine/scene/Closing.h"
#include "rummy/match/GameController.h"
#include "rummy/table/CardView.h"
#include "server/Files.h"

namespace avatarsTest {

using namespace cardGames;

// The items whose ids begin with 200_ come from this bundle, so trouble with it leaves the items
// of bundle 1 alone.
constexpr const char* wardrobe = "/content/AvatarBundles_2/2_AvatarItems_200.bundle";
// Her hair and outfit come from a downloaded bundle.
constexpr const char* isla = "1|1|2|1_21|200_hf07|1_ff03|200_ou03|||";

// Adds the steps that the tests share: starting with a given look, editing it, and reading back
// what is shown and stored.
class Avatars : public Scenario {
protected:
    // Puts the look into the account right after the start, so that the login can fetch it. The
    // caller still has to wait for the lobby.
    void StartAs(const std::string& look, app::Setup setup = {})
    {
        m_game.Start(std::move(setup));
        // The field me chooses the picture: 1 for the drawn avatar, 2 for the photo and 3 for
        // both.
        const Json avatar = Json::Object({{"n", "Isla"}, {"me", 1}, {"d", look}});
        m_server.Change(app::Driver::playerId, [&](server::Player& player) { player.avatar = avatar; });
    }

    // Breaks off each answer from the avatar folder, lists and bundles alike. The policy has no
    // count that runs out and holds until SetFaultPolicy({}) lifts it.
    void CutListsOfItems()
    {
        m_game.IgnoreErrors("Cannot load remote config");
        m_server.SetFaultPolicy([](std::string_view where, std::string_view) {
            return where.starts_with("/content/AvatarBundles_2/") ? std::optional(server::Fault{.cut = true})
                                                                  : std::nullopt;
        });
    }

    // Takes a JSON list of goods and gives them to the player at the server. The running game does
    // not hear of it from this call.
    void Grant(const std::string& goods) { m_server.Grant(app::Driver::playerId, Json::Parse(goods)); }

    void OpenProfile()
    {
        m_game.Click("LobbyHeaderView/Player");
        m_game.Wait("RummyPlayerProfilePopup/Title", "Your profile");
    }

    void OpenEditor()
    {
        OpenProfile();
        m_game.Click("EditAvatar");
        m_game.Wait("AvatarCreationPopup/Shapes/Fat");
    }

    // Scrolls first, as the item may lie outside the visible part of the list, and returns once
    // the item is marked as chosen.
    void Wear(const std::string& tab, const std::string& item)
    {
        m_game.Click("Tabs/" + tab);
        m_game.ScrollTo("ACContent/" + item);
        m_game.Click("ACContent/" + item);
        m_game.Wait("ACContent/" + item + "/Chosen");
    }

    void TypeName(const std::string& name)
    {
        m_game.Wait("NameEditor/Field");
        m_game.Key(Key::End);
        // The old text is deleted from its end. Twenty strokes are enough, as the longest name
        // typed in these tests has thirteen characters.
        for (int i = 0; i < 20; ++i)
            m_game.Key(Key::Backspace);
        m_game.Type(name);
    }

    // The names of the items that the avatar at the path really shows.
    std::string Shown(const std::string& path)
    {
        std::string names;
        // The names follow the order of the parts in the scene: outfit, face, hair, accessory,
        // trophy. They lack the bundle's number, so 200_hf07 appears as hf07.
        for (const auto& part : m_game.Find(path)->GetAllBelow<MAvatarPartView>())
            for (const auto& item : part->Object()->Children())
                names += (names.empty() ? "" : " ") + item->Name();
        return names;
    }

    // Waits until loading has ended and the names agree in full and in order. The message is put
    // together before the wait, so it tells what was shown at first, and the limit is in seconds.
    void ExpectShown(const std::string& path, const std::string& names, double limit = 1)
    {
        const auto isDone = [&] {
            return !m_game.Find(path)->GetBelow<MAvatarView>()->IsLoading() && Shown(path) == names;
        };
        m_game.WaitUntil(isDone, path + " to show " + names + "; at first it showed " + Shown(path), limit);
    }

    // The name of the first loaded card, or the built-in "card/2D" while no deck has been loaded.
    static std::string AppliedFace()
    {
        const auto& faces = DeckController::Instance()->LoadedCards();
        return faces.empty() ? "card/2D" : faces.front()->Name();
    }

    // Reads the server's record and not the game's, so it changes only when the choice has arrived
    // there. It is empty before any choice.
    std::string Preferred() { return Account().records["decks"]["preferred"].Text(); }

    GinPlayer m_player{m_game};
    const std::string m_header = "LobbyHeaderView/Player/Portrait";
};

// --- the editor

TEST_F(Avatars, ANewPlayerGetsAnAvatarAndANameThatTheServerKeeps)
{
    m_game.Start({.isNew = true});
    m_game.Click("WelcomeOverlay/Guest*");
    // The avatar is null until the login has brought it.
    m_game.WaitUntil([] { return bool(MAvatarController::PlayerAvatar()); }, "the login");
    m_game.Run(2);
    auto avatar = MAvatarController::PlayerAvatar();
    EXPECT_EQ(avatar->nickName, "Guest");
    EXPECT_FALSE(avatar->hair.id.empty() || avatar->face.id.empty() || avatar->outfit.id.empty());
    EXPECT_EQ(Account().avatar["d"].Text(), avatar->ToJson()["d"].Text());

    const std::string look = avatar->ToJson()["d"].Text();
    m_game.Restart();
    m_game.Run(10);
    // A second login must keep the avatar that was made up for the new player and not make up
    // another.
    EXPECT_EQ(Account().avatar["d"].Text(), look) << "although no match has ended yet";

    // Fetched again, because the restarted game has its own avatar.
    avatar = MAvatarController::PlayerAvatar();
    avatar->nickName = "Wanda";
    MAvatarController::Instance()->UpdateAvatarInfo();
    m_game.Run(1);
    m_game.Restart();
    m_game.WaitUntil([] { return bool(MAvatarController::PlayerAvatar()); }, "the login");
    m_game.Run(2);
    EXPECT_EQ(Account().avatar["n"].Text(), "Wanda");
    // Changing the name alone must leave the look as it was.
    EXPECT_EQ(Account().avatar["d"].Text(), avatar->ToJson()["d"].Text());
}

TEST_F(Avatars, EveryCategoryIsEditedAndKeptAfterARestart)
{
    StartInLobby({.level = 10});
    OpenEditor();
    // Clicking Male first makes the click on Female a real change, whatever the account started
    // with.
    m_game.Click("Gender/Male");
    m_game.Click("Gender/Female");
    m_game.Click("Skin/Dark");
    m_game.Click("Shapes/Medium");
    m_game.Screenshot("body");
    Wear("Costume", "202_c01");
    // A costume takes the place of all other parts, so its name stands alone.
    ExpectShown("Preview", "c01");
    m_game.Screenshot("costume");
    Wear("Face", "1_ff04");
    m_game.Screenshot("face");
    Wear("Hair", "200_hf09");
    m_game.Screenshot("hair");
    Wear("Outfit", "200_ou05");
    m_game.Screenshot("outfit");
    Wear("Accessory", "1_a01");
    m_game.Screenshot("accessory");
    Wear("Trophy", "200_t01");
    m_game.Screenshot("trophy");
    // This featured item is an accessory and replaces 1_a01, which was chosen two tabs earlier.
    Wear("Featured", "200_a05");
    m_game.Click("MyAvatar/Name");
    // The blanks at both ends are cut off, while the tag stays as ordinary characters and must not
    // turn the name bold.
    TypeName("  <b>Wren  ");
    m_game.Screenshot("name");
    m_game.Click("NameEditor/Accept");
    m_game.Screenshot("featured");
    m_game.Click("AvatarCreationPopup/Save");
    m_game.WaitGone("AvatarCreationPopup");

    // The fields after the skin are hair, face, outfit, accessory and trophy. The costume is gone,
    // because single items were chosen after it.
    EXPECT_EQ(Account().avatar["d"].Text(), "1|1|2|1_21|200_hf09|1_ff04|200_ou05|200_a05|200_t01|");
    EXPECT_FALSE(Account().avatar.Has("rand"));
    ExpectShown(m_header, "ou05 ff04 hf09 a05 t01");
    m_game.Restart();
    WaitForLobby();
    ExpectShown(m_header, "ou05 ff04 hf09 a05 t01");
    m_game.Wait("LobbyHeaderView/Level/Name", "<b>Wren");
}

TEST_F(Avatars, LockedItemsCannotBeWornAndPrizesAreHiddenUntilWon)
{
    StartAs(isla, {.level = 2});
    WaitForLobby();
    OpenEditor();
    m_game.Click("Tabs/Hair");
    m_game.ScrollTo("Locked/200_hf11");
    // The item is listed with the level it needs, which is far above the player's 2.
    m_game.Wait("Locked/200_hf11", "Level 12");
    m_game.Click("Locked/200_hf11");
    m_game.Screenshot("locked");
    // A prize that has not been won is left out of the list altogether, unlike an item that only
    // needs a higher level.
    EXPECT_EQ(m_game.Count("ACContent/201_hu02"), 0);
    m_game.Click("AvatarCreationPopup/CloseButton"); // Nothing has changed, so it does not ask.
    m_game.WaitGone("AvatarCreationPopup");

    // Item 501 is the hair 201_hu02 and 505 an accessory, so the profile counts two new items and
    // each of the two tabs one.
    MAvatarController::Instance()->NewInventoryItemsArrived({501, 505});
    OpenProfile();
    m_game.Wait("EditAvatar/Badge", "2");
    m_game.Click("EditAvatar");
    m_game.Wait("Tabs/Hair/Badge", "1");
    Wear("Hair", "201_hu02");
    m_game.Wait("201_hu02/New");
    m_game.Screenshot("new");
    // The marks of a tab are cleared when the player leaves it, as the hair was still marked as
    // new while its tab was open. One of the two marks remains.
    m_game.Click("Tabs/Face");
    m_game.WaitGone("Tabs/Hair/Badge");
    m_game.Wait("Tabs/Accessory/Badge", "1");
    EXPECT_EQ(MAvatarController::PlayerAvatar()->newItemCount, 1);
}

TEST_F(Avatars, ChangesAreUndoneOrDroppedAndTheEditorsBundlesAreReleased)
{
    const std::string plain = "1|0|0|1_21|1_hf01|1_ff01|1_of01|||";
    StartAs(plain);
    WaitForLobby();
    OpenEditor();
    EXPECT_FALSE(m_game.CanClick("MyAvatar/Undo"));
    m_game.Click("MyAvatar/Random");
    m_game.Run(1);
    EXPECT_NE(Shown("Preview"), "of01 ff01 hf01");
    m_game.Click("MyAvatar/Undo");
    ExpectShown("Preview", "of01 ff01 hf01");
    EXPECT_FALSE(m_game.CanClick("MyAvatar/Undo"));
    // No time passes between the two clicks, so the undo comes before the random look has settled
    // and must still win.
    m_game.Click("MyAvatar/Random");
    EXPECT_TRUE(m_game.CanClick("MyAvatar/Undo")) << "while the preview turns";
    m_game.Click("MyAvatar/Undo");
    m_game.Run(1);
    ExpectShown("Preview", "of01 ff01 hf01");

    Wear("Hair", "200_hf07");
    // Trying on a single item loads its whole bundle.
    EXPECT_TRUE(MAvatarController::Instance()->IsBundleLoaded("200"));
    // With a changed portrait the key asks first instead of closing the editor.
    m_game.Key(Key::Back);
    m_game.Wait("[Keep your new portrait?]");
    m_game.Key(Key::Back); // This only withdraws the question.
    m_game.WaitGone("[Keep your new portrait?]");
    m_game.Click("AvatarCreationPopup/CloseButton");
    m_game.Click("[No thanks]");
    m_game.WaitGone("AvatarCreationPopup");
    m_game.Run(1);

    EXPECT_EQ(Account().avatar["d"].Text(), plain);
    ExpectShown(m_header, "of01 ff01 hf01");
    // The header shows only items of bundle 1, so nothing needs this bundle once the editor is
    // closed.
    EXPECT_FALSE(MAvatarController::Instance()->IsBundleLoaded("200"));
}

TEST_F(Avatars, ARandomPortraitCanBeSavedAtOnce)
{
    const std::string plain = "1|0|0|1_21|1_hf01|1_ff01|1_of01|||";
    StartAs(plain);
    WaitForLobby();
    OpenEditor();
    m_game.Click("MyAvatar/Random");
    // The save follows at once, while the preview may still be turning, and has to store the new
    // look and not the old one.
    m_game.Click("AvatarCreationPopup/Save");
    m_game.WaitGone("AvatarCreationPopup");
    m_game.Run(1);
    EXPECT_NE(Account().avatar["d"].Text(), plain);
}

TEST_F(Avatars, AChangedPortraitOutlivesABreakAndTheWindowsCrossAsksForIt)
{
    const std::string plain = "1|0|0|1_21|1_hf01|1_ff01|1_of01|||";
    StartAs(plain);
    WaitForLobby();
    OpenEditor();
    Wear("Hair", "200_hf07");
    const std::string changed = Shown("Preview");
    m_game.Minimise();
    // Ten minutes in the background are long enough to disturb a session, yet the editor must come
    // back with the unsaved hair.
    m_game.Skip(600);
    m_game.Restore();
    m_game.Wait("AvatarCreationPopup", 60);
    m_game.Run(2);
    EXPECT_EQ(Shown("Preview"), changed);

    // Asks the program to close as the window's cross does. The question about the portrait holds
    // this up until it is answered.
    engine::Closing::Request();
    m_game.Click("[Keep it]");
    m_game.WaitUntil([this] { return !m_game.IsRunning(); }, "the end of the program");
    m_game.Run(1); // The last request is still on its way.
    EXPECT_NE(Account().avatar["d"].Text(), plain);
}

TEST_F(Avatars, AMessageBehindTheQuestionChangesNoAnswer)
{
    const std::string plain = "1|0|0|1_21|1_hf01|1_ff01|1_of01|||";
    StartAs(plain);
    WaitForLobby();
    // The refusal has to come first, since the second round again expects the old portrait at the
    // server.
    for (const char* answer : {"[No thanks]", "[Keep it]"}) {
        EXPECT_EQ(Account().avatar["d"].Text(), plain);
        OpenEditor();
        Wear("Hair", "200_hf07");
        m_game.Click("AvatarCreationPopup/CloseButton");
        m_game.Wait(answer);
        // The message arrives while the question is open and stays behind it, so the question is
        // answered first and the message closed afterwards.
        PopupManager::Instance()->ShowMessagePopup("Welcome back!", PopupManager::AddMode::ShowAndKeep);
        m_game.Wait("MessagePopup");
        m_game.Run(1);
        m_game.Click(answer);
        m_game.Click("MessagePopup/OK");
        m_game.Run(1);
        EXPECT_FALSE(m_game.IsVisible("AvatarCreationPopup"));
    }
    EXPECT_NE(Account().avatar["d"].Text(), plain);
}

TEST_F(Avatars, ThePictureModesNeedTheSocialNetwork)
{
    StartAs(isla, {.testAccounts = true});
    WaitForLobby();
    OpenEditor();
    m_game.Click("Modes/Open");
    m_game.Wait("[Sign in with Facebook to show*]");
    m_game.Click("[Cancel]");
    // The unsaved portrait adds a step: before the sign-in leads out of the editor, the game asks
    // what to do with the changes.
    m_game.Click("MyAvatar/Random");
    m_game.Click("Modes/Open");
    m_game.Click("[Sign in]");
    m_game.Wait("[Keep your new portrait?]");
    m_game.Click("[Keep it]");
    m_game.Wait("SocialPopup/Connect/Facebook");
    m_game.Key(Key::Back);
    m_game.WaitGone("SocialPopup");
    EXPECT_NE(Account().avatar["d"].Text(), isla);
    OpenEditor();

    // Signs in directly instead of through the popup. The details can be asked for only after the
    // login, hence the second between the two calls.
    FacebookController::Instance()->Login(ModelManager::Instance().Get(), [](bool) {});
    m_game.Run(1);
    FacebookController::Instance()->GetUserDetails(ModelManager::Instance().Get(), [](bool) {});
    m_game.Run(1);
    m_game.Click("Modes/Open");
    m_game.Click("Choices/Photo");
    m_game.Wait("Preview/FacebookDisplayLarge");
    // The photo alone replaces every drawn part.
    EXPECT_EQ(Shown("Preview"), "");
    m_game.Screenshot("photo");
    m_game.Click("Modes/Open");
    Wear("Hair", "1_hf02"); // A new item would not be seen, so both are shown from now on.
    m_game.Wait("Preview/FacebookDisplaySmall");
    m_game.Screenshot("both");
    m_game.Click("AvatarCreationPopup/Save");
    m_game.WaitGone("AvatarCreationPopup");
    // The value 3 means the avatar with the small photo beside it.
    EXPECT_EQ(Account().avatar["me"].Int(), 3);
    EXPECT_NE(Account().avatar["fID"].Text(), "");

    // After the sign-out the photo needs the sign-in again, which the test declines, while the
    // plain avatar can still be chosen.
    FacebookController::Instance()->Logout();
    OpenEditor();
    m_game.Click("Modes/Open");
    m_game.Click("Choices/Photo");
    m_game.Click("[Cancel]");
    m_game.Click("Choices/Avatar");
    m_game.WaitGone("Preview/FacebookDisplaySmall");
}

TEST_F(Avatars, APhotoNeedsNoOtherParts)
{
    StartAs(isla, {.testAccounts = true});
    WaitForLobby();
    m_server.Change(app::Driver::playerId,
                    [](server::Player& player) { player.avatar.Set("me", 2).Set("fID", "friend-1"); });
    // The account was changed behind the game's back, so only a new login shows it.
    m_game.Restart();
    WaitForLobby();
    m_game.Wait("Header/FacebookDisplayLarge/Picture");
    m_game.Screenshot("photo");
}

// --- bundles that do not come

TEST_F(Avatars, FallbacksStandInForAMissingOrDamagedBundle)
{
    m_game.IgnoreErrors("2_AvatarItems_200.bundle");
    StartAs(isla);
    // One server does not have the bundle, and the other sends something that is no bundle at all.
    for (const server::Fault& fault :
         {server::Fault{.where = wardrobe, .times = 99, .status = 404},
          server::Fault{.where = wardrobe, .times = 99, .reply = "PK rubbish"}}) {
        // The first fault would answer 99 times and hide the second one.
        m_server.ClearFaults();
        m_server.Inject(fault);
        m_game.Restart();
        WaitForLobby();
        // Hair and outfit belong to the bundle that did not come and are replaced by the plain
        // hf01 and of01. The face is from bundle 1 and stays.
        ExpectShown(m_header, "of01 ff03 hf01");
    }
}

TEST_F(Avatars, AShippedBundleStandsInForAMissingNewerOne)
{
    using namespace std::chrono_literals;
    m_game.IgnoreErrors("2_AvatarItems_1.bundle");
    const std::string folder = "/content/AvatarBundles_2/";
    // Announces a newer version of bundle 1 and withdraws bundle 200.
    m_server.Inject({.where = folder + "avatar_bundles_list.json",
                     .reply = R"([{"id": "1", "version": "9", "action": "add"},
                                  {"id": "200", "version": "1", "action": "remove"}])"});
    m_server.Inject({.where = folder + "catalogue_1.json",
                     .reply = R"([{"ID": "1_hf02", "Type": "H", "Gender": "F", "Prefab": "hf02"}])"});
    m_server.Inject({.where = folder + "catalogue_200.json", .reply = R"([{"ID": "1_hf03"}])"});
    // The newer bundle fails only after four seconds, so the copy that came with the game steps in
    // late but within the ten seconds allowed below.
    m_server.Inject({.where = folder + "2_AvatarItems_1.bundle", .times = 99, .delay = 4s, .status = 404});
    StartAs("1|0|0|1_21|1_hf02|1_ff01|1_of01|||");
    WaitForLobby();
    ExpectShown(m_header, "of01 ff01 hf02", 10);
    // Only the catalogue of the withdrawn bundle lists this item, so it must not become known.
    EXPECT_FALSE(ModelManager::Instance()->avatarData.GetItemByID("1_hf03")) << "it was withdrawn";
}

TEST_F(Avatars, ASlowContentServerDelaysNeitherTheStartNorTheAvatar)
{
    using namespace std::chrono_literals;
    m_server.Inject({.where = "/content/AvatarBundles_2/catalogue_200.json", .delay = 20s});
    m_server.Inject({.where = wardrobe, .delay = 10s});
    StartAs(isla);
    // The limit is shorter than the catalogue's delay of 20 seconds, so the lobby can't have
    // waited for it.
    WaitForLobby(16);
    ExpectShown(m_header, "of01 ff03 hf01", 2);
    // Even if the catalogue's 20 seconds and the bundle's 10 follow each other, that makes 30 and
    // stays within the limit.
    ExpectShown(m_header, "ou03 ff03 hf07", 40);
}

TEST_F(Avatars, AMissingListOfItemsIsAskedForAgain)
{
    m_game.ExpectError("Cannot load remote config");
    // The error is given once, so the next request for the list succeeds, and the full look
    // appears without a restart.
    m_server.Inject({.where = "/content/AvatarBundles_2/avatar_bundles_list.json", .status = 503});
    StartAs(isla);
    WaitForLobby();
    ExpectShown(m_header, "ou03 ff03 hf07", 40);
}

// The first start has no copy of the lists, and the second one has.
TEST_F(Avatars, TheWardrobeSurvivesALongOutageOfTheContentServer)
{
    for (const bool hasCopy : {false, true}) {
        SCOPED_TRACE(hasCopy);
        CutListsOfItems();
        // The restart keeps the files that the first round has stored, while StartAs begins
        // without them.
        hasCopy ? m_game.Restart() : StartAs(isla);
        WaitForLobby();
        if (!hasCopy) {
            ExpectShown(m_header, "of01 ff03 hf01", 2);
            OpenEditor();
            m_game.Click("Tabs/Hair");
            m_game.Run(1);
            m_game.Screenshot("incomplete");
            // Items that the game has not heard of are left out instead of being shown as empty
            // cells.
            EXPECT_EQ(m_game.Count("ACContent/200_*"), 0);
            m_server.SetFaultPolicy({});
            // The server works again, and the open editor has to fill up without being reopened.
            m_game.WaitUntil([this] { return m_game.Count("ACContent/200_*") > 0; }, "the rest", 70);
            m_game.Screenshot("complete");
            m_game.Key(Key::Back);
        }
        // In the second round the server still cuts everything off, so the hair and outfit can
        // only come from the copy.
        ExpectShown(m_header, "ou03 ff03 hf07", 2);
    }
}

TEST_F(Avatars, AnOfferShowsItsItemsAsSoonAsTheyAreKnown)
{
    CutListsOfItems();
    m_game.Start({.level = 21, .campaigns = {"tailor"}});
    const auto offer = m_game.Wait("IMSAPOPopup*", 30);
    m_game.Run(1);
    m_game.Screenshot("incomplete");
    // The offer opens without pictures instead of waiting for the items.
    EXPECT_EQ(offer->GetAllBelow<MAvatarView>().size(), 0U);
    m_server.SetFaultPolicy({});
    // The same popup object is checked, so the three items must appear in it while it stays open.
    m_game.WaitUntil([&] { return offer->GetAllBelow<MAvatarView>().size() == 3; }, "the items", 70);
}

TEST_F(Avatars, NoItemIsSoldWithThePictureOfAnother)
{
    m_game.IgnoreErrors("AvatarItems");
    // Both bundles stay away for the whole test, however often they are asked for.
    for (const char* bundle : {"201", "202"})
        m_server.Inject({.where = Format("/content/AvatarBundles_2/2_AvatarItems_{0}.bundle", bundle),
                         .times = 99,
                         .status = 404});
    m_game.Start({.level = 21, .campaigns = {"tailor"}});
    const auto offer = m_game.Wait("IMSAPOPopup*", 30);
    m_game.Wait("IMSAPOPopup*/StandIn", 10);
    m_game.Screenshot("missing");
    // A portrait may fall back to plain parts, but here that would show goods other than those for
    // sale. A neutral picture takes their place, and no avatar is drawn.
    EXPECT_EQ(offer->GetAllBelow<MAvatarView>().size(), 0U);
}

TEST_F(Avatars, OnlyTheLastOfTwoQuickChangesIsShown)
{
    using namespace std::chrono_literals;
    StartAs("1|0|0|1_21|1_hf01|1_ff01|1_of01|||");
    WaitForLobby();
    // The delay keeps the first hair loading when the second, which needs no download, is chosen.
    m_server.Inject({.where = wardrobe, .delay = 1s});
    const auto avatar = MAvatarController::PlayerAvatar();
    for (const char* hair : {"200_hf07", "1_hf02"}) {
        avatar->hair.id = hair;
        avatar->FireOnModelChangedEvent(false);
    }
    // Three seconds outlast the delay, so a late hf07 would have replaced the newer choice by now.
    m_game.Run(3);
    ExpectShown(m_header, "of01 ff01 hf02");
    // The bundle arrived for a choice that no longer counts and must not stay loaded.
    EXPECT_FALSE(MAvatarController::Instance()->IsBundleLoaded("200"));
}

TEST_F(Avatars, AWithdrawnItemIsTakenOffAfterTheLogin)
{
    m_server.Inject({.where = "/content/AvatarBundles_2/avatar_bundles_list.json",
                     .reply = R"([{"id": "200", "version": "1", "action": "remove"}])"});
    StartAs("1|0|0|1_21|1_hf01|1_ff01|1_of01|200_a05||");
    WaitForLobby();
    // The accessory is removed from the server's record too, while the items of bundle 1 keep
    // their places.
    EXPECT_EQ(Account().avatar["d"].Text(), "1|0|0|1_21|1_hf01|1_ff01|1_of01|||");
}

// --- the profile

TEST_F(Avatars, TheOwnProfileShowsTheServersStatisticsAndChecksANewName)
{
    StartAs(isla, {.level = 27, .coins = 1'234'567'890, .games = 6});
    m_server.Change(app::Driver::playerId, [](server::Player& player) {
        // Both kinds of games add up: 1,100 + 1,100 = 2,200 played, and 2,200 - 1,150 won = 1,050
        // lost.
        player.ginGames = player.contractGames = 1'100;
        player.statistics = {
            .gamesWon = 1'150, .winStreak = 2, .bestWinStreak = 4, .roundsWon = 10, .gins = 1, .knocks = 2};
    });
    WaitForLobby();
    OpenProfile();
    m_game.Wait("WinLose/Value", "1,150/1,050");
    EXPECT_EQ(m_game.Text("GamesPlayed/Value"), "2,200");
    // Two knocks and one gin make three rounds, hence 67 and 33 percent.
    EXPECT_EQ(m_game.Text("Stats/Style"), "67% by knocking\n33% by gin");
    m_game.Run(1);
    m_game.Screenshot("profile");

    m_game.Click("EditName");
    // Two characters are too few and thirteen too many, while the twelve further down are
    // accepted.
    for (const char* name : {"Al", "ThirteenChars"}) {
        TypeName(name);
        m_game.Wait("NameEditor/Length");
        EXPECT_FALSE(m_game.CanClick("NameEditor/Accept")) << name;
        m_game.Key(Key::Enter); // It does not end the typing.
    }
    // The length is right, so the button works, and the word is refused only on acceptance.
    TypeName("BigBASTARD");
    m_game.Click("NameEditor/Accept");
    m_game.Wait("NameEditor/Forbidden");
    // Twelve of the widest letter also test whether the longest name fits the plate.
    TypeName("WWWWWWWWWWWW");
    m_game.Click("NameEditor/Accept");
    m_game.Wait("LobbyHeaderView/Level/Name", "WWWWWWWWWWWW");
    m_game.Screenshot("long-name");
    m_game.Run(1);
    EXPECT_EQ(Account().avatar["n"].Text(), "WWWWWWWWWWWW");
}

TEST_F(Avatars, TheOwnProfileListsTheVouchersThatAreLeft)
{
    StartInLobby({.level = 20});
    OpenProfile();
    EXPECT_FALSE(m_game.IsVisible("Goods/Vouchers"));
    Save("none");
    m_game.Key(Key::Back);
    ComeBackAfter(0, [&] {
        // The first voucher lasts ten seconds, the second 604,800 seconds, which are seven days,
        // and the third has no limit.
        m_server.Grant(app::Driver::playerId, engine::data::Json::Parse(R"([{"gTe":"V","vae":250,"tLt":10},
            {"gTe":"V","vae":2500,"quy":5,"tLt":604800}, {"gTe":"V","vae":100000,"quy":12}])"));
    });
    OpenProfile();
    // Each entry gets one view, whatever its quantity, so five and twelve vouchers do not add any.
    EXPECT_EQ(m_game.Count("Goods/Vouchers/VoucherView"), 3);
    Save("three");
    // The ten seconds of the first voucher are over, and it must leave the open profile by itself.
    m_game.Run(10);
    EXPECT_EQ(m_game.Count("Goods/Vouchers/VoucherView"), 2);
    m_game.Wait("Goods/Vouchers[*2,500*]/Timer", "7 days");
    Save("two");
}

TEST_F(Avatars, AHalfTypedNameIsForgottenWhenTheGameSignsInAgain)
{
    StartInLobby();
    const Json name = Account().avatar["n"];
    OpenProfile();
    m_game.Click("EditName");
    TypeName("Hal");
    m_game.Minimise();
    // After so long a break the game logs in again, which closes the editor without accepting what
    // was typed.
    m_game.Skip(1000);
    m_game.Restore();
    m_game.WaitGone("NameEditor");
    WaitForLobby();
    m_game.Run(2);
    EXPECT_EQ(Account().avatar["n"].Text(), name.Text());
}

TEST_F(Avatars, StatisticsWithoutALevelLeaveThePlayersLevelAlone)
{
    StartInLobby({.level = 27});
    m_server.Inject(
        {.where = "/api/playerProfile", .reply = R"({"playerProfile": {"sts": "S", "nGPTl": 3}})"});
    OpenProfile();
    m_game.Wait("GamesPlayed/Value", "3");
    EXPECT_EQ(ModelManager::Instance()->user->GetLevel(), 27);
}

// --- at the table

TEST_F(Avatars, TwoPlayersSeeEachOthersAvatarDeckAndProfile)
{
    StartAs(isla);
    WaitForLobby();
    // The opponent is a bare connection that the test controls. The profile will show 40 + 2 = 42
    // games.
    server::WirePlayer other(m_server, {.level = 31, .ginGames = 40, .contractGames = 2});
    m_server.Grant(other.Id(), Json::Parse(R"([{"gTe": "CD", "id": "3"}])"));
    m_server.Change(other.Id(), [](server::Player& rival) {
        rival.avatar = Json::Parse(
            R"({"n": "(~) MrWanker", "me": 1, "d": "0|2|1|1_20|200_hm09|1_fm03|201_ou06|1_a01|201_t03|"})");
        rival.records["decks"].Set("preferred", "3");
    });
    m_server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
    other.Join(7);
    m_player.Join(7);
    // The opponent's connection is told the player's look as the same text that the account holds.
    EXPECT_NE(other.Await("C2").find(isla), std::string::npos);
    m_player.WaitForTurn();

    ExpectShown("Player/Picture", "ou03 ff03 hf07");
    ExpectShown("Opponent/Picture", "ou06 fm03 hm09 a01 t03");
    // The bad word is covered with one sign for each of its six letters, and the rest of the name
    // stays.
    m_game.Wait("Opponent/Plate/Name", "(~) Mr######");
    // The opponent sends this message, and the game shows it as a tear at the portrait.
    other.Tell("CA", "{A5}");
    m_game.Wait("Opponent/Signs/Tear");
    m_game.Screenshot("crying");
    EXPECT_FALSE(m_game.IsVisible("InGameDecksButton/Open")); // The player has only the default deck.

    m_game.Click("Opponent/Portrait");
    m_game.Wait("GamesPlayed/Value", "42");
    m_game.Wait("RummyPlayerProfilePopup/LevelBar", "Level 31");
    m_game.Wait("RummyPlayerProfilePopup/Player/Name", "(~) Mr######");
    m_game.Run(1);
    EXPECT_EQ(m_game.Find("RummyPlayerProfilePopup/Deck/Image")->Get<ui::Image>()->Sprite()->Name(),
              "CardDecks/deck_3_fan.png");
    // Another player's profile offers nothing to edit and does not reveal the coins.
    EXPECT_FALSE(m_game.IsVisible("EditAvatar") || m_game.IsVisible("ChangeDeck") ||
                 m_game.IsVisible("RummyPlayerProfilePopup/Coins"));
    m_game.Screenshot("opponent");
    m_game.Key(Key::Back);
    m_game.WaitGone("RummyPlayerProfilePopup");

    m_game.Click("Player/Portrait");
    m_game.Wait("RummyPlayerProfilePopup/Title", "Your profile");
    // During a match even the player's own profile can't be edited.
    EXPECT_FALSE(m_game.IsVisible("EditAvatar") || m_game.IsVisible("EditName"));
}

TEST_F(Avatars, AnOpponentWithBrokenAvatarDataGetsTheDefaultAvatar)
{
    StartInLobby();
    server::WirePlayer other(m_server);
    m_server.Change(other.Id(), [](server::Player& rival) {
        // The look has too few fields and no usable ids, yet the name beside it is valid.
        rival.avatar = Json::Parse(R"({"n": "Finn", "me": 1, "d": "man|9"})");
    });
    m_server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
    other.Join(7);
    m_player.Join(7);
    m_player.WaitForTurn();
    // These parts are the default avatar. The damaged look does not cost the opponent his name.
    ExpectShown("Opponent/Picture", "o3071 fm04 h3070");
    m_game.Wait("Opponent/Plate/Name", "Finn");
}

TEST_F(Avatars, BothPlatesShowNamesWithCharactersThatSeparateTheServersValues)
{
    StartInLobby();
    server::WirePlayer other(m_server);
    // Braces and commas also structure the server's table messages, so a name that contains them
    // must arrive whole for both players.
    for (const int id : {app::Driver::playerId, other.Id()})
        m_server.Change(id, [](server::Player& player) { player.avatar.Set("n", "{Al}, Jr"); });
    // The game read the old name at its login and needs another one to learn the new.
    m_game.Restart();
    WaitForLobby();
    m_server.PrepareMatch({.firstMover = server::North, .waitsForPerson = true});
    other.Join(7);
    m_player.Join(7);
    m_game.Wait("Player/Plate/Name", "{Al}, Jr");
    m_game.Wait("Opponent/Plate/Name", "{Al}, Jr");
}

TEST_F(Avatars, ADeckIsChosenAtTheTable)
{
    m_game.Start();
    Grant(R"([{"gTe": "CD", "id": "3"}, {"gTe": "CD", "id": "1"}, {"gTe": "CD", "id": "2"}])");
    m_server.Change(app::Driver::playerId, [](server::Player& account) {
        // Without this record the game takes the button as never shown and explains it once more.
        account.records["clientCache"].Remove("IN_GAME_DECKS_BUTTON_SHOWN");
    });
    WaitForLobby();
    m_player.Join(7, {.firstMover = server::West});
    m_player.WaitForTurn();
    m_game.Wait("InGameDecksButton/Tooltip", "Change your deck here", 0.1);
    m_game.Screenshot("tooltip");
    m_game.WaitGone("InGameDecksButton/Tooltip");
    // Counts the cards on which at least one image has a sprite with this prefix, so a card with
    // several such images counts once.
    const auto cardsShow = [](const std::string& prefix) {
        const auto cards = engine::FindAll<rummy::CardView>();
        return std::ranges::count_if(cards, [&](const auto& card) {
            return std::ranges::any_of(
                card->Object()->template GetAllBelow<ui::Image>(), [&](const auto& image) {
                    return image->Sprite() && image->Sprite()->Name().starts_with(prefix);
                });
        });
    };

    m_game.Click("InGameDecksButton/Open");
    m_game.Run(0.5);
    m_game.Screenshot("menu");
    m_game.Key(Key::Back);
    m_game.WaitGone("InGameDecksButton/Menu/Blocker");
    EXPECT_FALSE(m_game.IsVisible("QuestionPopup")) << "The key closes the list alone.";
    m_game.Click("InGameDecksButton/Open");
    m_game.Run(0.5);
    m_game.Click("InGameDecksButton/Down");
    m_game.Run(0.5);
    m_game.Click("InGameDecksButton/Down");
    // The five seconds leave time to check that the table can be used while the deck is loading.
    m_server.Inject({.where = "/content/CardDecks/deck_3.bundle", .delay = std::chrono::seconds(5)});
    m_game.Click("Deck 3");
    m_game.Run(2);
    EXPECT_TRUE(m_game.CanClick("SortButton")) << "the player's time runs during the download";
    m_game.WaitUntil([&] { return Preferred() == "3"; }, "the server to hear of the deck");
    EXPECT_GE(cardsShow("Cards_"), 11); // the hand and the open card
    const auto opponents = m_game.Find("OpponentHand/Fan")->Child(0)->Find<ui::Image>("Side");
    EXPECT_EQ(opponents->Sprite()->Name(), "card/back") << "the opponent has the classic deck";
    m_game.Run(1);
    m_game.Screenshot("midnight");

    m_game.Click("InGameDecksButton/Open");
    m_game.ScrollTo("Deck 0");
    m_game.Click("Deck 0");
    m_game.WaitUntil([&] { return Preferred() == "0"; }, "the server to hear of the default deck");
    // The default deck has no sprites with this prefix, so none may be left on any card.
    EXPECT_EQ(cardsShow("Cards_"), 0);

    Grant(R"([{"gTe": "CD", "id": "4"}])"); // between two matches at the same table, for example
    // The grant reached only the server, so the game has to ask for its decks again.
    DeckController::Instance()->RequestOwnedDecks();
    m_game.Run(1);
    m_game.Click("InGameDecksButton/Open");
    m_game.Click("Deck 4");
    m_game.WaitUntil([&] { return Preferred() == "4"; }, "the server to hear of the new deck");
    // The default deck and the four that were granted.
    EXPECT_EQ(m_game.Count("InGameDecksButton/Deck *"), 5);
}

// --- goods

TEST_F(Avatars, GoodsShowThePlayerInTheLastItemAskedForAndTheDecksImage)
{
    using namespace std::chrono_literals;
    StartAs(isla);
    WaitForLobby();
    const auto goods =
        ModelParser::ParseGoodsList(Json::Parse(R"([{"gTe": "I", "id": 501}, {"gTe": "I", "id": 505}])"));
    const auto cell =
        Template::Make<CardGamesGoodsListItemView>("goods/GoodsCell", m_game.Find("Lobby Canvas"));
    cell->Object()->SetSize({200, 200});
    cell->Init(goods, GoodsListType::Items, 0, true, false);
    // The second call follows at once and must win: the avatar wears a11 from item 505 and keeps
    // her own hair instead of the one from 501.
    cell->Init(goods, GoodsListType::Items, 1, true, false);
    m_game.Wait("GoodsCell/Items/Avatar");
    ExpectShown("GoodsCell/Items", "ou03 ff03 hf07 a11", 2);
    m_game.Screenshot("item");

    // An item that the player can't wear is shown by itself.
    auto& items = ModelManager::Instance()->avatarData.allAvatarData;
    // Gives two items to the other gender so that the player can't wear them. The shared items are
    // const, so each is copied, changed and put in place of the old one.
    for (const char* id : {"201_hu02", "202_c03"}) {
        auto ofOthers = *items.at(id);
        ofOthers.gender = MAvatarTypes::GenderType::Male;
        items[id] = std::make_shared<const MavatarItem>(ofOthers);
    }
    // Item 509 is the costume 202_c03, whose bundle is delayed below to make the download visible.
    goods->inventoryItems[1] = 509;
    m_server.Inject({.where = "/content/AvatarBundles_2/2_AvatarItems_202.bundle", .delay = 1s});
    cell->Init(goods, GoodsListType::Items, 0, true, false);
    cell->Init(goods, GoodsListType::Items, 1, true, false);
    EXPECT_TRUE(m_game.IsVisible("Items/DownloadingBundleAnimation"));
    m_game.Run(2);
    EXPECT_FALSE(m_game.IsVisible("Items/DownloadingBundleAnimation"));
    // The cell was first asked for the hair, and that request must not leave a picture beside the
    // later one.
    EXPECT_EQ(m_game.Count("Items/hu02"), 0);
    EXPECT_EQ(m_game.Wait("Items/c03/Shop")->Size(), Vector2(160, 160));

    goods->decks = {*ModelParser::ParseCardDeckModelData(server::ReadData("decks.json")[0])};
    cell->Init(goods, GoodsListType::Decks, 0, true, false);
    m_game.Run(1);
    EXPECT_EQ(cell->Object()->GetBelow<CardDeckGoodsViewItem>()->Need<ui::Image>("Image")->Sprite()->Name(),
              "CardDecks/deck_1_fan.png");
    m_game.Screenshot("deck");
}

TEST_F(Avatars, EveryItemThatCanBeWonHasAName)
{
    StartInLobby();
    std::set<std::string> nameless;
    for (const auto& [id, items] : ModelManager::Instance()->avatarData.inventoryItems) {
        // Each id is noted before the search and struck out by the answer, so it does not matter
        // whether the answer comes at once or later. Comparing the whole set names the items that
        // fail.
        nameless.insert(id);
        const auto goods = ModelParser::ParseGoodsList(Json::Parse(R"([{"gTe": "I", "id": )" + id + "}]"));
        GoodsText::Find(*goods, GoodsListType::Items, m_game.Find("Lobby Canvas").Get(),
                        [&nameless, id](const auto& text) {
                            // The callback holds its own copy of the id, since it may run when the
                            // loop has moved on. The set is shared and outlives the run below.
                            if (text && !text->name.empty())
                                nameless.erase(id);
                        });
    }
    m_game.Run(1);
    EXPECT_EQ(nameless, std::set<std::string>{});
}

// --- decks

TEST_F(Avatars, ANewDeckIsOpenedChosenAndKeptAfterARestart)
{
    StartInLobby();
    Grant(R"([{"gTe": "CD", "id": "3"}, {"gTe": "CD", "id": "1"}, {"gTe": "CD", "id": "2"}])");
    // The third entry of the list is deck 3, called Midnight.
    DeckController::Instance()->NewDeckAwarded(
        ModelParser::ParseCardDeckModelData(server::ReadData("decks.json")[2]), true);
    m_game.Wait("NewDeckOpeningPopup/Name", "Midnight");
    m_game.Run(1);
    m_game.Screenshot("pack");
    m_game.Click("NewDeckOpeningPopup/Open/Button");
    m_game.Wait("NewDeckOpeningPopup/Continue");
    m_game.Screenshot("revealed");
    m_game.Click("NewDeckOpeningPopup/Continue/Button");

    m_game.Wait("Deck 3/Active"); // It was won first, so it comes last, on the second page.
    // The default deck comes first, and the others follow in the order in which they were granted.
    EXPECT_EQ(ModelManager::Instance()->user->DeckIDs(), std::vector<std::string>({"0", "3", "1", "2"}));
    m_game.Click("List/Previous");
    m_game.Click("Deck 2/Select");
    m_game.Screenshot("selection");
    // Closing the popup by key must keep the choice just as the button does.
    m_game.Key(Key::Back);
    m_game.WaitUntil([&] { return Preferred() == "2"; }, "the server to hear of the deck");

    m_game.Restart();
    WaitForLobby();
    // The art is loaded after the login, so it may follow the lobby a little later.
    m_game.WaitUntil([] { return AppliedFace() == "Cards_0"; }, "the deck's art");
    EXPECT_EQ(ModelManager::Instance()->activeDeck->name, "Heather");
}

TEST_F(Avatars, StorePackagesBringAnItemAndADeck)
{
    StartInLobby();
    // Buys one package and closes the list of received goods, which would otherwise be in the way
    // of the next purchase.
    const auto buy = [&](const std::string& package) {
        m_game.Click("BuyCoins");
        m_game.Click(package + "/Button");
        m_game.Click("TestStoreDialog/Buy");
        m_game.Wait("GoodsReceivedPopup");
        m_game.Key(Key::Back);
        m_game.WaitGone("GoodsReceivedPopup");
    };
    buy("CashierItem3");
    // This package contains item 503, which has to be in the inventory and also be marked as new
    // in the editor.
    EXPECT_TRUE(ModelManager::Instance()->inventory.HasItem("503"));
    EXPECT_EQ(MAvatarController::PlayerAvatar()->newItemCount, 1);
    buy("CashierItem4");
    m_game.Wait("NewDeckOpeningPopup/Name", "Midnight");
}

TEST_F(Avatars, ALevelUpMarksTheUnlockedItemsOfThePlayersGender)
{
    StartAs(isla, {.level = 4, .isTester = true});
    // Brings the player so close to level 5 that one won round is enough.
    ApproachNextLevel();
    WaitForLobby();
    OpenEditor(); // Items are new if they were unlocked since the last visit.
    m_game.Key(Key::Back);
    m_game.WaitGone("AvatarCreationPopup");
    m_player.Join(7, {.firstMover = server::West});
    // The round opens with an offer to pass or take. The player passes until the ordinary play
    // begins, and only then ends the round.
    while (m_player.WaitForTurn() == GinPlayer::Turn::PassOrTake)
        m_player.Pass();
    rummy::GameController::Instance()->SendDebugEndRoundWithGapCommand(true, 60);
    m_game.Wait("Results");
    // Level 5 also unlocks a jacket for men and a trophy for everybody.
    EXPECT_EQ(MAvatarController::Instance()->GetNewAvatarItemIds(), MAvatarController::Marks{"O200_of03"});
}

TEST_F(Avatars, ADeckThatDoesNotLoadIsNotPreferredAndTheLastChoiceWins)
{
    using namespace std::chrono_literals;
    m_game.Start();
    Grant(R"([{"gTe": "CD", "id": "1"}, {"gTe": "CD", "id": "2"}])");
    WaitForLobby();
    // The download fails once, which must leave both the preference and the cards as they were.
    m_server.Inject({.where = "/content/CardDecks/deck_1.bundle", .status = 404});
    m_game.ExpectError("deck_1.bundle");
    OpenProfile();
    m_game.Click("ChangeDeck");
    m_game.Click("Deck 1/Select");
    m_game.Click("CardDeckSelectionPopup/CloseButton");
    m_game.Wait("MessagePopup", "This deck did not arrive*");
    EXPECT_EQ(Preferred(), "");
    EXPECT_EQ(AppliedFace(), "card/2D");

    m_game.Click("MessagePopup/OK");
    // Deck 1 takes two seconds, and deck 2 is chosen while it is still loading. When the first one
    // arrives at last, it must not replace the later choice.
    m_server.Inject({.where = "/content/CardDecks/deck_1.bundle", .delay = 2s});
    for (const char* id : {"1", "2"})
        DeckController::Instance()->ChooseDeck(ModelManager::Instance()->user->FindDeck(id)->cardDeckModel);
    m_game.Run(4);
    EXPECT_EQ(ModelManager::Instance()->activeDeck->id, "2");
    EXPECT_EQ(Preferred(), "2");

    // The three failures use up the game's own attempts, so the request gets through only after
    // the player asks for another.
    m_server.Inject({.where = "/api/setPreferredDeck", .times = 3, .status = 503});
    DeckController::Instance()->ChooseDeck(ModelManager::Instance()->user->FindDeck("1")->cardDeckModel);
    m_game.Click("MessagePopup/[Try again]");
    m_game.Run(1);
    EXPECT_EQ(Preferred(), "1");
}

TEST_F(Avatars, ADeckThatTakesLongIsPlayedWithWhenItArrives)
{
    using namespace std::chrono_literals;
    m_game.Start();
    Grant(R"([{"gTe": "CD", "id": "1"}, {"gTe": "CD", "id": "2"}])");
    WaitForLobby();
    // The first deck is waited for, and for the second the player leaves the notice. Both must be
    // in use in the end.
    for (const char* id : {"1", "2"}) {
        const bool isLeft = std::string_view(id) == "2"; // with the wait
        m_game.WaitUntil([&] { return ModelManager::Instance()->user->FindDeck(id) != nullptr; }, "the deck");
        m_server.Inject({.where = Format("/content/CardDecks/deck_{0}.bundle", id), .delay = 25s});
        DeckController::Instance()->ChooseDeck(ModelManager::Instance()->user->FindDeck(id)->cardDeckModel);
        m_game.Wait("WaitingNotice/Leave");
        if (isLeft)
            m_game.Click("WaitingNotice/Leave");
        m_game.Run(20);
        // After 20 of the 25 seconds the notice is still open unless the player has left it.
        EXPECT_EQ(m_game.IsVisible("WaitingNotice"), !isLeft);
        EXPECT_NE(Preferred(), id);
        // The remaining five seconds complete the download, and only now may the server hear of
        // the deck.
        m_game.Run(5);
        EXPECT_EQ(Preferred(), id);
        EXPECT_EQ(ModelManager::Instance()->activeDeck->id, id);
    }
}

TEST_F(Avatars, ADeckThatIsChosenWhenTheGameClosesIsPreferred)
{
    m_game.Start();
    Grant(R"([{"gTe": "CD", "id": "1"}])");
    WaitForLobby();
    OpenProfile();
    m_game.Click("ChangeDeck");
    m_game.Click("Deck 1/Select");
    // The popup is still open when the game ends, so the choice must be reported without the usual
    // closing.
    m_game.Restart();
    m_game.Run(1);
    EXPECT_EQ(Preferred(), "1");
}

TEST_F(Avatars, TheDeckPopupClosesBeforeItsListHasArrived)
{
    using namespace std::chrono_literals;
    StartInLobby();
    // The list needs three seconds, so the popup is opened and closed before it knows any deck.
    m_server.Inject({.where = "/api/getDeckInventory", .delay = 3s});
    OpenProfile();
    m_game.Click("ChangeDeck");
    m_game.Click("CardDeckSelectionPopup/CloseButton");
    m_game.WaitGone("CardDeckSelectionPopup");
    // The list arrives after the popup has gone, and it must not make a choice in the player's
    // name.
    m_game.Run(4);
    EXPECT_EQ(Preferred(), "");
}

}
