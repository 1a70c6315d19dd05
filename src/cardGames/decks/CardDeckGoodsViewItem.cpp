/*
 * Turns a placeholder in jumps until SetImage stops it and shows the deck's sprite upright.
 */
#include "cardGames/decks/CardDeckGoodsViewItem.h"

namespace cardGames {

REGISTER_COMPONENT(CardDeckGoodsViewItem, m_goodImage, m_numJumps, m_rotate)

void CardDeckGoodsViewItem::OnEnabled()
{
    if (m_rotate)
        m_spinner = Spin();
}

Routine CardDeckGoodsViewItem::Spin()
{
    // In whole degrees: 9 jumps make 40 each, and 320 + 40 wraps to 0. m_numJumps must not be
    // zero.
    const int step = 360 / m_numJumps;
    for (int angle = step;; angle = (angle + step) % 360) {
        m_goodImage->Object()->SetLocalRotation({0, 0, float(-angle)});
        co_await Seconds(0.15);
    }
}

void CardDeckGoodsViewItem::SetImage(SpritePointer goodSprite)
{
    m_spinner.Stop();
    // Keeps a later OnEnabled from spinning the deck's own image.
    m_rotate = false;
    m_goodImage->Object()->SetLocalScale(1);
    m_goodImage->Object()->SetLocalRotation({});
    m_goodImage->SetSprite(std::move(goodSprite));
}

}
