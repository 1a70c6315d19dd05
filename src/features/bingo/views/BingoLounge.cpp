/*
 * Switches the bingo screen between normal play, choosing a target for a booster, and a completed
 * card that waits to be collected. The last two raise the dark layer and fade the controls out,
 * and leaving them undoes both. A waiting card outranks a selection, so the end of a selection
 * must not bring the controls back.
 */
#include "features/bingo/views/BingoLounge.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoLounge, controls, cards, cannon, miniTiers, duplicationBar, requiredTiers,
                   planCollection, overlay, boosterButtons, delivery, balls, m_darkLayer, m_planPrize,
                   m_closeButton, m_boosterPanels, ExitFeature, OpenInfo, BuyItems, BuyGems, CollectPlan,
                   PlaySound, OnDarkLayerClick)
REGISTER_COMPONENT(BingoSoundCalls, PlaySound)

namespace {

constexpr double darkening = 0.5; // seconds

}

Ref<BingoBoosterView> BingoLounge::PanelOf(std::string_view booster) const
{
    // Needs a name that one of the panels carries, since the search result is dereferenced
    // directly.
    return *std::ranges::find(m_boosterPanels, booster, [](const auto& panel) { return panel->booster; });
}

void BingoLounge::ShowDarkLayer(bool isShown)
{
    // Input switches at once while the fade takes half a second, so a vanishing layer no longer
    // catches presses.
    m_darkLayer->SetTakesInput(isShown);
    motion::Fade(m_darkLayer, isShown ? 1.0F : 0.0F, darkening);
}

void BingoLounge::ShowWaitingToCollect(bool isWaiting)
{
    ShowDarkLayer(isWaiting);
    if (isWaiting)
        controls->FadeOut({{m_planPrize, false}, {m_closeButton, true}});
    else
        controls->FadeIn();
}

void BingoLounge::ShowBoosterSelection(std::string_view booster)
{
    boosterButtons->Button(booster)->SetSelected(true);
    PanelOf(booster)->Show(true);
    ShowDarkLayer(true);
    controls->FadeOut(
        {{boosterButtons->Button(booster)->Object(), true}, {m_closeButton, true}, {cards->Arrows(), true}});
    cards->SetBoosterSelectionState(true);
}

void BingoLounge::HideBoosterSelection(std::string_view booster)
{
    boosterButtons->Button(booster)->SetSelected(false);
    PanelOf(booster)->Show(false);
    cards->SetBoosterSelectionState(false);
    if (m_controller->IsWaitingToCollect())
        return;
    ShowDarkLayer(false);
    controls->FadeIn();
}

void BingoLounge::OnDarkLayerClick()
{
    if (m_controller->IsInteractable())
        m_controller->DisableBoosterSelection();
}

void BingoLounge::OnDisabled()
{
    // The view can be disabled before it has received a controller.
    if (m_controller)
        m_controller->BaseFeature()->StopSound("bingo_ambient");
}

}
