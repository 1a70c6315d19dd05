#include "rummy/lobby/FtueManager.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/GoneOn.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "common/startup/BaseAsyncSceneLoader.h"

namespace rummy {

namespace {

// A player who comes back at a high level has many before them. The others wait for the next visit.
constexpr int mostInOneVisit = 2;

bool IsLobbyScene()
{
    return BaseAsyncSceneLoader::Instance()->currentScene == BaseAsyncSceneLoader::ActiveScene::Lobby;
}

bool AreIntroductionsOff()
{
    const auto settings = LocalDataController::Instance();
    const int maxLevel = settings->GetSettingAsInt("maxLevelForLobbyFTUE", -1);
    return settings->GetSettingAsBool("isAllFTUEDisabled", false) ||
           (maxLevel != -1 && maxLevel < SignedInLevel());
}

bool IsDue(const Feature& feature)
{
    const auto& [view, shownFlag, offSwitch, isShownAgain] = feature.About().introduction;
    if (view.empty())
        return false;
    const bool wasShown = ServerPlayerStateController::Instance()->GetInt(shownFlag, 0) != 0;
    const bool isOff = LocalDataController::Instance()->GetSettingAsBool(offSwitch, false);
    if (wasShown || isOff)
        Log(Format("FooterButtons - ConsumeFtue {0} skipped, wasShown:{1}", feature.About().name, wasShown));
    return !wasShown && !isOff;
}

}

REGISTER_COMPONENT(FtueManager)

void FtueManager::AddFtueToQueue(const MetaType& type, const Ref<ui::Button>& button)
{
    Log(Format("FooterButtons - adding FTUE to queue {0}", type));
    const auto feature = Feature::Find(type);
    if (!feature || feature->About().introduction.view.empty())
        return LogWarning("Trying to show FTUE overlay that is not defined");
    button->OnClick.Remove(this, &FtueManager::SkipFtue, type);
    button->OnClick.Add(this, &FtueManager::SkipFtue, type);
    if (std::ranges::count(m_queue, type) == 0)
        m_queue.push_back(type);
    if (!m_consuming.IsRunning())
        m_consuming = ConsumeFtue();
}

void FtueManager::SkipFtue(const MetaType& type)
{
    const auto values = ServerPlayerStateController::Instance();
    const auto feature = Feature::Find(type);
    if (feature && values->GetInt(feature->About().introduction.shownFlag, 0) == 0)
        values->Set(feature->About().introduction.shownFlag, 1);
}

void FtueManager::ResetAllFtue()
{
    for (const auto& feature : Feature::All())
        if (const auto& introduction = feature->About().introduction;
            !introduction.view.empty() && introduction.isShownAgain)
            ServerPlayerStateController::Instance()->Set(introduction.shownFlag, 0);
}

bool FtueManager::CanIntroduce() const
{
    return m_lobbyShown && SignedInPlayer() &&
           ServerPlayerStateController::Instance()->ServerCacheFetched() && IsLobbyFree();
}

Routine FtueManager::ConsumeFtue()
{
    const auto canIntroduce = [this] { return CanIntroduce(); };
    co_await NextFrame(); // the lobby may still be filling, and about to open a popup
    co_await Until(canIntroduce);
    if (SignedInPlayer()->IsNeverPlayedInThisApp())
        ResetAllFtue();
    const auto hasLeftLobby = [] { return !IsLobbyScene(); };
    int introduced = 0;
    while (!m_queue.empty() && !AreIntroductionsOff()) {
        if (introduced == mostInOneVisit) {
            co_await Until(hasLeftLobby);
            introduced = 0;
            co_await Until(canIntroduce);
        }
        const auto feature = Feature::Find(m_queue.front());
        m_queue.pop_front();
        if (!feature || !IsDue(*feature))
            continue;
        Log(Format("FooterButtons - ConsumeFtue {0}", feature->About().name));
        engine::Guarded(&typeid(*this), "lobby FTUE", [&] { feature->Introduce(); });
        introduced += !CanIntroduce(); // a feature that does not run shows nothing
        co_await RealSeconds(1);
        co_await Until(canIntroduce);
    }
}

}
