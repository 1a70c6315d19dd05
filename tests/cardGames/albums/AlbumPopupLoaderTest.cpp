/*
 * Opens album popups through the loader while the test plays the server, and watches which popup
 * appears and which art fills it. Open asks for an album, Serve answers the download, and Shows
 * lets time pass until a popup of the wanted type is up. Each filling adds the art's name to
 * m_filled, so that text records both how often and in which order albums were shown.
 */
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
        engine::content::SetAssetsFolder(assetsFolder);
        m_popups = engine::Template::Make("services/Popups")->Get<CardGamesPopupManager>();
        m_loader = engine::SceneObject::Make("Albums")->Add<AlbumPopupLoader>();
        // One step lets the new components start before a test uses them.
        m_world.Step();
    }

    void Open(int album)
    {
        const auto fill = [this](const auto&, const auto& art) {
            m_filled += art->Text("name").value_or("nothing") + " ";
        };
        m_loader->ShowCollectiblesPopup(fill, album, AddMode::ShowAndRemove);
    }
    template <class Popup>
    bool Shows()
    {
        return RunUntil([this] { return m_popups->IsPopupOfTypeShown<Popup>(); });
    }
    // The bundle holds a single text, which the callback in Open reads back as "name".
    static std::string Art(const std::string& name) { return MakeZip({{"name.txt", name}}); }

    engine::Ref<CardGamesPopupManager> m_popups;
    engine::Ref<AlbumPopupLoader> m_loader;
    std::string m_filled;
};

TEST_F(AlbumPopupLoaderTest, BringsTheImagesOnceAndKeepsThem)
{
    Open(7);
    EXPECT_TRUE(m_popups->IsPopupOfTypeShown<LoadingAssetPopup>());
    const std::string version = engine::content::BundleVersion("-1").ToText();
    EXPECT_EQ(Serve(Art("seven")), "GET /Popups/V4/7/android_album7.bundle?v=" + version + " HTTP/1.1");
    EXPECT_TRUE(Shows<CollectiblesPopup>());
    m_popups->HidePopup();
    m_world.Run(1);
    EXPECT_FALSE(m_popups->IsPopupShown()) << "the loading popup must not come back";

    Open(7);
    // Nothing is served this time: the album comes from what was kept, and a waiting indication
    // takes the place of the loading popup.
    EXPECT_TRUE(m_popups->IsWaitingIndicationOn());
    EXPECT_TRUE(Shows<CollectiblesPopup>());
    EXPECT_FALSE(m_popups->IsWaitingIndicationOn());
    EXPECT_EQ(m_filled, "seven seven ");
}

TEST_F(AlbumPopupLoaderTest, TellsThePlayerWhenNothingComesOfIt)
{
    Open(7);
    Serve("", "404 Not Found");
    EXPECT_TRUE(Shows<GenericMessagePopup>());
    m_popups->HidePopup();
    m_world.Run(1);
    EXPECT_FALSE(m_popups->IsPopupShown());
    // The callback must not run when there is no art to fill the popup with.
    EXPECT_EQ(m_filled, "");
}

TEST_F(AlbumPopupLoaderTest, ThePlayerCanGiveUpOrChooseAnother)
{
    Open(7);
    EXPECT_TRUE(Shows<LoadingAssetPopup>());
    m_popups->GetOpenPopup().As<LoadingAssetPopup>()->OnCancel();
    m_world.Run(1);
    EXPECT_FALSE(m_popups->IsPopupShown());

    // Giving up leaves nothing behind that would keep the same album from being asked for again.
    Open(7);
    Serve(Art("seven"));
    EXPECT_TRUE(Shows<CollectiblesPopup>());
    Open(7); // is cached
    Open(8);
    Serve(Art("eight"));
    // "seven " has 6 characters, so a longer text means that a second album has been filled in.
    EXPECT_TRUE(RunUntil([this] { return m_filled.size() > 6; }));
    // The further second gives album 7 the time to turn up late. The last choice wins, so its
    // second request must add nothing.
    m_world.Run(1);
    EXPECT_EQ(m_filled, "seven eight ");
}

}
