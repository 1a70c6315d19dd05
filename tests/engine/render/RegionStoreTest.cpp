/*
 * Follows art from its source to the screen: a Sprite holds SVG or pixels, a RegionStore draws it
 * into shared textures, an ArtCache keeps drawn art on disk, and a SpriteStore finds sprites by
 * name with their frames. Find returns a region or null and notes what is wanted; DrawMissing then
 * provides it, so a second Find is needed to see the result. Follow tells the store the scale of
 * the window, and ReleaseUnused drops what was not asked for since the call before. Most checks
 * look at the width of a region, which tells the scale the art was drawn at.
 */
#include "engine/render/RegionStore.h"

#include "engine/core/Error.h"
#include "engine/data/Xml.h"
#include "engine/render/Shapes.h"
#include "engine/render/SpriteStore.h"
#include "engine/render/Window.h"

#include <fstream>
#include <set>
#include <sstream>
#include <thread>

using namespace engine;
using namespace engine::render;

namespace {

// The rectangle fills the whole picture, so any pixel well inside shows the colour.
std::string Art(const std::string& colour, int width = 40, int height = 20)
{
    std::string size = "width=\"" + std::to_string(width) + "\" height=\"" + std::to_string(height) + "\"";
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" " + size + "><rect " + size + " fill=\"" + colour +
           "\"/></svg>";
}

class RegionStoreTest : public testing::Test {
protected:
    RegionStoreTest()
    {
        // The folder's name comes from the address of the fixture, which may come up again in a
        // later run, and art left there would be read instead of drawn. The members exist before
        // this body runs, so the store already knows the path.
        std::filesystem::remove_all(m_folder);
        std::filesystem::create_directories(m_folder);
    }

    SpritePointer Make(const std::string& art) { return std::make_shared<Sprite>("test", art); }
    // Returns the width of a texture region in real pixels.
    static int WidthOf(const TextureRegion* region)
    {
        // The corners are fractions of the texture, so its width turns them back into pixels. No
        // region counts as 0.
        return region ? int(std::lround((region->bottomRight.x - region->topLeft.x) *
                                        float(region->texture->Width())))
                      : 0;
    }
    Tint Shown(const SpritePointer& sprite, SpriteEffect effect = SpriteEffect::Plain)
    {
        // In the first round Find may return null and only place the request. DrawMissing then
        // returns true and the round is repeated, until a frame has been drawn with nothing left
        // to provide. The pixel is read from that last frame.
        do {
            m_window.GetPainter().Clear({0, 0, 0, 255});
            if (const TextureRegion* region = m_regions.Find(sprite, 1, effect)) {
                Mesh mesh;
                AddSprite(mesh, *sprite, *region, {0, 0, 40, 20});
                m_window.GetPainter().Draw(region->texture.get(), mesh);
            }
        } while (m_regions.DrawMissing());
        Pixels pixels = m_window.GetPainter().Read();
        const uint8_t* pixel = pixels.At(20, 10);
        return {pixel[0], pixel[1], pixel[2], pixel[3]};
    }

    std::filesystem::path m_folder =
        std::filesystem::path(testing::TempDir()) / ("pictures" + std::to_string(uintptr_t(this)));
    Window m_window{{"test", 480, 270, false}};
    // Uses the window's painter and the folder, so it is declared after both and destroyed before
    // them.
    RegionStore m_regions{m_window.GetPainter(), m_folder};
};

}

TEST_F(RegionStoreTest, ShowsASpriteInItsLooks)
{
    auto sprite = Make(Art("#C80000"));
    EXPECT_EQ(Shown(sprite), (Tint{200, 0, 0, 255}));
    EXPECT_EQ(Shown(sprite, SpriteEffect::White), (Tint{255, 255, 255, 255}));
    Tint grey = Shown(sprite, SpriteEffect::Grey);
    EXPECT_EQ(grey.r, grey.b);
    // Red counts for about three tenths of the brightness: 0.3 * 200 = 60.
    EXPECT_NEAR(grey.r, 60, 2);
}

