#pragma once

#include "rummy/models/RummyWorld.h"

namespace rummy {

class PageSelectionPanel;
class PageView;
class PromoRoomItemView;

// One room of the lobby: its name, its tab bar and its pages of tables. It stays out of sight until the
// carousel plays its entrance.
class WorldView : public Component {
    COMPONENT(WorldView)

public:
    virtual void SetWorld(std::shared_ptr<RummyWorld> world);

    const std::shared_ptr<RummyWorld>& GetWorld() const { return m_world; }
    const std::vector<Ref<PageView>>& GetPagesViews() const { return m_pagesViews; }
    Ref<PageSelectionPanel> PageTabsHolder() const { return m_pageTabsHolder; }

protected:
    std::shared_ptr<RummyWorld> m_world;

private:
    void SetPages();
    int FirstPage() const;

    Ref<ui::Label> m_worldName;
    Ref<PageSelectionPanel> m_pageTabsHolder;
    Ref<SceneObject> m_pageViewHolder;
    TemplatePointer m_pageViewObject;
    std::vector<Ref<PageView>> m_pagesViews;
};

// A room that shows a marketing banner instead of pages.
class PromoWorldView final : public WorldView {
    COMPONENT(PromoWorldView)

public:
    void SetWorld(std::shared_ptr<RummyWorld> world) override;

private:
    Ref<PromoRoomItemView> m_item;
};

}
