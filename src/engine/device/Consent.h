#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Instance.h"

#include <map>
#include <string>

namespace engine::device {

// The service that asks the player for privacy consent and remembers the answer. A request ends with exactly
// one of Ready and Failed. The dialog's three events come before that, if it is shown.
class Consent : public Owner, public SingleInstance<Consent> {
public:
    struct Settings {
        int accountId = 0;
        int propertyId = 0;
        std::string propertyName;
        std::string privacyManagerId;
        std::map<std::string, std::string> targeting; // of the one campaign, under the European rules
        std::string language;
        int messageTimeoutSeconds = 0;
    };
    struct VendorGrant {
        bool isGranted = false;
        std::map<std::string, bool> purposes; // by purpose id
    };
    using Grants = std::map<std::string, VendorGrant>; // by vendor

    virtual void SetLogging(bool isOn) = 0;
    virtual void Initialise(const Settings& settings) = 0;
    virtual void LoadMessage(const std::string& authId) = 0;
    virtual void ClearData(const std::string& authId) = 0;
    // Abandons the request and closes its dialog.
    virtual void Dispose() = 0;

    Event<> DialogShown;
    Event<const std::string& /* type */, const std::string& /* customId */> ActionTaken;
    Event<> DialogClosed;
    Event<const Grants&> Ready;
    Event<const std::string& /* message */> Failed;

protected:
    Consent() { ClaimInstance(); }
};

}
