#include "cardGames/table/TableBannerView.h"

#include "cardGames/endGame/EndOfMatch.h"
#include "cardGames/models/ModelManager.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LineGroup.h"

namespace cardGames {

using ui::Canvas;

REGISTER_COMPONENT(TableBannerView, m_holders, m_bannerContainer, m_closeBanner, m_tooltipLimit, Init,
                   ResetPanels, Button_CloseTooltip)

void TableBannerView::OnCreated()
{
    m_holderStartingLocation = m_bannerContainer->Object()->AnchoredPosition();
    EndOfMatch::Covering.Add(this, [this](bool areResultsShown) {
        if (areResultsShown)
            TurnToResults();
    });
}

bool TableBannerView::IsNoMetaYet()
{
    const auto models = ModelManager::Instance();
    return models && models->m_user && models->m_user->IsBeginner();
}

void TableBannerView::Init(bool isFromLoseFocus)
{
    ResetPanels();
    if (IsNoMetaYet())
        return;
    m_closeBanner->SetActive(false);
    SetPanels(isFromLoseFocus);

    // A panel may have shifted the strip to make room for itself.
    auto padding = m_bannerContainer->Padding();
    padding.left = 0;
    m_bannerContainer->SetPadding(padding);
    m_bannerContainer->Object()->SetAnchoredPosition(m_holderStartingLocation);
}

void TableBannerView::ResetPanels()
{
    for (const auto& [feature, holder] : m_holders)
        holder->SetActive(false);
}

void TableBannerView::SetPanels(bool isFromLoseFocus)
{
    constexpr auto state = MetaFeatureService::PlayerGameState::InGame;
    const MetaFeatureService service;
    int left = service.GetAllowedPanelsByState(state);
    for (const MetaFeatures feature : service.GetGameStatePanelPriorities(state))
        if (left > 0 && SetPanel(feature, isFromLoseFocus))
            --left;
}

void TableBannerView::TurnToResults()
{
    if (IsNoMetaYet())
        return;
    constexpr auto state = MetaFeatureService::PlayerGameState::EndGame;
    const MetaFeatureService service;
    const auto isShown = [this](MetaFeatures feature) {
        return m_holders[engine::NameOf(feature)]->IsActive();
    };
    int left =
        service.GetAllowedPanelsByState(state) -
        int(std::ranges::count_if(m_holders, [](const auto& entry) { return entry.second->IsActive(); }));
    for (const MetaFeatures feature : service.GetGameStatePanelPriorities(state))
        if (left > 0 && !isShown(feature) && SetPanel(feature, false))
            --left;
    for (const auto& [feature, holder] : m_holders)
        if (const auto panel = holder->IsActive() ? holder->GetBelow<MetaPanel>() : nullptr)
            panel->OnResults();
}

bool TableBannerView::SetPanel(MetaFeatures feature, bool isFromLoseFocus)
{
    const auto panel = PanelOf<MetaPanel>(feature);
    if (!panel || !panel->IsLive())
        return false;
    if (feature == MetaFeatures::Topical || feature == MetaFeatures::DailyMissions ||
        feature == MetaFeatures::Picker)
        panel->HideUnclaimedNotification();
    m_holders[engine::NameOf(feature)]->SetActive(true);
    panel->OnRound(isFromLoseFocus);
    return true;
}

Ref<SceneObject> TableBannerView::HolderOf(MetaFeatures feature) const
{
    const auto holder = m_holders.find(engine::NameOf(feature));
    return holder != m_holders.end() && holder->second->IsShown() ? holder->second : nullptr;
}

void TableBannerView::TurnOff()
{
    Object()->SetActive(false);
}

void TableBannerView::HandleBannerClearButton(bool show)
{
    m_closeBanner->SetActive(show);
}

void TableBannerView::Button_CloseTooltip()
{
    OnCloseClicked.Raise();
    m_closeBanner->SetActive(false);
}

void TableBannerView::CloseAllTooltips()
{
    for (const auto& [feature, holder] : m_holders)
        if (const auto panel = holder->GetBelow<MetaPanel>(true))
            panel->UpdateModel();
}

void TableBannerView::PlaceTooltip(SceneObject& tooltip) const
{
    const Rect bounds = engine::Screen::BoundsOf(tooltip);
    const float excess = bounds.Right() - engine::Screen::Size().x / 2 - m_tooltipLimit;
    if (m_tooltipLimit > 0 && excess > 0)
        tooltip.SetAnchoredPosition(tooltip.AnchoredPosition() - Vector2{excess, 0});
}

void TableBannerView::OverrideSortingOrderForQuestAndMission(int sortingOrder)
{
    for (const auto* feature : {"Quest", "DailyMissions"}) {
        const auto holder = m_holders.find(feature);
        if (holder == m_holders.end())
            continue;
        const auto layers = holder->second->GetAllBelow<Canvas>(true);
        const int base = layers.empty() ? 0 : layers.front()->Order();
        for (const auto& layer : layers)
            layer->SetOrder(sortingOrder + layer->Order() - base);
    }
}

}
