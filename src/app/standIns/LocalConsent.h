#pragma once

#include "common/platform/StandInScreen.h"
#include "engine/device/Consent.h"
#include "engine/device/StandIn.h"

#include <optional>
#include <vector>

namespace app {

// The desktop stand-in of the consent service: one dialog that grants or refuses all purposes. It asks once
// for each install id.
class LocalConsent final : public engine::device::Consent, public engine::device::StandIn {
public:
    explicit LocalConsent(std::vector<std::string> purposeIds) : m_purposeIds(std::move(purposeIds)) {}

    void SetLogging(bool) override {}
    void Initialise(const Settings&) override {}
    void LoadMessage(const std::string& authId) override;
    void ClearData(const std::string& authId) override;
    void Dispose() override { m_screen.reset(); }

private:
    void ShowDialog();
    void Choose(bool isGranted);
    void Answer(bool isGranted);

    std::vector<std::string> m_purposeIds;
    std::string m_authId;
    std::optional<common::StandInScreen> m_screen;
};

}
