/*
 * Plays the end of a round by starting a state of the table's animator and answering the calls
 * that its clip makes. PlayLastCard stores the card and places it; the clip then asks for the
 * face, the back, the sound and the pulse of the table in its own time. ClearTheMiddle and
 * ResetTableAnimator steer the clip onwards or back through triggers.
 */
#include "rummy/table/RoundEndView.h"

#include "rummy/match/MatchServices.h"
#include "rummy/match/chat/ChatController.h"
#include "rummy/table/BaseTableAnimationView.h"
#include "rummy/table/TableGraphicsManager.h"

namespace rummy {

REGISTER_COMPONENT(RoundEndView, m_knockerCard, m_tableGraphics, m_tableContents, ShowCardFace, ShowCardBack,
                   PlaySlapSound, TableScaleDown, AnimateTableToEndRoundPerspective)

void RoundEndView::OnCreated()
{
    m_tableAnims = Get<motion::Animator>();
}

Ref<BaseTableAnimationView> RoundEndView::Table() const
{
    return Get<BaseTableAnimationView>();
}

void RoundEndView::PlayLastCard(const std::string& state, Card card, Vector3 from)
{
    Popups().UncoverTable(); // The player should see how the round ends.
    if (const auto chat = ChatController::Instance())
        chat->CloseChatMenu(true);
    // Only stored here: the face appears when the clip calls ShowCardFace.
    m_knockerCardModel = card;
    m_knockerCard->Object()->SetPosition(from);
    // A trigger left over from ResetTableAnimator could otherwise pull the new state straight back
    // to normal.
    m_tableAnims->ResetTrigger("TableToNormal");
    m_tableAnims->Play(state, 0);
}

void RoundEndView::ShowCardFace()
{
    m_knockerCard->SetCard(m_knockerCardModel, {.changeName = false, .showMark = false});
}

void RoundEndView::ShowCardBack()
{
    m_knockerCard->ShowBack();
}

void RoundEndView::PlaySlapSound()
{
    Sounds().cardThrown();
}

void RoundEndView::TableScaleDown()
{
    constexpr float smallest = 0.8F;
    constexpr double leg = 0.5;
    for (const auto& pulsed : {m_tableGraphics, m_tableContents}) {
        // Each pulse lasts one second, 0.5 down to 0.8 and 0.5 back to 1. It belongs to this
        // component, so ResetTableAnimator can stop it.
        motion::Sequence(this)
            .Append(motion::Scale(pulsed, smallest, leg).Ease(motion::Ease::OutCirc))
            .Append(motion::Scale(pulsed, 1, leg).Ease(motion::Ease::InExpo))
            .Play();
    }
}

void RoundEndView::ClearTheMiddle()
{
    m_tableAnims->SetTrigger("TableToMeld");
}

void RoundEndView::SnapTableToNormal()
{
    ResetTableAnimator();
    if (!Table()->IsIn(RummyGameState::PlayerPass))
        TableGraphicsManager::Instance()->FadeInTableIcon(0);
}

void RoundEndView::ResetTableAnimator()
{
    m_tableAnims->ResetTrigger("TableToMeld");
    m_tableAnims->ResetTrigger("TableToNormalAnim");
    m_tableAnims->SetTrigger("TableToNormal");
    motion::StopAllOf(this);
    // A pulse stopped halfway leaves a scale between 0.8 and 1.
    for (const auto& pulsed : {m_tableGraphics, m_tableContents})
        pulsed->SetLocalScale(1);
}

}
