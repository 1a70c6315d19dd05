#pragma once

#include "engine/core/Enum.h"
#include "engine/data/Json.h"
#include "engine/scene/Instance.h"
#include "engine/scene/Task.h"

#include <functional>
#include <optional>
#include <string>

namespace engine::device {

// The service that provides remote settings: values that can be changed after the game has been released.
class RemoteSettings : public Owner, public SingleInstance<RemoteSettings> {
public:
    enum class Status { Pending, Success, Failure };
    using Answer = std::function<void(const std::string& error)>; // the error is empty on success

    virtual void Fetch(Answer answer) = 0;
    // Replaces the active values with those that were fetched last.
    virtual void Activate(Answer answer) = 0;
    virtual Status LastStatus() const = 0; // of the fetch
    virtual std::optional<std::string> Text(const std::string& key) const = 0;

protected:
    RemoteSettings() { ClaimInstance(); }
};

ENUM_NAMES(RemoteSettings::Status, Pending, Success, Failure)

// Reads an object of settings from a file.
class LocalRemoteSettings final : public RemoteSettings {
public:
    explicit LocalRemoteSettings(std::string file) : m_file(std::move(file)) {}

    void Fetch(Answer answer) override { Read(std::move(answer)); }
    void Activate(Answer answer) override { Replace(std::move(answer)); }
    Status LastStatus() const override { return m_status; }
    std::optional<std::string> Text(const std::string& key) const override;
    void SetDefault(const std::string& key, const std::string& value) { m_defaults.Set(key, value); }

private:
    Task<> Read(Answer answer);
    Task<> Replace(Answer answer);

    std::string m_file;
    Status m_status = Status::Pending;
    data::Json m_fetched;
    data::Json m_active;
    data::Json m_defaults = data::Json::Object(); // for keys that the file lacks
};

}
