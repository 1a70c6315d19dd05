/*
 * Unpacks an archive into named entries, sorts them by kind and turns them into assets on first
 * request. The constructor makes the checks that refuse the whole bundle. After that, Find()
 * decodes entries one at a time, and a failure costs only the entry concerned. Results are kept in
 * mutable fields of the entries, so lookups are const. Views and clips also charge their sizes to
 * one budget, which the whole bundle shares.
 */
#include "engine/bundles/Bundle.h"

#include "engine/core/Console.h"
#include "engine/core/Parallel.h"
#include "engine/data/Xml.h"
#include "engine/motion/Clip.h"
#include "engine/render/ImageHeader.h"
#include "engine/sound/SoundClip.h"
#include "engine/sound/SoundHeader.h"

#include <algorithm>

namespace engine::content {

namespace {

// For one file, in bytes. The next limit is for all XML files together.
constexpr size_t largestXml = 256 << 10;
constexpr size_t mostXml = 2 << 20;
constexpr size_t layoutBudget = 32 << 20; // bytes
// For all images together: 67,108,864 pixels, or sixteen images of 2048 x 2048.
constexpr int64_t mostPixels = 64 << 20;
constexpr double mostSoundSeconds = 600;

// A state that can be entered from anywhere is a transition of every other state, so a clip can be far
// larger than its file.
size_t BytesOfTransitions(const motion::Clip& clip)
{
    size_t bytes = 0;
    for (const auto& states : clip.layers)
        for (const auto& state : states)
            for (const auto& exit : state.exits)
                bytes += sizeof exit + std::span(exit.conditions).size_bytes();
    return bytes;
}

render::SpritePointer Decode(const std::string& name, std::string_view file)
{
    return std::make_shared<render::Sprite>(name, render::ReadImage(file));
}

std::string_view EndingOf(std::string_view name)
{
    // Finding the last point or slash in one search keeps a point in a folder's name from
    // counting: "old.set/card" has no ending, while "set/card.png" has ".png".
    const size_t point = name.find_last_of("./");
    return point == name.npos || name[point] == '/' ? "" : name.substr(point);
}

}

// The ending alone can't tell a clip from a view, so XML is parsed here for the name of its root.
// The size is checked before that. Endings are compared exactly, so ".PNG" gives Kind::Other.
Bundle::Kind Bundle::KindOf(const data::PackedFile& file)
{
    static const std::map<std::string_view, Kind> kinds{{".png", Kind::Image},  {".jpg", Kind::Image},
                                                        {".jpeg", Kind::Image}, {".wav", Kind::Sound},
                                                        {".txt", Kind::Text},   {".json", Kind::Text}};
    const auto ending = EndingOf(file.name);
    if (ending == ".xml") {
        if (file.content.size() > largestXml)
            throw Error(file.name + ": the file is too large");
        return data::ParseXml(file.content, file.name).name == "clip" ? Kind::Clip : Kind::View;
    }
    const auto found = kinds.find(ending);
    return found == kinds.end() ? Kind::Other : found->second;
}

Bundle::Bundle(std::string name, std::string_view archive, std::function<void()> onDamaged)
    : m_name(std::move(name)), m_onDamaged(std::move(onDamaged))
{
    size_t xmlBytes = 0;
    for (auto& file : data::Unzip(archive)) {
        // The sum grows inside the condition, so the limit stops the loop before KindOf() parses
        // the file that exceeds it.
        if (EndingOf(file.name) == ".xml" && (xmlBytes += file.content.size()) > mostXml)
            throw Error("The bundle's XML files are too large.");
        const Kind kind = KindOf(file);
        // KindOf() needs the ending, so it is cut off only now. "card.png" and "card.json" both
        // become "card", and their kinds keep them apart.
        file.name.resize(file.name.size() - EndingOf(file.name).size());
        m_entries.push_back({std::move(file.name), kind, std::move(file.content)});
    }
    CheckLimits();
}

// Reads only the headers, because a small file can claim a size that fills the memory.
void Bundle::CheckLimits() const
{
    int64_t pixels = 0;
    double seconds = 0;
    for (const Entry& entry : m_entries) {
        try {
            if (entry.kind == Kind::Image) {
                const auto header = render::ReadImageHeader(entry.content);
                pixels += header.width * header.height;
            } else if (entry.kind == Kind::Sound) {
                seconds += sound::LongestDuration(entry.content);
            }
        } catch (const Error& error) {
            // The header readers get only the content, so the entry's name is added here.
            throw Error(entry.name + ": " + error.what());
        }
    }
    if (pixels > mostPixels)
        throw Error("The bundle's images are too large.");
    if (seconds > mostSoundSeconds)
        throw Error("The bundle's sounds are too long.");
}

void Bundle::Spend(size_t bytes) const
{
    // Nothing is ever given back. Once the budget is exceeded, each further call throws too, so
    // views and clips that have not been made yet fail as well.
    m_spent += bytes;
    if (m_spent > layoutBudget)
        throw Error("the bundle's views and clips are too large");
}

std::vector<std::string> Bundle::EntryNames() const
{
    std::vector<std::string> names;
    for (const Entry& entry : m_entries)
        names.push_back(entry.name);
    return names;
}

template <class T, class Make>
std::shared_ptr<T> Bundle::Find(Kind kind, std::string_view name, const Make& make) const
{
    // Of several entries with the same kind and name, the first one wins.
    const auto entry = std::ranges::find_if(
        m_entries, [&](const Entry& each) { return each.kind == kind && each.name == name; });
    if (entry == m_entries.end())
        return nullptr;
    // Each entry is tried once, which also stops a view that uses itself.
    if (!std::exchange(entry->wasTried, true)) {
        try {
            entry->made = make(*entry);
        } catch (const Error& error) {
            console::Error(m_name + ": " + entry->name + ": " + error.what());
        }
        // A null result counts as damage just as an error does; reading a clip can end that way.
        if (!entry->made && m_onDamaged)
            Guarded(nullptr, "damaged bundle", m_onDamaged);
    }
    // The stored pointer has lost its type. The casts hold because each kind is requested with one
    // T only. An entry that failed earlier, or is still being made, gives null here.
    return std::const_pointer_cast<T>(std::static_pointer_cast<const T>(entry->made));
}

void Bundle::DecodeImages(std::string_view prefix) const
{
    // Each call writes only to the entry of its own index, so the calls need no lock among
    // themselves. Nothing else may look up images in this bundle meanwhile, because Find() changes
    // the same fields.
    ForEachInParallel(m_entries.size(), [&](size_t i) {
        const Entry& entry = m_entries[i];
        if (entry.kind != Kind::Image || entry.wasTried || !entry.name.starts_with(prefix))
            return;
        try {
            entry.made = Decode(entry.name, entry.content);
            entry.wasTried = true;
        } catch (const std::exception&) {
            // Sprite() tries it again, and reports the damage on the main thread.
        }
    });
}

render::SpritePointer Bundle::Sprite(std::string_view name) const
{
    return Find<render::Sprite>(Kind::Image, name,
                                [](const Entry& entry) { return Decode(entry.name, entry.content); });
}

TemplatePointer Bundle::View(std::string_view name) const
{
    return Find<const Template>(Kind::View, name, [this](const Entry& entry) {
        // With several views, this would also decode images that the requested one may not use.
        if (std::ranges::count(m_entries, Kind::View, &Entry::kind) == 1) // The images are there for it.
            DecodeImages();
        // Has to stay open until the template is built, so that names in the XML are looked up in
        // this bundle.
        const Scope scope(this);
        const std::string where = m_name + "/" + entry.name;
        std::vector<std::string> problems;
        auto draft = Template::ReadDraft(data::ParseXml(entry.content, where), problems);
        Spend(entry.content.size());
        auto made = std::make_shared<const Template>(entry.name, std::move(draft), problems);
        // These are only logged. The view is still returned and doesn't count as damaged.
        for (const std::string& problem : problems)
            console::Error(problem);
        return made;
    });
}

std::shared_ptr<const motion::Clip> Bundle::Clip(std::string_view name) const
{
    return Find<const motion::Clip>(Kind::Clip, name, [this](const Entry& entry) {
        const Scope scope(this);
        Spend(entry.content.size());
        auto clip = motion::Clip::ReadDownloaded(m_name + "/" + entry.name, entry.content);
        // The text is charged before reading, but the size of the transitions is known only
        // afterwards. An error here discards the finished clip.
        if (clip)
            Spend(BytesOfTransitions(*clip));
        return clip;
    });
}

std::shared_ptr<const sound::SoundClip> Bundle::Sound(std::string_view name) const
{
    return Find<const sound::SoundClip>(Kind::Sound, name, [](const Entry& entry) {
        return sound::SoundClip::Load(entry.name, entry.content);
    });
}

std::optional<std::string> Bundle::Text(std::string_view name) const
{
    // Texts need no decoding, so they bypass Find() and are returned as copies.
    for (const Entry& entry : m_entries)
        if (entry.kind == Kind::Text && entry.name == name)
            return entry.content;
    return std::nullopt;
}

template <class T>
std::vector<std::shared_ptr<T>> Bundle::All(Kind kind,
                                            std::shared_ptr<T> (Bundle::*find)(std::string_view) const) const
{
    std::vector<std::shared_ptr<T>> all;
    // Entries that can't be decoded are left out, so the result can be shorter than the number of
    // entries of this kind.
    for (const Entry& entry : m_entries)
        if (entry.kind == kind)
            if (auto made = (this->*find)(entry.name))
                all.push_back(std::move(made));
    return all;
}

std::vector<render::SpritePointer> Bundle::Sprites() const
{
    // Decodes in parallel first, so that All() mostly collects finished sprites.
    DecodeImages();
    return All(Kind::Image, &Bundle::Sprite);
}

std::vector<TemplatePointer> Bundle::Views() const
{
    return All(Kind::View, &Bundle::View);
}

}
