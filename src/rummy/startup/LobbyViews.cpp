#include "rummy/startup/LobbyViews.h"

#include "cardGames/models/ModelManager.h"
#include "cardGames/platform/signIn/SignInProvider.h"
#include "common/popups/ViewManager.h"
#include "rummy/startup/LobbyLeftSocialButtonView.h"

namespace rummy {

namespace {

constexpr int firstLevelWithoutSignInButtons = 50;

}

void LobbyViews::Fill()
{
    ViewManager::Instance()->ReadAndSetScalerInfo();
}

void LobbyViews::RefreshAfterMatch() {}

void LobbyViews::LoadHolidayLayers() {}

void LobbyViews::UpdateHeader() {}

void LobbyViews::UpdateProgressBarAvatar() {}

void LobbyViews::ShowSignedInIndicator() {}

void LobbyViews::SetSocialButtonsState()
{
    const auto user = ModelManager::Instance()->m_user;
    if (const auto buttons = LobbyLeftSocialButtonView::Instance(); buttons && user)
        buttons->SetSocialButtonsState(SignIns::IsGuest() && user->GetLevel() < firstLevelWithoutSignInButtons);
}

}
