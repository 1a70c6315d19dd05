/*
 * Writes the coins added to the balance into the popup's label as rich text.
 */
#include "cardGames/store/SuccessfulDepositpopup.h"

#include "common/base/FormatUtils.h"

namespace cardGames {

REGISTER_COMPONENT(SuccessfulDepositpopup)

void SuccessfulDepositpopup::Describe(Members<SuccessfulDepositpopup>& members)
{
    members.Field("text", &SuccessfulDepositpopup::m_text);
}

void SuccessfulDepositpopup::SetAmount(int64_t coins)
{
    // The font and size tags stay open, so they apply up to the end.
    m_text->SetText("<sprite=0> " + FormatUtils::FormatBalance(coins) +
                    "\n<font=\"Fira_Bold\" material=\"Fira_Bold\"><size=50> have been added to your balance");
}

}
