#pragma once

namespace cardGames {

// A card deck in a list of goods. Its image turns as a spinner until the deck's own has arrived.
class CardDeckGoodsViewItem final : public Component {
    COMPONENT(CardDeckGoodsViewItem)

public:
    void SetImage(SpritePointer goodSprite);

protected:
    void OnEnabled() override;

private:
    Routine Spin();

    Ref<ui::Image> m_goodImage;
    int m_numJumps = 9; // steps of one turn
    bool m_rotate = true;
    Routine m_spinner;
};

}
