#include "cardGames/avatars/editor/ACMyAvatar.h"

#include "cardGames/account/SettingsPopup.h"
#include "cardGames/avatars/MAvatarController.h"
#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/avatars/editor/AvatarCreationPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/profile/NameEditToolTipView.h"
#include "common/base/TextBidiHelper.h"
#include "engine/text/Markup.h"

namespace cardGames {

namespace {

using Mode = MAvatarModel::MAvatarMode;

const MAvatarController::Avatar& WorkingCopy()
{
    return MAvatarController::Instance()->TempAvatarModel();
}

}

REGISTER_COMPONENT(ACMyAvatar, m_mavatarView, m_player_name, m_nameEditTooltip, m_menuBackground,
                   m_insideMenu, m_modeCaption, m_modeCaptions, Button_Random_Avatar, Button_Undo, ToggleMenu,
                   OpenNameEditConsole)

void ACMyAvatar::SetData()
{
    const auto player = MAvatarController::PlayerAvatar();
    const bool needsOne = !player || MAvatarController::IsDefaultAvatar(*player);
    const auto copy = needsOne ? MAvatarController::CreateRandomAvatarModel(MAvatarTypes::GenderType::Male)
                               : std::make_shared<MAvatarModel>(*player);
    copy->NickName = player ? player->NickName : MAvatarController::DEFAULT_AVATAR_NAME;
    MAvatarController::Instance()->SetTempAvatarModel(copy);
    copy->OnModelChanged.Add(this, &ACMyAvatar::ShowNameAndMode);
    m_mavatarView->SetAvatarModel(copy);
    ShowNameAndMode();
}

void ACMyAvatar::ShowNameAndMode()
{
    m_player_name->SetText(GetNameWithEditableSuffix(WorkingCopy()->NickName));
    TextBidiHelper::MakeRTL(m_player_name);
    if (const auto caption = m_modeCaptions.find(engine::NameOf(WorkingCopy()->Mode));
        caption != m_modeCaptions.end())
        m_modeCaption->SetText(caption->second);
}

// --- random and undo

void ACMyAvatar::Button_Random_Avatar()
{
    if (!m_randomise.IsRunning())
        m_randomise = Randomise();
}

Routine ACMyAvatar::Randomise()
{
    m_mavatarView->SetAnimationTrigger(MAvatarView::AvatarAnimationStateTrigger::Teleport);
    co_await Seconds(0.5);
    MAvatarModel& copy = *WorkingCopy();
    const auto random = MAvatarController::CreateRandomAvatarModel(copy.Gender);
    random->NickName = copy.NickName;
    if (copy.Mode == Mode::FacebookAndAvatar) {
        random->Mode = copy.Mode;
        random->FB_ID = copy.FB_ID;
    }
    MAvatarController::CopyMavatarModel(*random, copy);
    copy.FireOnModelChangedEvent(true);
}

void ACMyAvatar::Button_Undo()
{
    const auto player = MAvatarController::PlayerAvatar();
    if (MAvatarController::IsEqual(player, WorkingCopy()))
        return;
    MAvatarController::CopyMavatarModel(*player, *WorkingCopy());
    WorkingCopy()->FireOnModelChangedEvent(true);
}

// --- the menu of picture modes

void ACMyAvatar::ActionMenu(bool open)
{
    if (open && AvatarCreationPopup::SocialUserId().empty())
        return AskToConnect();
    m_isMenuOpened = open;
    m_insideMenu->SetActive(false);
    motion::Resize(m_menuBackground, motion::Axis::Y, open ? MENU_OPEN_HEIGHT : MENU_CLOSE_HEIGHT, "tab")
        .Then(this, [this] { m_insideMenu->SetActive(m_isMenuOpened); });
}

void ACMyAvatar::AskToConnect()
{
    const auto popups = CardGamesPopupManager::Instance();
    const auto connect = [popups] {
        popups->HideQuestionOverPopups();
        popups->Show<SettingsPopup>(PopupManager::AddMode::ShowAndRemove);
    };
    popups->ShowQuestionOverPopups(
        {}, "Sign in with Facebook to show your photo.", "Sign in", "Cancel", {popups.Get(), connect},
        {popups.Get(), &CardGamesPopupManager::HideQuestionOverPopups}, AvatarCreationPopup::questionOrder);
}

// --- the nickname

void ACMyAvatar::OpenNameEditConsole()
{
    m_nameEditTooltip->Init(WorkingCopy()->NickName, {this, &ACMyAvatar::SetPlayerName});
}

void ACMyAvatar::SetPlayerName(const std::string& name, bool wasAccepted)
{
    if (!wasAccepted)
        return;
    WorkingCopy()->NickName = name;
    WorkingCopy()->FireOnModelChangedEvent(false);
}

bool ACMyAvatar::CancelNameEdit()
{
    const bool wasShown = m_nameEditTooltip->Object()->IsActive();
    if (wasShown)
        m_nameEditTooltip->CancelClicked();
    return wasShown;
}

std::string ACMyAvatar::GetNameWithEditableSuffix(const std::string& name)
{
    return engine::text::Literal(name) + "<sprite index=9>";
}

}
