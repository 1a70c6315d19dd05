/*
 * Puts a mission at a chosen challenge and progress. Enabling the page collects the missions and
 * selects the first. Selecting a mission lists its challenges, and selecting a challenge offers
 * its progress, so each choice renews the ones that depend on it. Dropdown positions serve as
 * indices into m_missions and the mission's challenges, so the options have to keep the order of
 * those lists. Positions count from 0 but requests count challenges from 1, and the handlers
 * convert before they call Set.
 */
#include "qa/admin/QAAdminPanelPopupMissions.h"

#include "cardGames/missions/Mission.h"
#include "cardGames/missions/MissionController.h"
#include "cardGames/models/ModelManager.h"
#include "engine/data/Numbers.h"
#include "engine/scene/Members.h"
#include "rummy/missions/ChallengeTexts.h"

namespace qa {

namespace {

// From this target on the progress is typed. A target of 4 gives a dropdown with 0 to 3, a target
// of 5 the input field.
constexpr int leastTargetForInput = 5;

}

REGISTER_COMPONENT(QAAdminPanelPopupMissions, m_missionSelectDropDown, m_challengeSelectDropDown,
                   m_progressSelectDropDown, m_progressSelectInputField, OnSetMission, OnCompleteMission,
                   OnCompleteCurrentChallenge, OnResetDailyMissionFTUE, ChangeMission, ChangeChallenge)

auto QAAdminPanelPopupMissions::Missions() -> std::vector<std::pair<std::string, MissionPointer>>
{
    std::vector<std::pair<std::string, MissionPointer>> missions;
    // The empty list makes OnEnabled block the dropdowns and leave m_mission null.
    if (!MissionController::Instance())
        return missions;
    // This is also the order of the options, so a PWF mission comes first if there is one. A type
    // without a mission is left out, so a position doesn't tell the type.
    for (const auto& [type, name] :
         {std::pair(MissionTypes::PWF, "PWF "), std::pair(MissionTypes::Standard, "STD ")})
        if (const auto mission = MissionController::Instance()->model.GetMission(type))
            missions.emplace_back(name, mission);
    return missions;
}

void QAAdminPanelPopupMissions::OnEnabled()
{
    // The page starts afresh each time it is enabled. With m_mission null the buttons that set
    // progress do nothing, should there be no mission any more.
    m_missions.clear();
    m_mission = nullptr;
    std::vector<std::string> options;
    for (const auto& [name, mission] : Missions()) {
        m_missions.push_back(mission);
        options.push_back(name + mission->missionId);
    }
    for (const auto& choice : {m_missionSelectDropDown, m_challengeSelectDropDown, m_progressSelectDropDown})
        choice->SetInteractable(!options.empty());
    m_missionSelectDropDown->SetOptions(options);
    m_missionSelectDropDown->SetValue(0);
    if (!options.empty())
        ChangeMission(0);
}

void QAAdminPanelPopupMissions::ChangeMission(int index)
{
    m_mission = m_missions.at(size_t(index));
    std::vector<std::string> options;
    for (const auto& challenge : m_mission->challenges)
        options.push_back(Format("{0} - {1}", options.size(), ChallengeTexts::GetTask(*challenge)));
    m_challengeSelectDropDown->SetOptions(options);
    m_challengeSelectDropDown->SetValue(0);
    ChangeChallenge(0);
}

void QAAdminPanelPopupMissions::ChangeChallenge(int index)
{
    const auto challenge = m_mission->GetChallenge(index);
    // Without a challenge the target is 0, which leaves an empty dropdown.
    const int target = challenge ? challenge->TotalProgress() : 0;
    const bool isLong = target >= leastTargetForInput;
    m_progressSelectDropDown->Object()->SetActive(!isLong);
    m_progressSelectInputField->Object()->SetActive(isLong);
    m_progressSelectInputField->SetPlaceholder(Format("0 - {0}", target - 1));
    std::vector<std::string> options;
    // Progress stops one short of the target, as the full target is what completes a challenge.
    // Nothing is listed when the input field is in use.
    for (int progress = 0; !isLong && progress < target; ++progress)
        options.push_back(std::to_string(progress));
    m_progressSelectDropDown->SetOptions(options);
    m_progressSelectDropDown->SetValue(0);
}

void QAAdminPanelPopupMissions::Set(int challenge, int progress)
{
    // Reads m_mission unchecked, so the callers test it first. An id that is no number is sent as
    // 0.
    const auto id = engine::data::ParseNumber<int>(m_mission->missionId);
    CloseForAdmin()->SetMission(id.value_or(0), challenge, progress);
}

void QAAdminPanelPopupMissions::OnSetMission()
{
    // ChangeChallenge shows just one of the two controls, and that one holds the progress. In the
    // dropdown the position is the progress itself, since its options run from 0.
    const bool isLong = m_progressSelectInputField->Object()->IsActive();
    const auto progress =
        isLong ? NumberIn(m_progressSelectInputField) : std::optional(m_progressSelectDropDown->Value());
    if (m_mission && progress)
        Set(m_challengeSelectDropDown->Value() + 1, *progress);
}

void QAAdminPanelPopupMissions::OnCompleteMission()
{
    // The number of challenges is also the number of the last one, because requests count from 1.
    if (m_mission && !m_mission->challenges.empty())
        Set(m_mission->GetNumChallenges(), m_mission->challenges.back()->TotalProgress());
}

// Moves on to the next challenge, or completes the last one.
void QAAdminPanelPopupMissions::OnCompleteCurrentChallenge()
{
    if (!m_mission || !m_mission->GetActiveChallenge())
        return;
    // One step turns the index into the challenge's number, the other moves to the next. With 3
    // challenges, index 0 sends challenge 2 with progress 0, while index 2 gives 4, which is too
    // high, so challenge 3 is sent with its full progress.
    const int next = m_mission->ActiveChallengeIndex() + 2;
    if (next > m_mission->GetNumChallenges())
        Set(m_mission->GetNumChallenges(), m_mission->GetActiveChallenge()->TotalProgress());
    else
        Set(next, 0);
}

void QAAdminPanelPopupMissions::OnResetDailyMissionFTUE()
{
    ClearFlags({"DailyMission_FTUE_Shown"});
    // No admin request is sent here whose success would bring the login, so it is asked for
    // directly.
    CloseForAdmin()->LoginAgain();
}

}
