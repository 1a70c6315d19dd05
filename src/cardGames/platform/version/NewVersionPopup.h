#pragma once

#include "common/popups/PopupBase.h"

namespace common {
struct VersionData;
}

namespace cardGames {

// Tells the player of a newer version. A forced update leaves no way out.
class NewVersionPopup final : public PopupBase {
    COMPONENT(NewVersionPopup)

public:
    void buildPopup(const VersionData& versionData, int curr_version_number, Callback<> on_no_new_version);
    void BT_updateClicked();
    void BT_cancelClicked();
    void OnBackButtonClicked() override { BT_cancelClicked(); }

private:
    Ref<ui::LabelBase> m_bodyText;
    Ref<SceneObject> m_updateButton;
    Ref<SceneObject> m_cancelButton;
    Callback<> m_onNoNewVersion;
    bool m_isForced = false;
};

}
