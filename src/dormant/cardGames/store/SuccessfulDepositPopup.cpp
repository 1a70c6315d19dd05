/*
 * Writes the coins and a fixed sentence into one label, with markup setting the sentence's font
 * and size.
 */
#include "dormant/cardGames/store/SuccessfulDepositPopup.h"

#include "foundation/Wording.h"

namespace cardGames {

REGISTER_COMPONENT(SuccessfulDepositPopup, m_text)

void SuccessfulDepositPopup::SetAmount(int64_t coins)
{
    m_text->SetText(wording::Coins(coins) +
                    "\n<font=\"Fira_Bold\" material=\"Fira_Bold\"><size=50> have been added to your balance");
}

}
