/*
 * Plays a looping clip through an audio source of its own, which the sounds controller knows of
 * while the object is enabled.
 */
#include "common/widgets/Ambience.h"

#include "engine/scene/Members.h"
#include "engine/sound/AudioSource.h"

namespace common {

REGISTER_COMPONENT(Ambience, m_clip)

void Ambience::OnCreated()
{
    m_source = Object()->Add<engine::sound::AudioSource>();
    m_source->SetClip(m_clip);
    m_source->SetLooping(true);
}

void Ambience::OnEnabled()
{
    // Without a controller the clip still plays, only unregistered.
    if (const auto sounds = SoundsController::Instance())
        sounds->AddIMSBannerAudioSource(m_source);
    m_source->Play();
}

void Ambience::OnDisabled()
{
    if (const auto sounds = SoundsController::Instance())
        sounds->RemoveIMSBannerAudioSource(m_source);
}

}
