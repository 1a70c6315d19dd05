/*
 * Starts the working copy of the player's avatar and keeps the preview panel in step with it.
 * SetData has to run first, because the other methods fetch the copy from the avatar controller
 * and rely on the handler attached there. Edits are written into that one object and then
 * announced by its change event, with true for a full change and false when only the nickname
 * differs.
 */
#include "cardGames/avatars/editor/ACMyAvatar.h"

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

REGISTER_COMPONENT(ACMyAvatar, m_mavatarView, m_playerName, m_nameEditTooltip, m_menuBackground, m_insideMenu,
                   m_modeCaption, m_modeCaptions, OnRandomAvatar, OnUndo, ToggleMenu, OpenNameEditConsole)

void ACMyAvatar::SetData()
{
    const auto player = MAvatarController::PlayerAvatar();
    // A player with no avatar, or still with the default one, starts from a random male avatar but
    // keeps any nickname already there. Otherwise the copy is a new object, so editing leaves the
    // player's avatar alone.
    const bool needsOne = !player || MAvatarController::IsDefaultAvatar(*player);
    const auto copy = needsOne ? MAvatarController::CreateRandomAvatarModel(MAvatarTypes::GenderType::Male)
                               : std::make_shared<MAvatarModel>(*player);
    copy->nickName = player ? player->nickName : MAvatarController::defaultAvatarName;
    // Has to come before UpdateView, which reads the copy back from the controller.
    MAvatarController::Instance()->SetTempAvatarModel(copy);
    copy->OnModelChanged.Add(this, &ACMyAvatar::UpdateView);
    m_mavatarView->SetAvatarModel(copy);
    UpdateView();
}

void ACMyAvatar::UpdateView()
{
    m_playerName->SetText(GetNameWithEditableSuffix(WorkingCopy()->nickName));
    TextBidiHelper::MakeRTL(m_playerName);
    // A mode without a caption leaves the previous text standing.
    if (const auto caption = m_modeCaptions.find(engine::NameOf(WorkingCopy()->mode));
        caption != m_modeCaptions.end())
        m_modeCaption->SetText(caption->second);
    Need<ui::Button>("Undo")->SetInteractable(
        !MAvatarController::IsEqual(MAvatarController::PlayerAvatar(), WorkingCopy()));
}

// --- random and undo

void ACMyAvatar::OnRandomAvatar()
{
    // Another press during the turn is ignored.
    if (m_turn.IsRunning())
        return;
    MAvatarModel& copy = *WorkingCopy();
    const auto random = MAvatarController::CreateRandomAvatarModel(copy.gender);
    // The random avatar replaces the whole copy, so what should outlast it is carried over first:
    // the nickname, and in the combined mode also the mode and the Facebook id.
    random->nickName = copy.nickName;
    if (copy.mode == Mode::FacebookAndAvatar) {
        random->mode = copy.mode;
        random->fbId = copy.fbId;
    }
    // Written into the existing object, so that the preview and the handlers stay attached. The
    // panel is updated directly because the change event only follows half a second later.
    MAvatarController::CopyMavatarModel(*random, copy);
    UpdateView();
    m_turn = TurnPreview();
}

Routine ACMyAvatar::TurnPreview()
{
    m_mavatarView->SetAnimationTrigger(MAvatarView::AvatarAnimationStateTrigger::Teleport);
    co_await Seconds(0.5);
    WorkingCopy()->FireOnModelChangedEvent(true);
}

void ACMyAvatar::OnUndo()
{
    MAvatarController::CopyMavatarModel(*MAvatarController::PlayerAvatar(), *WorkingCopy());
    // The gender may differ after an undo, so the open page has to be built anew and not just its
    // check marks.
    WorkingCopy()->FireOnModelChangedEvent(true);
}

// --- the menu of picture modes

void ACMyAvatar::ActionMenu(bool open)
{
    // Without an account the menu stays shut only in the drawn mode. From another mode it still
    // opens, so the player can switch back.
    if (open && WorkingCopy()->mode == Mode::Avatar && AvatarCreationPopup::SocialUserId().empty())
        return AskToConnect();
    m_isMenuOpened = open;
    m_insideMenu->SetActive(false);
    // The content stays hidden while the background changes its height. The end of the motion
    // reads the member, not the argument, so a second toggle on the way decides what is shown.
    motion::Resize(m_menuBackground, motion::Axis::Y, open ? menuOpenHeight : menuCloseHeight, "tab")
        .Then(this, [this] { m_insideMenu->SetActive(m_isMenuOpened); });
}

void ACMyAvatar::AskToConnect()
{
    const auto popups = CardGamesPopupManager::Instance();
    const auto connect = [this, popups] {
        popups->HideQuestionOverPopups();
        // The request to connect is handed to Leave as its next step, so the question about
        // unsaved changes comes before it.
        Object()->GetAbove<AvatarCreationPopup>()->Leave([] { AvatarCreationPopup::ConnectPressed.Raise(); });
    };
    popups->ShowQuestionOverPopups(
        {}, "Sign in with Facebook to show your photo.", "Sign in", "Cancel", {this, connect},
        {popups.Get(), &CardGamesPopupManager::HideQuestionOverPopups}, PopupManager::questionOrder);
}

// --- the nickname

void ACMyAvatar::OpenNameEditConsole()
{
    m_nameEditTooltip->Init(WorkingCopy()->nickName, {this, &ACMyAvatar::SetPlayerName});
}

void ACMyAvatar::SetPlayerName(const std::string& name, bool wasAccepted)
{
    if (!wasAccepted)
        return;
    WorkingCopy()->nickName = name;
    WorkingCopy()->FireOnModelChangedEvent(false);
}

bool ACMyAvatar::CancelNameEdit()
{
    const bool wasShown = m_nameEditTooltip->Object()->IsActive();
    if (wasShown)
        m_nameEditTooltip->OnCancel();
    return wasShown;
}

std::string ACMyAvatar::GetNameWithEditableSuffix(const std::string& name)
{
    // Only the name goes through Literal. The sprite tag is added afterwards, so that it still
    // works as markup.
    return engine::text::Literal(name) + "<sprite index=9>";
}

}
