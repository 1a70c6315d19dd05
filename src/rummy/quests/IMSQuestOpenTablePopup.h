#pragma once

#include "cardGames/quests/QuestPopup.h"

namespace rummy {

// The popup of a quest that also offers tables at which it counts. A table that is joined from here gets the
// cloth of the quest, unless the lobby's small tiles show it: its own cloth is in sight there.
class IMSQuestOpenTablePopup final : public QuestPopup {
    COMPONENT(IMSQuestOpenTablePopup)

protected:
    void InstantiatePrefab() override;

private:
    void OnClick(int entry);
};

}
