#pragma once

#include "engine/content/OpenBundle.h"
#include "engine/data/Zip.h"
#include "engine/scene/Template.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine::content {

// A zip archive of images, sounds, views, clips and texts. Callers may rely on the order of its entries.
// Entries are named by their path without the extension. Views and clips are XML, and the names in them are
// looked up in the bundle first. A bundle is untrusted: see docs/downloads.md.
//
// Assets that were loaded from a bundle outlive it for as long as they are in use.
class Bundle final : public OpenBundle {
public:
    // Throws an Error if the archive is damaged or breaks a limit. Entries are decoded on first use, and
    // `onDamaged` runs when one of them turns out to be unusable.
    Bundle(std::string name, std::string_view archive, std::function<void()> onDamaged = {});

    const std::string& Name() const { return m_name; }
    std::vector<std::string> EntryNames() const;

    render::SpritePointer Sprite(std::string_view name) const override;
    TemplatePointer View(std::string_view name) const override;
    std::shared_ptr<const motion::Clip> Clip(std::string_view name) const override;
    std::shared_ptr<const sound::SoundClip> Sound(std::string_view name) const override;
    // Decodes the images whose names start with the prefix on all cores. Sprite() would take several frames
    // for them, one after the other.
    void DecodeImages(std::string_view prefix = "") const;
    std::optional<std::string> Text(std::string_view name) const;

    // These return all entries of one kind, in archive order.
    std::vector<render::SpritePointer> Sprites() const;
    std::vector<TemplatePointer> Views() const;

    void Spend(size_t bytes) const override;

private:
    enum class Kind { Image, View, Clip, Sound, Text, Other };
    struct Entry {
        std::string name;
        Kind kind;
        std::string content;
        mutable std::shared_ptr<const void> made{};
        mutable bool wasTried = false;
    };

    static Kind KindOf(const data::PackedFile& file);
    void CheckLimits() const;
    // Returns the entry's asset, and decodes it on first use.
    template <class T, class Make>
    std::shared_ptr<T> Find(Kind kind, std::string_view name, const Make& make) const;
    template <class T>
    std::vector<std::shared_ptr<T>> All(Kind kind,
                                        std::shared_ptr<T> (Bundle::*find)(std::string_view) const) const;

    std::string m_name;
    std::vector<Entry> m_entries;
    std::function<void()> m_onDamaged;
    mutable size_t m_spent = 0;
};

using BundlePointer = std::shared_ptr<const Bundle>;

}
