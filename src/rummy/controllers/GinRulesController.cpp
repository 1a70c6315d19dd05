/*
 * Gives each gin variant its rule values. A case names only the fields that differ; the rest, and
 * any unlisted variant, keep the defaults of VariantValues.
 */
#include "rummy/controllers/GinRulesController.h"

namespace rummy::controllers {

// Starts as a function that does nothing, because calling an empty std::function throws.
std::function<void()> GinRulesController::SendPass = [] {};

GinRulesController::VariantValues GinRulesController::Values() const
{
    switch (currentVariant) {
    case models::Variant::GinOnly:
        return {.maxDeadwood = 0};
    case models::Variant::Faceless:
        return {.initialDeckSize = 19, .maxDeadwood = 8};
    case models::Variant::Go7:
        return {.handSize = 7, .initialDeckSize = 37, .maxDeadwood = 7};
    case models::Variant::Jokers:
        return {.initialDeckSize = 33};
    default:
        return {};
    }
}

}
