/*
 * Runs a consent request against the device's consent service and turns the answer into two stored
 * flags. RequestConsent loads the message, then waits on m_result and m_isDialogShown, which the
 * service's event handlers set in the meantime. Grants pass through GetPurposeConsents, which
 * yields purposes, and GetPrivacyConsent, which yields the flags that OnConsentReady stores. An
 * error or a timeout yields an empty CmpConsent instead and leaves the stored flags as they are.
 */
#include "common/platform/consent/SourcePointController.h"

#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "engine/data/Preferences.h"
#include "engine/device/Machine.h"

#include <algorithm>

namespace common {

using engine::data::Preferences;
using engine::device::Consent;

namespace {

constexpr const char* installIDKey = "CMP_Install_ID";

const Json& Configuration()
{
    return Deployment::Current().services["consent"];
}

// The service knows languages by their English names.
std::string MessageLanguage()
{
    constexpr std::pair<std::string_view, const char*> languages[] = {
        {"bg", "Bulgarian"},  {"ca", "Catalan"},    {"cs", "Czech"},     {"da", "Danish"},
        {"de", "German"},     {"el", "Greek"},      {"es", "Spanish"},   {"et", "Estonian"},
        {"fi", "Finnish"},    {"fr", "French"},     {"hr", "Croatian"},  {"hu", "Hungarian"},
        {"it", "Italian"},    {"lt", "Lithuanian"}, {"lv", "Latvian"},   {"nl", "Dutch"},
        {"nb", "Norwegian"},  {"nn", "Norwegian"},  {"no", "Norwegian"}, {"pl", "Polish"},
        {"pt", "Portuguese"}, {"ro", "Romanian"},   {"ru", "Russian"},   {"sk", "Slovak"},
        {"sl", "Slovenian"},  {"sv", "Swedish"},    {"tr", "Turkish"},
    };
    const auto machine = engine::device::Machine::Instance();
    const std::string code = machine ? machine->Info().language : "";
    // A code outside the table, such as "en", and the empty code of a missing machine both end as
    // English.
    const auto found = std::ranges::find(languages, code, [](const auto& each) { return each.first; });
    return found == std::end(languages) ? "English" : found->second;
}

void Note(const std::string& message)
{
    Log("SourcePointController " + message);
}

}

SourcePointController::~SourcePointController()
{
    // With no dialog open the service is left alone.
    if (m_isDialogShown)
        Dispose();
}

std::vector<std::string> SourcePointController::PurposeIds()
{
    std::vector<std::string> ids;
    for (const Json& id : Configuration()["purposeIds"])
        ids.push_back(id.Text());
    return ids;
}

std::string SourcePointController::GetInstallID()
{
    // The first call makes the id from the clock's ticks. Later calls read the same text back, so
    // LoadMessage and ClearData name the same install.
    if (!Preferences::Instance().Has(installIDKey))
        Preferences::Instance().Set(installIDKey, std::to_string(DateTime::LocalNow().Ticks()));
    return Preferences::Instance().Text(installIDKey);
}

void SourcePointController::Init()
{
    const auto service = Consent::Instance();
    service->SetLogging(false);
    service->Initialise({.accountId = Configuration()["accountId"].Int(),
                         .propertyId = Configuration()["propertyId"].Int(),
                         .propertyName = Configuration()["propertyName"].Text(),
                         .privacyManagerId = std::to_string(Configuration()["privacyManagerId"].Int()),
                         .targeting = {{"location", "EU"}},
                         .language = MessageLanguage(),
                         .messageTimeoutSeconds = messageTimeoutInSeconds});
    // The handlers must be in place before RequestConsent loads the message, because its outcome
    // arrives only through them.
    service->DialogShown.Add(this, &SourcePointController::OnConsentUIReady);
    service->ActionTaken.Add(this, &SourcePointController::OnConsentAction);
    service->DialogClosed.Add(this, &SourcePointController::OnConsentUIFinished);
    service->Ready.Add(this, &SourcePointController::OnConsentReady);
    service->Failed.Add(this, &SourcePointController::OnConsentError);
    // Set last, so that an exception in a step above leaves it false and the next request runs
    // Init again. Once it is true, later requests don't add the handlers a second time.
    m_isInitialised = true;
    Note("is ready");
}

Task<SourcePointController::CmpConsent> SourcePointController::RequestConsent()
{
    // An answer left from an earlier request would end the waits below at once.
    m_result.reset();
    try {
        if (!m_isInitialised)
            Init();
        Consent::Instance()->LoadMessage(GetInstallID());
        Note("asks whether a question is due");
    } catch (const std::exception& error) {
        LogError(std::string("The consent service has failed: ") + error.what());
        // A result that holds an empty CmpConsent means "failed", while an empty m_result means
        // "no answer yet". Setting it here lets both waits pass without delay.
        m_result = CmpConsent();
    }

    // The wait has two stages, because a player needs longer than the service. If the dialog opens
    // after 20 seconds, the second wait starts then and may last until second 200; if nothing
    // happens, the request gives up after 30.
    const auto hasReacted = [this] { return m_result || m_isDialogShown; };
    const auto isAnswered = [this] { return m_result.has_value(); };
    co_await Until(hasReacted, messageTimeoutInSeconds);
    if (m_isDialogShown)
        co_await Until(isAnswered, dialogTimeoutInSeconds);
    if (!m_result) {
        // Closes a dialog that is still open, then lets OnConsentError fill m_result, which is
        // dereferenced below.
        Dispose();
        OnConsentError("no answer in time");
    }

    // Read from the preferences and not from m_result, so that the log shows the flags in force
    // after an error too.
    const PrivacyConsent consent = PrivacyConsent::Current();
    Note(Format("has ended. Error: {0}, consent to advertisements: {1}, to analytics: {2}",
                m_result->HasError(), consent.adsConsent, consent.analyticsConsent));
    co_return *m_result;
}

void SourcePointController::ClearData()
{
    Consent::Instance()->ClearData(GetInstallID());
}

void SourcePointController::Dispose()
{
    // Cleared even if the service is already gone, so that the destructor does not dispose again.
    m_isDialogShown = false;
    if (const auto service = Consent::Instance()) {
        service->Dispose();
        Note("is closed");
    }
}

// --- the service's events

void SourcePointController::OnConsentUIReady()
{
    m_isDialogShown = true;
    // Current reads missing keys as consent, so a refusal has to be stored while the question is
    // open. A choice made earlier is not overwritten.
    if (!PrivacyConsent::IsStored())
        PrivacyConsent().Store(); // until the player has chosen
    Note("shows its question");
}

void SourcePointController::OnConsentAction(const std::string& type, const std::string& customId)
{
    // The answer is only logged here; the flags come from the grants in OnConsentReady.
    Note(Format("was answered with {0} {1}", type, customId));
}

void SourcePointController::OnConsentUIFinished()
{
    // This does not end the request: RequestConsent goes on waiting until grants or an error set
    // m_result.
    m_isDialogShown = false;
    Note("has closed its question");
}

void SourcePointController::OnConsentReady(const Grants& grants)
{
    // An empty list contains no refusal, so without this check GetPurposeConsents would grant
    // every purpose.
    if (grants.empty()) // The player has not been asked, such as outside Europe.
        return OnConsentError("there are no grants");
    m_result = CmpConsent{GetPrivacyConsent(GetPurposeConsents(grants, PurposeIds()))};
    m_result->privacyConsent->Store();
}

void SourcePointController::OnConsentError(const std::string& message)
{
    LogWarning("The consent service has failed: " + message);
    m_result = CmpConsent();
}

// --- from grants to flags

std::set<SourcePointController::Purpose>
SourcePointController::GetPurposeConsents(const Grants& grants, const std::vector<std::string>& purposeIds)
{
    // Only an explicit false refuses; a vendor that doesn't list the purpose has no say. If one
    // vendor has A true and another has A false and B true, then A is refused, B is granted, and
    // so is a C that neither lists.
    const auto isRefused = [&](const std::string& purpose) {
        return std::ranges::any_of(grants, [&](const auto& vendor) {
            const auto found = vendor.second.purposes.find(purpose);
            return found != vendor.second.purposes.end() && !found->second;
        });
    };
    std::set<Purpose> granted;
    // The position gives the purpose, as the enum starts at 1: the id at index 0 becomes
    // StoreAndAccessInformationOnDevice. Reordered ids would grant the wrong purposes.
    for (size_t i = 0; i < purposeIds.size(); ++i)
        if (!isRefused(purposeIds[i]))
            granted.insert(Purpose(i + 1));
    return granted;
}

PrivacyConsent SourcePointController::GetPrivacyConsent(const std::set<Purpose>& granted)
{
    using enum Purpose;
    // std::ranges::includes needs both ranges sorted, which std::set ensures. Purposes 1 to 6
    // alone allow ads but not analytics, which needs 1 and 7 to 10; without purpose 1 both flags
    // are false.
    const auto all = [&](const std::set<Purpose>& needed) { return std::ranges::includes(granted, needed); };
    return {.adsConsent =
                all({StoreAndAccessInformationOnDevice, SelectBasicAds, CreatePersonalisedAdsProfile,
                     SelectPersonalisedAds, CreatePersonalisedContentProfile, SelectPersonalisedContent}),
            .analyticsConsent =
                all({StoreAndAccessInformationOnDevice, MeasureAdsPerformance, MeasureContentPerformance,
                     ApplyMarketResearchToGenerateAudienceInsights, DevelopAndImproveProducts})};
}

}
