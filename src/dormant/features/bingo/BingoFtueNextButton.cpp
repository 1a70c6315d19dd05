/*
 * Hides the button whenever the component is enabled and shows it three seconds later.
 */
#include "dormant/features/bingo/BingoFtueNextButton.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoFtueNextButton, m_nextButton)

Routine BingoFtueNextButton::ShowLater()
{
    m_nextButton->SetActive(false);
    co_await Seconds(3);
    m_nextButton->SetActive(true);
}

}
