/*
 * Feeds a lobby footer button from the current collectibles album. The shared controller holds the
 * album and nothing of it is kept here, so the methods fetch it again when they need it. Arriving
 * lobby data drives the button: it is updated while an album exists and ended once there is none.
 * An album that hasn't begun still counts as active, but it is set to coming soon and has no time
 * left to count.
 */
#include "rummy/albums/LobbyFooterAlbumButton.h"

#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "common/base/DateUtils.h"
#include "common/content/DynamicFilesLoader.h"
#include "rummy/lobby/footer/FooterWidgets.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterAlbumButton)

namespace {

constexpr float progressToShow = 0.6F;

// Gives null both without a controller and without an album, so one check covers both cases.
std::shared_ptr<CollectiblesAlbumModel> ShownAlbum()
{
    const auto albums = CardGamesCollectiblesController::Instance();
    return albums ? albums->GetCurrentAlbum() : nullptr;
}

}

int LobbyFooterAlbumButton::GetMinLevel() const
{
    return CardGamesCollectiblesController::GetMinLevel();
}

bool LobbyFooterAlbumButton::IsFeatureActive() const
{
    return bool(ShownAlbum());
}

void LobbyFooterAlbumButton::ListenForActivation()
{
    CardGamesCollectiblesController::Instance()->OnCollectibleLobbyDataArrived.Add(
        this, &LobbyFooterAlbumButton::CheckActivation);
}

void LobbyFooterAlbumButton::SetListeners()
{
    CardGamesCollectiblesController::Instance()->OnCollectibleLobbyDataArrived.Add(this, [this] {
        if (IsFeatureActive())
            UpdateButton();
        else
            HandlePlanEnded();
    });
}

void LobbyFooterAlbumButton::OnClick()
{
    ReportClick("Album");
    using Controller = CardGamesCollectiblesController;
    Controller::Instance()->ShowAlbumPopup(Controller::AddMode::ShowAndRemove,
                                           Controller::StartingPage::Main);
}

void LobbyFooterAlbumButton::SetToOpen()
{
    // The base runs first, so that an album that hasn't begun can still change the open state to
    // coming soon.
    LobbyFooterBaseButton::SetToOpen();
    if (const auto album = ShownAlbum(); album && !album->HasBegun())
        SetToComingSoon();
}

int64_t LobbyFooterAlbumButton::GetRemainingSeconds() const
{
    const auto album = ShownAlbum();
    return album && album->HasBegun() ? album->endDate - DateUtils::UnixTimestamp() : 0;
}

void LobbyFooterAlbumButton::InitializeNotifications()
{
    const auto album = ShownAlbum();
    m_notificationBadge->SetNotification(album ? album->NumberOfPacks() : 0);
}

void LobbyFooterAlbumButton::SetProgressBar()
{
    const auto album = ShownAlbum();
    // The check for zero guards the division, and the casts keep the fraction: 12 of 48 cards give
    // 0.25, where whole numbers would give 0.
    const float progress = album && album->totalNumberOfCards > 0
                               ? float(album->collectedNumberOfCards) / float(album->totalNumberOfCards)
                               : 0;
    m_progressBar->InitializeWithProgressionPercent(progress, progressToShow);
}

void LobbyFooterAlbumButton::SetButtonImage()
{
    if (const auto album = ShownAlbum())
        m_buttonImage->SetSprite(DynamicFilesLoader::Instance()->GetAlbumFooterSprite(album->clientAsset));
}

}
