/*
 * Builds the illustration once, when the component is created, from card and caption templates
 * placed below its own object. The lists are matched by position, so the first value belongs to
 * the first card.
 */
#include "rummy/tutorial/CardRow.h"

#include "engine/data/Text.h"

namespace rummy {

namespace {

constexpr float cardHeight = 217;
constexpr float captionGap = 30;

}

REGISTER_COMPONENT(CardRow, m_cards, m_values, m_caption, m_mark, m_cardScale, m_step)

void CardRow::OnCreated()
{
    const auto cards = engine::data::SplitList(m_cards, ' ');
    const auto values = engine::data::SplitList(m_values, ' ');
    for (size_t i = 0; i < cards.size(); ++i) {
        const auto card = Template::Make("tutorial/parts/PictureCard", Object());
        card->SetLocalScale(m_cardScale);
        // Three cards with the default step and scale stand at -44.8, 0 and 44.8; four begin at
        // -67.2.
        card->SetLocalPosition({(float(i) - float(cards.size() - 1) / 2) * m_step * m_cardScale, 0, 0});
        card->Need<ui::Image>("Face")->SetSprite("card/" + cards[i]);
        if (m_mark) {
            card->Need("Mark")->SetActive(true);
            card->Need<ui::Image>("Mark")->SetSprite(m_mark);
        }
        // A shorter list of values leaves the remaining cards without points, and surplus values
        // are ignored.
        if (i < values.size()) {
            card->Need("Value")->SetActive(true);
            card->Need<ui::Label>("Value/Points")->SetText(values[i]);
        }
    }
    if (m_caption.empty())
        return;
    const auto caption = Template::Make("tutorial/parts/PictureCaption", Object());
    // With the default scale the caption lies 86.8 + 30 = 116.8 below the centre.
    caption->SetLocalPosition({0, -cardHeight / 2 * m_cardScale - captionGap, 0});
    caption->Get<ui::LabelBase>()->SetText(m_caption);
}

}
