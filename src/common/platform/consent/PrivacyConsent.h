#pragma once

namespace common {

// What the player has agreed to. Attribution counts as analytics.
struct PrivacyConsent {
    bool adsConsent = false;
    bool analyticsConsent = false;

    bool operator==(const PrivacyConsent&) const = default;

    // The choice that is stored on this device. Where the game has never asked, everything is allowed.
    static PrivacyConsent Current();
    static bool IsStored();
    void Store() const;
};

}
