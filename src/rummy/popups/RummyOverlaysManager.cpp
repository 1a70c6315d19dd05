#include "rummy/popups/RummyOverlaysManager.h"

#include "cardGames/endGame/ModularEndGameOverlay.h"
#include "cardGames/table/TableViewBase.h"
#include "common/base/Log.h"
#include "common/popups/ViewManager.h"
#include "engine/scene/Members.h"
#include "rummy/services/RummySoundsController.h"
#include "rummy/startup/WelcomeOverlay.h"

namespace rummy {

REGISTER_COMPONENT(RummyOverlaysManager)

Ref<WelcomeOverlay> RummyOverlaysManager::ShowWelcomeOverlay(OverlayClosedDelegate closed)
{
    return Show<WelcomeOverlay>(false, std::move(closed));
}

Ref<OverlayBase> RummyOverlaysManager::ShowFTUEOverlay(FTUEType type, GameType game)
{
    const std::string view = Format("{0}{1}Tutorial", game == GameType::Contract ? "Rummy51" : "", type);
    const auto overlay = ShowView<OverlayBase>(view, true);
    if (!overlay)
        LogError("Couldn't open FTUE because of missing reference");
    return overlay;
}

Ref<ModularEndGameOverlay> RummyOverlaysManager::GetModularEndGame(EndAs endAs, bool isStarsMatch,
                                                                   std::pair<int, int> score)
{
    ModularEndGameOverlay::Result result{endAs, isStarsMatch, score};
    if (const auto table = TableViewBase::Instance()) {
        result.table = table->GetTableBG();
        result.tableIcon = table->GetTableIcon();
    }
    return Show<ModularEndGameOverlay>(false, {}, result);
}

Ref<OverlayBase> RummyOverlaysManager::ShowCollectibleDeckOverlay(int rarity, bool hasCardBoom,
                                                                  int rarityManiaBonus,
                                                                  OverlayClosedDelegate closed)
{
    const auto sounds = RummySoundsController::Instance();
    rarityManiaBonus >= 1 ? sounds->RarityManiaPackInGame() : sounds->PackInGame();
    const Ref<OverlayBase> overlay =
        ShowByName("CollectibleDeckOverlay", false, std::move(closed), rarity, hasCardBoom, rarityManiaBonus);
    if (overlay && ViewManager::Instance()->Aspect43())
        overlay->Object()->SetLocalPosition({0, 110, 0});
    return overlay;
}

Ref<OverlayBase>
RummyOverlaysManager::ShowQuestAwardOverlay(const QuestBoostAward& award,
                                            const std::function<void(const QuestBoostAward&)>& shown)
{
    return ShowByName("QuestBoostRewardOverlay", false, {}, award, shown);
}

Ref<OverlayBase> RummyOverlaysManager::ShowTopicalAwardOverlay(const GoodsPointer& goods,
                                                               int64_t newCoinBalance,
                                                               OverlayClosedDelegate closed)
{
    return ShowByName("TopicalRewardOverlay", false, std::move(closed), goods, newCoinBalance);
}

}
