#pragma once

#include "cardGames/services/MiniGameHost.h"
#include "common/goods/IMSGoodsList.h"
#include "features/miniGame/MiniGamesController.h"

namespace rummy {

// The mini game in this game: its gems are the player's, and it has a place among the popups and offers. It
// exists from the feature's level on.
class RummyMiniGameController final : public MiniGameHost {
public:
    RummyMiniGameController();
    static Ref<RummyMiniGameController> Instance()
    {
        return MiniGameHost::Instance().As<RummyMiniGameController>();
    }

    void Initialize(); // asks the server for the plan and the player's climb
    bool IsActive() const { return m_miniGame.HasActiveMiniGame(); }
    int64_t GetRemainingSeconds() const;
    bool IsAtTheTop() const
    {
        return m_miniGame.Model()->state == features::miniGame::MiniGameModel::minigameStateCompletedTier;
    }
    int64_t Tickets() { return m_miniGame.Model()->mainCurrency.balance; }
    const SpritePointer& MiniGameLobbyIcon() const { return m_miniGame.MiniGameLobbyIcon(); }

    bool IsOpen() const override { return m_miniGame.IsOpen(); }
    void OpenMiniGame() override;
    void CloseMiniGame() override { m_miniGame.ExitFeature(); }
    bool AreTicketsFull() const override { return IsActive() && m_miniGame.Model()->AreTicketsFull(); }
    Task<> OpenMiniGameInfo(); // on top of the screen, which it opens first

    Event<> OnData; // the answer of a function above may have changed

private:
    void ReadSettings();
    void AddTickets(const IMSGoodsList& goods);
    void OfferGems(int64_t missing);
    Task<> CreateInsufficientFundsIMSPopup(int64_t missing);
    void MiniGameQuitEvent();

    mutable features::miniGame::MiniGamesController m_miniGame;
};

}
