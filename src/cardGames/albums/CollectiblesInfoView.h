/*
 * Holds the pages and the index of the current one; the index is set back to 0 whenever the view
 * is enabled, so closing only has to hide it.
 */
#pragma once

namespace engine::ui {
class Button;
class PageDots;
}

namespace cardGames {

// Explains the album in a few pages.
class CollectiblesInfoView final : public Component {
    COMPONENT(CollectiblesInfoView)

public:
    void ChangePage(int change);
    void OnClose() { Object()->SetActive(false); }

protected:
    void OnEnabled() override;

private:
    void ShowPage(int page);

    std::vector<Ref<SceneObject>> m_pages;
    Ref<ui::PageDots> m_indicators;
    Ref<ui::Button> m_backBtn;
    Ref<ui::Button> m_nextBtn;
    int m_currentPage = 0;
};

}
