/*
 * Serves the rule numbers from the variant's row, or GinVariant's defaults when it has none.
 */
#include "rummy/rules/GinRulesController.h"

namespace rummy {

GinVariant GinRulesController::Values() const
{
    const GinVariant* variant = GinVariant::Find(m_variant);
    return variant ? *variant : GinVariant{};
}

}
