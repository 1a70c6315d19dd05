#pragma once

#include "common/popups/PopupBase.h"

namespace engine::ui {
class Button;
class PageDots;
}

namespace cardGames {

// Explains the topical event in its older form, page by page.
class TopicalInfoPopup final : public PopupBase {
    COMPONENT(TopicalInfoPopup)

public:
    // The event may bring images for the first two pages. Unless both are given, the shipped texts stay.
    void Init(const SpritePointer& firstPage = {}, const SpritePointer& secondPage = {});
    void OnNextPage() { ShowPage(m_currentPage + 1); }
    void OnPreviousPage() { ShowPage(m_currentPage - 1); }

protected:
    void OnCreated() override;

private:
    void ShowPage(int page);

    std::vector<Ref<SceneObject>> m_pages;
    Ref<ui::PageDots> m_pageIndications;
    Ref<ui::Button> m_btnLeft;
    Ref<ui::Button> m_btnRight;
    int m_currentPage = 0;
};

}
