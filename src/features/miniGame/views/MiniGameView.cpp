/*
 * Starts the ambient clip through the host's sounds, and on destruction stops it if those sounds
 * were ever obtained.
 */
#include "features/miniGame/views/MiniGameView.h"

namespace features::miniGame {

REGISTER_COMPONENT(MiniGameView, m_ambient)

void MiniGameView::OnLoungeFinished()
{
    BaseLounge::OnLoungeFinished();
    m_sounds = m_controller->BaseFeature()->Host().sounds;
    m_sounds->PlayAudioClip(m_ambient, true);
}

void MiniGameView::OnDestroyed()
{
    if (m_sounds)
        m_sounds->StopAudioClip(m_ambient);
}

}
