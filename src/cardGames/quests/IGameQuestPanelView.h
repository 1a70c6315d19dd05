#pragma once

#include "cardGames/quests/Quest.h"
#include "cardGames/table/TableBannerView.h"

namespace cardGames {

// The quest's panel beside the table, as the quests controller drives it.
class IGameQuestPanelView : public MetaPanel {
public:
    // Called when a match begins. Without a quest the panel only stops what it is doing.
    virtual void InitPanel(const std::shared_ptr<Quest>& quest, bool newgame) = 0;
    virtual void HideQuestView() = 0;
    // The award of one turn has arrived at the panel. The match may have ended meanwhile, so the panel shows
    // the total of its awards so far, and adds nothing by itself.
    virtual void AddQuestBoost(const QuestBoostAward& award, const QuestBoostAward& totalAward) = 0;
    // All awards of the match so far, after a reconnect or at its end.
    virtual void SetQuestBoost(const QuestBoostAward& totalAward, bool endgame) = 0;
    virtual void SetEndGame(bool value) = 0; // whether a click opens the quest, as beside the results
    virtual void EndGameDataArrived(const std::shared_ptr<Quest>& quest,
                                    const EndGameQuestData& endGameQuestData) = 0;

    // Carries true when the match's progress has been shown, and false when a prize is offered instead.
    Event<bool> OnIntroAnimDone;
};

}