TEST_F(RegionStoreTest, DrawsArtAgainWhenItsSizeChangesByMoreThanAQuarter)
{
    auto sprite = Make(Art("#C80000"));
    // The first Find places the request, DrawMissing tells whether anything had to be drawn, and
    // the second Find shows what is there now.
    auto width = [&](float size) {
        m_regions.Find(sprite, size);
        bool drawn = m_regions.DrawMissing();
        return std::pair(drawn, WidthOf(m_regions.Find(sprite, size)));
    };
    EXPECT_EQ(width(1), std::pair(true, 40));
    EXPECT_EQ(width(0.9F), std::pair(false, 40));
    // The widths fit steps of a factor 1.25 that are rounded up: 1.1 becomes 1.25 and gives 50,
    // which still serves 1.2, and 0.75 becomes 0.8 and gives 32.
    EXPECT_EQ(width(1.1F), std::pair(true, 50));
    EXPECT_EQ(width(1.2F), std::pair(false, 50));
    EXPECT_EQ(width(0.75F), std::pair(true, 32));

    // The step from 1 to 2 is taken at once, while the small one to 2.1 is taken only after Follow
    // has been called with it for some frames.
    EXPECT_TRUE(m_regions.Follow(2));
    EXPECT_EQ(width(1), std::pair(true, 80));
    EXPECT_FALSE(m_regions.Follow(2.1F)) << "a window that is being resized stretches its sprites";
    int frames = 0;
    // The limit of 100 ends the loop even if the new scale is never taken.
    while (!m_regions.Follow(2.1F) && frames < 100)
        ++frames;
    EXPECT_LT(frames, 60);
    EXPECT_EQ(width(1), std::pair(true, 84));
}

TEST_F(RegionStoreTest, BackdropsAndGlowsAreStretchedInsteadOfEnlarged)
{
    const auto width = [&](const SpritePointer& sprite, float size) {
        m_regions.Find(sprite, size);
        m_regions.DrawMissing();
        return WidthOf(m_regions.Find(sprite, size));
    };
    // Smaller art would be drawn at 1.25 times its size here, which would make 2375 pixels.
    EXPECT_EQ(width(Make(Art("#C80000", 1900, 600)), 1.1F), 1900);
    // Ten times the size would be 2000 pixels; the glow stops at about 900 and is stretched from
    // there.
    EXPECT_NEAR(width(Make(Art("#C80000", 200, 200)), 10), 900, 100);
}

TEST_F(RegionStoreTest, APreviewStandsInForALargePictureUntilItIsReplaced)
{
    const auto large = Make(Art("#C80000", 1000, 600)), small = Make(Art("#00C800"));
    const auto showPreview = [&] {
        m_regions.Find(large);
        m_regions.Find(small);
        m_regions.DrawMissing(RegionStore::Large::PreviewFirst);
    };
    showPreview();
    // The preview has a quarter of the width, while the small picture is drawn in full at once.
    EXPECT_EQ(WidthOf(m_regions.Find(large)), 250);
    EXPECT_EQ(WidthOf(m_regions.Find(small)), 40);

    // The first call still counts the Finds above as use, so only the second finds the art unused.
    m_regions.ReleaseUnused();
    m_regions.ReleaseUnused(); // The scene changes while the other thread is at work.
    EXPECT_TRUE(m_regions.ReplaceAllPreviews());
    // No DrawMissing comes between, so the full art must be in place when ReplaceAllPreviews
    // returns.
    EXPECT_EQ(WidthOf(m_regions.Find(large)), 1000);
    EXPECT_EQ(Shown(large), (Tint{200, 0, 0, 255}));

    m_regions.Follow(2);
    showPreview();
    m_regions.Follow(1);
    EXPECT_FALSE(m_regions.ReplaceAllPreviews()) << "a preview for the window's former size is dropped";
}

