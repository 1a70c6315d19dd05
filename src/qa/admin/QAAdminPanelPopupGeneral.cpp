/*
 * Passes the numbers typed for the player's account to the admin controller, and clears the flags
 * that record which introductions were shown. The balance has a parser of its own because it is 64
 * bits wide, while the other numbers are read as int. Setting a low number of games also brings
 * back the tips for beginners. The remaining handlers try out notifications and tell whether
 * sign-in tokens are present.
 */
#include "qa/admin/QAAdminPanelPopupGeneral.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/platform/notifications/VuradNotificationController.h"
#include "common/platform/signIn/AppleController.h"
#include "common/popups/PopupManager.h"
#include "common/services/StateController.h"
#include "engine/data/Numbers.h"
#include "engine/scene/Members.h"

namespace qa {

namespace {

// The highest number of games that brings the tips back: 5 resets them, 6 does not.
constexpr int mostGamesOfBeginner = 5;

// The tokens open the player's account, so nothing more of them is shown.
std::string DescribeSecret(const std::string& secret)
{
    return secret.empty() ? "none" : Format("present, {0} bytes", secret.size());
}

// Reads every whole 64-bit number exactly, and cuts the fraction of others.
std::optional<int64_t> ReadAmount(const std::string& text)
{
    // Whole numbers are tried first because a double holds only 53 bits exactly: 9007199254740993
    // would become 9007199254740992. Text such as 1234.9 falls through to the double and gives
    // 1234.
    if (const auto whole = engine::data::ParseNumber<int64_t>(text))
        return whole;
    const auto number = engine::data::ParseNumber<double>(text);
    // Stays below the largest int64_t, about 9.22e18, since converting a double beyond it is
    // undefined. So 1e19 gives no amount, and neither does NaN, for which the comparison is false.
    constexpr double limit = 9e18;
    return number && std::abs(*number) < limit ? std::optional(int64_t(*number)) : std::nullopt;
}

}

REGISTER_COMPONENT(QAAdminPanelPopupGeneral, m_levelInput, m_balanceInput, m_gpsInput, m_uvsInput,
                   m_gamesPlayedInput, m_gamesAndLevelInput, m_notificationHeaderInput,
                   m_notificationBodyInput, m_notificationTimeInput, SetLevelClicked, SetBalanceClicked,
                   UpdateGPSClicked, UpdateUVSClicked, SetGamesPlayedClicked, SetGamesAndLevelClicked,
                   OnMakeNewUser, ResetFTUERules, ScheduleQANotification, ClearLocalNotification,
                   DisplayIOSAuthTokens)

void QAAdminPanelPopupGeneral::SetBalanceClicked()
{
    const auto admin = CloseForAdmin();
    if (const auto coins = ReadAmount(m_balanceInput->Text()))
        admin->SetBalance(*coins);
}

void QAAdminPanelPopupGeneral::ChangeGames(const Input& input, void (Admin::*change)(int value))
{
    Change(input, change);
    // Text that is no number counts as 6 and leaves the tips alone. Negative numbers reset them,
    // as 0 to 5 do.
    if (NumberIn(input).value_or(mostGamesOfBeginner + 1) <= mostGamesOfBeginner)
        ResetFTUERules();
}

void QAAdminPanelPopupGeneral::OnMakeNewUser()
{
    const auto admin = CloseForAdmin();
    // Returns before any flag is cleared or any request is sent.
    if (StateController::Instance()->IsOtherPlayer()) // The old account would be lost to that player.
        return PopupManager::Instance()->ShowAutoMessagePopup("This is another player's account", 3,
                                                              PopupManager::AddMode::ShowAndRemove);
    ClearFlags({"DailyMission_FTUE_Shown", "SUPER_MISSION_UNLOCKED"});
    admin->SetNewUser();
}

void QAAdminPanelPopupGeneral::ResetFTUERules()
{
    ClearFlags({"FTUE1stGin", "FTUE2ndRound", "FTUEA23_QKA", "FTUEBestSort", "FTUEPlayerLayoff",
                "FTUEOpponentLayoff", "IsFTUERulesOver", "FTUEPlayerUndercut", "FTUEOpponentUndercut",
                "FTUEMaxRounds"});
    ClearFlags({"GamePass_FTUE_Shown"}); // the guide to its first prize
    // Each feature names its own flag, so a new one is covered without a change here, while a new
    // tip has to join the list above. Features without a flag are skipped.
    for (const auto& feature : Feature::All())
        if (const std::string& flag = feature->About().introduction.shownFlag; !flag.empty())
            ClearFlags({flag.c_str()});
}

void QAAdminPanelPopupGeneral::ScheduleQANotification()
{
    // A time that is no number schedules nothing. Header and body are passed as typed.
    if (const auto minutes = NumberIn(m_notificationTimeInput))
        NotificationController::Instance()->TestNotification(m_notificationHeaderInput->Text(),
                                                             m_notificationBodyInput->Text(), *minutes);
}

void QAAdminPanelPopupGeneral::ClearLocalNotification()
{
    VuradNotificationController::Instance()->DebugClearNotificationCount();
}

void QAAdminPanelPopupGeneral::DisplayIOSAuthTokens()
{
    // Missing data is replaced by a default AppleData, so the popup appears in that case too.
    const auto data = AppleController::Instance()->AppleData().value_or(AppleData());
    PopupManager::Instance()->ShowMessagePopup(
        "AuthorizationCode: " + DescribeSecret(data.authorizationCode) +
            "\nIdentityToken: " + DescribeSecret(data.identityToken),
        PopupManager::AddMode::ShowAndRemove);
}

}
