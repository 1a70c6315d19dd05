#include "dormant/rummy/table/hud/NetworkErrorView.h"

namespace rummy {

REGISTER_COMPONENT(NetworkErrorView, m_messageText, Caption_button, BT_Button_Clicked)

void NetworkErrorView::BT_Button_Clicked()
{
    Object()->SetActive(false);
    Button_action();
}

}
