/*
 * Builds a room from its world. SetWorld stores the world and has SetPages make one view per page,
 * after which the tab bar receives the views and the page that FirstPage picks. The promotional
 * room overrides SetWorld and hands its world to the banner item, so its list of page views stays
 * empty.
 */
#include "rummy/lobby/rooms/WorldView.h"

#include "common/base/LowerCase.h"
#include "rummy/lobby/rooms/PageSelectionPanel.h"
#include "rummy/lobby/rooms/PageView.h"
#include "rummy/lobby/rooms/PromoRoomItemView.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummyStateController.h"

namespace rummy {

REGISTER_COMPONENT(WorldView, m_worldName, m_pageTabsHolder, m_pageViewHolder, m_pageViewObject)
REGISTER_COMPONENT(PromoWorldView, m_item)

void WorldView::SetWorld(std::shared_ptr<RummyWorld> world)
{
    m_world = std::move(world);
    Object()->SetName("WorldView" + m_world->name);
    m_worldName->SetText(m_world->name);
    SetPages();
}

// Can run again for a new world, since the old views are removed first. The views keep the order
// of the world's pages, so the index from FirstPage fits both lists. The tab bar comes last
// because it needs the complete list.
void WorldView::SetPages()
{
    for (const auto& child : m_pageViewHolder->Children())
        child->Destroy();
    m_pagesViews.clear();

    for (const auto& page : m_world->pages) {
        const auto view = m_pageViewObject->MakeHidden(m_pageViewHolder.Get())->Get<PageView>();
        view->InitPageView(page);
        m_pagesViews.push_back(view);
    }
    m_pageTabsHolder->Init(m_pagesViews, FirstPage());
}

// An initialTabID of -1 means that no page was requested, and the last title decides. Only the
// page's title is lowered here, so the stored one has to be in lower case to match. If the
// requested id is not found, a room with three pages opens the middle one, index 1; otherwise the
// first page opens.
int WorldView::FirstPage() const
{
    const auto& pages = m_world->pages;
    const int tabId = RummyModelManager::Instance()->initialTabID;
    const std::string lastTitle = RummyStateController::Instance()->GetLastTabTitle();
    const auto wanted = std::ranges::find_if(pages, [&](const auto& page) {
        return tabId == -1 ? LowerCase(page->title) == lastTitle : page->id == tabId;
    });
    if (wanted != pages.end())
        return int(wanted - pages.begin());
    return tabId != -1 && pages.size() == 3 ? 1 : 0;
}

void PromoWorldView::SetWorld(std::shared_ptr<RummyWorld> world)
{
    m_world = std::move(world);
    m_item->SetWorld(*m_world);
}

}
