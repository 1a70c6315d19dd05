/*
 * Finds sounds by name and decodes them as late as possible. A clip begins with just a function
 * that reads its file; Decoder combines that with Mixer::Unpack, and Take stores the samples and
 * drops the reader, whose absence marks the clip as decoded. Samples and Length go through these
 * steps on the calling thread if nobody has done so before.
 */
#include "engine/sound/SoundClip.h"

#include "engine/content/Assets.h"
#include "engine/content/OpenBundle.h"
#include "engine/core/Console.h"
#include "engine/scene/Fields.h"
#include "engine/sound/Mixer.h"

namespace engine::sound {

ClipPointer SoundClip::Find(std::string_view name)
{
    // A sound of the current bundle hides a shipped one of the same name and is not remembered
    // below.
    if (const auto* bundle = content::OpenBundle::Current())
        if (auto own = bundle->Sound(name))
            return own;
    // The weak pointers let a clip go with its last user; the next call then creates it anew.
    static std::map<std::string, std::weak_ptr<const SoundClip>, std::less<>> known;
    if (const auto found = known.find(name); found != known.end()) {
        if (auto clip = found->second.lock())
            return clip;
    }
    for (const char* ending : {".ogg", ".wav"}) {
        const std::string file = "sounds/" + std::string(name) + ending;
        if (content::HasAsset(file)) {
            const auto read = [file] { return content::ReadAsset(file).value_or(""); };
            auto clip = std::make_shared<const SoundClip>(std::string(name), read);
            known[std::string(name)] = clip;
            return clip;
        }
    }
    console::Error("no sound \"" + std::string(name) + "\"");
    return {};
}

ClipPointer SoundClip::Load(std::string name, std::string bytes)
{
    // This refers to a parameter and empties it, so it can run only once and before Load returns.
    // Decode sees to both, as Take then drops it.
    const auto read = [&bytes] { return std::move(bytes); };
    auto clip = std::make_shared<const SoundClip>(std::move(name), read);
    clip->Decode();
    return clip;
}

SoundClip::SoundClip(std::string name, std::function<std::string()> read)
    : m_name(std::move(name)), m_read(std::move(read))
{
}

std::function<SoundClip::Decoded()> SoundClip::Decoder() const
{
    // This happens here, before the returned function runs on another thread. That function has
    // its own copies of the name and the reader, so the clip may be gone by then.
    Mixer::Instance().MakeReady();
    return [name = m_name, read = m_read] { return Decoded(Mixer::Unpack(name, read()), Mixer::Free); };
}

void SoundClip::Take(Decoded samples) const
{
    // If two decoders were made for one clip, the first result wins and the second is dropped.
    if (!std::exchange(m_read, nullptr))
        return; // What is playing stays.
    m_samples = std::move(samples);
}

void SoundClip::Decode() const
{
    if (m_read)
        Take(Decoder()());
}

Mix_Chunk* SoundClip::Samples() const
{
    try {
        Decode();
    } catch (const Error& error) {
        console::Error(error.what());
    }
    return m_samples.get();
}

float SoundClip::Length() const
{
    return Samples() ? Mixer::Length(*m_samples) : 0;
}

}

engine::sound::ClipPointer engine::FieldKind<engine::sound::ClipPointer>::Read(const FieldSource& source)
{
    if (auto clip = sound::SoundClip::Find(source.text))
        return clip;
    throw Error("no sound \"" + source.text + "\"");
}
