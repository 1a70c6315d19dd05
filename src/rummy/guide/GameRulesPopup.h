#pragma once

#include "common/popups/PopupBase.h"

namespace rummy {

class RummySitAndGoMatch;

// Explains what is special about the match at the table: one page for a variant of gin, four for Rummy 51.
class GameRulesPopup final : public PopupBase {
    COMPONENT(GameRulesPopup)

public:
    void Init();
    void OnNextPage() { ShowRummy51Page(m_page + 1); }
    void OnPreviousPage() { ShowRummy51Page(m_page - 1); }

private:
    void ShowGinRules(const RummySitAndGoMatch& match);
    void ShowCoinsForPoints(const RummySitAndGoMatch& match);
    void ShowRummy51Page(int page);
    void ShowContent(const std::string& picture, std::string title, std::string description);

    Ref<ui::LabelBase> m_logo;
    Ref<SceneObject> m_pictures; // its children are named after the variants, or Rummy 51's pages
    Ref<ui::LabelBase> m_title;
    Ref<ui::LabelBase> m_description;
    Ref<ui::LabelBase> m_pageText;
    Ref<SceneObject> m_previousArrow;
    Ref<SceneObject> m_nextArrow;
    int m_page = 0;
};

}
