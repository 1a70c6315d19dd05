#include "rummy/rules/GinRulesController.h"

namespace rummy {

GinRulesController::VariantValues GinRulesController::Values() const
{
    switch (currentVariant) {
    case Variant::GinOnly:
        return {.maxDeadwood = 0};
    case Variant::Faceless:
        return {.initialDeckSize = 19, .maxDeadwood = 8};
    case Variant::Go7:
        return {.handSize = 7, .initialDeckSize = 37, .maxDeadwood = 7};
    case Variant::Jokers:
        return {.initialDeckSize = 33};
    case Variant::JokersGinOnly:
        return {.initialDeckSize = 33, .maxDeadwood = 0};
    default:
        return {};
    }
}

}
