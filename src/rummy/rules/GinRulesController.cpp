#include "rummy/rules/GinRulesController.h"

#include "rummy/rules/GinVariant.h"

namespace rummy {

GinRulesController::VariantValues GinRulesController::Values() const
{
    const GinVariant* variant = GinVariant::Find(m_currentVariant);
    if (!variant)
        return {};
    return {variant->handSize, variant->stock, variant->maxDeadwood};
}

}
