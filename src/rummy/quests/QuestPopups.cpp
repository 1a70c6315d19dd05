#include "cardGames/quests/Quest.h"
#include "cardGames/table/TableBannerView.h"
#include "rummy/popups/RummyOverlaysManager.h"
#include "rummy/popups/RummyPopupManager.h"

namespace rummy {

void RummyPopupManager::ShowQuestStageRewardPopup(const Goods& main, const Goods& secondary, Mode mode,
                                                  Closed closed)
{
    const auto strip = TableBannerView::Instance();
    if (const auto panel = strip ? strip->PanelOf<MetaPanel>(MetaFeatures::Quest) : nullptr)
        panel->HideUnclaimedNotification();
    CardGamesPopupManager::ShowQuestStageRewardPopup(main, secondary, mode, closed);
}

Ref<OverlayBase>
RummyOverlaysManager::ShowQuestAwardOverlay(const QuestBoostAward& award,
                                            const std::function<void(const QuestBoostAward&)>& shown)
{
    return ShowByName("QuestBoostRewardOverlay", false, {}, award, shown);
}

}
