/*
 * Makes the cheat panel on one press and destroys it on the next, with m_cheatsInstance telling
 * which is due. A panel without a CheatViewCreator opens too, but is given no folder.
 */
#include "qa/features/FeatureCheatsButtonView.h"

#include "qa/features/CheatViewCreator.h"

namespace qa {

REGISTER_COMPONENT(FeatureCheatsButtonView, m_cheatsView, m_folder, OnCheatsClick)

void FeatureCheatsButtonView::OnCheatsClick()
{
    if (m_cheatsInstance)
        return m_cheatsInstance->Destroy();
    m_cheatsInstance = m_cheatsView->Make(Object());
    if (const auto panel = m_cheatsInstance->Get<CheatViewCreator>())
        panel->Show(m_folder);
}

}
