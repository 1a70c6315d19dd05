/*
 * Follows the feature's button on the screen and keeps the hole in the dark layer, the clickable
 * spot and the tip aligned with it in every frame. It leaves in two ways: Close gives up input and
 * the back key and then exits, while an overlay or the game scene removes it at once. OpenFeature
 * closes first, then runs a campaign's banner action or, failing that, presses the button.
 */
#include "rummy/tutorial/LobbyIntroduction.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/popups/OverlaysManager.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/scene/Screen.h"
#include "rummy/lobby/LobbyLeftPanelView.h"
#include "rummy/lobby/footer/LobbyFooterBaseButton.h"
#include "rummy/lobby/footer/LobbyFooterController.h"

namespace rummy {

REGISTER_COMPONENT(LobbyIntroduction, m_feature, m_bannerLocation, m_tip, m_tail, m_mask, m_spot, OpenFeature,
                   Close)

namespace {
constexpr float gap = 20;  // to the target
constexpr float edge = 36; // of the screen
constexpr float tailInset = 46;
}

void LobbyIntroduction::OnCreated()
{
    AndroidBackButtonListener::Instance()->Capture(this, [this] { Close(); });
    PopupManager::Instance()->OnPopupShown.Add(this, [this] { Close(); }); // which would lie below the tip
    OverlaysManager::Instance()->OnOverlayShown.Add(this, [this](bool isShown) {
        if (isShown) // such as the start screen, when the player signs in again
            Remove();
    });
}

// The lobby can be used again before the last of it has faded out.
void LobbyIntroduction::Close()
{
    Get<ui::CanvasGroup>()->SetTakesInput(false);
    AndroidBackButtonListener::Instance()->Release(this);
    Exit();
}

// The footer is searched first, then the left panel. The result is null if neither has the button,
// and callers must allow for that.
Ref<SceneObject> LobbyIntroduction::Target() const
{
    const auto footer = LobbyFooterController::Instance();
    if (const auto button = footer ? footer->ButtonOf(m_feature) : nullptr)
        return button;
    const auto feature = Feature::Find(m_feature);
    const auto panel = engine::FindFirst<LobbyLeftPanelView>();
    return feature && feature->About().button.isInLeftPanel && panel ? panel->BattlePassHolder() : nullptr;
}

void LobbyIntroduction::OpenFeature()
{
    Close();
    const auto marketing = IMSController::Instance();
    if (const auto banner = marketing->GetFirstIZoneByLocationIfExists(m_bannerLocation))
        return marketing->ExecuteAction(banner, 0);
    const auto target = Target();
    if (const auto button = target ? target->GetBelow<LobbyFooterBaseButton>() : nullptr)
        button->Press();
}

// It lies among the overlays, which outlast the lobby's scene.
void LobbyIntroduction::OnFrame()
{
    if (IsGameSceneActive())
        return Remove();
    const auto target = Target();
    // The mask is told even of a missing target, while the spot and the tip keep their last places
    // until the button is back.
    m_mask->SetHole(target);
    if (!target)
        return;
    const Rect button = engine::Screen::BoundsOf(*target);
    m_spot->SetPosition(engine::Screen::ToWorld(button.Centre()));
    m_spot->SetSize({button.width, button.height});
    PlaceTip(button);
}

// The tip stands on that side of the button which has more room.
void LobbyIntroduction::PlaceTip(const Rect& button)
{
    // Heights grow upwards here, so a button in the lower half has its tip above it.
    const Vector2 screen = engine::Screen::Size();
    const float half = m_tip->Width() / 2;
    // Keeps the whole tip on the screen: on a width of 1920, a tip of 600 for a button at 50 is
    // centred at 336. The tip and both edges must fit the screen, or the clamp's limits would
    // cross.
    const float x = std::clamp(button.Centre().x, edge + half, screen.x - edge - half);
    const bool isAbove = button.Centre().y < screen.y / 2;

    m_tip->SetPivot({0.5F, isAbove ? 0.F : 1.F});
    m_tip->SetPosition(engine::Screen::ToWorld({x, isAbove ? button.Top() + gap : button.y - gap}));
    const float side = isAbove ? -1.F : 1.F;
    // The tail points at the button, not at the tip's centre, but keeps clear of the corners. In
    // the same example the button lies 286 to the left and the tail stops at 254.
    const float tailX = std::clamp(button.Centre().x - x, tailInset - half, half - tailInset);
    m_tail->SetLocalPosition({tailX, side * (m_tip->Height() / 2 + 7), 0});
    // Turns the tail over when the tip stands below the button.
    m_tail->SetLocalScale({1, -side, 1});
}

}
