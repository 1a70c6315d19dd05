#pragma once

#include "rummy/table/RoundEndView.h"

namespace rummy {

class Rummy51LoserCardView;

// Ends a round of Rummy 51: the last card comes forward, and the loser's cards are counted.
class Rummy51GoingOut final : public RoundEndView {
    COMPONENT(Rummy51GoingOut)

public:
    using Action = std::function<void()>;

    void Reset();
    void StopLastCard() { m_lastCard.Stop(); }
    // Shows and discards the player's last card. It waits for the server to accept the move that left one
    // card, because a refusal would bring more back.
    void CheckPlayerLastCard();
    bool IsPlayingLastCard() const { return m_lastCard.IsRunning(); }
    void CheckOPPOLastCard();
    bool HasBegun() const { return m_stage != Stage::NotBegun; }

    void EndRoundAnimation(bool isPlayerLoser, const std::string& hand, Action onAnimationComplete);
    void OnReconnection(bool isDuringPlay);
    void HideLoserHandCards();

    // Whether going out now would be a hunt, which lays a full hand in one turn.
    bool canPlayerHunt = false;
    bool canOppoHunt = false;
    // The server has refused the last card, which then stays until the player undoes the turn's moves.
    bool isRefused = false;

private:
    enum class Stage { NotBegun, Playing, Done };

    Routine PlayLastCardAnimation();
    static void FadeOutElementsForHunt();
    void ShowGoingOut(bool isPlayer, Card lastCard, const SceneObject& from);
    void AnimateTableToEndRoundPerspective() override;
    Routine ShowLoserCards(bool isPlayerLost, CardsList opponentsHand, Action onComplete);

    Ref<Rummy51LoserCardView> m_loserCards;
    Stage m_stage = Stage::NotBegun;
    Routine m_lastCard;
    Routine m_endOfRound;
};

}
