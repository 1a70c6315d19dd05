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
    Cue PlayPlayerStartOppoStart{"who-starts"};
    Cue PlayDeckShuffle{"shuffle"};
    Cue PlayDealing{"deal", 0.5F};
    Cue PlayDealingLastCard{"deal-last"};
    Cue PlayDeckBlink{"deck-blink"};
    Cue PlayDrawingCardFromDeck{"card-draw"};
    Cue PlayPickUpCardFromPile{"card-from-pile"};
    Cue PlayPlayerPickCardFromHand{"card-flick"};
    Cue PlayPlayerPlacingCardOnTable{"card-lay"};
    Cue PlayOppPickCardFromHand{"card-rival"};
    Cue PlayCardSelected{"card-select"};
    Cue PlayBestSortCardsReorder{"sort"};
    Cue PlayBestSortButton{"sort-button"};
    Cue PlayInvalidAction{"invalid"};
    Cue PlayPassKnockButtonClicked{"pass"};
    Cue PlayFoldingCards{"fold"};

    // --- melds
    Cue PlayDeadoowdPickAndPut{"deadwood-move"};
    Cue PlayDeadoowdPick{"deadwood-pick"};
    Cue PlayDeadwoodPut{"deadwood-put"};
    Cue PlayAddToMeld{"meld-add"};
    Cue PlayMeldDrop{"meld-drop"};
    Cue PlayMeldSelected{"meld-select"};
    Cue PlayPlayerSeriesReveal{"series-player"};
    Cue PlayOppSeriesReveal{"series-rival"};
    Cue PlayContractV{"contract-met"};
    Cue PlayContractDisappear{"contract-away"};

    // --- the end of a round
    Cue PlayKnock{"knock"};
    Cue PlayGin{"gin"};
    Cue PlayeHunt{"hunt"};
    Cue PlayLoserCard{"loser-cards"};
    Cue PlayAdditionalPoints{"extra-points"};
    Cue PlayAdditionalPointsPt1{"extra-points-begin"};
    Cue PlayAdditionalPointsPt2{"extra-points-end"};
    Cue PlayScoreBubbles{"score"};

    // --- lobby, menus and popups
    Cue PlayMatchmakingEnter{"search-enter"};
    void PlayMatchmakingSearchLoop() { m_search.Loop(); }
    void StopMatchmakingSearchLoop() { m_search.Stop(); }
    Cue PlayMatchmakingOpponentFound{"search-found"};
    Cue PlayApplyButton{"apply"};
    Cue PlayCancelButton{"cancel"};
    Cue PlayStayButton{"stay"};
    Cue PlayDoorButton{"door"};
    Cue PlayMoneyPop{"money"};
    Cue PlayTabSwitch{"tab-switch"};
    Cue PlaySelectAvatar{"avatar-select"};
    Cue PlayFooterButtonOpen{"footer-open"};
    Cue PlayFooterButtonLocked{"locked"};
    Cue PlayOpenMenu{"menu-open"};
    Cue PlayCloseMenu{"menu-close"};
    Cue PlaySwish{"swish"};
    Cue ToastOpen{"toast"};

    // --- the item counters of features at the table
    Cue PlayMonopolyEnterDice{"dice-enter"};
    Cue PlayMonopolyGetDice{"dice-get"};
    Cue PlayMonopolyDisappearFromCard{"dice-from-card"};

protected:
    void OnFirstFrame() override;

private:
    void OnToastOpened() { ToastOpen(); }

    Cue m_search{"search"};
};

}
