#include "cardGames/albums/AlbumPopupLoader.h"
#include "cardGames/albums/CollectiblesPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/content/ContentTest.h"
#include "common/popups/GenericMessagePopup.h"
#include "common/popups/LoadingAssetPopup.h"
#include "engine/content/Assets.h"
#include "server/net/MakeZip.h"

using namespace cardGames;
using namespace common;
using AddMode = CardGamesPopupManager::AddMode;

namespace albumPopupLoaderTest {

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
        const auto fill = [this](const auto&, const auto& art) {
            filled += art->Text("name").value_or("nothing") + " ";
        };
        loader->ShowCollectiblesPopup(fill, album, AddMode::ShowAndRemove);
    }
    template <class Popup>
    bool Shows()
    {
        return RunUntil([this] { return popups->IsPopupOfTypeShown<Popup>(); });
    }
    static std::string Art(const std::string& name) { return MakeZip({{"name.txt", name}}); }

    engine::Ref<CardGamesPopupManager> popups;
    engine::Ref<AlbumPopupLoader> loader;
    std::string filled;
};

TEST_F(AlbumPopupLoaderTest, BringsTheImagesOnceAndKeepsThem)
{
    Open(7);
    EXPECT_TRUE(popups->IsPopupOfTypeShown<LoadingAssetPopup>());
    const std::string version = engine::content::BundleVersion("-1").ToText();
    EXPECT_EQ(Serve(Art("seven")), "GET /Popups/V4/7/android_album7.bundle?v=" + version + " HTTP/1.1");
    EXPECT_TRUE(Shows<CollectiblesPopup>());
    popups->HidePopup();
    world.Run(1);
    EXPECT_FALSE(popups->IsPopupShown()) << "the loading popup must not come back";

    Open(7);
    EXPECT_TRUE(popups->IsWaitingIndicationOn());
    EXPECT_TRUE(Shows<CollectiblesPopup>());
    EXPECT_FALSE(popups->IsWaitingIndicationOn());
    EXPECT_EQ(filled, "seven seven ");
}

TEST_F(AlbumPopupLoaderTest, TellsThePlayerWhenNothingComesOfIt)
{
    Open(7);
    Serve("", "404 Not Found");
    EXPECT_TRUE(Shows<GenericMessagePopup>());
    popups->HidePopup();
    world.Run(1);
    EXPECT_FALSE(popups->IsPopupShown());
    EXPECT_EQ(filled, "");
}

TEST_F(AlbumPopupLoaderTest, ThePlayerCanGiveUpOrChooseAnother)
{
    Open(7);
    EXPECT_TRUE(Shows<LoadingAssetPopup>());
    popups->GetOpenPopup().As<LoadingAssetPopup>()->Button_Cancel_Clicked();
    world.Run(1);
    EXPECT_FALSE(popups->IsPopupShown());

    Open(7);
    Serve(Art("seven"));
    EXPECT_TRUE(Shows<CollectiblesPopup>());
    Open(7); // is cached
    Open(8);
    Serve(Art("eight"));
    EXPECT_TRUE(RunUntil([this] { return filled.size() > 6; }));
    world.Run(1);
    EXPECT_EQ(filled, "seven eight ");
}

}
