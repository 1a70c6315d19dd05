#include "cardGames/platform/version/NewVersionPopup.h"

#include "cardGames/platform/version/VersionController.h"
#include "common/base/FormatUtils.h"
#include "common/services/VersionData.h"

namespace cardGames {

REGISTER_COMPONENT(NewVersionPopup, m_bodyText, m_updateButton, m_cancelButton, BT_updateClicked,
                   BT_cancelClicked)

void NewVersionPopup::buildPopup(const VersionData& versionData, int, Callback<> on_no_new_version)
{
    m_onNoNewVersion = std::move(on_no_new_version);
    m_isForced = versionData.m_force_update;
    m_bodyText->SetText(Format("There is a new version of Marrowfell.\n\n{0}\n\n<size=36>Version {1}</size>",
                               m_isForced ? "The server needs it: please update to go on playing."
                                          : "Please update when it suits you.",
                               FormatUtils::VersionCodeToVersion(versionData.m_version)));
    m_cancelButton->SetActive(!m_isForced);
    if (m_isForced)
        m_updateButton->SetAnchoredPosition({0, m_updateButton->AnchoredPosition().y});
}

void NewVersionPopup::BT_updateClicked()
{
    VersionController::OpenAppStore();
}

void NewVersionPopup::BT_cancelClicked()
{
    if (m_isForced || IsClosing())
        return;
    m_onNoNewVersion();
    HideThis();
}

}
