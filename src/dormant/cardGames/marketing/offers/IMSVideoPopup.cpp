/*
 * Steers the shared StreamedVideo player through the life of a popup. Show displays the loader,
 * the end of the entrance animation loads and starts the video, Started reveals the picture, and
 * Ended closes the popup. m_isPlaying records that this popup has started the player, and decides
 * whether it may pause or resume it.
 */
#include "dormant/cardGames/marketing/offers/IMSVideoPopup.h"

#include "common/marketing/IMSController.h"
#include "common/services/BackgroundController.h"
#include "engine/device/StreamedVideo.h"

namespace cardGames {

using engine::device::StreamedVideo;

REGISTER_COMPONENT(IMSVideoPopup, m_accessToken, m_loader, m_videoContent, OnVideoClick)

namespace {

constexpr int videoHeight = 720;

}

void IMSVideoPopup::OnFirstFrame()
{
    PopupBase::OnFirstFrame();
    const auto player = StreamedVideo::Instance();
    player->SignIn(m_accessToken);
    player->Started.Add(this, [this] { ShowVideo(true); });
    player->Ended.Add(this, &IMSVideoPopup::OnClose);
    const auto background = BackgroundController::Instance();
    background->OnGoingToBackground.Add(this, &IMSVideoPopup::OnBackground);
    background->OnBackFromBackground.Add(this, &IMSVideoPopup::OnForeground);
}

void IMSVideoPopup::Init(std::string videoUrl, MarketingData::ZonePointer iZone)
{
    m_iZone = std::move(iZone);
    // Reads m_iZone, since iZone is empty after the move. Without an address or a zone parameter
    // the result is empty, and no video is loaded.
    m_videoUrl = videoUrl.empty() && m_iZone ? m_iZone->OptionalParam("videoUrl").value_or("") : videoUrl;
}

void IMSVideoPopup::Show(PopupManager* manager)
{
    PopupBase::Show(manager);
    ShowVideo(false);
}

void IMSVideoPopup::ShowVideo(bool hasStarted)
{
    m_loader->SetActive(!hasStarted);
    // The content is hidden by its alpha and stays active while the loader is shown.
    m_videoContent->SetAlpha(hasStarted ? 1 : 0);
}

void IMSVideoPopup::OnEnterAnimDone()
{
    PopupBase::OnEnterAnimDone();
    // Without an address nothing plays, so neither Started nor Ended can be expected, and the
    // loader stays.
    if (m_videoUrl.empty())
        return;
    m_isPlaying = true;
    StreamedVideo::Instance()->Load(m_videoUrl, videoHeight);
    StreamedVideo::Instance()->Play();
}

void IMSVideoPopup::Close()
{
    // The exchange clears the flag, so a second call does not pause again and a later return from
    // the background does not resume the video.
    if (std::exchange(m_isPlaying, false))
        StreamedVideo::Instance()->Pause();
    PopupBase::Close();
}

void IMSVideoPopup::OnVideoClick()
{
    // A click during closing is ignored, so the zone's action does not run again.
    if (!m_iZone || IsClosing())
        return;
    OnClose();
    IMSController::Instance()->ExecuteAction(m_iZone, 0);
}

void IMSVideoPopup::OnBackground()
{
    // The flag stays true through this pause; OnForeground relies on it to know that there is a
    // video to resume. After a session timeout the video stays paused.
    if (m_isPlaying)
        StreamedVideo::Instance()->Pause();
}

void IMSVideoPopup::OnForeground(bool sessionTimeout, TimeSpan)
{
    if (m_isPlaying && !sessionTimeout)
        StreamedVideo::Instance()->Play();
}

}