TEST_F(RegionStoreTest, ArtThatIsLateIsTakenByALaterCall)
{
    const auto large = Make(Art("#C80000", 1000, 600)), small = Make(Art("#00C800"));
    const auto begin = [&] {
        m_regions.Find(large);
        m_regions.Find(small);
        // With an empty second argument the call may return before the art is done. True means
        // that it has to be called again, as the loop below does.
        EXPECT_TRUE(m_regions.DrawMissing(RegionStore::Large::PreviewFirst, {}));
    };
    begin();
    m_regions.ReleaseUnused();
    m_regions.ReleaseUnused(); // The scene changes while other threads are at work.
    while (m_regions.DrawMissing(RegionStore::Large::PreviewFirst, {}))
        std::this_thread::yield();
    EXPECT_EQ(WidthOf(m_regions.Find(large)), 250);
    EXPECT_EQ(WidthOf(m_regions.Find(small)), 40);

    m_regions.Follow(2);
    begin();
    EXPECT_TRUE(m_regions.ReplaceAllPreviews()) << "even of a preview that has not been taken yet";
    EXPECT_EQ(WidthOf(m_regions.Find(large)), 2000);
    // The small picture has no preview, but its art was on its way too and must have arrived with
    // the same call.
    EXPECT_EQ(WidthOf(m_regions.Find(small)), 80);

    m_regions.Follow(1);
    begin();
    m_regions.Follow(2);
    EXPECT_EQ(m_regions.Find(small), nullptr) << "art for the window's former size is dropped";
}

TEST_F(RegionStoreTest, DamagedFilesOnDiskAreDrawnAnew)
{
    auto sprite = Make(Art("#C80000"));
    Shown(sprite);
    int files = 0;
    for (const auto& entry : std::filesystem::directory_iterator(m_folder)) {
        // Opening with in as well keeps the old content, so only the first 7 bytes change and the
        // file keeps its length.
        std::ofstream(entry.path(), std::ios::binary | std::ios::in).write("damaged", 7);
        ++files;
    }
    EXPECT_EQ(files, 1);
    // A second store has no textures of its own yet, so it has to turn to the files of the first.
    RegionStore next(m_window.GetPainter(), m_folder);
    next.Find(sprite);
    next.DrawMissing();
    EXPECT_EQ(WidthOf(next.Find(sprite)), 40);
    // The art of 40 by 20 is kept with one more pixel on each side, which makes 42 by 22.
    EXPECT_TRUE(ArtCache(m_folder).Read(sprite->Fingerprint(), 42, 22)) << "the file is mended";
}

TEST_F(RegionStoreTest, FreesWhatNothingHoldsOrShows)
{
    std::vector<SpritePointer> sprites;
    // The blue runs from 10 to 39, read as hexadecimal, so no two pictures are alike. Together
    // they have 6 million pixels, to fill more than one page.
    for (int i = 0; i < 30; ++i)
        sprites.push_back(Make(Art("#0000" + std::to_string(10 + i), 500, 400)));
    for (const auto& sprite : sprites)
        m_regions.Find(sprite);
    m_regions.DrawMissing();
    // Weak pointers watch the pages without keeping them alive.
    std::weak_ptr<Texture> lastPage = m_regions.Find(sprites.back())->texture;
    std::weak_ptr<Texture> firstPage = m_regions.Plain().texture;

    SpritePointer kept = sprites.front();
    sprites.clear();
    m_regions.ReleaseUnused();
    // The one sprite that is left lies on a single page, so it cannot keep both.
    EXPECT_TRUE(lastPage.expired() || firstPage.expired());
    EXPECT_EQ(Shown(kept), (Tint{0, 0, 0x10, 255}));
    m_regions.ReleaseUnused();
    m_regions.ReleaseUnused();
    EXPECT_FALSE(m_regions.Find(kept)) << "not shown since the last call";
    // The Find above has asked for the art again; with its sprite gone, that request lapses.
    kept.reset();
    EXPECT_FALSE(m_regions.DrawMissing()) << "nobody waits for it any more";
}

