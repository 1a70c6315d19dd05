#pragma once

#include "cardGames/goods/CardGamesGoodsListItemView.h"
#include "cardGames/lobby/Feature.h"
#include "cardGames/match/EndOfMatch.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/topicals/TopicalModel.h"
#include "common/popups/PopupManager.h"
#include "foundation/NextQuestion.h"

#include "engine/bundles/Bundle.h"
#include "engine/scene/Instance.h"

#include <deque>

namespace rummy {

class RummySitAndGoMatch;
class TopicalsInGameView;

// Keeps the topical event up to date, claims its chests, and shows in a match what each event there has
// brought. Its times don't overlap with the quests.
class NewTopicalsController final : public Component,
                                    public Feature,
                                    public SingleInstance<NewTopicalsController> {
    COMPONENT(NewTopicalsController)

public:
    using AddMode = PopupManager::AddMode;

    // --- the event
    const std::shared_ptr<TopicalModel>& CurrentlyActiveTopical() const { return m_topical; } // or null
    bool IsActive() const; // there is one, and no quest runs
    bool IsTopicalRequirementsFilled() const;
    void InitializeTopical();     // asks the server for the event
    void UpdateTopicalProgress(); // asks only for the points and the chests

    Event<> OnTopicalsDataReceived; // the event has begun, or its pictures have come
    Event<> OnTopicalProgressUpdated;
    Event<> OnTopicalExpired; // or withdrawn

    // A picture of the event's theme, or null.
    SpritePointer GetLoadedTopicalSprite(std::string_view name) const;
    // The icon of the points. Until the theme's own is there, it is a shipped one.
    SpritePointer GetSmallIcon() const { return IconNamed("LowResolutionIcon"); }
    SpritePointer GetLargeIcon() const { return IconNamed("HighResolutionIcon"); }
    static SpritePointer ChestSprite(const std::string& chestAssetId, bool isOpen);

    // --- the button
    int MinLevel() const override { return OpeningLevel(); }
    bool IsRunning() const override { return IsActive(); }
    void OpenScreen() override { OpenTopicalPopup(AddMode::ShowAndRemove); }
    int64_t RemainingSeconds() const override;
    int Badge() const override; // the chests that wait to be collected
    Progress ButtonProgress() const override;

    // --- popups
    void OpenTopicalPopup(AddMode mode);
    static void TellOfTheEnd();                // while a popup of the event is open
    void OpenTableFromTopicalPopup(int index); // of the tables that marketing offers for the event

    // --- prizes
    void ClaimTopicalReward(int orderId); // ignored while another claim is under way
    // A claim runs, or its prize has not been taken yet.
    bool isCurrentlyCollecting = false;

    // --- a match
    // What the table brings, or null if it doesn't count.
    const TopicalDefilteredData* GetActiveLobbyDefilterDataForMatch(const Match& match) const;
    bool DoesAnyTableCount() const; // None does after the last chest has been reached.
    // The event can end during a match.
    bool IsTopicalActiveOnTable() const { return m_isTopicalActiveOnTable && CurrentlyActiveTopical(); }
    void InGameEventCompleted(TopicalAward award, int currentGameTotalTopicalReward);
    void EndOfRewardAnimations(); // the panel has shown an award

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    static int OpeningLevel(); // the player's level that opens harvest events
    void RequestInGameConfigurations(const TopicalActivityPlanData& plan);
    void RequestProgressData(const TopicalActivityPlanData& plan,
                             const std::vector<TopicalDefilteredData>& tables);
    void SetTopical(std::shared_ptr<TopicalModel> topical);
    void OnQuestionFailed(const Failure& why);
    void OnNextPlanDue();
    void LoadTopicalBundles();
    SpritePointer IconNamed(std::string_view name) const;

    std::optional<TableMark> MarkOf(const Match& offer) const override;
    void JoinTable(const Match& match);
    Ref<TopicalsInGameView> Panel() const;
    void PlayRewardAnimations();
    void TriggerStarsEvent();
    void PlanResults(EndOfMatch::Plan& plan);

    std::shared_ptr<TopicalModel> m_topical;
    int m_builds = 0;          // counts them, so that the answers to an older one are ignored
    bool m_isClaiming = false; // until the server has answered
    int m_currentMaxThreshold = 0;
    foundation::NextQuestion m_nextPlan{[this] { OnNextPlanDue(); }};
    std::map<std::string, engine::content::BundlePointer> m_bundles; // by their addresses
    std::unique_ptr<TopicalArt> m_art;

    bool m_isTopicalActiveOnTable = false;
    struct Awards {
        int sum = 0; // of the points
        std::deque<TopicalAward> waiting{};
        std::optional<TopicalAward> shown{}; // while its animation plays
        std::optional<TopicalAward> forStars{};
    };
    OfMatch<Awards> m_awards;
};

}
