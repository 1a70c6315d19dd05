/*
 * Keeps the two consent flags in the preferences as the integers 0 and 1, one key for each flag.
 */
#include "common/platform/consent/PrivacyConsent.h"

#include "engine/data/Preferences.h"

namespace common {

using engine::data::Preferences;

namespace {

constexpr const char* adsKey = "CMP_Ads_Consent";
constexpr const char* analyticsKey = "CMP_Analytics_Consent";

}

PrivacyConsent PrivacyConsent::Current()
{
    return {Preferences::Instance().Int(adsKey, 1) == 1, Preferences::Instance().Int(analyticsKey, 1) == 1};
}

bool PrivacyConsent::IsStored()
{
    // Store writes both keys together, so the ads key can stand for the pair.
    return Preferences::Instance().Has(adsKey);
}

void PrivacyConsent::Store() const
{
    Preferences::Instance().Set(adsKey, int(adsConsent));
    Preferences::Instance().Set(analyticsKey, int(analyticsConsent));
}

}
