#include "cardGames/albums/AlbumPopupLoader.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/content/ContentTest.h"
#include "common/popups/GenericMessagePopup.h"
#include "common/popups/LoadingAssetPopup.h"
#include "common/popups/SimplePopups.h"
#include "engine/content/Assets.h"
#include "server/net/MakeZip.h"

using namespace cardGames;
using namespace common;
using AddMode = CardGamesPopupManager::AddMode;

namespace albumPopupLoaderTest {

struct WaitingArt final : cardGames::AlbumArt {
    void DownloadSpritesForSetsAndCards(int, common::Callback<bool> done) override { answer = done; }

    common::Callback<bool> answer;
};

class AlbumPopupLoaderTest : public ContentTest {
protected:
    AlbumPopupLoaderTest()
    {
        engine::content::SetAssetsFolder(AssetsFolder);
        engine::data::DeleteFile("bundles");
        popups = engine::Template::Make("services/Popups")->Get<CardGamesPopupManager>();
        loader = engine::SceneObject::Make("Albums")->Add<AlbumPopupLoader>();
        world.Step();
    }

    void Open(int album)
    {
        loader->ShowCollectiblesPopup([this](const auto& popup) { filled += popup->Name() + " "; }, album,
                                      AddMode::ShowAndRemove);
    }
    template <class Popup>
    bool Shows()
    {
        return RunUntil([this] { return popups->IsPopupOfTypeShown<Popup>(); });
    }
    static std::string Album(const std::string& id)
    {
        return MakeZip({{"CardGamesCollectiblesPopup_Album_" + id + ".xml",
                         "<object name='Album" + id + "'><Canvas/><CanvasGroup/><SimplePopup/></object>"}});
    }

    engine::Ref<CardGamesPopupManager> popups;
    engine::Ref<AlbumPopupLoader> loader;
    std::string filled;
};

TEST_F(AlbumPopupLoaderTest, BringsAnAlbumOnceAndKeepsIt)
{
    Open(7);
    EXPECT_TRUE(popups->IsPopupOfTypeShown<LoadingAssetPopup>());
    const std::string version = engine::content::BundleVersion("-1").ToText();
    EXPECT_EQ(Serve(Album("7")), "GET /Popups/V4/7/2_album_7.bundle?v=" + version + " HTTP/1.1");
    EXPECT_TRUE(Shows<SimplePopup>());
    popups->HidePopup();
    world.Run(1);
    EXPECT_FALSE(popups->IsPopupShown()) << "the loading popup must not come back";

    Open(7);
    EXPECT_TRUE(popups->IsWaitingIndicationOn());
    EXPECT_TRUE(Shows<SimplePopup>());
    EXPECT_FALSE(popups->IsWaitingIndicationOn());
    EXPECT_EQ(filled, "Album7 Album7 ");
}

TEST_F(AlbumPopupLoaderTest, TellsThePlayerWhenNothingComesOfIt)
{
    const auto expectApology = [this](const char* reason) {
        EXPECT_TRUE(Shows<GenericMessagePopup>()) << reason;
        popups->HidePopup();
        world.Run(1);
        EXPECT_FALSE(popups->IsPopupShown()) << reason;
    };
    Open(7);
    Serve("", "404 Not Found");
    expectApology("no bundle");
    Open(7);
    Serve(Album("8"));
    expectApology("another album");
    EXPECT_TRUE(Logged("Cannot find prefab for album 7 in bundle 2_album_7.bundle"));
    WaitingArt art;
    Open(8);
    Serve(Album("8"));
    EXPECT_TRUE(RunUntil([&] { return bool(art.answer); }));
    art.answer(false);
    expectApology("no pictures");
    EXPECT_EQ(filled, "");
}

TEST_F(AlbumPopupLoaderTest, ThePlayerCanGiveUp)
{
    WaitingArt art;
    Open(7);
    Serve(Album("7"));
    EXPECT_TRUE(RunUntil([&] { return bool(art.answer); }));
    popups->GetOpenPopup().As<LoadingAssetPopup>()->Button_Cancel_Clicked();
    art.answer(true);
    world.Run(1);
    EXPECT_FALSE(popups->IsPopupShown());

    // Of two albums the player gets the one that was asked for last.
    Open(7);
    Open(8);
    art.answer = {};
    Serve(Album("8"));
    EXPECT_TRUE(RunUntil([&] { return bool(art.answer); }));
    art.answer(true);
    EXPECT_TRUE(Shows<SimplePopup>());
    EXPECT_EQ(filled, "Album8 ");
}

}
