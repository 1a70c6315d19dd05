#pragma once

#include "common/platform/StandInScreen.h"
#include "engine/device/Ads.h"
#include "engine/device/StandIn.h"
#include "engine/scene/Task.h"

#include <map>
#include <optional>

namespace app {

// The desktop stand-in of the ads service. Its ad is a card with a countdown; a rewarded one pays if it is
// closed after the countdown. Without a key there are no ads.
class LocalAds final : public engine::device::Ads, public engine::device::StandIn {
public:
    static constexpr int adSeconds = 5;

    void SetKey(const std::string& key) override { m_hasKey = !key.empty(); }
    void SetUserId(const std::string& id) override;
    void SetExtraParameter(const std::string& name, const std::string& value) override;
    void Initialise() override;
    bool IsInitialised() const override { return m_isInitialised; }

    void Load(Kind kind, const std::string& unitId) override;
    bool IsReady(Kind kind) const override { return !m_shown && m_loaded.contains(kind); }
    void Show(Kind kind, const std::string& placement) override;

private:
    void Display(const Ad& ad);
    engine::Task<> CountDown();
    void Close();

    std::map<Kind, Ad> m_loaded;
    std::optional<Ad> m_shown;
    std::optional<common::StandInScreen> m_screen;
    std::optional<engine::Task<>> m_countdown;
    bool m_hasKey = false;
    bool m_isInitialised = false;
};

}
