#pragma once

#include <memory>
#include <string>
#include <string_view>

struct Mix_Chunk;

namespace engine::sound {

class SoundClip;
using ClipPointer = std::shared_ptr<const SoundClip>;

// A sound in memory, ready to play. Shared by the sources that play it.
class SoundClip {
public:
    // Throws an Error if the bytes are no sound: WAV, OGG, FLAC, MP3.
    static ClipPointer Load(std::string name, std::string_view bytes);

    SoundClip(std::string name, Mix_Chunk* samples);
    ~SoundClip();
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    const std::string& Name() const { return m_name; }
    float Length() const; // in seconds
    Mix_Chunk* Samples() const { return m_samples; }

private:
    std::string m_name;
    Mix_Chunk* m_samples;
};

}
