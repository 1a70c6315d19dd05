#pragma once

#include "features/framework/screen/FeatureController.h"
#include "features/framework/util/FeatureTimer.h"
#include "features/miniGame/MiniGameSocketImpl.h"

namespace features::miniGame {

// Asks the server for the plan and the player's climb, sends what the player does, and plays the sequence
// that follows from the answer.
class MiniGamesController final : public FeatureController, public SingleInstance<MiniGamesController> {
public:
    // The host can also carry the requests over its connection to the game server.
    MiniGamesController(const GameAdapters& host, std::string miniGameHost, bool useSocket = false);

    Ref<MiniGameModel> Model() { return &m_model; }
    bool HasActiveMiniGame() const { return m_model.activePlan && !m_model.IsExpired(); }
    const SpritePointer& MiniGameLobbyIcon() const { return m_lobbyIcon; }

    Event<> OnPlanChanged;             // also when it has ended
    Event<int64_t> OnInsufficientGems; // carries how many the player lacks for what he has just pressed

    Task<> SendMiniGameGetActivePlansCommand();
    Task<bool> SendMiniGameGetUserPlanProgressCommand(); // false after a failure

    // What the player does. While an answer is awaited or shown, these do nothing.
    void SendStartPayment();
    void SendRevive();
    Task<> SendUserAction(UserAction userAction);

    // Leaves the screen. A player with goods at stake is asked first, unless the server doesn't answer.
    void LeaveOrAsk();

    std::string SentenceOf(const MiniGameAssistant& assistant) const;

    // For testers.
    void SendAwardGems(int gemsAmount);
    void SendAwardTickets(int ticketsNumber);
    void SendSkipStages(int stageId);
    void SendSkipTiers(int tierId);
    void SendPurgeUserPlan();

protected:
    Task<> Refresh() override { return SendMiniGameGetActivePlansCommand(); }
    void ForgetPlan() override;
    void CollectWaitingPrize() override;
    std::string ClosedMessage() const override;
    Task<bool> PrepareScreen() override;
    std::string SkinPath() const override { return m_model.assetBundlePath; }
    Task<TemplatePointer> FindScreen() override;
    Task<TemplatePointer> FindInfo() override;
    void FillScreen(const Ref<SceneObject>& content) override;
    void OnBack() override { LeaveOrAsk(); }
    void OnErrorReceived(const std::string& command, const std::string& error, const Failure& why) override;

private:
    Task<> LoadLobbyIcon();
    Task<> LoadAssistantText();
    void PayWithGems(UserAction userAction, int64_t price);

    // The requests. The result is nullopt after a failure.
    Task<std::optional<MiniGamePlan>> GetActivePlans();
    Task<std::optional<MiniGameProgress>> GetUserPlanProgress();
    Task<std::optional<MiniGameActionModel>> UserPlay(UserAction userAction);
    template <class Result>
    Task<std::optional<Result>> Receive(Task<Result> answer);

    Task<bool> Act(UserAction userAction); // false if the server has not answered, or refused
    Task<> OnPlayerAction(MiniGameActionModel action, TollgroveGoodsList won);
    Task<> OnPrizeSelected(MiniGameActionModel action);
    Task<> ShowNextBoxes(MiniGameActionModel action);
    Task<> Collect(MiniGameActionModel action, TollgroveGoodsList won);
    Task<bool> ReturnToStart(MiniGameActionModel action);
    Task<> Cheat(MiniGameCheat cheat, PlanType planType, int amount);

    std::unique_ptr<MiniGameSocketImpl> m_socket; // null if the requests go to the mini game's service
    MiniGameModel m_model;
    bool m_hasFailed = false; // the last request
    TollgroveRemoteAssetManager m_content;
    SpritePointer m_lobbyIcon;
    std::optional<Task<>> m_textLoad;
    std::map<std::string, std::string> m_assistantText; // by sentence id
    std::string m_assistantTextPath;                    // of those texts
};

}
