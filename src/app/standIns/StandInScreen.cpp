/*
 * Ties a view to the life of a C++ object: it is made and the back key listener switched off in
 * the constructor, and both are undone in the destructor.
 */
#include "app/standIns/StandInScreen.h"

#include "common/services/AndroidBackButtonListener.h"
#include "engine/scene/Template.h"

namespace app {

namespace {

void ListenToBackKey(bool listen)
{
    if (const auto listener = common::AndroidBackButtonListener::Instance())
        listener->SetEnabled(listen);
}

}

StandInScreen::StandInScreen(std::string_view view) : m_root(engine::Template::Make(std::string(view)))
{
    // A change of scene would otherwise take the view away while its owner still uses it.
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
