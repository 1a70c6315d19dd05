/*
 * Draws a shared avatar model in layers and redraws it when the model reports a change. A redraw
 * sets the picture, the costume and the trophy, and then DrawPerson sets the rest, depending on
 * whether a costume is shown. The layers report their loads to AvatarLoadedAssetsCounter, which
 * hides the body until all are done. Emotions run apart from this: PlayAnimation accepts one only
 * while the idle flag is up, and SetAnimationTrigger lowers that flag.
 */
#include "cardGames/avatars/MAvatarView.h"

#include "cardGames/avatars/MAvatarPartViews.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/platform/signIn/FacebookController.h"
#include "common/services/LoggerController.h"

namespace cardGames {

using Trigger = MAvatarView::AvatarAnimationStateTrigger;

REGISTER_COMPONENT(MAvatarView, m_loadingIndication, m_avatarBody, m_bodyItemView, m_staticFaceView,
                   m_hairView, m_outfitView, m_accessoryView, m_trophyView, m_costumeView,
                   m_facebookDisplayLarge, m_facebookImageLarge, m_facebookDisplaySmall, m_facebookImageSmall,
                   m_defaultFacebookImage, m_isItem, m_baseSortingOrder, TLSetIdleStateActive,
                   InvokeArenaTweenJump, InvokeArenaAvatarDropped)

void MAvatarView::OnCreated()
{
    m_avatarAnimator = Get<motion::Animator>();
    // A costume can arrive or go long after the redraw, and the person has to disappear or come
    // back at that moment.
    m_costumeView->OnShownChanged.Add(this, &MAvatarView::DrawPerson);
}

// --- drawing

void MAvatarView::SetAvatarModel(const std::shared_ptr<common::MAvatarModel>& avatar)
{
    if (!avatar)
        return;
    // Leaving the former model first keeps its changes from redrawing this view, and setting the
    // same model again from subscribing twice.
    if (m_avatar)
        m_avatar->OnModelChanged.RemoveAllOf(this);
    m_avatar = avatar;
    m_avatar->OnModelChanged.Add(this, &MAvatarView::Redraw);
    Redraw();
}

void MAvatarView::Redraw()
{
    // An error in one avatar is logged here and does not reach the code that changed the model.
    try {
        UpdateViewFromModel(*m_avatar);
    } catch (const std::exception& error) {
        std::string items;
        for (const auto type : common::MAvatarModel::slots)
            items += m_avatar->Slot(type)->ToString() + "\n";
        LogError("Cannot update avatar view with model:\n" + items);
        LogError(error.what());
        if (const auto logger = LoggerController::Instance())
            logger->SendLogDataToServer("ShowAvatarFailed", "Update avatar model failed");
    }
}

void MAvatarView::UpdateViewFromModel(common::MAvatarModel& avatar)
{
    using Mode = common::MAvatarModel::MAvatarMode;
    const bool isPictureOnly = avatar.mode == Mode::Facebook;
    m_facebookDisplayLarge->SetActive(isPictureOnly);
    m_facebookDisplaySmall->SetActive(avatar.mode == Mode::FacebookAndAvatar);
    if (isPictureOnly || avatar.mode == Mode::FacebookAndAvatar)
        SetFacebookImage(avatar, isPictureOnly ? m_facebookImageLarge : m_facebookImageSmall);

    // The costume comes before DrawPerson, which reads its Shown(). If the costume has changed,
    // its event has already drawn the person, and the second call costs little because equal
    // requests return early.
    m_costumeView->SetData(avatar.costume, avatar.gender, isPictureOnly);
    // The trophy is not part of the person, so neither a photo nor a costume removes it.
    m_trophyView->SetData(avatar.trophy, avatar.gender, m_isItem);
    DrawPerson();
    AvatarLoadedAssetsCounter(0); // A photo loads no parts.
}

// The person stays in sight until the costume is really there, so a missing one leaves no empty disc.
void MAvatarView::DrawPerson()
{
    if (!m_avatar)
        return;
    const common::MAvatarModel& avatar = *m_avatar;
    const bool isHidden =
        avatar.mode == common::MAvatarModel::MAvatarMode::Facebook || m_costumeView->Shown();
    m_bodyItemView->SetData(avatar, isHidden);
    m_staticFaceView->SetData(avatar, avatar.gender, isHidden);
    m_hairView->SetData(avatar.hair, avatar.gender, isHidden);
    m_accessoryView->SetData(avatar.accessory, avatar.gender, isHidden);
    m_outfitView->SetData(avatar.outfit, avatar.gender, isHidden);
}

void MAvatarView::SetFacebookImage(const common::MAvatarModel& avatar, const Ref<ui::Image>& image)
{
    // The default picture goes in first, so it remains if there is no id or no picture arrives,
    // and the previous player's photo does not linger.
    image->SetSprite(m_defaultFacebookImage);
    if (avatar.fbId.empty())
        return;
    // The id is copied because the model can change while the picture is on its way.
    const auto arrived = [this, image, id = avatar.fbId](const SpritePointer& picture) {
        if (picture && m_avatar && m_avatar->fbId == id) // The view may show another player by now.
            image->SetSprite(picture);
    };
    constexpr int pixels = 200;
    FacebookController::Instance()->GetUserPicture(avatar.fbId, pixels, pixels, true, this, arrived);
}

void MAvatarView::AvatarLoadedAssetsCounter(int delta)
{
    // Three layers that start bring the balance to -3, and each one that finishes adds 1, so zero
    // means that none is still loading. A delta of 0 only refreshes the display.
    m_loadingBalance += delta;
    // Alpha hides the body without deactivating it while its layers load.
    m_avatarBody->SetAlpha(IsLoading() ? 0 : 1);
    m_loadingIndication->SetActive(IsLoading());
}

// --- emotions

void MAvatarView::PlayAnimation(Trigger trigger, double delay)
{
    using enum Trigger;
    const bool isIgnored =
        trigger == EnterIdleState || trigger == LogicState || trigger == Idle || trigger == StaticIdle;
    // An emotion is dropped, not queued, if another is playing or the view is not on screen.
    if (!m_isIdleStateActive || isIgnored || !Object()->IsShown())
        return;
    if (delay > 0)
        TriggerAfter(delay, trigger);
    else
        SetAnimationTrigger(trigger);
}

Routine MAvatarView::TriggerAfter(double delay, Trigger trigger)
{
    co_await Seconds(delay);
    SetAnimationTrigger(trigger);
}

// A trigger that the clip lacks would never report its end.
void MAvatarView::SetAnimationTrigger(Trigger trigger)
{
    // The enumerator's name is also the name of the animator's parameter, so the two have to be
    // renamed together.
    const std::string name = engine::NameOf(trigger);
    if (!motion::Has(m_avatarAnimator, name, motion::ParameterKind::Trigger))
        return;
    // Any trigger but Idle lowers the flag. It then stays down until the idle state is announced,
    // or the view is disabled.
    m_isIdleStateActive = trigger == Trigger::Idle;
    m_avatarAnimator->SetTrigger(name);
    PlaySoundEffect(trigger);
}

void MAvatarView::PlaySoundEffect(Trigger trigger) const
{
    const auto sounds = CardGamesSoundsController::Instance();
    if (!sounds || !m_avatar)
        return;
    const bool isMale = m_avatar->gender == MAvatarTypes::GenderType::Male;
    switch (trigger) {
    case Trigger::Crying:
        sounds->avatarSad(isMale);
        break;
    case Trigger::Angry:
        sounds->avatarAngry(isMale);
        break;
    case Trigger::Love1:
        sounds->avatarHappy(isMale);
        break;
    case Trigger::Love2:
        sounds->avatarInLove(isMale);
        break;
    case Trigger::Sleepy:
        sounds->avatarSleepy(isMale);
        break;
    case Trigger::Curses:
        sounds->avatarCursing(isMale);
        break;
    // Movements such as Drop or Shuffle have no voice.
    default:
        break;
    }
}

Routine MAvatarView::SetTimeDelayedIdleState(double delay)
{
    co_await Seconds(delay);
    // Play starts the clip directly and bypasses SetAnimationTrigger, so the flag has to be raised
    // by hand.
    m_avatarAnimator->Play("IdleAnim");
    m_isIdleStateActive = true;
}

}
