/*
 * Declares an admin page that resets all quests or progresses the one held in m_currentQuest.
 * ChangeQuest has to set that quest before ProgressQuest_Clicked has anything to send.
 */
#pragma once

#include "engine/ui/Dropdown.h"
#include "qa/admin/AdminPage.h"

namespace cardGames {
struct Quest;
}

namespace qa {

class QAAdminPanelPopup_Quests final : public AdminPage {
    COMPONENT(QAAdminPanelPopup_Quests)

public:
    bool CanWork() const override;
    void ResetAllQuests_Clicked() { CloseForAdmin()->ResetAllQuests(); }
    void ProgressQuest_Clicked();
    void ChangeQuest(int index);

protected:
    void OnFirstFrame() override;

private:
    Ref<ui::Dropdown> m_questSelectDropDown;
    Ref<ui::Dropdown> m_questStageToProgressDropDown;
    std::shared_ptr<Quest> m_currentQuest; // or null
};

}
