/*
 * Applies the stored volume before playback begins; where none has been stored, the audio plays at
 * volume 1.
 */
#include "rummy/startup/VantrellIntroListener.h"

#include "engine/data/Preferences.h"
#include "engine/sound/AudioSource.h"

namespace rummy {

REGISTER_COMPONENT(VantrellIntroListener)

void VantrellIntroListener::OnFirstFrame()
{
    const auto source = Get<engine::sound::AudioSource>();
    source->SetVolume(engine::data::Preferences::Instance().Float("AudioForIntro", 1));
    source->Play();
}

}
