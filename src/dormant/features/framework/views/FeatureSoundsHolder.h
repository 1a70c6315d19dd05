#pragma once

#include "engine/sound/SoundClip.h"

#include <map>

namespace features::framework {

// Holds sounds that code finds by their names.
class FeatureSoundsHolder final : public Component {
    COMPONENT(FeatureSoundsHolder)

public:
    std::map<std::string, engine::sound::ClipPointer> AudioClips() const; // the first of each name

private:
    std::vector<engine::sound::ClipPointer> m_audioClips;
};

}
