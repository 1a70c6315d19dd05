#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/quests/Quest.h"

namespace cardGames {

void CardGamesPopupManager::ShowQuestIMSPopup(Mode mode, const Zone& zone, const Quest& quest)
{
    Show("QuestPopup", mode, {}, zone, Player(), quest);
}

void CardGamesPopupManager::ShowQuestOpenTableIMSPopup(Mode mode, const Zone& zone, const Quest& quest,
                                                       Closed closed)
{
    Show("IMSQuestOpenTablePopup", mode, closed, zone, Player(), quest);
}

void CardGamesPopupManager::ShowQuestStageRewardPopup(const Goods& main, const Goods& secondary, Mode mode,
                                                      Closed closed)
{
    Show("QuestStageRewardPopup", mode, closed, main, secondary);
}

void CardGamesPopupManager::ShowQuestRewardPopup(Mode mode, Closed closed, bool isBoost)
{
    const bool hasOwn = isBoost && HasPopup("QuestBoostCompletedPopup");
    ShowLarge(hasOwn ? "QuestBoostCompletedPopup" : "QuestRewardPopup", mode, closed);
}

void CardGamesPopupManager::ShowQuestSummaryRewardPopup(Mode mode, const Goods& goods, Closed closed)
{
    if (HasPopup("QuestBoostRewardSummaryPopup"))
        Show("QuestBoostRewardSummaryPopup", mode, closed, goods);
    else
        ShowQuestRewardPopup(mode, closed, false);
}

void CardGamesPopupManager::ShowQuestInfoPopup(bool isBoost, Closed closed)
{
    ShowLarge(isBoost ? "QuestBoostInfoPopup" : "QuestInfoPopup", AddMode::ShowAndKeep, closed);
}

void CardGamesPopupManager::ShowQuestUnlockedPopup(Mode mode, Closed closed)
{
    ShowView<PopupBase>("QuestUnlockedPopup", mode, closed);
}

}
