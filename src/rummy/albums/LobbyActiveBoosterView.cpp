#include "rummy/albums/LobbyActiveBoosterView.h"

#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "foundation/DateUtils.h"

namespace rummy {

REGISTER_COMPONENT(LobbyActiveBoosterView, m_holder, m_timerText, m_boosterImage, m_boosterTypesImages)

void LobbyActiveBoosterView::OnCreated()
{
    if (const auto albums = CardGamesCollectiblesController::Instance())
        albums->OnAlbumBoosterArrived.Add(this, &LobbyActiveBoosterView::RefreshTimer);
    RefreshTimer();
}

// It is a component above the part that it hides, so that its countdown goes on.
void LobbyActiveBoosterView::RefreshTimer()
{
    const auto albums = CardGamesCollectiblesController::Instance();
    const BoosterUserData* booster = albums ? albums->ActiveBooster() : nullptr;
    m_boosterTimerRoutine.Stop();
    m_holder->SetActive(booster != nullptr);
    if (!booster)
        return;
    const size_t type = size_t(std::clamp(booster->boosterId, 1, int32_t(m_boosterTypesImages.size())) - 1);
    m_boosterImage->SetSprite(m_boosterTypesImages[type]);
    const int64_t left = booster->boosterExpiration - DateUtils::UnixTimestamp();
    m_boosterTimerRoutine =
        DateUtils::RunTimer(*this, TimeSpan::FromSeconds(double(left)), m_timerText, "", [this] {
            m_holder->SetActive(false);
            CardGamesCollectiblesController::Instance()->RefreshUserBooster();
        });
}

}
