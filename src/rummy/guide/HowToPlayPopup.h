#pragma once

#include "common/popups/PopupBase.h"

namespace engine::ui {
class PageDots;
}

namespace rummy {

// The guide to gin, page by page. The last page explains stars, and is left out if no table has them.
class HowToPlayPopup final : public PopupBase {
    COMPONENT(HowToPlayPopup)

public:
    // At a Rummy 51 table it opens that game's rules instead, because the guide would mislead there.
    static void Open();

    void Init();
    void SwitchPage(bool next) { ShowPage(m_currentPage + (next ? 1 : -1)); }
    void OnReadMore();

private:
    void ShowPage(int page);

    Ref<SceneObject> m_pages;
    Ref<ui::PageDots> m_dots;
    Ref<SceneObject> m_previousArrow;
    Ref<SceneObject> m_nextArrow;
    Ref<SceneObject> m_readMoreButton;
    int m_pageCount = 1;
    int m_currentPage = 0;
};

}
