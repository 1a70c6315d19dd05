/*
 * Leads a new player to the first pack. The stages are the children of the guide's object, shown
 * one at a time in their order, and each enabling starts again from the first.
 */
#include "cardGames/albums/CollectiblesFTUE.h"

#include "cardGames/albums/AlbumStoredValues.h"
#include "cardGames/albums/CollectiblesPacksView.h"
#include "cardGames/albums/CollectiblesView.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesInfoFTUE, OnClicked, AllowToProceed, OnOverlayClick)
REGISTER_COMPONENT(CollectiblesFTUE, PlayNextStep, OpenPacks, OpenPack)

void CollectiblesInfoFTUE::OnOverlayClick()
{
    if (m_canMoveToNextStep)
        OnClicked.Raise();
}

void CollectiblesFTUE::OnEnabled()
{
    // PlayNextStep counts up before it shows a stage, so this leads to stage 0.
    m_currStep = -1;
    PlayNextStep();
}

void CollectiblesFTUE::PlayNextStep()
{
    const auto stages = Object()->Children();
    ++m_currStep;
    for (size_t i = 0; i < stages.size(); ++i)
        stages[i]->SetActive(int(i) == m_currStep);
    if (m_currStep >= int(stages.size()))
        Object()->SetActive(false);
}

void CollectiblesFTUE::OpenPacks()
{
    PlayNextStep();
    Object()->GetAbove<CollectiblesView>()->OpenPacksView();
}

void CollectiblesFTUE::OpenPack()
{
    // Stored before the click, so the guide counts as seen even if no pack of rarity 1 is found
    // below.
    AlbumStoredValues::SetHasSeenGuide();
    PlayNextStep();
    const auto screen = Object()->GetAbove<CollectiblesView>()->Object();
    screen->GetBelow<CollectiblesPacksView>()->returnsToAlbum = true;
    for (const auto& pack : screen->GetAllBelow<CollectiblesPackItemView>())
        if (pack->Rarity() == 1)
            return pack->OnClick();
}

}
