#pragma once

#include "common/avatars/MAvatarModel.h"

namespace cardGames {

class MAvatarView;
class NameEditToolTipView;

// The editor's left panel: the preview of the working copy, its nickname, undo, a random avatar, and the menu
// that chooses between the drawn avatar and the social-network picture.
class ACMyAvatar final : public Component {
    COMPONENT(ACMyAvatar)

public:
    static constexpr float menuOpenHeight = 265;
    static constexpr float menuCloseHeight = 61;

    void SetData(); // starts the working copy
    void OnRandomAvatar();
    void OnUndo();

    // The menu opens only for those who can change something there.
    void ActionMenu(bool open);
    void AskToConnect();
    void ToggleMenu() { ActionMenu(!m_isMenuOpened); }

    void OpenNameEditConsole();
    void SetPlayerName(const std::string& name, bool wasAccepted);
    // Hides the nickname editor, and returns whether it was shown.
    bool CancelNameEdit();
    static std::string GetNameWithEditableSuffix(const std::string& name);

private:
    void UpdateView();
    Routine TurnPreview(); // and show the working copy when it has turned away

    Ref<MAvatarView> m_mavatarView;
    Ref<ui::LabelBase> m_playerName;
    Ref<NameEditToolTipView> m_nameEditTooltip;
    Ref<SceneObject> m_menuBackground;
    Ref<SceneObject> m_insideMenu;
    Ref<ui::LabelBase> m_modeCaption;
    std::map<std::string, std::string> m_modeCaptions; // by the name of the mode

    bool m_isMenuOpened = false;
    Routine m_turn;
};

}
