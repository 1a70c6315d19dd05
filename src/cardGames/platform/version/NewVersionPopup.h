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
    void BuildPopup(const VersionData& versionData, int currVersionNumber, Callback<> onNoNewVersion);
    void OnUpdate();
    void OnCancel();
    void OnBack() override { OnCancel(); }

private:
    Ref<ui::LabelBase> m_bodyText;
    Ref<SceneObject> m_updateButton;
    Ref<SceneObject> m_cancelButton;
    Callback<> m_onNoNewVersion;
    bool m_isForced = false;
};

}
