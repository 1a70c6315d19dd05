#pragma once

#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/quests/Quest.h"
#include "common/marketing/MarketingData.h"
#include "common/popups/PopupManager.h"
#include "foundation/NextQuestion.h"

#include "engine/bundles/Bundle.h"
#include "engine/scene/Instance.h"

namespace cardGames {

class IGameQuestPanelView;

// The icons that a boost quest brings. A missing one is replaced by a shipped one.
struct QuestBoostSprites {
    SpritePointer lobby;
    SpritePointer ingame;
};

// Keeps the player's quests up to date, claims their prizes, opens their popups and drives the panel beside
// the table.
//
// Two quests are called active. GetActiveQuest is the first of the list, in which quests that run come before
// those that only have prizes left: the lobby shows and claims it.
// ActiveQuest is the one that the table or the open popup is about, and null after a match that no quest
// counted.
class QuestsController : public Component, public SingleInstance<QuestsController> {
    COMPONENT(QuestsController)

public:
    using QuestPointer = std::shared_ptr<Quest>;
    using ZonePointer = MarketingData::ZonePointer;
    using AddMode = PopupManager::AddMode;
    enum class GoodsListClassification { Complete, Main, Secondary }; // of a stage's three lists

    // --- the quests
    const std::vector<QuestPointer>& Quests() const { return m_quests; } // the first is the active one
    QuestPointer GetActiveQuest() const;
    QuestPointer FindQuest(int questId) const;           // or null
    QuestPointer QuestOf(const ZonePointer& zone) const; // that marketing shows there, or null
    const QuestPointer& ActiveQuest() const { return m_activeQuest; }
    bool IsQuestActive() const { return bool(m_activeQuest); }
    void CheckIfNeedToGetQuests();   // from the level on, asks the server
    void HandleUnlock(AddMode mode); // announces the quests once, when the player has reached their level

    Event<> OnActiveQuestUpdated;
    Event<> OnQuestsDataReceived;   // the list or a quest in it has changed; the list may be empty
    Event<int> OnQuestTimerExpires; // a quest has ended, by its id
    Event<int> OnQuestCompleted;    // all prizes of a quest have been collected
    Event<> OnEndGameQuestUpdated;  // a match has moved the active quest
    static int OpeningLevel();      // the player's level that opens quests
    int minSecondQuestsLevel = 17;

    SpritePointer GetQuestBoostIconFooter(int questId) const { return GetQuestBoostIconLobby(questId); }
    SpritePointer GetQuestBoostIconLobby(int questId) const;
    SpritePointer GetQuestBoostIconIngame(int questId) const;
    static SpritePointer QuestBoostLevelImage(int bagId);

    // --- popups
    void OpenQuestPopup(); // of the first quest, or the one of the table, if marketing has a zone for it
    // The zone names the quest. Without a list yet, it tries again for a few seconds.
    void ShowQuestPopup(AddMode mode, const ZonePointer& zone);
    void ShowQuestPopupFromBanner(const QuestPointer& quest, const ZonePointer& zone);
    void ShowQuestAwardPopup(AddMode mode, const QuestPointer& quest); // if it has prizes left
    static void TellOfTheEnd();                                        // of a quest whose popup is open
    int lastStageSeenQuestPopup = 0; // the index up to which the popup has shown the progress

    // --- prizes
    // Collects the prize of one stage and shows it. The completion comes in any case, and before that.
    void CollectStageFromPopup(const QuestPointer& quest, int stageNumber, const Callback<>& answered);
    // Collects all prizes that are due. The completion gets a hold on what they have added to the balances,
    // or nullopt after a failure, of which the player has been told, and while another claim is under way.
    using Claimed = std::function<void(const std::optional<BalanceHold>& won)>;
    void ClaimAllStages(const QuestPointer& quest, const Claimed& claimed);
    // The prizes that are left of all stages before the last one.
    static GoodsPointer GetUnclaimedGoodsBeforeLast(const Quest& quest, GoodsListClassification kind);
    static GoodsPointer GetLastGoodListByClassification(const Quest& quest, GoodsListClassification kind);
    static QuestStageState GetStageState(const Quest& quest, int stageNumber);
    static bool HasPrize(const Quest& quest);           // that the player has not collected
    static bool IsLastAwarded(const Quest& quest);      // although prizes of other stages may be left
    static bool AllStagesCompleted(const Quest& quest); // and collected

