/*
 * Supplies the fixed figures of Rummy 51 through the IRummyRules interface: sizes of hand and
 * deck, the points needed to open, and how the hand is fanned out.
 */
#pragma once

#include "rummy/rules/IRummyRules.h"

namespace rummy {

class Rummy51RulesController final : public IRummyRules {
public:
    using IRummyRules::IRummyRules;

    std::int32_t HandSize() const override { return 13; }
    std::int32_t InitialDeckSize() const override { return 79; }
    std::int32_t DefaultHandSize() const override { return 13; }
    std::int32_t DefaultDeckSize() const override { return 52; }
    std::int32_t ContractValue() const override
    {
        /* Variants other than these two get 0, so they ask for no points. */
        return m_variant == Variant::Kalooki51 ? 51 : m_variant == Variant::Kalooki40 ? 40 : 0;
    }

    bool CanPass() const override { return false; }

    std::int32_t HandSpreadRadius() const override { return 8000; }
    float HandAngleMulti() const override { return 1.75F; }
    float GetSpread(std::int32_t handSize) const override { return float(handSize); }
};

}
