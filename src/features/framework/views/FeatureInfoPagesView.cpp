/*
 * Shows one page at a time. Buttons, dots and direct calls all end in SetPage, which updates the
 * pages and controls together.
 */
#include "features/framework/views/FeatureInfoPagesView.h"

namespace features::framework {

REGISTER_COMPONENT(FeatureInfoPagesView, m_pages, m_backBtn, m_nextBtn, m_dots, OnPageChange, ChangePage,
                   SetPage)

void FeatureInfoPagesView::OnCreated()
{
    if (m_backBtn)
        m_backBtn->OnClick.Add(this, &FeatureInfoPagesView::ChangePage, -1);
    if (m_nextBtn)
        m_nextBtn->OnClick.Add(this, &FeatureInfoPagesView::ChangePage, 1);
    if (!m_dots)
        return;
    m_dots->SetCount(MaxPages());
    m_dots->OnValueChanged.Add(this, &FeatureInfoPagesView::SetPage);
}

void FeatureInfoPagesView::SetPage(int page)
{
    const int before = m_currentPage;
    // With 3 pages, a request for page 5 gives 2 and -1 gives 0. The inner max keeps the range
    // valid when there are no pages.
    m_currentPage = std::clamp(page, 0, std::max(MaxPages() - 1, 0));
    for (int i = 0; i < MaxPages(); ++i)
        m_pages[size_t(i)]->SetActive(i == m_currentPage);
    if (m_backBtn)
        m_backBtn->Object()->SetActive(m_currentPage > 0);
    if (m_nextBtn)
        m_nextBtn->Object()->SetActive(m_currentPage < MaxPages() - 1);
    if (m_dots)
        m_dots->SetSilently(m_currentPage);
    // Opening at page 0 when it is already the current page raises no event.
    if (m_currentPage != before)
        OnPageChange.Raise(m_currentPage);
}

}
