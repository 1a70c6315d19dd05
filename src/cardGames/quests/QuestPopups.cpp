/*
 * Gives the rest of the game one entry point for each popup about quests, and passes the arguments
 * on to the popup's class. Plain popups without a class of their own are opened as PopupBase by
 * the name of their view.
 */
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/quests/QuestBoostRewardSummaryPopup.h"
#include "cardGames/quests/QuestPopup.h"
#include "cardGames/quests/QuestRewardPopup.h"
#include "cardGames/quests/QuestStageRewardPopup.h"

namespace cardGames {

void CardGamesPopupManager::ShowQuestIMSPopup(Mode mode, const Zone& zone, const Quest& quest)
{
    Show<QuestPopup>(mode, {}, zone, quest);
}

void CardGamesPopupManager::ShowQuestOpenTableIMSPopup(Mode mode, const Zone& zone, const Quest& quest,
                                                       Closed closed)
{
    // The same class as in ShowQuestIMSPopup serves here with another view, so changes to
    // QuestPopup affect both.
    ShowView<QuestPopup>("IMSQuestOpenTablePopup", mode, closed, zone, quest);
}

void CardGamesPopupManager::ShowQuestStageRewardPopup(const Goods& main, const Goods& secondary, Mode mode,
                                                      Closed closed, const BalanceHold& won)
{
    // Nothing is passed here about the end of the quest, while QuestsController::ShowPrize hands
    // its endsQuest to the same popup.
    Show<QuestStageRewardPopup>(mode, closed, main, secondary, won);
}

void CardGamesPopupManager::ShowQuestRewardPopup(Mode mode, Closed closed, const Quest& quest)
{
    ShowLarge<QuestRewardPopup>(mode, closed, quest);
}

void CardGamesPopupManager::ShowQuestSummaryRewardPopup(Mode mode, const Goods& goods, Closed closed)
{
    Show<QuestBoostRewardSummaryPopup>(mode, closed, goods);
}

void CardGamesPopupManager::ShowQuestInfoPopup(bool isBoost, Closed closed)
{
    ShowView<PopupBase>(isBoost ? "QuestBoostInfoPopup" : "QuestInfoPopup", AddMode::ShowAndKeep, closed);
}

void CardGamesPopupManager::ShowQuestUnlockedPopup(Mode mode, Closed closed)
{
    ShowView<PopupBase>("QuestUnlockedPopup", mode, closed);
}

}
