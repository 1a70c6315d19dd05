/*
 * Keeps a queue of feature introductions and works it off in one routine that waits until the
 * lobby is free. Each type is checked against its flag in the player's server state and its remote
 * switch just before its turn. A click on the feature's button sets that flag, so an introduction
 * still waiting is then passed over. The routine ends when the queue is empty or introductions are
 * switched off, and the next added type starts it again.
 */
#include "rummy/tutorial/FtueManager.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "rummy/startup/LobbyController.h"

namespace rummy {

namespace {

struct Introduction {
    MetaType type;
    const char* shownFlag;
    const char* offSwitch; // a remote setting, or null
};

// A type must have a row here to be queued. The order of the rows has no effect on the order of
// showing.
constexpr Introduction introductions[] = {
    {MetaType::Bingo, "Bingo_FTUE_Shown", nullptr},
    {MetaType::Missions, "DailyMission_FTUE_Shown", "isDailyMissionFTUEDisabled"},
    {MetaType::Monopoly, "Monopoly_FTUE_Shown", "isMonopolyFTUEDisabled"},
    {MetaType::Collectibles, "Album_FTUE_Shown", "isCollectiblesFTUEDisabled"},
    {MetaType::Picker, "Picker_FTUE_Shown", "isPickerFTUEDisabled"},
    {MetaType::Topical, "Topical_FTUE_Shown", "isTopicalFTUEDisabled"},
    {MetaType::MiniGame, "MiniGame_FTUE_Shown", "isMiniGameFTUEDisabled"},
    {MetaType::BattlePass, "GamePassLobby_FTUE_Shown", "isGamePassFTUEDisabled"},
    {MetaType::Race, "Race_FTUE_Shown", "isRaceFTUEDisabled"},
};

const Introduction* IntroductionOf(MetaType type)
{
    const auto found = std::ranges::find(introductions, type, &Introduction::type);
    return found == std::end(introductions) ? nullptr : found;
}

// A maximum level of -1 means no limit. With 10, a player at level 10 still gets introductions and
// one at level 11 doesn't.
bool AreIntroductionsOff()
{
    const auto settings = LocalDataController::Instance();
    const int maxLevel = settings->GetSettingAsInt("maxLevelForLobbyFTUE", -1);
    return settings->GetSettingAsBool("isAllFTUEDisabled", false) ||
           (maxLevel != -1 && maxLevel < SignedInLevel());
}

// Only reads the flag; within this class SkipFtue is what sets it.
bool IsDue(const Introduction& introduction)
{
    const bool wasShown = ServerPlayerStateController::Instance()->GetInt(introduction.shownFlag, 0) != 0;
    const bool isOff = introduction.offSwitch &&
                       LocalDataController::Instance()->GetSettingAsBool(introduction.offSwitch, false);
    if (wasShown || isOff)
        Log(Format("FooterButtons - ConsumeFtue {0} skipped, wasShown:{1}", introduction.type, wasShown));
    return !wasShown && !isOff;
}

}

REGISTER_COMPONENT(FtueManager)

void FtueManager::AddFtueToQueue(MetaType type, const Ref<ui::Button>& button)
{
    Log(Format("FooterButtons - adding FTUE to queue {0}", type));
    if (!IntroductionOf(type))
        return LogWarning("Trying to show FTUE overlay that is not defined");
    // Removing first keeps a single handler when the same button is added again.
    button->OnClick.Remove(this, &FtueManager::SkipFtue, type);
    button->OnClick.Add(this, &FtueManager::SkipFtue, type);
    if (std::ranges::count(m_queue, type) == 0)
        m_queue.push_back(type);
    // A running routine finds the new type in the queue by itself; a second one would compete for
    // the same queue.
    if (!m_consuming.IsRunning())
        m_consuming = ConsumeFtue();
}

// The type must have a row in the table, since the result of the search is used unchecked.
// AddFtueToQueue attaches this only after checking that.
void FtueManager::SkipFtue(MetaType type)
{
    const auto values = ServerPlayerStateController::Instance();
    const char* shownFlag = IntroductionOf(type)->shownFlag;
    if (values->GetInt(shownFlag, 0) == 0)
        values->Set(shownFlag, 1);
}

void FtueManager::ResetAllFtue()
{
    for (const Introduction& each : introductions)
        if (each.type != MetaType::Collectibles)
            ServerPlayerStateController::Instance()->Set(each.shownFlag, 0);
}

// Introductions lie among the overlays, without being any.
bool FtueManager::IsLobbyFree() const
{
    // The flags come from the server cache, so nothing may be decided before it has been fetched.
    // An open introduction is a child of the overlays too and makes the lobby count as busy, which
    // keeps the next one waiting.
    return m_lobbyShown && SignedInPlayer() &&
           ServerPlayerStateController::Instance()->ServerCacheFetched() &&
           LobbyController::Instance()->IsLobbyScene() && !PopupManager::Instance()->IsPopupShown() &&
           OverlaysManager::Instance()->Object()->ChildCount() == 0;
}

Routine FtueManager::ConsumeFtue()
{
    const auto isLobbyFree = [this] { return IsLobbyFree(); };
    co_await NextFrame(); // the lobby may still be filling, and about to open a popup
    co_await Until(isLobbyFree);
    if (SignedInPlayer()->IsNeverPlayedInThisApp())
        ResetAllFtue();
    // The switches are read again before each introduction, as the level may rise while one is
    // open. Types left over stay in the queue.
    while (!m_queue.empty() && !AreIntroductionsOff()) {
        const MetaType type = m_queue.front();
        // Taken out before the checks, so a type that is skipped doesn't come round again.
        m_queue.pop_front();
        Log(Format("FooterButtons - ConsumeFtue {0}", type));
        if (!IsDue(*IntroductionOf(type)))
            continue;
        engine::Guarded(&typeid(*this), "lobby FTUE", [type] { Openers::Introductions.Call(type); });
        // Gives the introduction time to appear among the overlays. Asked at once, the lobby could
        // still seem free and the next one would follow on top.
        co_await RealSeconds(1);
        co_await Until(isLobbyFree);
    }
}

}
