#pragma once

#include "common/avatars/MAvatarModel.h"

#include <memory>
#include <string>

namespace cardGames {

class MAvatarBodyItemView;
class MAvatarCostumeView;
class MAvatarHairView;
class MAvatarItemView;
class MAvatarStaticFaceView;

// Draws an avatar from its layers and follows the avatar's changes. The template "avatars/Avatar" has it, and
// fits any square. The layers are drawn in tree order, so it needs no draw orders of its own.
class MAvatarView : public Component {
    COMPONENT(MAvatarView)

public:
    enum class AvatarAnimationStateTrigger {
        EnterIdleState,
        Crying,
        Angry,
        Love1,
        Love2,
        Sleepy,
        Curses,
        LogicState,
        Idle,
        Teleport,
        ArenaJumpNext,
        Drop,
        DropLeftJump,
        DropRightJump,
        ItemChange,
        StaticIdle,
        Shuffle,
        TrickTake,
        ArenaDrop,
        Direct,
        ResetDrop,
    };

    // Null changes nothing.
    void SetAvatarModel(const std::shared_ptr<common::MAvatarModel>& avatar);
    const std::shared_ptr<common::MAvatarModel>& MAvatarModel() const { return m_avatar; }
    void UpdateViewFromModel(common::MAvatarModel& avatar);
    // A layer reports -1 when it starts to load and 1 when it is done. A half-built avatar is not shown.
    void AvatarLoadedAssetsCounter(int delta);
    bool IsLoading() const { return m_loadingBalance != 0; }
    void ShowHideFBSmallWindow(bool show) { m_facebookDisplaySmall->SetActive(show); }

    int BaseSortingOrder() const { return m_baseSortingOrder; }

    // --- emotions; while one plays, others are dropped
    void PlayAnimation(AvatarAnimationStateTrigger trigger, double delay = 0);
    void SetAnimationTrigger(AvatarAnimationStateTrigger trigger);
    void PlaySoundEffect(AvatarAnimationStateTrigger trigger) const;
    Routine SetTimeDelayedIdleState(double delay);
    void PlayTrickTakingAnim() { m_avatarAnimator->Play("Trick take"); }
    bool IsIdle() const { return m_isIdleStateActive; }
    void TLSetIdleStateActive() { m_isIdleStateActive = true; }
    void InvokeArenaTweenJump() { OnArenaAvatarStartJumpEvent.Raise(); }
    void InvokeArenaAvatarDropped() { OnArenaAvatarDroppedEvent.Raise(); }
    Event<> OnArenaAvatarStartJumpEvent;
    Event<> OnArenaAvatarDroppedEvent;

protected:
    void OnCreated() override;
    void OnDisabled() override { m_isIdleStateActive = true; } // The emotion's clip will not reach its end.

private:
    void Redraw();
    void DrawPerson();
    void SetFacebookImage(const common::MAvatarModel& avatar, const Ref<ui::Image>& image);
    Routine TriggerAfter(double delay, AvatarAnimationStateTrigger trigger);

    Ref<SceneObject> m_loadingIndication;
    Ref<ui::CanvasGroup> m_avatarBody;
    Ref<MAvatarBodyItemView> m_bodyItemView;
    Ref<MAvatarStaticFaceView> m_staticFaceView;
    Ref<MAvatarHairView> m_hairView;
    Ref<MAvatarItemView> m_outfitView;
    Ref<MAvatarItemView> m_accessoryView;
    Ref<MAvatarItemView> m_trophyView;
    Ref<MAvatarCostumeView> m_costumeView;
    Ref<SceneObject> m_facebookDisplayLarge;
    Ref<ui::Image> m_facebookImageLarge;
    Ref<SceneObject> m_facebookDisplaySmall;
    Ref<ui::Image> m_facebookImageSmall;
    SpritePointer m_defaultFacebookImage;
    bool m_isItem = false; // a cell of the editor, which shows no trophy
    int m_baseSortingOrder = 0;

    Ref<motion::Animator> m_avatarAnimator;
    std::shared_ptr<common::MAvatarModel> m_avatar;
    int m_loadingBalance = 0;
    bool m_isIdleStateActive = true;
};

ENUM_NAMES(MAvatarView::AvatarAnimationStateTrigger, EnterIdleState, Crying, Angry, Love1, Love2, Sleepy,
           Curses, LogicState, Idle, Teleport, ArenaJumpNext, Drop, DropLeftJump, DropRightJump, ItemChange,
           StaticIdle, Shuffle, TrickTake, ArenaDrop, Direct, ResetDrop)

}
