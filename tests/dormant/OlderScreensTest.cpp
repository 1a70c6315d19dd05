// Popups and overlays that the game has replaced, opened over the running program.
#include "support/GinPlayer.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/IMSModelParser.h"
#include "common/popups/PopupManager.h"
#include "dormant/cardGames/marketing/offers/IMSVideoPopup.h"
#include "dormant/rummy/rewards/InviteBonusPopup.h"
#include "dormant/rummy/table/CardViewsManager.h"
#include "dormant/rummy/tutorial/LobbyFTUEOverlay.h"
#include "engine/device/StreamedVideo.h"
#include "support/WirePlayer.h"

namespace rummy {

namespace {

using OlderScreens = Gin;
using AddMode = PopupManager::AddMode;

TEST_F(OlderScreens, TheInvitationLeadsToTheFirstTable)
{
    // The lobby has to be up first, since the overlay is laid over the running scene. Its Play
    // button then leads straight to a match at table 7.
    StartInLobby();
    OverlaysManager::Instance()->Show<LobbyFTUEOverlay>(false);
    m_game.Run(2);
    m_game.Screenshot("invitation");
    m_game.Click("LobbyFTUEOverlay/Play");
    m_game.Wait("TableView");
    EXPECT_EQ(m_player.Match().table.id, 7);
}

TEST_F(OlderScreens, AVideoPausesInTheBackgroundAndRunsItsAction)
{
    using engine::device::LocalStreamedVideo;
    StartInLobby();
    // The cast is to a reference, so a different kind of player throws here and ends the test
    // instead of being driven wrongly.
    auto& player = dynamic_cast<LocalStreamedVideo&>(*LocalStreamedVideo::Instance());
    // In this condition the player doesn't report a start by itself. The loader therefore stays
    // until the test raises Started, and both states can be checked.
    player.condition = LocalStreamedVideo::Condition::Silent;
    PopupManager::Instance()->Show<IMSVideoPopup>(
        AddMode::ShowAndRemove, {}, std::string(),
        IMSModelParser::ParseInteractionZone(
            "zone", Json::Parse(R"({"acn": {"id": 1}, "oPs": {"videoUrl": "https://example.org/7"}})")));
    m_game.Run(1);
    EXPECT_EQ(player.Address(), "https://example.org/7");
    EXPECT_TRUE(m_game.IsVisible("IMSVideoPopup/Loader"));
    player.Started.Raise();
    EXPECT_FALSE(m_game.IsVisible("IMSVideoPopup/Loader"));

    // The popup follows the application: minimising stops the video, and restoring starts it again
    // without a click.
    m_game.Minimise();
    EXPECT_FALSE(player.IsPlaying());
    m_game.Restore();
    EXPECT_TRUE(player.IsPlaying());
    // A click on the video runs the action from the zone, here the one with id 1, which opens the
    // cashier. The video must not play on behind it.
    m_game.Click("IMSVideoPopup/Video");
    m_game.Wait("IMSCashierPopup");
    EXPECT_FALSE(player.IsPlaying());
}

TEST_F(OlderScreens, TheSmallInvitationPaysForTwoFriends)
{
    StartInLobby();
    const auto coins = [] { return ModelManager::Instance()->user->GetCoins(); };
    // Taken before the friends claim, so that the last check measures the whole gain.
    const int64_t before = coins();
    const Json referral =
        Json::Object({{"bTe", 25}, {"iCe", ModelManager::Instance()->user->GetReferralCode()}});
    // A connection and a device id of its own make each friend a separate account. Both send the
    // player's referral code, hence the 2 friends in the subtitle.
    for (const char* device : {"a second phone", "a third phone"}) {
        server::WireClient another(m_server);
        another.SignIn(Json::Object({{"dId", device}}));
        another.Ask("/api/claimBonus", referral);
    }
    // The claims were made behind the running game's back. It starts again to learn of them, and
    // its own popup has to appear before the older one is shown in its place.
    m_game.Restart();
    m_game.Wait("ReferRedeemBonusPopup");
    PopupManager::Instance()->Show<InviteBonusPopup>(AddMode::ShowAndRemove);
    m_game.Wait("InviteBonusPopup/Subtitle", "2 friends joined the game");
    m_game.Wait("InviteBonusPopup/Amount", "*20,000");
    m_game.Run(1);
    m_game.Screenshot("small-invite");
    m_game.Click("InviteBonusPopup/Collect");
    m_game.WaitGone("InviteBonusPopup");
    EXPECT_EQ(coins(), before + 20'000);
}

TEST_F(OlderScreens, ASheetOfCardsHasEachFace)
{
    m_game.Start({.scene = ""});
    const auto sheet = SceneObject::Make("Sheet")->Add<CardViewsManager>();
    m_game.Run(0.1);
    // The text holds two characters for a card, so this checks five: 2D, AD, 2C, 0H and AS.
    for (const Card card : CardsList("2DAD2C0HAS"))
        EXPECT_EQ(sheet->GetSpriteByName(card)->Name(), "card/" + card.ToString());
    // The error has to be announced before the call that logs it. The load gets no sprites, yet
    // the lookup of 2D must still work afterwards.
    m_game.ExpectError("has instead: dchs");
    sheet->LoadCardsDictionaryManual(CardViewsManager::SheetLayout::AceFirst, {}, "dchs");
    EXPECT_EQ(sheet->GetSpriteByName("2D")->Name(), "card/2D");
}

}

}
