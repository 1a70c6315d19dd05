/*
 * Checks two rules that depend on no device: how the grants of several vendors become one privacy
 * consent, and how a notification due at night is moved to the morning.
 */
#include "common/platform/consent/SourcePointController.h"
#include "common/platform/notifications/NotificationController.h"
#include "engine/WorldTest.h"

namespace {

using namespace common;
using PlatformRules = WorldTest;

TEST_F(PlatformRules, APurposeIsAllowedUnlessItIsRefused)
{
    const std::vector<std::string> ids{"1", "2", "3", "4", "5", "6", "7", "8", "9", "10"};
    engine::device::Consent::VendorGrant everything;
    for (const std::string& id : ids)
        everything.purposes[id] = true;
    // The first vendor allows everything and the second refuses one id, so a case shows that one
    // refusal outweighs a grant.
    const auto oneRefuses = [&](const char* id) {
        return SourcePointController::Grants{{"a", everything}, {"b", {true, {{id, false}}}}};
    };
    // Refusing 6 clears only the first flag, 7 only the second and 1 both; an id outside the list
    // changes nothing.
    const std::pair<SourcePointController::Grants, PrivacyConsent> cases[] = {
        {oneRefuses("unknown"), {true, true}},
        {{{"a", {true, {{"1", true}}}}}, {true, true}}, // no vendor uses the other purposes
        {oneRefuses("6"), {false, true}},
        {oneRefuses("7"), {true, false}},
        {oneRefuses("1"), {false, false}},
    };
    for (const auto& [grants, expected] : cases)
        EXPECT_EQ(
            SourcePointController::GetPrivacyConsent(SourcePointController::GetPurposeConsents(grants, ids)),
            expected);
}

TEST_F(PlatformRules, ANotificationOfTheNightWaitsForTheMorning)
{
    const DateTime now = DateTime::LocalNow();
    // Counts from now to an hour of tomorrow, so the result does not depend on when the test runs.
    const auto until = [&](double hours) { return now.Date() + TimeSpan::FromHours(24 + hours) - now; };
    // Hours past 24 reach the day after: 23 moves to 31, which is 7 in the next morning.
    for (const auto& [wanted, shown] : {std::pair{3.0, 7.0}, {7, 7}, {22.75, 22.75}, {23, 31}})
        EXPECT_EQ(NotificationController::CheckDeadHours(until(wanted)), until(shown)) << wanted;
}

}
