/*
 * Declares the page on which a tester changes collectibles through the admin. The inline handlers
 * do no work of their own: they hand a pointer to an Admin operation to ChangeAlbum or ChangeSet,
 * whose parameter types fix which ids that operation takes.
 */
#pragma once

#include "engine/core/Task.h"
#include "engine/ui/Dropdown.h"
#include "qa/admin/AdminPage.h"

namespace common {
// A declaration is enough for the shared_ptr member below, so files that include this one need not
// pull in the album model.
class CollectiblesAlbumModel;
}

namespace qa {

// Fills and empties albums and their sets, and gives packs, stars and wild cards.
class QAAdminPanelPopup_Collectibles final : public AdminPage {
    COMPONENT(QAAdminPanelPopup_Collectibles)

public:
    bool CanWork() const override;

    void FinishAlbumsWithAwarded_Clicked() { ChangeAlbum(&Admin::FinishAlbumsWithAwarded); }
    void FinishAlbum_Clicked() { ChangeAlbum(&Admin::FinishAlbum); }
    void AlmostFinishAlbum_Clicked() { ChangeAlbum(&Admin::AlmostFinishAlbum); }
    void ClearAlbum_Clicked() { ChangeAlbum(&Admin::ClearAlbum); }
    void FinishSet_Clicked() { ChangeSet(&Admin::FinishSet); }
    void AlmostFinishSet_Clicked() { ChangeSet(&Admin::AlmostFinishSet); }
    void ClearSet_Clicked() { ChangeSet(&Admin::ClearSet); }
    void GivePack_Clicked();
    void ClearPacks_Clicked();
    void GetStars_Clicked();
    void SetGiftsLevel_Clicked();
    void GetJokers();
    void StartFTUE();

    void SelectAlbum(int index);
    void RefreshAlbumSets_Clicked(); // asks for them again if they have not come

protected:
    void OnFirstFrame() override;

private:
    // A further operation on an album needs just a handler that names it, as long as its signature
    // matches: one int for the album, no result.
    void ChangeAlbum(void (Admin::*change)(int albumId));
    // The album's id comes first and the set's second. Both are ints, so the compiler would not
    // notice an operation that takes them the other way round.
    void ChangeSet(void (Admin::*change)(int albumId, int setId));
    void ListSets();

    Ref<ui::Dropdown> m_collectiblesSelectAlbumDropDown;
    Ref<ui::Dropdown> m_collectiblesSelectSetDropDown;
    Ref<ui::Dropdown> m_rarityDropDown;     // from 1
    Ref<ui::Dropdown> m_numOfCardsDropDown; // from 2
    Ref<ui::Dropdown> m_giftsLevelDropDown; // from 1
    Input m_numOfPacksInput;
    Input m_numOfStarsInput;
    std::shared_ptr<CollectiblesAlbumModel> m_currentAlbum; // or null
};

}
