#include "rummy/tutorial/LobbyIntroduction.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/marketing/IMSController.h"
#include "common/popups/PopupManager.h"
#include "common/services/AndroidBackButtonListener.h"
#include "engine/scene/Screen.h"
#include "rummy/lobby/LobbyLeftPanelView.h"
#include "rummy/lobby/footer/LobbyFooterController.h"

namespace rummy {

REGISTER_COMPONENT(LobbyIntroduction, m_feature, m_bannerLocation, m_tail, OpenFeature)

namespace {
constexpr float gap = 20;  // to the target
constexpr float edge = 36; // of the screen
constexpr float tailInset = 46;
}

void LobbyIntroduction::OnCreated()
{
    AndroidBackButtonListener::Instance()->Capture(this, [this] { Leave(); });
    PopupManager::Instance()->OnPopupShown.Add(this, [this] { Leave(); }); // which would lie below the tip
}

void LobbyIntroduction::Leave()
{
    AndroidBackButtonListener::Instance()->Release(this);
    Exit();
}

Ref<SceneObject> LobbyIntroduction::Target() const
{
    if (m_target)
        return m_target;
    const auto footer = LobbyFooterController::Instance();
    if (const auto button = footer ? footer->ButtonOf(m_feature) : nullptr)
        return button;
    const auto feature = Feature::Find(m_feature);
    const auto panel = engine::FindFirst<LobbyLeftPanelView>();
    return feature && feature->About().button.isInLeftPanel && panel ? panel->BattlePassHolder() : nullptr;
}

void LobbyIntroduction::OpenFeature()
{
    Leave();
    const auto marketing = IMSController::Instance();
    if (const auto banner = marketing->GetFirstIZoneByLocationIfExists(m_bannerLocation))
        return marketing->ExecuteAction(banner, 0);
    const auto target = Target();
    if (const auto button = target ? target->GetBelow<ui::Button>() : nullptr)
        button->Click();
}

// The tip lies among the overlays, which outlast the lobby's scene. It stands on that side of its target
// which has more room.
void LobbyIntroduction::OnFrame()
{
    if (IsGameSceneActive())
        return Remove();
    const auto target = Target();
    if (!target)
        return;
    const Rect button = engine::Screen::BoundsOf(*target);
    const Vector2 screen = engine::Screen::Size();
    const float half = Object()->Width() / 2;
    const float x = std::clamp(button.Centre().x, edge + half, screen.x - edge - half);
    const bool isAbove = button.Centre().y < screen.y / 2;

    Object()->SetPivot({0.5F, isAbove ? 0.F : 1.F});
    Object()->SetPosition(engine::Screen::ToWorld({x, isAbove ? button.Top() + gap : button.y - gap}));
    const float side = isAbove ? -1.F : 1.F;
    const float tailX = std::clamp(button.Centre().x - x, tailInset - half, half - tailInset);
    m_tail->SetLocalPosition({tailX, side * (Object()->Height() / 2 + 7), 0});
    m_tail->SetLocalScale({1, -side, 1});
}

}
