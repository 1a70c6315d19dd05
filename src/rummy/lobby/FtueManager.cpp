/*
 * Offers introductions of lobby features to the popup manager, and limits how many appear in one
 * visit. A visit begins on entering the lobby or coming back from a match, which refills m_left.
 * AddFtueToQueue only queues: Introduce checks the conditions when the offer's turn comes, as they
 * may have changed by then. What the player has seen is kept in flags in the server's player
 * state.
 */
#include "rummy/lobby/FtueManager.h"

#include "cardGames/lobby/Feature.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/services/LocalDataController.h"

namespace rummy {

namespace {

// A player who comes back at a high level has many before them. The others wait for the next visit.
constexpr int mostInOneVisit = 2;

bool AreIntroductionsOff()
{
    const auto settings = LocalDataController::Instance();
    // -1 means no limit. With a limit of 20, players at level 20 still get introductions, and
    // those from level 21 on don't.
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
        Log(Format("The introduction of {0} is skipped. Seen before: {1}", feature.About().name, wasShown));
    return !wasShown && !isOff;
}

}

REGISTER_COMPONENT(FtueManager)

void FtueManager::OnCreated()
{
    LobbyLife::LobbyEntered.Add(this, &FtueManager::BeginVisit);
    LobbyLife::BackFromMatch.Add(this, &FtueManager::BeginVisit);
}

void FtueManager::BeginVisit()
{
    m_left = mostInOneVisit;
    // Until the first match is played, introductions that may be repeated start afresh with each
    // visit.
    if (SignedInPlayer()->IsNeverPlayedInThisApp())
        ResetAllFtue();
}

void FtueManager::AddFtueToQueue(const MetaType& type, const Ref<ui::Button>& button)
{
    const auto feature = Feature::Find(type);
    if (!feature || feature->About().introduction.view.empty())
        return;
    // Removing the handler first keeps it single, because callers may pass the same button again
    // at each refresh.
    button->OnClick.Remove(this, &FtueManager::SkipFtue, type);
    button->OnClick.Add(this, &FtueManager::SkipFtue, type);
    PopupManager::Instance()->Tell(PopupManager::AddMode::Offer, {this, [this, type] { Introduce(type); }});
}

void FtueManager::SkipFtue(const MetaType& type)
{
    const auto values = ServerPlayerStateController::Instance();
    const auto feature = Feature::Find(type);
    // Writes only while the flag is 0, so later presses of the button change nothing.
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

void FtueManager::Introduce(const MetaType& type)
{
    const auto feature = Feature::Find(type);
    const bool areFlagsKnown = ServerPlayerStateController::Instance()->ServerCacheFetched();
    // Before the flags have arrived, a feature seen long ago could read as 0 and look new, so
    // nothing is introduced until then.
    if (m_left == 0 || !areFlagsKnown || AreIntroductionsOff() || !feature || !IsDue(*feature))
        return;
    Log(Format("Introducing {0}", type));
    feature->Introduce();
    // The negation yields 1 if something now occupies the lobby, and 0 otherwise. The check above
    // keeps m_left from falling below 0.
    m_left -= !PopupManager::Instance()->IsLobbyFree(); // a feature that does not run shows nothing
}

}
