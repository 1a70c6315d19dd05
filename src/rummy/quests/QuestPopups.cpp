/*
 * Holds the quest parts of the popup manager and the overlay manager. The stage reward popup first
 * takes back the panel's unclaimed notification, if there is a strip with such a panel, and leaves
 * the rest to the base class. The boost overlay gets the award and its callback.
 */
#include "cardGames/table/TableBannerView.h"
#include "rummy/popups/RummyOverlaysManager.h"
#include "rummy/popups/RummyPopupManager.h"
#include "rummy/quests/QuestBoostRewardOverlay.h"

namespace rummy {

void RummyPopupManager::ShowQuestStageRewardPopup(const Goods& main, const Goods& secondary, Mode mode,
                                                  Closed closed, const BalanceHold& won)
{
    const auto strip = TableBannerView::Instance();
    if (const auto panel = strip ? strip->PanelOf<MetaPanel>(MetaFeatures::Quest) : nullptr)
        panel->HideUnclaimedNotification();
    CardGamesPopupManager::ShowQuestStageRewardPopup(main, secondary, mode, closed, won);
}

Ref<OverlayBase>
RummyOverlaysManager::ShowQuestAwardOverlay(const QuestBoostAward& award,
                                            const std::function<void(const QuestBoostAward&)>& shown)
{
    return Show<QuestBoostRewardOverlay>(false, {}, award, shown);
}

}
