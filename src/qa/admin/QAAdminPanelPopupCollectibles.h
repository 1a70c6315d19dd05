/*
 * Declares the page on which a tester selects an album and a set and then changes them. The
 * one-line handlers differ only in the Admin method they name, and ChangeAlbum and ChangeSet add
 * the ids of the selection. The other handlers also read the dropdowns and inputs for packs, stars
 * and gift levels.
 */
#pragma once

#include "engine/scene/Task.h"
#include "engine/ui/Dropdown.h"
#include "qa/admin/AdminPage.h"

namespace common {
// Enough for the pointer below. The source file needs the full type to read the album.
class CollectiblesAlbumModel;
}

namespace qa {

// Fills and empties albums and their sets, and gives packs, stars and wild cards.
class QAAdminPanelPopupCollectibles final : public AdminPage {
    COMPONENT(QAAdminPanelPopupCollectibles)

public:
    bool CanWork() const override;

    void OnFinishAlbumsWithAwarded() { ChangeAlbum(&Admin::FinishAlbumsWithAwarded); }
    void OnFinishAlbum() { ChangeAlbum(&Admin::FinishAlbum); }
    void OnAlmostFinishAlbum() { ChangeAlbum(&Admin::AlmostFinishAlbum); }
    void OnClearAlbum() { ChangeAlbum(&Admin::ClearAlbum); }
    void OnFinishSet() { ChangeSet(&Admin::FinishSet); }
    void OnAlmostFinishSet() { ChangeSet(&Admin::AlmostFinishSet); }
    void OnClearSet() { ChangeSet(&Admin::ClearSet); }
    void OnGivePack();
    void OnClearPacks();
    void OnGetStars();
    void OnSetGiftsLevel();
    void GetJokers();
    void StartFTUE();

    void SelectAlbum(int index);
    void OnRefreshAlbumSets(); // asks for them again if they have not come

protected:
    void OnFirstFrame() override;

private:
    // Fits only methods that take nothing but the ids. GetPacks and others with more values have
    // handlers of their own.
    void ChangeAlbum(void (Admin::*change)(int albumId));
    void ChangeSet(void (Admin::*change)(int albumId, int setId));
    void ListSets();

    Ref<ui::Dropdown> m_collectiblesSelectAlbumDropDown;
    Ref<ui::Dropdown> m_collectiblesSelectSetDropDown;
    Ref<ui::Dropdown> m_rarityDropDown;     // from 1
    Ref<ui::Dropdown> m_numOfCardsDropDown; // from 2
    Ref<ui::Dropdown> m_giftsLevelDropDown; // from 1
    Input m_numOfPacksInput;
    Input m_numOfStarsInput;
    // Set by SelectAlbum. Shared ownership keeps the album alive even if the model drops it.
    std::shared_ptr<CollectiblesAlbumModel> m_currentAlbum; // or null
};

}
