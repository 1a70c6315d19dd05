#pragma once

#include "cardGames/services/CardGamesSoundsController.h"

namespace rummy {

// Adds the sounds of the rummy table and its lobby.
class RummySoundsController final : public CardGamesSoundsController {
    COMPONENT(RummySoundsController)

public:
    static Ref<RummySoundsController> Instance()
    {
        return SoundsController::Instance().As<RummySoundsController>();
    }

    // --- the round
    Cue PlayPlayerStartOppoStart{this, "who-starts"};
    Cue PlayDeckShuffle{this, "shuffle"};
    Cue PlayDealing{this, "deal", 0.5F};
    Cue PlayDealingLastCard{this, "deal-last"};
    Cue PlayDeckBlink{this, "deck-blink"};
    Cue PlayDrawingCardFromDeck{this, "card-draw"};
    Cue PlayPickUpCardFromPile{this, "card-from-pile"};
    Cue PlayPlayerPickCardFromHand{this, "card-flick"};
    Cue PlayPlayerPlacingCardOnTable{this, "card-lay"};
    Cue PlayOppPickCardFromHand{this, "card-rival"};
    Cue PlayCardSelected{this, "card-select"};
    Cue PlayBestSortCardsReorder{this, "sort"};
    Cue PlayBestSortButton{this, "sort-button"};
    Cue PlayInvalidAction{this, "invalid"};
    Cue PlayPassKnockButtonClicked{this, "pass"};
    Cue PlayFoldingCards{this, "fold"};

    // --- melds
    Cue PlayDeadoowdPickAndPut{this, "deadwood-move"};
    Cue PlayDeadoowdPick{this, "deadwood-pick"};
    Cue PlayDeadwoodPut{this, "deadwood-put"};
    Cue PlayAddToMeld{this, "meld-add"};
    Cue PlayMeldDrop{this, "meld-drop"};
    Cue PlayMeldSelected{this, "meld-select"};
    Cue PlayPlayerSeriesReveal{this, "series-player"};
    Cue PlayOppSeriesReveal{this, "series-rival"};
    Cue PlayContractV{this, "contract-met"};
    Cue PlayContractDisappear{this, "contract-away"};

    // --- the end of a round
    Cue PlayKnock{this, "knock"};
    Cue PlayGin{this, "gin"};
    Cue PlayeHunt{this, "hunt"};
    Cue PlayLoserCard{this, "loser-cards"};
    Cue PlayAdditionalPoints{this, "extra-points"};
    Cue PlayAdditionalPointsPt1{this, "extra-points-begin"};
    Cue PlayAdditionalPointsPt2{this, "extra-points-end"};
    Cue PlayScoreBubbles{this, "score"};

    // --- lobby, menus and popups
    Cue PlayMatchmakingEnter{this, "search-enter"};
    void PlayMatchmakingSearchLoop() { m_search.Loop(); }
    void StopMatchmakingSearchLoop() { m_search.Stop(); }
    Cue PlayMatchmakingOpponentFound{this, "search-found"};
    Cue PlayApplyButton{this, "apply"};
    Cue PlayCancelButton{this, "cancel"};
    Cue PlayStayButton{this, "stay"};
    Cue PlayDoorButton{this, "door"};
    Cue PlayMoneyPop{this, "money"};
    Cue PlayTabSwitch{this, "tab-switch"};
    Cue PlaySelectAvatar{this, "avatar-select"};
    Cue PlayFooterButtonOpen{this, "footer-open"};
    Cue PlayFooterButtonLocked{this, "locked"};
    Cue PlayOpenMenu{this, "menu-open"};
    Cue PlayCloseMenu{this, "menu-close"};
    Cue PlaySwish{this, "swish"};
    Cue ToastOpen{this, "toast"};

    // --- events
    Cue PlayTopicalWheelStart{this, "wheel-start"};
    Cue PlayTopicalWheelStop{this, "wheel-stop"};
    void PlayTopicalWheelLoop(bool isLoop) { isLoop ? m_wheel.Loop() : m_wheel(); }
    void StopTopicalWheelLoop() { m_wheel.Stop(); }
    Cue PlayTopicalWheelPrize{this, "wheel-prize"};
    Cue PlayTopicalInGameEventBloop1{this, "event-bloop-1"};
    Cue PlayTopicalInGameEventBloop2{this, "event-bloop-2"};
    Cue PlayTopicalInGameEventSparkles1{this, "event-sparkles-1"};
    Cue PlayTopicalInGameEventSparkles2{this, "event-sparkles-2"};
    Cue PlayMonopolyEnterDice{this, "dice-enter"};
    Cue PlayMonopolyGetDice{this, "dice-get"};
    Cue PlayMonopolyDisappearFromCard{this, "dice-from-card"};

protected:
    void OnFirstFrame() override;

private:
    void OnToastOpened() { ToastOpen(); }

    Cue m_search{this, "search"};
    Cue m_wheel{this, "wheel"};
};

}
