/*
 * Follows the share tick box through a signed-in session and a logout, with a scripted network in
 * place of the real one. The choice is stored for each kind of share, starts ticked and counts
 * only while the player is signed in.
 */
#include "cardGames/services/CardGamesStateController.h"
#include "common/platform/signIn/FacebookController.h"
#include "dormant/cardGames/services/OtherStoredValues.h"
#include "dormant/cardGames/social/FacebookShareView.h"
#include "engine/WorldTest.h"
#include "engine/content/Assets.h"
#include "support/ScriptedSocialNetwork.h"

namespace facebookShareTest {

using namespace cardGames;
using FacebookShareTest = WorldTest;

TEST_F(FacebookShareTest, TheChoiceIsKeptForEachKindWhileThePlayerIsSignedIn)
{
    engine::content::SetAssetsFolder(assetsFolder);
    ScriptedSocialNetwork network;
    const auto facebook = common::FacebookController::Instance();
    SceneObject::Make("State")->Add<CardGamesStateController>();
    const auto view = Template::Make("dormant/FacebookShare")->Get<FacebookShareView>();
    const auto isTicked = [&] { return view->Object()->Find("Tick")->IsActive(); };

    facebook->Login(&network, [](bool) {});
    network.replies = {{.raw = R"({"id":"7","first_name":"Ann"})"}};
    facebook->GetUserDetails(&network, [](bool) {});
    m_world.Step();
    view->InitFBShare("album");
    EXPECT_TRUE(view->Object()->IsActive());
    EXPECT_TRUE(isTicked());
    // OnFBShare gets no kind, so the choice goes to "album", which the last InitFBShare named.
    view->OnFBShare(false);
    view->InitFBShare("win");
    EXPECT_TRUE(isTicked()) << "that is another kind";
    view->InitFBShare("album");
    EXPECT_FALSE(isTicked());

    facebook->Logout();
    view->InitFBShare("win");
    EXPECT_FALSE(view->Object()->IsActive());
    // "win" was ticked a moment ago, yet signed out it reads as false, and even Show must not
    // bring the view back.
    EXPECT_FALSE(OtherStoredValues::IsFBShare("win"));
    view->Show();
    EXPECT_FALSE(view->Object()->IsActive());
}

}
