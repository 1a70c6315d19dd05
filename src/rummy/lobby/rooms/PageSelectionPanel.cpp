/*
 * Runs a room's tab bar: one tab per page, with the selected index shared by the tabs and the page
 * views. A tab's click raises an event that leads to SwitchToPage, which fades the pages, moves
 * the highlight and passes the page's title to the sync controller. Titles coming from that
 * controller lead to an immediate switch without a fade. Init must supply the page views before
 * any switch. Separately, marketing data decides whether the jokers button or a banner in its
 * place is shown.
 */
#include "rummy/lobby/rooms/PageSelectionPanel.h"

#include "cardGames/lobby/LobbyContext.h"
#include "common/marketing/IMSController.h"
#include "common/platform/analytics/AnalyticsController.h"
#include "common/popups/PopupManager.h"
#include "common/services/LocalDataController.h"
#include "rummy/lobby/TabsSyncController.h"
#include "rummy/lobby/rooms/PageView.h"
#include "rummy/lobby/rooms/WorldViewManager.h"
#include "rummy/models/RummySitAndGoMatch.h"
#include "rummy/models/TableTexts.h"
#include "rummy/services/RummySoundsController.h"

namespace rummy {

REGISTER_COMPONENT(PageTabButtonView, m_selectedImage, m_pageTitle, m_pageSubTitle, m_selectedColor,
                   m_unselectedColor, OnClick)
REGISTER_COMPONENT(PageSelectionPanel, m_background, m_jokersButton, m_jokersButtonText, m_variantBanner,
                   OnJokersClick)

namespace {

const std::string specialTableStaticLocation = "JKR1";
const std::string specialTableBannerLocation = "JKR2";

// Returns the server's text, or else the goal of the page's tables, if all have the same.
std::string SubTitleOf(const Page& page)
{
    // One server text is respelled to match the lower case of the others, and other texts pass
    // unchanged.
    if (!page.subTitle.empty())
        return page.subTitle == "1 Round" ? "1 round" : page.subTitle;
    std::set<std::string> goals;
    for (const auto& match : page.matches)
        if (const auto* offer = dynamic_cast<const RummySitAndGoMatch*>(match.get()))
            goals.insert(GoalText(*offer));
    // The set drops duplicates: three tables with the same goal leave one entry, which becomes the
    // subtitle. Mixed goals or no tables give an empty one.
    return goals.size() == 1 ? *goals.begin() : "";
}

// The server names its pages in lower case.
std::string Capitalised(std::string title)
{
    if (!title.empty() && title[0] >= 'a' && title[0] <= 'z')
        title[0] = char(title[0] - 'a' + 'A');
    return title;
}

int JokerRoomLevel()
{
    return LocalDataController::Instance()->GetSettingAsInt("MinLevelJokerRoom", 5);
}

}

// --- PageTabButtonView

void PageTabButtonView::InitTab(const Page& page)
{
    m_pageTitle->SetText(Capitalised(page.title));
    m_pageSubTitle->SetText(SubTitleOf(page));
}

void PageTabButtonView::OnClick()
{
    ReportActivity("TargetTabPressed");
    // The press is reported even when a running page change makes the tab ignore it.
    if (!PageView::InTransitionAnimation())
        OnChangePage.Raise();
}

void PageTabButtonView::SetHighlighted(bool highlighted)
{
    // The tab of the current page cannot be pressed again.
    Get<ui::Button>()->SetInteractable(!highlighted);
    for (const auto& label : {m_pageTitle, m_pageSubTitle})
        label->SetColour(highlighted ? m_selectedColor : m_unselectedColor);
    motion::Fade(m_selectedImage, highlighted ? 1 : 0, "tab");
}

// --- PageSelectionPanel

void PageSelectionPanel::Init(std::vector<Ref<PageView>> pagesViews, int defaultTab)
{
    m_pagesViews = std::move(pagesViews);
    m_currPageIdx = defaultTab;
    ShowCurrentPage();
    Object()->SetActive(m_pagesViews.size() > 1);
    if (m_pagesViews.size() <= 1)
        return;

    m_tabsSyncController = Object()->GetAbove<TabsSyncController>();
    // Init may run again on the same panel. Removing the handler first keeps a single
    // subscription, as with the marketing event below.
    m_tabsSyncController->OnPageChanged.Remove(this, &PageSelectionPanel::AttemptToSyncPage);
    m_tabsSyncController->OnPageChanged.Add(this, &PageSelectionPanel::AttemptToSyncPage);
    MakeTabs();
    SelectTab(defaultTab);
    IMSDataArrived();
    IMSController::Instance()->IMSEventDataChanged.Remove(this, &PageSelectionPanel::IMSDataArrived);
    IMSController::Instance()->IMSEventDataChanged.Add(this, &PageSelectionPanel::IMSDataArrived);
}

void PageSelectionPanel::OnDisabled()
{
    // The mark of a running transition is shared by all pages. If it stayed set after the routines
    // ended with this room, tabs and tiles in other rooms would refuse input.
    PageView::EndTransition();
}

void PageSelectionPanel::ShowCurrentPage()
{
    // With no pages the loop body never runs, so at() is not reached and the call is harmless
    // before Init.
    for (const auto& view : m_pagesViews)
        view == m_pagesViews.at(m_currPageIdx) ? view->SelectImmediately() : view->DeSelectPageImmediately();
}

void PageSelectionPanel::MakeTabs()
{
    // The exchange empties the list before the old tabs are destroyed, so the indices below start
    // at 0 again.
    for (const auto& tab : std::exchange(m_tabs, {}))
        tab->Object()->Destroy();
    for (const auto& view : m_pagesViews) {
        const auto tab =
            WorldViewManager::Instance()->lobbyTabTemplate->Make<PageTabButtonView>(m_background);
        tab->InitTab(view->GetPage());
        // The size is read before the tab is appended, so it equals the tab's own index: 0 for the
        // first, 1 for the second.
        tab->OnChangePage.Add(this, &PageSelectionPanel::SwitchToPage, int(m_tabs.size()));
        m_tabs.push_back(tab);
    }
}

void PageSelectionPanel::SelectTab(int pageIdx)
{
    m_currPageIdx = pageIdx;
    for (const auto& tab : m_tabs)
        tab == m_tabs.at(pageIdx) ? tab->HighlightTab() : tab->DehighlightTab();
}

void PageSelectionPanel::SwitchToPage(int pageIdx)
{
    if (pageIdx == m_currPageIdx)
        return;
    RummySoundsController::Instance()->playTabSwitch();
    // This needs the old index for the page that leaves and for the direction, so it comes before
    // SelectTab. Going from page 0 to page 2 enters to the right.
    ChangePages(m_pagesViews[m_currPageIdx], m_pagesViews.at(pageIdx), m_currPageIdx < pageIdx);
    SelectTab(pageIdx);
    // The new index is already set here. If the sync comes back to this panel with the same title,
    // SwitchToPageImmediately finds nothing to do and the fade goes on.
    m_tabsSyncController->AttemptToSyncAllTabs(m_pagesViews[pageIdx]->GetPage().title);
}

Routine PageSelectionPanel::ChangePages(Ref<PageView> from, Ref<PageView> to, bool toRight)
{
    // The old page must be faded out and hidden before the new one enters, so the two are not on
    // show together.
    co_await from->DeselectPageQuickly();
    to->SelectPage(toRight);
}

void PageSelectionPanel::SwitchToPageImmediately(int pageIdx)
{
    if (pageIdx == m_currPageIdx)
        return;
    SelectTab(pageIdx);
    ShowCurrentPage();
}

void PageSelectionPanel::AttemptToSyncPage(const std::string& title)
{
    const auto found =
        std::ranges::find(m_pagesViews, title, [](const auto& view) { return view->GetPage().title; });
    // A room without a page of this title keeps its current one. Among equal titles the first page
    // is taken.
    if (found != m_pagesViews.end())
        SwitchToPageImmediately(int(found - m_pagesViews.begin()));
}

int PageSelectionPanel::GetPageIndexFromID(int pageID) const
{
    const auto found =
        std::ranges::find(m_pagesViews, pageID, [](const auto& view) { return view->GetPage().id; });
    return found == m_pagesViews.end() ? -1 : int(found - m_pagesViews.begin());
}

void PageSelectionPanel::IMSDataArrived()
{
    if (SignedInLevel() >= LocalDataController::Instance()->GetSettingAsInt("MinLevelWildJokerRoom", 20))
        m_jokersButtonText->SetText("Wild jokers");
    const bool hasVariantBanner = HasBannerAt(specialTableBannerLocation);
    m_variantBanner->SetActive(hasVariantBanner);
    // The button needs three things: no variant banner, a banner at its own location, and a player
    // who has reached the room's level.
    m_jokersButton->SetActive(!hasVariantBanner && HasBannerAt(specialTableStaticLocation) &&
                              SignedInLevel() >= JokerRoomLevel());
}

void PageSelectionPanel::OnJokersClick()
{
    ReportActivity("JokerButtonPressed");
    OnSpecialTableAction();
}

void PageSelectionPanel::OnSpecialTableAction()
{
    // The level is checked again here because this method is public and can be called without the
    // button. Without a signed-in player the check is passed over.
    if (SignedInPlayer() && SignedInLevel() < JokerRoomLevel()) {
        TellOpeningLevel(JokerRoomLevel());
    } else if (const auto zones = BannersAt(specialTableStaticLocation); !zones.empty()) {
        IMSController::Instance()->ExecuteAction(zones.front(), 0);
        if (SignedInLevel() >= 20)
            AnalyticsController::Instance()->LogEvent("FooterBtn_JKR1", {{"type", "Shown"}});
    }
}

}