    // --- a match
    bool IsQuestActiveOnTable() const { return m_isQuestActiveOnTable; }
    bool IsNewMatch() const { return m_isNewMatch; } // in its first round
    // The awards of the turns that the player has had, as one.
    QuestBoostAward AwardUntil(int turnNumber) const;
    void ClearQuestMomentumData(); // it has run out
    // Replaces the panel of the table's strip, until it is destroyed.
    void SetGameQuestPanel(const Ref<IGameQuestPanelView>& panel) { m_questInGamePanel = panel; }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

    void NewRoundStarted(bool newGame, const QuestPointer& matchingQuest);
    virtual int CurrentTurn() const = 0; // of the player, in this match
    void GetQuestForGameDone(const Json& data, bool isReconnect);
    void HandleUserStart(int turnNumber);                     // the turn has passed to the player
    virtual void ShowAward(const QuestBoostAward& award) = 0; // ends in StartAwardCounter
    void StartAwardCounter(const QuestBoostAward& award);

private:
    // --- the quests
    void ReadSettings();
    void ForgetQuests();
    RequestSignature AskForQuests();
    void TakeQuests(std::vector<QuestPointer> quests);
    void SetActiveQuest(QuestPointer quest);
    QuestPointer FirstCompletedQuest() const;
    Routine QuestExpired(QuestPointer quest);
    Routine MomentumExpired(QuestPointer quest);
    void EraseQuest(int questId); // and asks for the next one
    void LoadIcons(const Quest& quest);

    // --- popups
    Routine ShowQuestPopupLater(AddMode mode, ZonePointer zone);
    void OpenPopupFor(const QuestPointer& quest, const ZonePointer& zone, AddMode mode);

    // --- prizes
    struct StagePrize {
        GoodsPointer main;
        GoodsPointer secondary;
        BalanceHold credited;
        bool endsQuest = false; // It was the last one that the player could collect.
    };
    static void ShowPrize(const StagePrize& prize, AddMode mode, const PopupClosedDelegate& closed);
    void CollectStages(const QuestPointer& quest, const std::vector<int>& stageIds, const Claimed& claimed);
    void ContinueAfterPrize(const QuestPointer& quest);
    static GoodsPointer GoodsOf(const QuestStage& stage, GoodsListClassification kind);

    // --- a match
    Ref<IGameQuestPanelView> Panel() const;
    void HandleEndMatchQuests(const MatchLife::MatchEnd& end, const MatchLife::Hold& hold);
    void EndGameQuestUpdate(const EndGameQuestData& update, int stageBefore);
    void CreditStages(const EndGameQuestData& update);
    void PlanResults(EndOfMatch::Plan& plan);
    void ShowWonStages(const Callback<>& done);
    void PlayEndGameAnimation();
    void ClearEndGameExtraData();

    std::vector<QuestPointer> m_quests;
    QuestPointer m_activeQuest;
    std::vector<Routine> m_expiries;
    foundation::NextQuestion m_nextQuest{[this] { CheckIfNeedToGetQuests(); }};
    int64_t m_lastEnd = 0;         // of the quests that were listed last
    std::set<int> m_offeredQuests; // whose prizes were offered since the sign-in or the last match
    Routine m_momentumExpiry;
    bool m_isAsking = false; // or about to, during a login
    Routine m_openingPopup;
    bool m_isClaiming = false;
    std::map<int, QuestBoostSprites> m_questBoostSpritesMap; // by the quest's id

    Ref<IGameQuestPanelView> m_questInGamePanel;
    bool m_isQuestActiveOnTable = false;
    bool m_isNewMatch = false;
    int m_finalTurn = 0; // of the last match
    bool m_areResultsDue = false;
    OfMatch<std::vector<QuestBoostAward>> m_questBoostAwardsList;
    QuestPointer m_updateEndGameQuest; // that the last match has moved
    std::optional<EndGameQuestData> m_endGameExtraData;
    std::optional<StagePrize> m_wonInMatch; // until the results have shown it
};

}
