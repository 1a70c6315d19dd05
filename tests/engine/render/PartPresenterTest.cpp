/*
 * Checks which parts of a finished frame are copied to the window and when a frame may be shown at
 * all, with three callbacks in place of a real window.
 */
#include "engine/render/PartPresenter.h"

using namespace engine::render;

namespace {

using Copied = std::array<int, 4>;

// The callbacks hold the address of this object, so it must stay where it was made.
struct FakeWindow {
    std::optional<x11::Size> size = x11::Size{640, 360};
    std::vector<Copied> copied{};
    int wholeFrames = 0;
    PartPresenter presenter{
        {[this] { return size; },
         [this](int x, int y, int width, int height) { copied.push_back({x, y, width, height}); },
         [this] { ++wholeFrames; }}};
};

}

TEST(PartPresenter, CountsFromTheLowerEdgeAndStaysInTheWindow)
{
    FakeWindow window;
    ASSERT_TRUE(window.presenter.BeginFrame(640, 360));
    // The rectangles count from the top, the copies from below: 360 - 20 - 40 = 300. The second is
    // cut to the 40 columns and 10 rows inside the window, the third lies outside and is dropped,
    // and the last must not overflow.
    window.presenter.Show(std::array{PixelRect{10, 20, 30, 40}, PixelRect{600, -10, 100, 20},
                                     PixelRect{700, 0, 10, 10}, PixelRect{0, 0, INT_MAX, INT_MAX}});
    EXPECT_EQ(window.copied, (std::vector<Copied>{{10, 300, 30, 40}, {600, 350, 40, 10}, {0, 0, 640, 360}}));
}

// SDL reports the size of the full screen before the window manager has made the window that large.
TEST(PartPresenter, ShowsOnlyFramesOfTheBuffersSize)
{
    FakeWindow window;
    EXPECT_FALSE(window.presenter.BeginFrame(1280, 720));
    EXPECT_TRUE(window.presenter.BeginFrame(640, 360));
    EXPECT_TRUE(window.presenter.CanShow());
    window.size = x11::Size{1280, 720};
    EXPECT_FALSE(window.presenter.BeginFrame(640, 360));
    EXPECT_EQ(window.wholeFrames, 0);
    EXPECT_FALSE(window.presenter.BeginFrame(1280, 720)) << "the buffer had the old size";
    EXPECT_EQ(window.wholeFrames, 1) << "the next drawing gets a buffer of the new size";
    EXPECT_TRUE(window.presenter.BeginFrame(1280, 720));
    window.size = x11::Size{640, 360};
    EXPECT_FALSE(window.presenter.CanShow()) << "it has shrunk while the frame was drawn";
}
