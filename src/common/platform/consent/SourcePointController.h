#pragma once

#include "common/platform/consent/PrivacyConsent.h"
#include "engine/device/Consent.h"

#include <optional>
#include <set>
#include <vector>

namespace common {

// Asks the player for privacy consent through the consent service, and stores the answer as the
// PrivacyConsent that ads, analytics and attribution obey. The request ends with this object.
class SourcePointController final : public Owner {
public:
    enum class Purpose {
        StoreAndAccessInformationOnDevice = 1,
        SelectBasicAds,
        CreatePersonalisedAdsProfile,
        SelectPersonalisedAds,
        CreatePersonalisedContentProfile,
        SelectPersonalisedContent,
        MeasureAdsPerformance,
        MeasureContentPerformance,
        ApplyMarketResearchToGenerateAudienceInsights,
        DevelopAndImproveProducts,
    };
    struct CmpConsent {
        std::optional<PrivacyConsent> privacyConsent{};
        bool HasError() const { return !privacyConsent; }
    };
    using Grants = engine::device::Consent::Grants;

    static constexpr int messageTimeoutInSeconds = 30; // for the service to answer or to show its dialog
    static constexpr int dialogTimeoutInSeconds = 180; // for the player to choose

    SourcePointController() = default;
    ~SourcePointController() override;

    // Always ends, and never throws. Without an answer an earlier choice stays. If there is none, a player
    // who has seen the dialog allows nothing, and one who could not be asked counts as never asked.
    Task<CmpConsent> RequestConsent();
    void ClearData();
    void Dispose();

    static std::string GetInstallID();
    static std::vector<std::string> PurposeIds(); // the service's, in the order of Purpose
    // The purposes that no vendor is refused. Not every purpose has a vendor that uses it.
    static std::set<Purpose> GetPurposeConsents(const Grants& grants,
                                                const std::vector<std::string>& purposeIds);
    static PrivacyConsent GetPrivacyConsent(const std::set<Purpose>& granted);

private:
    void Init();
    void OnConsentUIReady();
    void OnConsentAction(const std::string& type, const std::string& customId);
    void OnConsentUIFinished();
    void OnConsentReady(const Grants& grants);
    void OnConsentError(const std::string& message);

    std::optional<CmpConsent> m_result;
    bool m_isInitialised = false;
    bool m_isDialogShown = false;
};

}
