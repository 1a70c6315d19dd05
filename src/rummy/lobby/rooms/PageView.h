#pragma once

#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

class MatchView;

// One page of a room: a row of table tiles that fade in and out together.
class PageView final : public Component {
    COMPONENT(PageView)

public:
    static constexpr double fadeTime = 0.2;
    static constexpr double fadeDelayTime = 0.1;

    // True from the start of one page's exit until the next has come in. Tabs, tiles and the carousel
    // refuse input meanwhile.
    static bool InTransitionAnimation() { return bool(s_leavingPage); }
    static void EndTransition() { s_leavingPage = nullptr; }

    // An offer that the game cannot play is logged and left out.
    void InitPageView(std::shared_ptr<Page> page);

    void SelectImmediately();
    void DeSelectPageImmediately();
    void SelectPage(bool animateToRight);
    // The page is hidden when these end. The full animation takes the tiles one after the other.
    Routine DeSelectPageFullAnim(bool animateToRight) { return Leave(fadeDelayTime, animateToRight); }
    Routine DeselectPageQuickly() { return Leave(0, true); }

    const Page& GetPage() const { return *m_page; }
    const std::vector<Ref<MatchView>>& MatchViews() const { return m_matchViews; }

protected:
    void OnEnabled() override;

private:
    void AddTile(const std::shared_ptr<RummySitAndGoMatch>& offer);
    void FitTiles();
    Routine Leave(double stagger, bool animateToRight);
    Routine Enter(bool animateToRight);
    int PlaceInLine(int tile, bool fromFirst) const;
    int LastPlace() const { return std::max(0, int(m_matchViews.size()) - 1); }

    // A reference rather than a flag, so that a page which is destroyed on its way out blocks nothing.
    static inline Ref<PageView> s_leavingPage;

    std::shared_ptr<Page> m_page;
    std::vector<Ref<MatchView>> m_matchViews;
    bool m_hasTiles = false;
};

}
