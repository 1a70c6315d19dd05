#pragma once

#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/match/MatchLife.h"
#include "cardGames/piggy/UserPiggyData.h"
#include "common/popups/PopupManager.h"

#include "engine/scene/Component.h"
#include "engine/scene/Instance.h"
#include "foundation/NextQuestion.h"
#include "foundation/PaidPlan.h"

namespace cardGames {

// Keeps the player's piggy bank up to date and sells it.
class PiggyController final : public Component, public SingleInstance<PiggyController> {
    COMPONENT(PiggyController)

public:
    // Null until the server has sent one, and below the level that opens it.
    const std::shared_ptr<UserPiggyData>& Bank() const { return m_bank; }
    // Marketing offers the player a bank, which may still be locked.
    bool IsPiggyActiveForUser() const;
    bool IsLocked() const;
    bool HasPiggy() const; // also one that sleeps
    bool IsAwake() const;  // it can be bought
    // Whether the present state ends so soon that the player should hear of it.
    bool ShowTimeReminder() const;
    // What the last match has added, or nullopt if the server has not said it.
    std::optional<int32_t> LastDeposit() const { return m_lastDeposit; }

    void RefreshPiggy(); // asks the server
    void OpenPiggy();    // for the player, who has pressed it
    // Ends in one of the purchase events.
    void PurchasePiggy();
    bool IsPiggyPurchaseFlow() const { return m_purchase.has_value(); }

    static void ShowInfo(); // how it works

    Event<> OnPiggyUpdated; // the answer of any function above may have changed
    Event<GoodsPointer> PurchaseSuccessful;
    Event<> PurchaseCancelled;

    static int OpeningLevel();     // the player's level that opens the piggy bank
    int intervalForReminder = 720; // in minutes

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void ReadSettings();
    void JoinBatch(LobbyLife::Batch& batch);
    RequestSignature AskForPiggy();
    void SetUserPiggy(const Outcome<std::shared_ptr<UserPiggyData>>& piggy);
    bool IsStillShown(const UserPiggyData& bank) const;
    Routine OpenOnceKnown();
    void OnMatchEnded(const MatchLife::MatchEnd& end, MatchLife::Hold hold);
    void UpdatePiggy(const EndGamePiggyData& endGame);

    void CheckIfUnlockInTheBegin();
    void LockUnlockPiggy();
    void ShowOffer(PopupManager::AddMode mode);
    void ShowReminder();

    void OnPurchaseCompleted(const StorePackage& package, const GoodsPointer& goods);
    void OnPurchaseCanceled(const std::string& package);

    std::shared_ptr<UserPiggyData> m_bank;
    std::optional<int32_t> m_lastDeposit;
    std::optional<StorePackage> m_purchase; // under way
    foundation::PaidPlan m_paidBank;        // until the server shows its next state
    int64_t m_paidCoins = 0;
    double m_paidAt = 0; // in real time
    bool m_isAsking = false;
    bool m_isOverdue = false; // Its end has passed, but the server has not sent the next state yet.
    bool m_isReminderDue = false;
    foundation::NextQuestion m_nextState{[this] { RefreshPiggy(); }};
    Routine m_opening;
};

}
