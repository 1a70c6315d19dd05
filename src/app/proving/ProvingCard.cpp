/*
 * Shows a card's face or back and moves it to a given place. Turning, holding, raising and melding
 * are passed to the animator as a trigger or flags, while GoTo moves the object itself with
 * tweens.
 */
#include "app/proving/ProvingCard.h"

#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Members.h"
#include "engine/ui/Image.h"
#include "engine/ui/Theme.h"

namespace app::proving {

using namespace engine;

REGISTER_COMPONENT(ProvingCard)

void ProvingCard::Describe(Members<ProvingCard>& members)
{
    members.Field("side", &ProvingCard::m_side)
        .Field("mark", &ProvingCard::m_mark)
        .Field("animator", &ProvingCard::m_animator)
        .Operation("ShowOtherSide", &ProvingCard::ShowOtherSide);
}

void ProvingCard::TurnOver()
{
    // The side does not change here, but when ShowOtherSide is called, which Describe offers by
    // name.
    m_animator->SetTrigger("turn");
}

void ProvingCard::ShowOtherSide()
{
    m_open = !m_open;
    ShowSide();
}

void ProvingCard::SetBack(render::SpritePointer back)
{
    m_back = std::move(back);
    ShowSide();
}

void ProvingCard::ShowSide()
{
    m_side->SetSprite(m_open ? ui::Theme::Sprites().Find("card/" + m_card.ToString()) : m_back);
}

void ProvingCard::SetHeld(bool held)
{
    m_animator->SetFlag("held", held);
}

void ProvingCard::SetMeld(int meld)
{
    // Without a meld the old mark keeps its sprite and just the flag goes off.
    if (meld > 0)
        m_mark->SetSprite(ui::Theme::Sprites().Find("card/meld-" + std::to_string(meld)));
    m_animator->SetFlag("melded", meld > 0);
}

void ProvingCard::GoTo(SceneObject& parent, const Lie& lie, const motion::Pace& pace)
{
    SceneObject* card = Object();
    if (card->Parent() != &parent)
        card->SetParent(&parent);
    // Must come before the new motions, or it would stop them as well.
    motion::StopAllOf(card);
    motion::Move(card, Vector3(lie.place), pace);
    motion::Turn(card, lie.turn, pace);
    motion::Scale(card, lie.scale, pace);
}

void ProvingCard::OnPointerEnter(const ui::PointerEventPointer&)
{
    m_animator->SetFlag("raised", true);
}

void ProvingCard::OnPointerExit(const ui::PointerEventPointer&)
{
    m_animator->SetFlag("raised", false);
}

}
