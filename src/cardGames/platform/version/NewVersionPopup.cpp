/*
 * Shows the new version's number with a button that opens the store and, unless the update is
 * forced, one that lets the game go on through the callback. The popup stays open after a visit to
 * the store.
 */
#include "cardGames/platform/version/NewVersionPopup.h"

#include "cardGames/platform/version/VersionController.h"
#include "common/base/FormatUtils.h"
#include "common/services/VersionData.h"

namespace cardGames {

REGISTER_COMPONENT(NewVersionPopup, m_bodyText, m_updateButton, m_cancelButton, OnUpdate, OnCancel)

void NewVersionPopup::BuildPopup(const VersionData& versionData, int, Callback<> onNoNewVersion)
{
    m_onNoNewVersion = std::move(onNoNewVersion);
    m_isForced = versionData.forceUpdate;
    m_bodyText->SetText(Format("There is a new version of Marrowfell.\n\n{0}\n\n<size=36>Version {1}</size>",
                               m_isForced ? "The server needs it: please update to go on playing."
                                          : "Please update when it suits you.",
                               FormatUtils::VersionCodeToVersion(versionData.version)));
    m_cancelButton->SetActive(!m_isForced);
    // Without the cancel button beside it, the update button moves to x 0 and keeps its height.
    if (m_isForced)
        m_updateButton->SetAnchoredPosition({0, m_updateButton->AnchoredPosition().y});
}

void NewVersionPopup::OnUpdate()
{
    VersionController::OpenAppStore();
}

void NewVersionPopup::OnCancel()
{
    // The back key arrives here too, so hiding the button is not enough. The closing check keeps a
    // second press from continuing twice.
    if (m_isForced || IsClosing())
        return;
    m_onNoNewVersion();
    HideThis();
}

}
