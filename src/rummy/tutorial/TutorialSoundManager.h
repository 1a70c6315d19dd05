#pragma once

#include "engine/sound/SoundClip.h"

#include <vector>

namespace rummy {

// Plays the tutorial's voice-overs. Only players in the narrated group of the first-time experiment hear
// them.
class TutorialSoundManager final : public Component {
    COMPONENT(TutorialSoundManager)

public:
    void PlaySound(int index); // for the tutorial's clips

protected:
    void OnCreated() override;

private:
    engine::sound::ClipPointer m_onCreateSound;
    std::vector<engine::sound::ClipPointer> m_audioClips;
};

}
