#pragma once

#include "engine/scene/Instance.h"

#include <map>
#include <optional>
#include <string>

namespace engine::device {

// The device's store for secrets, which other programs can't read.
class SecureStore : public Owner, public SingleInstance<SecureStore> {
public:
    virtual void Set(const std::string& key, const std::string& value) = 0;
    virtual std::optional<std::string> Get(const std::string& key) const = 0;

protected:
    SecureStore() { ClaimInstance(); }
};

// Stands in for machines without such a store. It never writes a secret to the disk, and so forgets all at
// the end of the run.
class LocalSecureStore final : public SecureStore {
public:
    void Set(const std::string& key, const std::string& value) override { m_values[key] = value; }
    std::optional<std::string> Get(const std::string& key) const override
    {
        const auto found = m_values.find(key);
        return found == m_values.end() ? std::nullopt : std::optional(found->second);
    }

private:
    std::map<std::string, std::string> m_values;
};

}
