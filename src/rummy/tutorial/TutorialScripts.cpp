/*
 * Holds the lessons as data: a lesson number picks a tutorial type, and the type picks a list of
 * steps and, for some types, a list of cards. The small builders at the top make the recurring
 * steps and set only what differs from TutorialStep's defaults. Steps name their cards outright,
 * so a script and its card list have to change together.
 */
#include "rummy/tutorial/TutorialScripts.h"

namespace rummy {

using enum TableStates;
using Script = std::vector<TutorialStep>;

namespace {

constexpr double cardsSettle = 0.7;

// The card can't be left out: TutorialStep::Validate throws for a discard step that points at
// none.
TutorialStep DiscardOf(std::string_view card)
{
    return {.tutorialPhase = Discard, .pointedCards = CardsList(card)};
}

TutorialStep TapStock(int insertIndex, double startDelay = 0)
{
    return {.tutorialPhase = Draw, .insertIndex = insertIndex, .canDrag = false, .startDelay = startDelay};
}

// The reverse of TapStock: only a drag completes it. Validate therefore checks the insert index
// too, which it skips for steps that can be tapped.
TutorialStep DragFromPile(int insertIndex)
{
    return {
        .tutorialPhase = PickUp, .insertIndex = insertIndex, .canClick = false, .startDelay = cardsSettle};
}

TutorialStep SelectionOf(std::string_view cards, bool oneByOne)
{
    return {.tutorialPhase = Select, .pointedCards = CardsList(cards), .selectOneByOne = oneByOne};
}

}

FTUEType RummyGinTutorial::GetTutorialType(int lesson, int experimentFTUE)
{
    // Group 11 still gets Classic as its first lesson, group 12 gets FirstGame.
    const bool isNew = experimentFTUE >= firstNewTutorialGroup;
    switch (lesson) {
    case 1:
        return isNew ? FTUEType::FirstGame : FTUEType::Classic;
    case 2:
        return isNew ? FTUEType::PassNew : FTUEType::Pass;
    case 3:
        return isNew ? FTUEType::Knocking : FTUEType::None;
    default:
        return FTUEType::None;
    }
}

// Pass and PassNew have cards but no steps here, so they end in the default and return an empty
// script.
Script RummyGinTutorial::GetGinTutorialSteps(FTUEType type)
{
    switch (type) {
    case FTUEType::Classic:
    case FTUEType::FirstGame:
        return {
            {.tutorialPhase = PickUp, .insertIndex = 10},
            {.tutorialPhase = Sort},
            DiscardOf("KS"),
            DragFromPile(5),
            DiscardOf("0C"),
            TapStock(10, cardsSettle),
            {.tutorialPhase = PassKnock},
        };
    case FTUEType::Knocking:
        // The opponent opens, so the first step only bridges that turn.
        return {
            TapStock(10),
            TapStock(10, cardsSettle),
            DiscardOf("0C"),
            TapStock(10, cardsSettle),
            {.tutorialPhase = PassKnock},
        };
    default:
        return {};
    }
}

// The Classic script discards KS and 0C, and both occur in its list; replacing one of them here
// would leave a step pointing at a card that isn't dealt.
CardsList RummyGinTutorial::GetCards(FTUEType type)
{
    switch (type) {
    case FTUEType::Classic:
    case FTUEType::FirstGame:
        return CardsList("8S3H6DKS8D2C4H0C6S8C5H8HKD6C");
    case FTUEType::Pass:
    case FTUEType::PassNew:
        return CardsList("3H4H7C8C9S0D2S5DJHQCKD");
    case FTUEType::Knocking:
        return CardsList("JHJD7S0C9DAC3D4S5S6SKDQDJC8C2C");
    default:
        return {};
    }
}

// Lesson 4 has no tutorial although 3 and 5 do, so callers must expect None in the middle of the
// sequence.
FTUEType Rummy51Tutorial::GetTutorialType(int lesson)
{
    switch (lesson) {
    case 1:
        return FTUEType::FirstGame;
    case 2:
        return FTUEType::SecondGameTapTap;
    case 3:
        return FTUEType::AddCard;
    case 5:
        return FTUEType::SwitchCard;
    default:
        return FTUEType::None;
    }
}

Script Rummy51Tutorial::GetContractTutorialSteps(FTUEType type)
{
    switch (type) {
    case FTUEType::FirstGame:
        return {
            {.tutorialPhase = PickUp, .insertIndex = 10},
            {.tutorialPhase = Sort, .startDelay = cardsSettle},
            DiscardOf("KH"),
            TapStock(13, cardsSettle),
            {.tutorialPhase = PassKnock},
        };
    // Both types share one script; they differ only in whether 2H, 3H and 4H are selected one by
    // one. The 15 for the later drag is the highest index that TutorialTable accepts for a
    // drag-only step; 16 would throw.
    case FTUEType::SecondGameTapAndHold:
    case FTUEType::SecondGameTapTap:
        return {
            TapStock(10, cardsSettle),
            {.tutorialPhase = Sort, .startDelay = cardsSettle},
            SelectionOf("2H3H4H", type == FTUEType::SecondGameTapTap),
            {.tutorialPhase = AddMeld, .canDrag = false},
            DiscardOf("7C"),
            DragFromPile(15),
            {.tutorialPhase = PassKnock},
        };
    // The pointed cards change their meaning along the way: 4H is the card to select, while 5H, 6H
    // and 7H in the next step are the meld that it joins.
    case FTUEType::AddCard:
        return {
            DiscardOf("7C"),
            {.tutorialPhase = DrawOrPickup, .insertIndex = 13},
            SelectionOf("4H", true),
            {.tutorialPhase = AddCard, .pointedCards = CardsList("5H6H7H")},
            SelectionOf("6D7D8D9D0D", false),
            {.tutorialPhase = AddMeld, .canDrag = false},
            {.tutorialPhase = Delay, .stepDelay = 5},
        };
    case FTUEType::SwitchCard:
        return {
            DiscardOf("7C"),
            {.tutorialPhase = DrawOrPickup, .insertIndex = 13},
            SelectionOf("AD", true),
            {.tutorialPhase = Switch},
            SelectionOf("8C", true),
            {.tutorialPhase = Switch},
            {.tutorialPhase = PassKnock},
        };
    default:
        return {};
    }
}

// Only FirstGame has a fixed deal; the other types get an empty list, even those that have a
// script.
CardsList Rummy51Tutorial::GetCards(FTUEType type)
{
    return type == FTUEType::FirstGame ? CardsList("0SJS7H7DKH2C3C5D9D4H5SAD9CQS2D7C") : CardsList();
}

}
