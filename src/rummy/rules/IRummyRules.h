#pragma once

#include "rummy/rules/Variant.h"

namespace rummy {

// What differs between the games and their variants. The server decides whether a move is legal.
class IRummyRules {
public:
    explicit IRummyRules(Variant variant) : m_variant(variant) {}
    virtual ~IRummyRules() = default;

    virtual std::int32_t HandSize() const = 0;
    virtual std::int32_t InitialDeckSize() const = 0; // cards left in the stock after the deal
    virtual std::int32_t DefaultHandSize() const = 0;
    virtual std::int32_t DefaultDeckSize() const = 0;
    virtual std::int32_t ContractValue() const = 0; // the points needed for the opening melds

    virtual bool CanPass() const = 0; // on the first up card, with which a round then begins

    // How the hand is fanned out.
    virtual std::int32_t HandSpreadRadius() const = 0;
    virtual float HandAngleMulti() const = 0;
    virtual float GetSpread(std::int32_t handSize) const = 0;

protected:
    const Variant m_variant;
};

}
