#pragma once

#include "engine/render/Sprite.h"

#include <memory>
#include <string_view>

namespace engine {
class Template;
}
namespace engine::motion {
class Clip;
}
namespace engine::sound {
class SoundClip;
}

namespace engine::content {

// The downloaded bundle whose view or clip is being read. The names in them are looked up in it first.
class OpenBundle {
public:
    virtual ~OpenBundle() = default;

    // Returns null if no view or clip of a bundle is being read.
    static const OpenBundle* Current() { return s_current; }

    // Returns null if there is no such entry, or if it can't be decoded.
    virtual render::SpritePointer Sprite(std::string_view name) const = 0;
    virtual std::shared_ptr<const Template> View(std::string_view name) const = 0;
    virtual std::shared_ptr<const motion::Clip> Clip(std::string_view name) const = 0;
    virtual std::shared_ptr<const sound::SoundClip> Sound(std::string_view name) const = 0;

    // Counts memory against the budget that the bundle's views and clips share. Once that is used up, every
    // call throws an Error.
    virtual void Spend(size_t bytes) const = 0;

    // Sets the current bundle, or null, for as long as it lives.
    class Scope {
    public:
        explicit Scope(const OpenBundle* bundle) : m_before(std::exchange(s_current, bundle)) {}
        ~Scope() { s_current = m_before; }
        Scope(const Scope&) = delete;

    private:
        const OpenBundle* m_before;
    };

private:
    static inline const OpenBundle* s_current = nullptr;
};

}
