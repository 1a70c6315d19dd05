/*
 * Fills in the texts, connects the close button and only then makes its object visible.
 */
#include "dormant/features/framework/views/FeatureMessageContainerView.h"

namespace features::framework {

REGISTER_COMPONENT(FeatureMessageContainerView, m_headerText, m_messageText, m_closeBtn)

void FeatureMessageContainerView::ShowDialog(const std::string& header, const std::string& body,
                                             std::function<void()> onClose)
{
    if (m_headerText)
        m_headerText->SetText(header);
    m_messageText->SetText(body);
    m_closeBtn->OnClick.Assign(this, [this, onClose = std::move(onClose)] {
        // Hidden before the action runs, so that this can't undo anything the action does to the
        // object's visibility.
        Object()->SetActive(false);
        if (onClose)
            onClose();
    });
    Object()->SetActive(true);
}

}