TEST_F(RegionStoreTest, NewArtTakesThePlaceOfDestroyedSprites)
{
    auto closed = Make(Art("#C80000", 1200, 600));
    const auto opened = Make(Art("#00C800"));
    Shown(closed);
    const std::weak_ptr<Texture> texture = m_regions.Find(closed)->texture;
    closed.reset();
    // ReleaseUnused is not called here: drawing new art must be enough to drop the texture of a
    // sprite that no longer exists.
    Shown(opened);
    EXPECT_TRUE(texture.expired());
}

TEST_F(RegionStoreTest, SmallPicturesShareATexture)
{
    std::vector<SpritePointer> sprites;
    for (int i = 0; i < 40; ++i)
        sprites.push_back(Make(Art("#0000" + std::to_string(10 + i), 100 + i, 150 + i % 7)));
    for (const auto& sprite : sprites)
        m_regions.Find(sprite);
    m_regions.DrawMissing();
    // Starts with the texture of the plain region, so the pictures must share that one too.
    std::set<const Texture*> textures{m_regions.Plain().texture.get()};
    for (const auto& sprite : sprites)
        textures.insert(m_regions.Find(sprite)->texture.get());
    EXPECT_EQ(textures.size(), 1U);
}

TEST(ArtCache, KeepsWhatWasReadLast)
{
    auto folder = std::filesystem::path(testing::TempDir()) / "artCache";
    std::filesystem::remove_all(folder);
    ArtCache cache(folder);
    Pixels pixels(64, 64);
    for (size_t i = 0; i < pixels.bytes.size(); ++i)
        pixels.bytes[i] = uint8_t(i * i >> 3);
    // After each round all files are made an hour older, so they end up 3, 2 and 1 hours old. This
    // gives a clear order without waiting for the clock of the file system.
    for (uint64_t fingerprint : {1, 2, 3}) {
        cache.Write(fingerprint, pixels);
        for (const auto& entry : std::filesystem::directory_iterator(folder))
            std::filesystem::last_write_time(entry, entry.last_write_time() - std::chrono::hours(1));
    }
    // Reading renews the file's place in the order, so the oldest is now number 2.
    EXPECT_EQ(cache.Read(1, 64, 64)->bytes, pixels.bytes);
    EXPECT_FALSE(cache.Read(1, 32, 64));
    uint64_t size = std::filesystem::file_size(std::filesystem::directory_iterator(folder)->path());
    // The same pixels give files of equal size, and two and a half sizes leave room for two of the
    // three.
    cache.Trim(size * 5 / 2);
    EXPECT_TRUE(cache.Read(1, 64, 64));
    EXPECT_FALSE(cache.Read(2, 64, 64));
    EXPECT_TRUE(cache.Read(3, 64, 64));
}

TEST(Sprite, RefusesWhatCannotBeShown)
{
    for (std::string file : {"", "no picture", "<svg width=\"40\" height=\"20\"", "<svg width=\"40\"></svg>",
                             "<svg width=\"1e9\" height=\"20\"></svg>"})
        EXPECT_THROW(Sprite("test", file), Error) << file;
    EXPECT_THROW(Sprite("test", Pixels()), Error);
}

TEST(Sprite, HalvesABitmapWithoutTheColourOfTransparentPixels)
{
    Pixels pixels(4, 2);
    pixels.bytes = {10, 0, 0, 255, 20, 0, 0, 255, 0, 90, 0, 255, 200, 0, 0, 0,
                    30, 0, 8, 255, 60, 0, 0, 255, 0, 90, 0, 255, 200, 0, 0, 0};
    const Sprite sprite("test", pixels);
    // Colours are weighted by alpha. The left block averages to red (10 + 20 + 30 + 60) / 4 = 30
    // and blue 8 / 4 = 2. In the right block the transparent red counts for nothing, so green
    // stays 90 and only alpha falls to 510 / 4 = 127.
    EXPECT_EQ(sprite.Draw(0.5F).bytes, std::vector<uint8_t>({30, 0, 2, 255, 0, 90, 0, 127}));
    EXPECT_EQ(sprite.Draw(1, 3).width, 2) << "no texture may be as large as the whole one";
}

