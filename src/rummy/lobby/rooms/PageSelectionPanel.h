#pragma once

#include "cardGames/models/World.h"

namespace rummy {

class PageView;
class TabsSyncController;

// The tab of one page.
class PageTabButtonView final : public Component {
    COMPONENT(PageTabButtonView)

public:
    void InitTab(const Page& page);
    void OnClick();
    void HighlightTab() { SetHighlighted(true); }
    void DehighlightTab() { SetHighlighted(false); }

    Event<> OnChangePage;

private:
    void SetHighlighted(bool highlighted);

    Ref<ui::Image> m_selectedImage;
    Ref<ui::Label> m_pageTitle;
    Ref<ui::Label> m_pageSubTitle;
    engine::Colour m_selectedColor;
    engine::Colour m_unselectedColor;
};

// A room's tab bar. It switches the room's pages, keeps all rooms on the page of the same title, and
// carries the button of the jokers room that marketing may offer.
class PageSelectionPanel final : public Component {
    COMPONENT(PageSelectionPanel)

public:
    // Shows the default page. With fewer than two pages the bar hides.
    void Init(std::vector<Ref<PageView>> pagesViews, int defaultTab);

    void SwitchToPage(int pageIdx);
    void SwitchToPageImmediately(int pageIdx);
    void AttemptToSyncPage(const std::string& title);
    int GetPageIndexFromID(int pageID) const; // Returns -1 when no page has the id.

    void IMSDataArrived();
    void OnJokersClick();
    void OnSpecialTableAction();

protected:
    // A room may leave in the middle of a change of pages, which ends the routines that carry it out.
    void OnEnabled() override { ShowCurrentPage(); }
    void OnDisabled() override;

private:
    void ShowCurrentPage();
    void MakeTabs();
    void SelectTab(int pageIdx);
    Routine ChangePages(Ref<PageView> from, Ref<PageView> to, bool toRight);

    Ref<SceneObject> m_background; // The parent of the tabs.
    Ref<SceneObject> m_jokersButton;
    Ref<ui::LabelBase> m_jokersButtonText;
    Ref<SceneObject> m_variantBanner; // Takes the jokers button's position.

    Ref<TabsSyncController> m_tabsSyncController;
    std::vector<Ref<PageView>> m_pagesViews;
    std::vector<Ref<PageTabButtonView>> m_tabs;
    int m_currPageIdx = 0;
};

}
