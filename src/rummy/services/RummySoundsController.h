/*
 * Holds the cues of the rummy games as public members, each bound to a sound's name, so that a
 * view plays one by calling the member like a function. The search sound is the exception: it
 * loops, so it stays private behind a pair of methods that start and stop it. The toast cue is
 * also played from within, by a handler that is attached on the first frame.
 */
#pragma once

#include "cardGames/services/CardGamesSoundsController.h"

namespace rummy {

// Adds the sounds of the rummy table and its lobby.
class RummySoundsController final : public CardGamesSoundsController {
    COMPONENT(RummySoundsController)

public:
    static Ref<RummySoundsController> Instance()
    {
        // The rummy controller is the same object as the base class's instance, seen as its own
        // type, so no second instance is kept here.
        return SoundsController::Instance().As<RummySoundsController>();
    }

    // --- the round
    Cue playPlayerStartOppoStart{"who-starts"};
    Cue playDeckShuffle{"shuffle"};
    // The one cue with a second argument; the others leave it out.
    Cue playDealing{"deal", 0.5F};
    Cue playDealingLastCard{"deal-last"};
    Cue playDeckBlink{"deck-blink"};
    Cue playDrawingCardFromDeck{"card-draw"};
    Cue playPickUpCardFromPile{"card-from-pile"};
    Cue playPlayerPickCardFromHand{"card-flick"};
    Cue playPlayerPlacingCardOnTable{"card-lay"};
    Cue playCardSelected{"card-select"};
    Cue playBestSortCardsReorder{"sort"};
    Cue playBestSortButton{"sort-button"};
    Cue playInvalidAction{"invalid"};
    Cue playPassKnockButtonClicked{"pass"};
    Cue playFoldingCards{"fold"};

    // --- melds
    Cue playDeadwoodPickAndPut{"deadwood-move"};
    Cue playDeadwoodPut{"deadwood-put"};
    Cue playAddToMeld{"meld-add"};
    Cue playMeldDrop{"meld-drop"};
    Cue playMeldSelected{"meld-select"};
    Cue playPlayerSeriesReveal{"series-player"};
    Cue playOppSeriesReveal{"series-rival"};
    Cue playContractV{"contract-met"};
    Cue playContractDisappear{"contract-away"};

    // --- the end of a round
    Cue playKnock{"knock"};
    Cue playGin{"gin"};
    Cue playHunt{"hunt"};
    Cue playLoserCard{"loser-cards"};
    Cue playAdditionalPoints{"extra-points"};
    Cue playAdditionalPointsPt1{"extra-points-begin"};
    Cue playAdditionalPointsPt2{"extra-points-end"};
    Cue playScoreBubbles{"score"};

    // --- lobby, menus and popups
    Cue playMatchmakingEnter{"search-enter"};
    // Whoever starts the loop must also stop it, when the search succeeds as well as when it is
    // cancelled.
    void PlayMatchmakingSearchLoop() { m_search.Loop(); }
    void StopMatchmakingSearchLoop() { m_search.Stop(); }
    Cue playMatchmakingOpponentFound{"search-found"};
    Cue playCancelButton{"cancel"};
    Cue playStayButton{"stay"};
    Cue playDoorButton{"door"};
    Cue playTabSwitch{"tab-switch"};
    Cue playOpenMenu{"menu-open"};
    Cue playCloseMenu{"menu-close"};
    Cue playSwish{"swish"};
    Cue toastOpen{"toast"};

    // --- the item counters of features at the table
    Cue playMonopolyEnterDice{"dice-enter"};
    Cue playMonopolyGetDice{"dice-get"};
    Cue playMonopolyDisappearFromCard{"dice-from-card"};

protected:
    void OnFirstFrame() override;

private:
    // Gives the toast signal a method to call, since the cue itself is a data member.
    void OnToastOpened() { toastOpen(); }

    Cue m_search{"search"};
};

}
