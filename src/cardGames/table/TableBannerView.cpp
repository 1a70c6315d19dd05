/*
 * Fills a strip at the table with panels of the features, first for the round and then for the
 * results. Places are created once, hidden, and sorted by position; Init shows those that fit the
 * round, and the end of the match adds those for the results. Feature data that arrives during a
 * round can still fill a hidden place. m_isInRound guards that path, so it is set only while a
 * round's strip is up.
 */
#include "cardGames/table/TableBannerView.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/FeaturePlace.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/models/ModelManager.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/LineGroup.h"

namespace cardGames {

REGISTER_COMPONENT(StripPlace, position, number, isForResults)
REGISTER_COMPONENT(TableBannerView, m_bannerContainer, m_closeBanner, m_tooltipLimit, Init, ResetPanels,
                   OnCloseTooltip)

void TableBannerView::OnCreated()
{
    AddPlaces();
    m_holderStartingLocation = m_bannerContainer->Object()->AnchoredPosition();
    EndOfMatch::Covering.Add(this, [this](bool areResultsShown) {
        if (areResultsShown)
            TurnToResults();
    });
}

void TableBannerView::AddPlaces()
{
    const auto strip = m_bannerContainer->Object();
    for (const auto& feature : Feature::All()) {
        const auto& [name, panel] = std::tie(feature->About().name, feature->About().panel);
        // A feature without a strip view gets no place, so PlaceOf returns null for it.
        const TemplatePointer* view = FeaturePlace::views.Find("Strip/" + name);
        if (!view)
            continue;
        const auto place = Template::Make("table/StripPlace", strip)->Get<StripPlace>();
        place->Object()->SetName(name);
        place->position = panel.position;
        place->number = panel.number;
        place->isForResults = panel.isForResults;
        (*view)->Make(place->Object());
        // A panel may not be live when the round starts. Its data gives it another chance, for
        // this place alone and within the same limit.
        feature->OnData.Add(this, [this, place] {
            if (m_isInRound && !place->Object()->IsActive())
                SetPanels(State::InGame, true, place);
        });
    }
    m_places = strip->GetAllBelow<StripPlace>(true);
    // Sibling order decides the order in the strip. Moving each place to the end in sorted order
    // leaves them arranged by position, and equal positions keep the order they were found in.
    std::ranges::stable_sort(m_places, {}, [](const auto& place) { return place->position; });
    for (const auto& place : m_places)
        place->Object()->SetLastSibling();
}

bool TableBannerView::IsNoMetaYet()
{
    const auto models = ModelManager::Instance();
    return models && models->user && models->user->IsBeginner();
}

void TableBannerView::Init(bool isFromLoseFocus)
{
    ResetPanels();
    // Beginners keep an empty strip. As m_isInRound stays false, later data doesn't fill it
    // either.
    if (IsNoMetaYet())
        return;
    m_closeBanner->SetActive(false);
    SetPanels(State::InGame, isFromLoseFocus);
    m_isInRound = true;

    // A panel may have shifted the strip to make room for itself.
    auto padding = m_bannerContainer->Padding();
    padding.left = 0;
    m_bannerContainer->SetPadding(padding);
    m_bannerContainer->Object()->SetAnchoredPosition(m_holderStartingLocation);
}

void TableBannerView::ResetPanels()
{
    m_isInRound = false;
    for (const auto& place : m_places)
        place->Object()->SetActive(false);
}

std::vector<Ref<StripPlace>> TableBannerView::PlacesFor(State state) const
{
    std::vector<Ref<StripPlace>> places;
    // Configured numbers decide both which places may show and which come first. Without them,
    // places are picked by isForResults, in strip order. A list that is present but empty yields
    // no places.
    if (const auto numbers = MetaFeatureService().GetGameStatePanelPriorities(state)) {
        for (const int number : *numbers)
            std::ranges::copy_if(m_places, std::back_inserter(places),
                                 [=](const auto& place) { return place->number == number; });
    } else {
        const bool areResults = state == State::EndGame;
        std::ranges::copy_if(m_places, std::back_inserter(places),
                             [=](const auto& place) { return place->isForResults == areResults; });
    }
    return places;
}

// Those that are shown stay.
void TableBannerView::SetPanels(State state, bool isFromLoseFocus, const Ref<StripPlace>& only)
{
    // The limit covers all filled places, including those left from the round. With a limit of 3
    // and two panels still shown, only one more fits. A place whose panel isn't live uses up
    // nothing, since the count is taken anew each time.
    const int limit = MetaFeatureService().GetAllowedPanelsByState(state);
    for (const auto& place : PlacesFor(state))
        if ((!only || place == only) && !place->Object()->IsActive() && CountFilled() < limit)
            Fill(*place->Object(), isFromLoseFocus);
}

void TableBannerView::TurnToResults()
{
    m_isInRound = false;
    if (IsNoMetaYet())
        return;
    SetPanels(State::EndGame, false);
    // Runs after SetPanels, so panels kept from the round and those just added all learn of the
    // results.
    for (const auto& place : m_places)
        if (const auto panel = place->Object()->IsActive() ? place->Object()->GetBelow<MetaPanel>() : nullptr)
            panel->OnResults();
}

int TableBannerView::CountFilled() const
{
    return int(
        std::ranges::count_if(m_places, [](const auto& place) { return place->Object()->IsActive(); }));
}

bool TableBannerView::Fill(SceneObject& place, bool isFromLoseFocus)
{
    // The place is still inactive here, so the search has to include hidden objects.
    const auto panel = place.GetBelow<MetaPanel>(true);
    if (!panel || !panel->IsLive())
        return false;
    place.SetActive(true);
    panel->OnRound(isFromLoseFocus);
    return true;
}

Ref<SceneObject> TableBannerView::PlaceOf(const MetaType& feature) const
{
    const auto place =
        std::ranges::find(m_places, feature, [](const auto& each) { return each->Object()->Name(); });
    return place == m_places.end() ? nullptr : (*place)->Object();
}

Ref<SceneObject> TableBannerView::HolderOf(const MetaType& feature) const
{
    const auto place = PlaceOf(feature);
    // Unlike PlaceOf, gives null for a place that isn't shown.
    return place && place->IsShown() ? place : nullptr;
}

void TableBannerView::TurnOff()
{
    m_isInRound = false;
    Object()->SetActive(false);
}

void TableBannerView::HandleBannerClearButton(bool show)
{
    m_closeBanner->SetActive(show);
}

void TableBannerView::OnCloseTooltip()
{
    // Listeners run before the button is hidden, so it ends up hidden even if one of them shows it
    // again.
    OnCloseClicked.Raise();
    m_closeBanner->SetActive(false);
}

void TableBannerView::CloseAllTooltips()
{
    // Goes through hidden places too, and has each panel refresh itself, as the strip doesn't
    // track which tooltip is open.
    for (const auto& place : m_places)
        if (const auto panel = place->Object()->GetBelow<MetaPanel>(true))
            panel->UpdateModel();
}

void TableBannerView::PlaceTooltip(SceneObject& tooltip) const
{
    const Rect bounds = engine::Screen::BoundsOf(tooltip);
    // The limit is measured from the middle of the screen. With a width of 1920, a limit of 400
    // and a right edge at 1500, the excess is 1500 - 960 - 400 = 140, and the tooltip moves left
    // by that much. A limit of zero or less turns this off.
    const float excess = bounds.Right() - engine::Screen::Size().x / 2 - m_tooltipLimit;
    if (m_tooltipLimit > 0 && excess > 0)
        tooltip.SetAnchoredPosition(tooltip.AnchoredPosition() - Vector2{excess, 0});
}

}
