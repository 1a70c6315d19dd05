/*
 * Configures the share buttons and carries out a click on them. Config stores the handlers and
 * registers GetInvitingURL, which fills in the link once the remote settings are loaded. A click
 * then starts two coroutines: one reports the click, the other creates the image, passes through
 * OnImageMade and reports the end. These steps share the sharing configuration, so Config has to
 * come before the first click.
 */
#include "common/social/Sharers.h"

#include "common/base/Log.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "common/services/LocalDataController.h"
#include "engine/data/Files.h"
#include "engine/data/Random.h"

namespace common {

namespace {

constexpr double clickEventDelay = 0.01;

}

REGISTER_COMPONENT(ImageSharer, sharingConfig, OnClick)
REGISTER_COMPONENT(InstagramSharer)
REGISTER_COMPONENT(SnapchatSharer)
REGISTER_COMPONENT(CropTestSharer)
REGISTER_COMPONENT(CropTestSharer2)

void ImageSharer::Config(const std::string& userID, SocialClickDelegate onStartClick,
                         SocialClickDelegate onEndClick, const std::string& refCode)
{
    // This comes before the early return, so that a button whose app is missing is disabled too.
    if (const auto button = Object()->GetBelow<ui::Button>(true))
        button->SetInteractable(IsAppInstalled());
    if (!IsAppInstalled())
        return;
    LogToConsole(LogLevel::Log, "Images can be shared through " + ChannelName());
    sharingConfig->userID = userID;
    m_refCode = refCode;
    m_onClickHandler = std::move(onStartClick);
    m_onEndHandler = std::move(onEndClick);
    const auto settings = LocalDataController::Instance();
    // Removing the listener first keeps a repeated Config from registering it twice.
    settings->RemoveRemoteSettingsLoadedListener(this, &ImageSharer::GetInvitingURL);
    settings->AddRemoteSettingsLoadedListener(this, &ImageSharer::GetInvitingURL);
}

void ImageSharer::GetInvitingURL()
{
    // The setting is a template: {0} is the channel name, {1} the user ID and {2} the stored code.
    sharingConfig->invitingURL = Format(LocalDataController::Instance()->GetSetting("InviteLink", ""),
                                        ChannelName(), sharingConfig->userID, m_refCode);
}

void ImageSharer::OnClick()
{
    // RaiseClick waits before it calls the handler, so Share is started without waiting for the
    // listener. The click is reported even if CanShare refuses.
    RaiseClick();
    if (CanShare())
        Share();
}

Task<> ImageSharer::RaiseClick()
{
    co_await Seconds(clickEventDelay);
    if (m_onClickHandler)
        m_onClickHandler();
}

Task<> ImageSharer::Share()
{
    // The holder can still show the image of an earlier test, which would otherwise appear in the
    // new one.
    const auto holder = sharingConfig->croppedImageHolderForTests;
    if (holder)
        holder->Object()->SetActive(false);
    co_await EndOfFrame();
    if (!PolaroidShare(sharingConfig, ImageOptions()).CreateImageFileMedia())
        co_return;
    OnImageMade();
    // The completion is never reported before the click.
    co_await Seconds(clickEventDelay);
    if (m_onEndHandler)
        m_onEndHandler();
}

void ImageSharer::OnImageMade()
{
    const auto& stickers = sharingConfig->stickers;
    if (!sharingConfig->useSticker || stickers.empty())
        return;
    const auto& sticker = stickers[size_t(engine::data::Random::Shared().Next(int(stickers.size())))];
    PolaroidShare::SaveTextureAsPNG(sharingConfig->stickerFileName, sticker->ReadPixels());
}

void ImageSharer::OnShareComplete(bool success, const std::string& error)
{
    LogToConsole(LogLevel::Log, ChannelName() + (success ? " has shared the image"
                                                         : " could not share the image: " + error));
    AnalyticsController::Instance()->LogEvent(sharingConfig->eventName, {{"type", ChannelName()}});
}

// Takes the place of the sticker step: it reads the image back from its file and shows it in the
// holder that Share has hidden.
void CropTestSharer::OnImageMade()
{
    const std::string& name = sharingConfig->shareFileName;
    const auto holder = sharingConfig->croppedImageHolderForTests;
    holder->SetSprite(std::make_shared<engine::render::Sprite>(name, engine::data::ReadFile(name).value()));
    holder->SetNativeSize();
    holder->Object()->SetActive(true);
}

}
