#pragma once

#include "engine/core/Ref.h"

#include <map>
#include <vector>

namespace cardGames {

// Holds what features add to an extension point, one value per key. An entry ends with its owner, so a
// feature never has to remove it.
template <class Key, class Value>
class Registry {
public:
    // Replaces an earlier entry with the same key.
    void Add(const Owner* owner, Key key, Value value)
    {
        m_entries.insert_or_assign(std::move(key), Entry{owner->LifeToken(), std::move(value)});
    }

    // Returns null when no living owner has added the key.
    const Value* Find(const Key& key) const
    {
        const auto found = m_entries.find(key);
        return found != m_entries.end() && found->second.owner.IsAlive() ? &found->second.value : nullptr;
    }

    // For values that are functions. Returns false when there is none for the key.
    template <class... Arguments>
    bool Call(const Key& key, Arguments&&... arguments) const
    {
        const Value* found = Find(key);
        if (found) {
            const Value function = *found; // It may replace its own entry.
            function(std::forward<Arguments>(arguments)...);
        }
        return found;
    }

    std::vector<Key> Keys() const
    {
        std::vector<Key> keys;
        for (const auto& [key, entry] : m_entries)
            if (entry.owner.IsAlive())
                keys.push_back(key);
        return keys;
    }

private:
    struct Entry {
        engine::Life owner;
        Value value;
    };

    std::map<Key, Entry> m_entries;
};

}
