/*
 * Unpacks a downloaded archive into named entries and turns them into sprites, views, clips and
 * sounds on demand. The constructor only sorts the files into kinds; the first lookup of an entry
 * decodes it through Find, which keeps the result for later lookups. While a view or clip is read,
 * a ReadingScope makes this bundle the one that Reading returns, so that names inside it can be
 * resolved here. Errors thrown while decoding are logged, and the caller gets null.
 */
#include "engine/content/Bundle.h"

#include "engine/core/Console.h"
#include "engine/data/Xml.h"
#include "engine/motion/Clip.h"
#include "engine/sound/SoundClip.h"

#include <algorithm>

namespace engine::content {

namespace {

// One variable for the whole program, not one per thread, so views and clips of bundles must not
// be read on two threads at once.
const Bundle* reading = nullptr;

// Names in views and clips mean things of the bundle as long as this lives.
class ReadingScope {
public:
    // Remembers the bundle that was being read before, so that nested scopes restore it in reverse
    // order.
    explicit ReadingScope(const Bundle* bundle) : m_before(std::exchange(reading, bundle)) {}
    ~ReadingScope() { reading = m_before; }
    ReadingScope(const ReadingScope&) = delete;

private:
    const Bundle* m_before;
};

std::string_view EndingOf(std::string_view name)
{
    // Whichever of the two characters comes last decides: "icons/shop.png" gives ".png", but
    // "v1.2/readme" gives nothing, because its last match is the slash.
    const size_t point = name.find_last_of("./");
    return point == name.npos || name[point] == '/' ? "" : name.substr(point);
}

}

Bundle::Kind Bundle::KindOf(const data::PackedFile& file)
{
    static const std::map<std::string_view, Kind> kinds{
        {".png", Kind::Picture}, {".jpg", Kind::Picture}, {".jpeg", Kind::Picture}, {".svg", Kind::Picture},
        {".ogg", Kind::Sound},   {".wav", Kind::Sound},   {".txt", Kind::Text},     {".json", Kind::Text}};
    const auto ending = EndingOf(file.name);
    // Views and clips share this ending, so the root element tells them apart. The comparison of
    // endings is case-sensitive: ".PNG" would be Kind::Other.
    if (ending == ".xml")
        return data::ParseXml(file.content, file.name).name == "clip" ? Kind::Clip : Kind::View;
    const auto found = kinds.find(ending);
    return found == kinds.end() ? Kind::Other : found->second;
}

Bundle::Bundle(std::string name, std::string_view archive) : m_name(std::move(name))
{
    for (auto& file : data::Unzip(archive)) {
        // The kind has to be found before the next line cuts the ending off the name. Afterwards
        // "shop.png" and "shop.ogg" are both called "shop", and only the kind separates them.
        const Kind kind = KindOf(file);
        file.name.resize(file.name.size() - EndingOf(file.name).size());
        m_entries.push_back({std::move(file.name), kind, std::move(file.content)});
    }
}

const Bundle* Bundle::Reading()
{
    return reading;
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
    // If two entries share kind and name, such as "shop.png" and "shop.jpg", the first in the
    // archive wins.
    const auto entry = std::ranges::find_if(
        m_entries, [&](const Entry& each) { return each.kind == kind && each.name == name; });
    if (entry == m_entries.end() || entry->isBeingMade) // a view that uses itself
        return nullptr;
    if (!entry->made) {
        // Reading a view can lead back here for the same entry. The mark makes that inner lookup
        // return null instead of recursing without end.
        entry->isBeingMade = true;
        try {
            entry->made = make(*entry);
        } catch (const Error& error) {
            console::Error(m_name + ": " + entry->name + ": " + error.what());
        }
        // Also reached after an Error. The entry then stays unmade, so the next lookup tries again
        // and logs again.
        entry->isBeingMade = false;
    }
    // The stored pointer doesn't carry its type, so all lookups of one kind must use the same T.
    return std::const_pointer_cast<T>(std::static_pointer_cast<const T>(entry->made));
}

render::SpritePointer Bundle::Picture(std::string_view name) const
{
    return Find<render::Sprite>(Kind::Picture, name, [](const Entry& entry) {
        return std::make_shared<render::Sprite>(entry.name, entry.content);
    });
}

TemplatePointer Bundle::View(std::string_view name) const
{
    return Find<const Template>(Kind::View, name, [this](const Entry& entry) {
        // Must live until the template is built, since names are resolved through it meanwhile.
        const ReadingScope scope(this);
        const std::string where = m_name + "/" + entry.name;
        std::vector<std::string> problems;
        auto draft = Template::ReadDraft(data::ParseXml(entry.content, where), problems);
        auto made = std::make_shared<const Template>(entry.name, std::move(draft), problems);
        // Problems don't prevent the view: they are logged, and the template is returned all the
        // same.
        for (const std::string& problem : problems)
            console::Error(problem);
        return made;
    });
}

std::shared_ptr<const motion::Clip> Bundle::Clip(std::string_view name) const
{
    return Find<const motion::Clip>(Kind::Clip, name, [this](const Entry& entry) {
        const ReadingScope scope(this);
        return motion::Clip::ReadDownloaded(m_name + "/" + entry.name, entry.content);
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
    // Text needs no decoding, so it bypasses Find and is copied out at each call.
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
    // Calling the finder by name makes entries that weren't used yet; those that can't be made are
    // left out.
    for (const Entry& entry : m_entries)
        if (entry.kind == kind)
            if (auto made = (this->*find)(entry.name))
                all.push_back(std::move(made));
    return all;
}

std::vector<render::SpritePointer> Bundle::Pictures() const
{
    return All(Kind::Picture, &Bundle::Picture);
}

std::vector<TemplatePointer> Bundle::Views() const
{
    return All(Kind::View, &Bundle::View);
}

}
