/*
 * Plays one clip on creation and others by index, both through a helper that stays silent without
 * a clip or outside the narrated group.
 */
#include "rummy/tutorial/TutorialSoundManager.h"

#include "common/services/SoundsController.h"
#include "rummy/match/GameController.h"

namespace rummy {

namespace {

constexpr int narratedGroup = 12;

void Play(const engine::sound::ClipPointer& clip)
{
    if (clip && GameController::Instance()->experimentFTUE == narratedGroup)
        SoundsController::Instance()->PlayClip(clip, false, 1);
}

}

REGISTER_COMPONENT(TutorialSoundManager, m_onCreateSound, m_audioClips, PlaySound)

void TutorialSoundManager::OnCreated()
{
    Play(m_onCreateSound);
}

void TutorialSoundManager::PlaySound(int index)
{
    // An index outside the list throws, even a negative one, which the cast makes huge.
    Play(m_audioClips.at(size_t(index)));
}

}
