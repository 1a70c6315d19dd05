#pragma once

#include "engine/ui/Dropdown.h"
#include "qa/admin/AdminPage.h"

namespace cardGames {
class Mission;
}

namespace qa {

// Moves the player's missions to any challenge and progress.
class QAAdminPanelPopupMissions final : public AdminPage {
    COMPONENT(QAAdminPanelPopupMissions)

public:
    bool CanWork() const override { return !Missions().empty(); }

    void OnSetMission();
    void OnCompleteMission();
    void OnCompleteCurrentChallenge();
    void OnResetDailyMissionFTUE();

    void ChangeMission(int index);
    void ChangeChallenge(int index);

protected:
    void OnEnabled() override;

private:
    using MissionPointer = std::shared_ptr<Mission>;

    static std::vector<std::pair<std::string, MissionPointer>> Missions(); // with the names of their kinds
    void Set(int challenge, int progress);

    Ref<ui::Dropdown> m_missionSelectDropDown;
    Ref<ui::Dropdown> m_challengeSelectDropDown;
    Ref<ui::Dropdown> m_progressSelectDropDown; // for a short challenge
    Input m_progressSelectInputField;           // for a long one
    std::vector<MissionPointer> m_missions;     // as listed
    MissionPointer m_mission;                   // the chosen one, or null
};

}
