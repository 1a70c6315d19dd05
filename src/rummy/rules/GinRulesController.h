/*
 * Answers the rule questions for gin. Hand size, stock and knock limit are looked up through
 * Values on each call and so follow the variant, while the other answers are the same for every
 * variant.
 */
#pragma once

#include "rummy/rules/GinVariant.h"
#include "rummy/rules/IRummyRules.h"

namespace rummy {

class GinRulesController final : public IRummyRules {
public:
    using IRummyRules::IRummyRules;

    std::int32_t HandSize() const override { return Values().handSize; }
    std::int32_t InitialDeckSize() const override { return Values().stock; }
    std::int32_t MaxDeadwood() const { return Values().maxDeadwood; } // with which a player may knock
    // Ignores the variant: for Go7, HandSize returns 7 while this stays 10.
    std::int32_t DefaultHandSize() const override { return 10; }
    std::int32_t DefaultDeckSize() const override { return 31; }
    std::int32_t ContractValue() const override { return 0; }

    bool CanPass() const override { return true; }

    std::int32_t HandSpreadRadius() const override { return 3750; }
    float HandAngleMulti() const override { return 1; }
    float GetSpread(std::int32_t) const override { return 15; }

private:
    GinVariant Values() const; // for the regular game, those that a variant has by default
};

}
