#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/PageDots.h"

namespace features::framework {

// The pages of a feature's explanation, with buttons and dots to turn them. It opens at the first page.
//
//     <FeatureInfoPagesView pages="Balls; Cards; Prizes" backBtn="Back" nextBtn="Next" dots="Dots"/>
class FeatureInfoPagesView final : public Component {
    COMPONENT(FeatureInfoPagesView)

public:
    Event<int> OnPageChange;

    int MaxPages() const { return int(m_pages.size()); }
    int CurrentPage() const { return m_currentPage; }
    void ChangePage(int change) { SetPage(m_currentPage + change); }
    void SetPage(int page); // clamped

protected:
    void OnCreated() override;
    void OnEnabled() override { SetPage(0); }

private:
    std::vector<Ref<SceneObject>> m_pages;
    // All three are optional.
    Ref<ui::Button> m_backBtn;
    Ref<ui::Button> m_nextBtn;
    Ref<ui::PageDots> m_dots;
    int m_currentPage = 0;
};

}
