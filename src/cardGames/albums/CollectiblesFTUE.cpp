#include "cardGames/albums/CollectiblesFTUE.h"

#include "cardGames/albums/AlbumStoredValues.h"
#include "cardGames/albums/CollectiblesPacksView.h"
#include "cardGames/albums/CollectiblesView.h"

namespace cardGames {

REGISTER_COMPONENT(CollectiblesFTUE, AllowToProceed, OverlayClicked, OpenPacks, OpenPackClicked)

void CollectiblesFTUE::OnEnabled()
{
    ShowStage(0);
}

void CollectiblesFTUE::ShowStage(int stage)
{
    m_currStep = stage;
    m_mayProceed = false;
    const auto stages = Object()->Children();
    for (size_t i = 0; i < stages.size(); ++i)
        stages[i]->SetActive(int(i) == stage);
    if (stage >= int(stages.size()))
        Object()->SetActive(false);
}

void CollectiblesFTUE::PlayNextStep()
{
    ShowStage(m_currStep + 1);
}

void CollectiblesFTUE::OverlayClicked()
{
    if (m_mayProceed)
        PlayNextStep();
}

void CollectiblesFTUE::OpenPacks()
{
    Object()->GetAbove<CollectiblesView>()->OpenPacksView();
    PlayNextStep();
}

void CollectiblesFTUE::OpenPackClicked()
{
    AlbumStoredValues::SetHasSeenGuide();
    PlayNextStep();
    for (const auto& pack :
         Object()->GetAbove<CollectiblesView>()->Object()->GetAllBelow<CollectiblesPackItemView>())
        if (pack->Rarity() == 1)
            return pack->OnClick();
}

}
