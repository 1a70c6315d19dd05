#pragma once

#include "common/social/ShareImages.h"

#include <string>
#include <vector>

namespace common {

// The configuration from which a sharer builds its image. Its template sets the fields.
class SharingConfig final : public Component {
    COMPONENT(SharingConfig)

public:
    std::string eventName; // of the analytics event, and of the theme that is tried before the general one
    Ref<SceneObject> croppingArea;
    Ref<ui::Image> croppedImageHolderForTests;
    std::vector<SpritePointer> stickers;
    std::string caption;
    float rotateAngle = 0;
    bool useScreenshot = true;
    bool useFrame = false;
    bool useBackground = false;
    bool useSticker = false;
    bool rotateImage = false;
    bool isVideo = false;
    bool preferSelfieIfAvailable = false;

    // In the data folder.
    std::string shareFileName = "screenshot.png";
    std::string stickerFileName = "sticker.png";

    // Set when the sharer is configured.
    std::string userID;
    std::string invitingURL;
};

// Makes the image of a story: a part of the screen, in a frame, on a background with the game's logo. The art
// lies below assets/Social/Sharing, by theme; whatever is missing there is left out.
class PolaroidShare {
public:
    struct Options {
        bool useSwipeAssets = false;
        bool rotateImage = false;
    };

    PolaroidShare(Ref<SharingConfig> config, Options options)
        : m_config(std::move(config)), m_options(options)
    {
    }

    // Replaces the image file, and returns whether that has worked. Call it at the end of a frame.
    bool CreateImageFileMedia() const;
    Pixels Compose(Pixels picture) const;

    static bool SaveTextureAsPNG(const std::string& fileName, const Pixels& texture);

private:
    Pixels CropScreenshot() const;
    Pixels Frame(Pixels picture) const;
    Pixels LayOnBackground(Pixels picture) const;
    void AddArt(Pixels& picture, const char* subFolder, const OverlayPlacement& placement) const;
    std::optional<Pixels> GetRandomImageFromFolder(const char* subFolder) const;

    Ref<SharingConfig> m_config;
    Options m_options;
};

}
