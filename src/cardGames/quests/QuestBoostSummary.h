#pragma once

#include "cardGames/endGame/SummaryWidgets.h"
#include "cardGames/quests/Quest.h"

namespace cardGames {

// A row for the bags that a boost quest has awarded during the match.
class QuestBoostSummary final : public AwardSummaryItem {
    COMPONENT(QuestBoostSummary)

public:
    void Show(const QuestBoostAward& award);

private:
    Ref<ui::Image> m_bagLevel;
};

}
