/*
 * Lets a tester select an album and one of its sets, and sends changes to them through the admin
 * controller. The first frame lists the albums and selects the first. Each selection lists the
 * album's sets and asks for them if there are none yet, and a refresh of the album data lists them
 * again. The selection is kept in m_currentAlbum, which stays null without albums, so the handlers
 * check it before they send anything.
 */
#include "qa/admin/QAAdminPanelPopupCollectibles.h"

#include "cardGames/albums/AlbumPopups.h"
#include "cardGames/albums/AlbumStoredValues.h"
#include "cardGames/albums/CardGamesCollectiblesController.h"
#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/popups/OverlaysManager.h"
#include "engine/scene/Members.h"

namespace qa {

REGISTER_COMPONENT(QAAdminPanelPopupCollectibles, m_collectiblesSelectAlbumDropDown,
                   m_collectiblesSelectSetDropDown, m_rarityDropDown, m_numOfCardsDropDown,
                   m_giftsLevelDropDown, m_numOfPacksInput, m_numOfStarsInput, OnFinishAlbumsWithAwarded,
                   OnFinishAlbum, OnAlmostFinishAlbum, OnClearAlbum, OnFinishSet, OnAlmostFinishSet,
                   OnClearSet, OnGivePack, OnClearPacks, OnGetStars, OnSetGiftsLevel, GetJokers, StartFTUE,
                   SelectAlbum, OnRefreshAlbumSets)

bool QAAdminPanelPopupCollectibles::CanWork() const
{
    // The controller can be missing, so it is tested before its model is read.
    const auto controller = CardGamesCollectiblesController::Instance();
    return controller && !controller->Model().albums.empty();
}

void QAAdminPanelPopupCollectibles::OnFirstFrame()
{
    std::vector<std::string> options;
    if (const auto controller = CardGamesCollectiblesController::Instance()) {
        controller->OnAlbumDataRefreshed.Add(this, &QAAdminPanelPopupCollectibles::ListSets);
        for (const auto& album : controller->Model().albums)
            options.push_back(Format("{0} | {1}", album->id, album->albumName));
    }
    // Without albums both lists are blocked and SelectAlbum is not called, because its at() would
    // throw on an empty list.
    for (const auto& choice : {m_collectiblesSelectAlbumDropDown, m_collectiblesSelectSetDropDown})
        choice->SetInteractable(!options.empty());
    m_collectiblesSelectAlbumDropDown->SetOptions(options);
    m_collectiblesSelectSetDropDown->SetOptions({});
    if (!options.empty())
        SelectAlbum(0);
}

void QAAdminPanelPopupCollectibles::SelectAlbum(int index)
{
    // The index is a position in the model's list, which is the order in which OnFirstFrame added
    // the options.
    m_currentAlbum = CardGamesCollectiblesController::Instance()->Model().albums.at(size_t(index));
    // Shows the sets that are already there, or empties the list so that it doesn't keep those of
    // the album before.
    ListSets();
    OnRefreshAlbumSets(); // The list of albums comes without them.
}

void QAAdminPanelPopupCollectibles::OnRefreshAlbumSets()
{
    if (m_currentAlbum && m_currentAlbum->sets.empty())
        CardGamesCollectiblesController::Instance()->GetAlbumForVisualUpdates(m_currentAlbum);
}

void QAAdminPanelPopupCollectibles::ListSets()
{
    std::vector<std::string> options;
    for (const auto& set : m_currentAlbum->sets)
        options.push_back(Format("{0} | {1}", set.id, set.setName));
    // Goes back to the first set, because the old position could lie beyond the new list and
    // ChangeSet uses it as an index.
    m_collectiblesSelectSetDropDown->SetOptions(options);
    m_collectiblesSelectSetDropDown->SetValue(0);
}

void QAAdminPanelPopupCollectibles::ChangeAlbum(void (Admin::*change)(int albumId))
{
    // Comes before the check, so it happens even if no album is selected and nothing is sent.
    const auto admin = CloseForAdmin();
    if (m_currentAlbum)
        (admin.Get()->*change)(m_currentAlbum->id);
}

void QAAdminPanelPopupCollectibles::ChangeSet(void (Admin::*change)(int albumId, int setId))
{
    const auto admin = CloseForAdmin();
    // The dropdown holds a position, and the request needs the id of the set found there. An empty
    // list has no set at position 0, hence the check.
    if (m_currentAlbum && !m_currentAlbum->sets.empty())
        (admin.Get()->*change)(m_currentAlbum->id,
                               m_currentAlbum->sets[size_t(m_collectiblesSelectSetDropDown->Value())].id);
}

void QAAdminPanelPopupCollectibles::OnGivePack()
{
    const auto admin = CloseForAdmin();
    // The first options, both at position 0, send a highest rarity of 1 and 2 cards per pack. The
    // optional is tested and not its number, so 0 packs are sent too, while text that is no number
    // sends nothing.
    if (const auto packs = NumberIn(m_numOfPacksInput); packs && m_currentAlbum)
        admin->GetPacks(m_currentAlbum->id, *packs, m_rarityDropDown->Value() + 1,
                        m_numOfCardsDropDown->Value() + 2);
}

void QAAdminPanelPopupCollectibles::OnClearPacks()
{
    const auto admin = CloseForAdmin();
    if (m_currentAlbum)
        admin->ClearPacks(m_currentAlbum->id, m_rarityDropDown->Value() + 1);
}

void QAAdminPanelPopupCollectibles::OnGetStars()
{
    const auto admin = CloseForAdmin();
    if (const auto stars = NumberIn(m_numOfStarsInput); stars && m_currentAlbum)
        admin->GetStars(m_currentAlbum->id, *stars);
}

void QAAdminPanelPopupCollectibles::OnSetGiftsLevel()
{
    const auto admin = CloseForAdmin();
    // Position 0 stands for level 1.
    if (m_currentAlbum)
        admin->SetGiftLevels(m_currentAlbum->id, m_giftsLevelDropDown->Value() + 1);
}

void QAAdminPanelPopupCollectibles::GetJokers()
{
    const auto admin = CloseForAdmin();
    // Each pack holds one card here, whatever the dropdown for the number of cards shows.
    if (const auto packs = NumberIn(m_numOfPacksInput); packs && m_currentAlbum)
        admin->GiveJokers(m_currentAlbum->id, m_rarityDropDown->Value() + 1, *packs, 1, true);
}

void QAAdminPanelPopupCollectibles::StartFTUE()
{
    CloseForAdmin();
    // The first album decides, whichever one is selected. The null check comes first because
    // front() needs a list that isn't empty.
    if (!m_currentAlbum ||
        CardGamesCollectiblesController::Instance()->Model().albums.front()->IsAlbumEnded())
        return;
    // Captures nothing, so it doesn't depend on this page still being there when it runs. The
    // stored value is cleared even if the feature isn't found.
    const auto introduce = [] {
        if (const auto albums = Feature::Find("Collectibles"))
            albums->Introduce();
        AlbumStoredValues::ClearShouldShowCollectiblesUnlocked();
    };
    AlbumPopups::ShowUnlocked(Unowned(introduce));
}

}
