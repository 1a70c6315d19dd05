#pragma once

#include "cardGames/quests/IGameQuestPanelView.h"

namespace cardGames {

// The quest's place in the strip beside the game. Each kind of quest has a panel of its own there, and this
// one passes everything on to the panel of the quest for which the match counts.
class QuestTablePanel final : public Component, public IGameQuestPanelView {
    COMPONENT(QuestTablePanel)

public:
    bool IsLive() const override;
    void OnRound(bool isFromLoseFocus) override;
    void OnResults() override { Panel().OnResults(); }
    void HideUnclaimedNotification() override { Panel().HideUnclaimedNotification(); }
    void UpdateModel() override { Panel().UpdateModel(); }

    void InitPanel(const std::shared_ptr<Quest>& quest, bool newgame) override;
    void HideQuestView() override { Panel().HideQuestView(); }
    void AddQuestBoost(const QuestBoostAward& award, const QuestBoostAward& totalAward) override
    {
        Panel().AddQuestBoost(award, totalAward);
    }
    void SetQuestBoost(const QuestBoostAward& totalAward, bool endgame) override
    {
        Panel().SetQuestBoost(totalAward, endgame);
    }
    void SetEndGame(bool value) override { Panel().SetEndGame(value); }
    void EndGameDataArrived(const std::shared_ptr<Quest>& quest,
                            const EndGameQuestData& endGameQuestData) override
    {
        Panel().EndGameDataArrived(quest, endGameQuestData);
    }

protected:
    void OnCreated() override;

private:
    IGameQuestPanelView& Panel() const;
    void ChoosePanel(const std::shared_ptr<Quest>& quest);

    Ref<SceneObject> m_boost;
    Ref<SceneObject> m_classic;
    bool m_isClassic = false;
    int m_questId = 0;
};

}
