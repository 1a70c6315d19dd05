#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

struct Mix_Chunk;

namespace engine {

struct FieldSource;
template <class T>
struct FieldKind;

}

namespace engine::sound {

class SoundClip;
using ClipPointer = std::shared_ptr<const SoundClip>;

// A sound in memory, shared by the sources that play it.
class SoundClip {
public:
    // Finds a shipped clip by its path below the sounds folder: "table/Knock". A missing one is logged, and
    // the result is null.
    static ClipPointer Find(std::string_view name);
    // Creates a clip from the bytes of an OGG, WAV, FLAC or MP3 file. Throws an Error for any other data.
    static ClipPointer Load(std::string name, std::string bytes);

    // `read` returns the bytes of the file. It is called on first use, because there are hundreds of sounds
    // and few are played, and again if that failed.
    SoundClip(std::string name, std::function<std::string()> read);
    SoundClip(const SoundClip&) = delete;
    SoundClip& operator=(const SoundClip&) = delete;

    const std::string& Name() const { return m_name; }
    float Length() const;       // in seconds
    Mix_Chunk* Samples() const; // null if it can't be read

    // Music takes longer to decode than a frame has time. Another thread may call the decoder, which throws
    // an Error if it can't read the sound; the clip then takes what it has made.
    using Decoded = std::shared_ptr<Mix_Chunk>;
    bool IsDecoded() const { return !m_read; }
    std::function<Decoded()> Decoder() const;
    void Take(Decoded samples) const;

private:
    void Decode() const; // throws an Error if it can't be read

    std::string m_name;
    mutable std::function<std::string()> m_read; // null once it has been decoded
    mutable Decoded m_samples;
};

}

// A field that holds a sound names it by its path.
template <>
struct engine::FieldKind<engine::sound::ClipPointer> {
    static sound::ClipPointer Read(const FieldSource& source);
};
