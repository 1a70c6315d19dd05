/*
 * Hides the panel before it runs the action, so the action can show it again.
 */
#include "dormant/rummy/table/hud/NetworkErrorView.h"

namespace rummy {

REGISTER_COMPONENT(NetworkErrorView, m_messageText, captionButton, OnClick)

void NetworkErrorView::OnClick()
{
    Object()->SetActive(false);
    buttonAction();
}

}
