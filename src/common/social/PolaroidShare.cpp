/*
 * Builds the picture of a story from the current screen and saves it as a PNG.
 * CreateImageFileMedia crops the screenshot, Compose adds frame, rotation and background as
 * configured, and the result is written to the configured file. The art is drawn at random from
 * theme folders, so two runs can give different pictures. Each step takes a picture and returns it
 * unchanged if its main art is missing.
 */
#include "common/social/PolaroidShare.h"

#include "common/base/Log.h"
#include "engine/content/Assets.h"
#include "engine/data/Files.h"
#include "engine/data/Random.h"
#include "engine/render/Png.h"
#include "engine/scene/Screen.h"
#include "engine/ui/ScenePainter.h"

namespace common {

using Vertical = OverlayPlacement::Vertical;

namespace {

// The story's size and margins, in pixels.
constexpr int storyWidth = 460;
constexpr int storyHeight = 819;
// This margin and the next count from the story's top edge, the last three from its bottom edge.
constexpr int pictureMargin = 170;
constexpr int topAssetMargin = 74;
constexpr int swipeBannerMargin = 68;
constexpr int bannerMargin = 57;
constexpr int logoMargin = 124;

}

REGISTER_COMPONENT(SharingConfig, eventName, croppingArea, croppedImageHolderForTests, stickers, caption,
                   rotateAngle, useScreenshot, useFrame, useBackground, useSticker, rotateImage, isVideo,
                   preferSelfieIfAvailable)

bool PolaroidShare::CreateImageFileMedia() const
{
    // The old file goes first, so that a failed or disabled screenshot can't leave an earlier
    // picture to be shared.
    engine::data::DeleteFile(m_config->shareFileName);
    return m_config->useScreenshot && SaveTextureAsPNG(m_config->shareFileName, Compose(CropScreenshot()));
}

Pixels PolaroidShare::CropScreenshot() const
{
    const Pixels screenshot = ui::ScenePainter::Instance()->Read();
    // Converts screen units to screenshot pixels. With a screenshot 1920 wide and a screen of 1280
    // units the factor is 1.5, and an offset of 100 units becomes 150 pixels. The same factor
    // serves for heights.
    const float pixelsPerUnit = float(screenshot.width) / engine::Screen::Size().x;
    const Rect area = engine::Screen::BoundsOf(*m_config->croppingArea);
    const auto pixels = [&](float units) { return int(std::lround(units * pixelsPerUnit)); };
    return CropImage(screenshot, pixels(area.width), pixels(area.height), pixels(area.x), pixels(area.y));
}

Pixels PolaroidShare::Compose(Pixels picture) const
{
    // The order matters: the frame is added before the rotation and turns with the picture, while
    // the background comes last and stays upright. Rotation needs both the option and the
    // configuration.
    if (m_config->useFrame)
        picture = Frame(std::move(picture));
    if (m_options.rotateImage && m_config->rotateImage)
        picture = ImageRotator::SetRotate(picture, m_config->rotateAngle);
    return m_config->useBackground ? LayOnBackground(std::move(picture)) : picture;
}

Pixels PolaroidShare::Frame(Pixels picture) const
{
    const auto frame = GetRandomImageFromFolder("Frame/FrameImage");
    if (!frame)
        return picture;
    // The picture takes 15/16 of the frame's width and keeps its proportions. In a frame 480 wide,
    // a picture of 900 by 600 becomes 450 by 300, with 15 pixels free at both sides and the top.
    // The height is at least 1, because scaling to 0 throws.
    const int width = frame->width * 15 / 16;
    TextureScale::Point(picture, width, std::max(1, width * picture.height / picture.width));
    picture = Overlay(*frame, std::move(picture),
                      {.vertical = Vertical::Top, .topMargin = (frame->width - width) / 2});
    AddArt(picture, "Frame/FrameTexts", {.vertical = Vertical::Bottom});
    return picture;
}

Pixels PolaroidShare::LayOnBackground(Pixels picture) const
{
    auto background = GetRandomImageFromFolder("Background");
    if (!background)
        return picture;
    // The background is stretched to the story's size whatever its proportions, as the margins
    // below are meant for that size.
    TextureScale::Point(*background, storyWidth, storyHeight);
    // The picture isn't scaled to fit here; what reaches beyond the background is cut off.
    picture =
        Overlay(*background, std::move(picture), {.vertical = Vertical::Top, .topMargin = pictureMargin});
    AddArt(picture, "TopAssets", {.vertical = Vertical::Top, .topMargin = topAssetMargin});
    if (m_options.useSwipeAssets)
        AddArt(picture, "BottomSwipeAssets",
               {.vertical = Vertical::Bottom, .bottomMargin = swipeBannerMargin});
    else
        AddArt(picture, "BottomAssets", {.vertical = Vertical::Bottom, .bottomMargin = bannerMargin});
    // The logo is laid last, so it covers the other art where they overlap.
    AddArt(picture, "GameLogo", {.vertical = Vertical::Bottom, .bottomMargin = logoMargin});
    return picture;
}

void PolaroidShare::AddArt(Pixels& picture, const char* subFolder, const OverlayPlacement& placement) const
{
    if (const auto art = GetRandomImageFromFolder(subFolder))
        picture = Overlay(std::move(picture), *art, placement);
}

std::optional<Pixels> PolaroidShare::GetRandomImageFromFolder(const char* subFolder) const
{
    // The fallback works for each subfolder by itself: an event may bring only its own frame and
    // take the rest from the general theme.
    for (const std::string& theme : {m_config->eventName, std::string("General")}) {
        const std::string folder = Format("Social/Sharing/{0}/{1}", theme, subFolder);
        const auto files = engine::content::ListAssets(folder, "");
        if (files.empty())
            continue;
        const std::string path =
            folder + "/" + files[size_t(engine::data::Random::Shared().Next(int(files.size())))];
        return engine::render::Sprite(path, engine::content::ReadAsset(path).value_or("")).ReadPixels();
    }
    return std::nullopt;
}

// An Error while encoding or writing is logged and becomes false, so the caller needs no handler
// for it.
bool PolaroidShare::SaveTextureAsPNG(const std::string& fileName, const Pixels& texture)
{
    try {
        engine::data::WriteFile(fileName, engine::render::EncodePng(texture));
        return true;
    } catch (const Error& error) {
        LogWarning(std::string("The image to share can't be saved: ") + error.what());
        return false;
    }
}

}
