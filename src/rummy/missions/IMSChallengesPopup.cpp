/*
 * Fills the content of a marketing popup with the active challenge of the standard mission: its
 * texts, its reward, a progress bar and the time left. The base class creates the content, and the
 * values are then written into its nodes by name. The popup hides when no challenge is active or
 * when the mission's time runs out.
 */
#include "rummy/missions/IMSChallengesPopup.h"

#include "cardGames/missions/MissionController.h"
#include "common/base/FindDeepChild.h"
#include "common/goods/GoodsText.h"
#include "common/marketing/IMSController.h"
#include "engine/scene/Countdown.h"
#include "foundation/DateUtils.h"
#include "foundation/Wording.h"
#include "rummy/missions/ChallengeTexts.h"
#include "rummy/missions/RummyMission.h"
#include "rummy/models/RummyModelManager.h"

namespace rummy {

REGISTER_COMPONENT(IMSChallengesPopup)

void IMSChallengesPopup::InstantiatePrefab()
{
    // The base call comes first, because the nodes filled below are looked up in m_prefabInstance.
    IMSPopup::InstantiatePrefab();
    const auto mission = MissionController::Instance()->model.GetMission(MissionTypes::Standard);
    const auto challenge = mission ? mission->GetActiveChallenge() : nullptr;
    if (!challenge) { // it was completed while the content was loading
        HideWhenInFront();
        return;
    }
    const auto show = [this](std::string_view node, std::string text) {
        SetDeepText(m_prefabInstance, {node}, std::move(text));
    };
    show("Title", ChallengeTexts::GetTask(*challenge));
    show("Description", ChallengeTexts::GetCondition(*challenge, MissionTypes::Standard));
    // Coins take precedence, and the goods are named only when the prize has none.
    show("Reward",
         challenge->prize > 0 ? CoinsText(challenge->prize) : GoodsText::OfPrize(*challenge->goodsList));
    show("TotalChallenges", std::to_string(mission->GetNumChallenges()));

    const int target = challenge->TotalProgress();
    // Progress beyond the target is cut off, so 7 of 5 reads as 5/5 and the bar cannot outgrow its
    // frame.
    const int progress = std::min(challenge->progress, target);
    show("ProgressText", wording::Amount(progress) + "/" + wording::Amount(target));
    const auto bar = FindDeepChild(m_prefabInstance, "FullProgress");
    const auto fill = FindDeepChild(m_prefabInstance, "FillProgress");
    // With a bar 200 wide, 3 of 5 gives a fill of 120. A target of zero gives an empty bar and
    // avoids the division.
    if (bar && fill)
        fill->SetWidth(target > 0 ? bar->Width() * float(progress) / float(target) : 0);

    WireButton(FindDeepChild(m_prefabInstance, "actionBtn"),
               [this] { IMSController::Instance()->ExecuteAction(m_iZone, 0); });
    // The callback keeps its own copy of show, since the countdown runs on after this method has
    // returned.
    m_missionExpireRoutine = engine::Countdown(
        *this, mission->endDate - DateTime::LocalNow(),
        [show](TimeSpan left) { show("EndsIn", wording::TimeLeft(left)); }, [this] { HideWhenInFront(); });
}

}
