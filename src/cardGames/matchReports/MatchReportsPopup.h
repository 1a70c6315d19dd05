#pragma once

#include "cardGames/matchReports/MatchReport.h"
#include "cardGames/popups/RowsPopup.h"
#include "engine/ui/LabelBase.h"

#include <map>

namespace cardGames {

class MAvatarView;

// One match: the opponent, how it ended, and what it has brought or cost.
class MatchReportRow final : public Component {
    COMPONENT(MatchReportRow)

public:
    void Init(const MatchReport& report);

private:
    Ref<MAvatarView> m_opponent;
    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_text;
    Ref<ui::LabelBase> m_gain;
    Ref<ui::LabelBase> m_loss;
    // By how the match was won or lost: "wonQuit". {0} is the opponent's name. Without a text of its own, a
    // row tells the reason.
    std::map<std::string, std::string> m_titles;
    std::map<std::string, std::string> m_texts; // {1} and {2} are the player's and the opponent's score
};

// Tells how matches have ended while the player was away.
class MatchReportsPopup final : public RowsPopup {
    COMPONENT(MatchReportsPopup)

public:
    void Show(PopupManager* manager) override;
    void OnClose() override;

private:
    TemplatePointer m_match;

    std::vector<int> m_shown; // by the ids of the matches
};

}
