/*
 * Declares the admin page that progresses one quest to a chosen stage or resets all quests.
 * ChangeQuest sets m_currentQuest and OnProgressQuest reads it, so without a chosen quest no
 * progress is asked for.
 */
#pragma once

#include "engine/ui/Dropdown.h"
#include "qa/admin/AdminPage.h"

namespace cardGames {
struct Quest;
}

namespace qa {

class QAAdminPanelPopupQuests final : public AdminPage {
    COMPONENT(QAAdminPanelPopupQuests)

public:
    bool CanWork() const override;
    void ResetAllQuestsClicked() { CloseForAdmin()->ResetAllQuests(); }
    void OnProgressQuest();
    void ChangeQuest(int index);

protected:
    void OnFirstFrame() override;

private:
    Ref<ui::Dropdown> m_questSelectDropDown;
    Ref<ui::Dropdown> m_questStageToProgressDropDown;
    std::shared_ptr<Quest> m_currentQuest; // or null
};

}
