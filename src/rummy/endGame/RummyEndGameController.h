/*
 * Declares the rummy side of the shared end-game flow: other code reaches it through the virtual
 * methods of EndGameController, and one reference to an overlay, m_outcome, is shared between the
 * calls.
 */
#pragma once

#include "cardGames/endGame/EndGameController.h"

namespace cardGames {
class ModularEndGameOverlay;
}

namespace rummy {

// A forward declaration is enough because this header takes MatchResult only by reference; code
// that reads its fields needs the full definition.
struct MatchResult;

// Builds the phases that follow a match of rummy, and carries out what the player chooses afterwards.
class RummyEndGameController final : public EndGameController {
    COMPONENT(RummyEndGameController)

public:
    void InitializeEndGamePhases(EndAs endAs, const EndGameExtraData& data) override;
    void UnlockContent() override;

    bool VerifyCloseMenuPanel() override;
    void RefreshTable() override;
    std::string PriceOfNextMatch() const override;
    void NewMatch() override;
    void ReturnToLobby() override;
    void OnRematch(Callback<> doIfRematch) override;
    bool IsFirstMatch() const override;
    bool ShowsPlayAgainHint() const override;

protected:
    void OnFirstFrame() override;

private:
    void OnMatchResult(const MatchResult& result);
    Routine CloseWithTheTable(std::function<void()> creditGoods);
    void AddStarsPhase(const EndGameAwards& awards);
    void AddLevelUpPhase(const EndGameExtraData& data);

    Ref<ModularEndGameOverlay> m_outcome;
};

}
