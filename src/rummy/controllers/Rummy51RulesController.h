/*
 * Answers the questions of IRummyRules for games with a hand of 13 cards. Nearly all answers are
 * constants; only the contract value depends on the current variant, and the spread on the hand.
 */
#pragma once

#include "rummy/controllers/IRummyRules.h"

namespace rummy::controllers {

class Rummy51RulesController final : public IRummyRules {
public:
    std::int32_t HandSize() const override { return 13; }
    std::int32_t InitialDeckSize() const override { return 79; }
    std::int32_t DefaultHandSize() const override { return 13; }
    std::int32_t DefaultDeckSize() const override { return 52; }
    std::int32_t contractValue() const override
    {
        return currentVariant == models::Variant::Kalooki51   ? 51
               : currentVariant == models::Variant::Kalooki40 ? 40
                                                              : 0;
    }

    // Both sides begin with a draw, which fits a game where passing does nothing.
    models::RummyGameState PlayerInitState() const override { return models::RummyGameState::PlayerTurnDraw; }
    models::RummyGameState OppoInitState() const override { return models::RummyGameState::OppoTurnDraw; }
    void PassTurn() const override {} // nobody can

    std::int32_t handSpreadRadius() const override { return 8000; }
    float handangleMulti() const override { return 1.75F; }
    // The spread grows by one with each card: 13 cards give 13.0.
    float GetSpread(std::int32_t handSize) const override { return float(handSize); }
};

}
