/*
 * Answers the button of a message panel: the panel is hidden before the button's action runs, so
 * an action that shows it again isn't undone.
 */
#include "rummy/table/hud/NetworkErrorView.h"

namespace rummy {

REGISTER_COMPONENT(NetworkErrorView)

void NetworkErrorView::Describe(Members<NetworkErrorView>& members)
{
    members.Field("m_message_text", &NetworkErrorView::m_messageText)
        .Field("m_caption_button", &NetworkErrorView::Caption_button)
        .Operation("BT_Button_Clicked", &NetworkErrorView::BT_Button_Clicked);
}

void NetworkErrorView::BT_Button_Clicked()
{
    Object()->SetActive(false);
    Button_action();
}

}