TEST(SpriteStore, FramesSpritesByTheirNames)
{
    auto folder = std::filesystem::path(testing::TempDir()) / "sprites";
    std::filesystem::create_directories(folder / "art/panel");
    std::ofstream(folder / "art/panel/sprites.xml") << R"(<sprites>
        <sprite name="panel/popup" size="30 12" margin="4 2 6 6" border="8"/>
        <sprite name="panel/other" art="panel/popup.svg" size="40 20"/></sprites>)";
    std::ofstream(folder / "art/panel/popup.svg") << Art("#C80000");
    // This file exists, so a name that leads out of the art folder would have something to find.
    std::ofstream(folder / "secret.svg") << Art("#C80000");

    SpriteStore sprites(folder);
    auto popup = sprites.Find("panel/popup");
    ASSERT_TRUE(popup);
    EXPECT_EQ(popup->Size(), (Vector2{30, 12}));
    // The margin is added to the size: 30 + 4 + 6 = 40 and 12 + 2 + 6 = 20.
    EXPECT_EQ(popup->FullSize(), (Vector2{40, 20}));
    EXPECT_EQ(popup->Frame().border, (Sides{8, 8, 8, 8}));
    EXPECT_EQ(popup->Enlargement({300, 120}), 1) << "its corners keep their size";
    // Without a border the whole picture is stretched, here from 40 to 80.
    EXPECT_EQ(sprites.Find("panel/other")->Enlargement({80, 20}), 2);
    EXPECT_EQ(sprites.Find("panel/popup"), popup);
    EXPECT_FALSE(sprites.Find("../secret"));
    EXPECT_FALSE(sprites.Find("absent"));

    std::weak_ptr<Sprite> watched = popup;
    sprites.ReleaseUnused();
    EXPECT_FALSE(watched.expired());
    popup.reset();
    sprites.ReleaseUnused();
    EXPECT_TRUE(watched.expired());
}

TEST(SpriteStore, ShippedArtFitsItsFrames)
{
    auto read = [](const std::string& path) {
        std::ostringstream content;
        content << std::ifstream(std::filesystem::path(assetsFolder) / path).rdbuf();
        return content.str();
    };
    SpriteStore sprites(assetsFolder);
    int count = 0;
    for (const auto& folder :
         std::filesystem::directory_iterator(std::filesystem::path(assetsFolder) / "art")) {
        const std::string list = "art/" + folder.path().filename().string() + "/sprites.xml";
        for (const auto& node : data::ParseXml(read(list), list).children) {
            SCOPED_TRACE(node.Where());
            const std::string& name = *node.Find("name");
            const std::string* art = node.Find("art");
            auto sprite = sprites.Find(name);
            ASSERT_TRUE(sprite);
            // Read straight from the file and without a frame, so its size is the one the art was
            // drawn with.
            Vector2 drawn = Sprite(name, read("art/" + (art ? *art : name + ".svg"))).Size();
            Vector2 framed = sprite->FullSize();
            // Only the proportions have to agree; the art may be drawn at another scale.
            EXPECT_NEAR(drawn.x / drawn.y, framed.x / framed.y, 0.001F) << drawn.x << " x " << drawn.y;
            // Opposite borders are added up. If they exceeded the sprite, its corners would not
            // fit at its own size.
            Vector2 corners = sprite->Frame().border.Sum();
            EXPECT_TRUE(corners.x <= sprite->Size().x && corners.y <= sprite->Size().y);
            ++count;
        }
    }
    // Keeps the test from passing because the loops found nothing.
    EXPECT_GT(count, 50);
}
