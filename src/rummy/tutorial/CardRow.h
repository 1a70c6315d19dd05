#pragma once

namespace rummy {

// An illustration made of cards that lie side by side, centred on its object:
//
//     <object at="-200 0"><CardRow cards="3H 4H 5H" mark="card/meld-1" caption="Run"/></object>
class CardRow final : public Component {
    COMPONENT(CardRow)

protected:
    void OnCreated() override;

private:
    std::string m_cards;  // the names of their sprites below "card/", separated by blanks
    std::string m_values; // the points that are written on the cards, in the same form
    std::string m_caption;
    SpritePointer m_mark;
    float m_cardScale = 0.8F;
    float m_step = 56; // between neighbours, before scaling
};

}
