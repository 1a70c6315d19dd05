/*
 * Creates a view that survives scene changes and turns off the back key's listener, if there is
 * one, until the destructor removes the view and turns it on again.
 */
#include "common/platform/StandInScreen.h"

#include "common/services/AndroidBackButtonListener.h"

namespace common {

namespace {

void ListenToBackKey(bool listen)
{
    if (const auto listener = AndroidBackButtonListener::Instance())
        listener->SetEnabled(listen);
}

}

StandInScreen::StandInScreen(std::string_view view) : m_root(Template::Make(std::string(view)))
{
    m_root->KeepAcrossScenes();
    ListenToBackKey(false);
}

StandInScreen::~StandInScreen()
{
    if (m_root)
        m_root->Destroy();
    ListenToBackKey(true);
}

}
