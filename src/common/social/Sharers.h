// The buttons that share an image of the screen, one class for each channel.
#pragma once

#include "common/social/PolaroidShare.h"
#include "common/social/SharerBase.h"

namespace common {

// It stays disabled until Config, and permanently if the channel's app is missing.
class ImageSharer : public SharerBase {
    COMPONENT(ImageSharer)

public:
    void Config(const std::string& userID, SocialClickDelegate onStartClick, SocialClickDelegate onEndClick,
                const std::string& refCode) override;
    // Makes the image from the end of this frame, and only then tells the listener of the click.
    void OnClick();
    // The other app reports the result of sharing the story here.
    void OnShareComplete(bool success, const std::string& error);

    std::string ChannelName() const { return engine::NameOf(SocialChannel()); }
    virtual bool IsAppInstalled() const = 0;

    Ref<SharingConfig> sharingConfig;

protected:
    virtual bool CanShare() const { return !sharingConfig->isVideo; }
    virtual PolaroidShare::Options ImageOptions() const { return {}; }
    virtual void OnImageMade();

private:
    void GetInvitingURL();
    Task<> Share();
    Task<> RaiseClick();

    std::string m_refCode;
    SocialClickDelegate m_onClickHandler;
    SocialClickDelegate m_onEndHandler;
};

// No desktop app accepts a story.
class InstagramSharer final : public ImageSharer {
    COMPONENT(InstagramSharer)

public:
    ChannelOptions SocialChannel() const override { return ChannelOptions::Instagram; }
    bool IsAppInstalled() const override { return false; }
};

class SnapchatSharer final : public ImageSharer {
    COMPONENT(SnapchatSharer)

public:
    ChannelOptions SocialChannel() const override { return ChannelOptions::Snapchat; }
    bool IsAppInstalled() const override { return false; }

private:
    bool CanShare() const override
    {
        return ImageSharer::CanShare() && !sharingConfig->preferSelfieIfAvailable;
    }
    PolaroidShare::Options ImageOptions() const override { return {.useSwipeAssets = true}; }
};

// For testers: shows the finished image in the configuration's holder, and sends nothing.
class CropTestSharer : public ImageSharer {
    COMPONENT(CropTestSharer)

public:
    ChannelOptions SocialChannel() const override { return ChannelOptions::TestCropping; }
    bool IsAppInstalled() const override { return true; }

private:
    PolaroidShare::Options ImageOptions() const override { return {.useSwipeAssets = true}; }
    void OnImageMade() override;
};

// The same with the plain bottom banner.
class CropTestSharer2 final : public CropTestSharer {
    COMPONENT(CropTestSharer2)

    PolaroidShare::Options ImageOptions() const override { return {}; }
};

}
