#pragma once

#include "engine/scene/Instance.h"

#include <string>

namespace engine::device {

// The service that reports errors to the developers, together with what is known about the player.
class CrashReports : public Owner, public SingleInstance<CrashReports> {
public:
    virtual void SetPlayerId(const std::string& id) = 0;
    virtual void SetValue(const std::string& key, const std::string& value) = 0;
    virtual void ReportError(const std::string& message, const std::string& stackTrace) = 0;

protected:
    CrashReports() { ClaimInstance(); }
};

// The desktop stand-in. It writes each report at once, so that it survives a crash.
class LocalCrashReports final : public CrashReports {
public:
    void SetPlayerId(const std::string& id) override;
    void SetValue(const std::string& key, const std::string& value) override;
    void ReportError(const std::string& message, const std::string& stackTrace) override;
};

}
