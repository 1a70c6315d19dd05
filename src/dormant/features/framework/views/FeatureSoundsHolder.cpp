/*
 * Builds a map from clip names to clips anew at each call, so callers should keep the result.
 */
#include "dormant/features/framework/views/FeatureSoundsHolder.h"

#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

REGISTER_COMPONENT(FeatureSoundsHolder, m_audioClips)

std::map<std::string, engine::sound::ClipPointer> FeatureSoundsHolder::AudioClips() const
{
    std::map<std::string, engine::sound::ClipPointer> clips;
    // A map's emplace never overwrites, so a later clip of the same name is logged and left out.
    for (const auto& clip : m_audioClips)
        if (!clips.emplace(clip->Name(), clip).second)
            TollgroveLogger::ErrorFormat("two sounds have the name {0}", clip->Name());
    return clips;
}

}
