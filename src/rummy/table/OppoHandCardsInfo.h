#pragma once

namespace rummy {

// The opponent's hand at the top of the table: a fan of card backs with their number.
class OppoHandCardsInfo final : public Component, public SingleInstance<OppoHandCardsInfo> {
    COMPONENT(OppoHandCardsInfo)

public:
    void Show(bool show);
    void UpdateOppoCurrentCards(int cardsCount); // and shows the hand
    void SetOppoCurrentCardsCount(int cardsCount) { UpdateOppoCurrentCards(cardsCount); }
    void UpdateOppoCurrentCardsLabel(int cardsCount);
    int Count() const { return m_fan->ChildCount(); }
    SpritePointer Back() const; // that of the opponent's own deck

private:
    void UseDeckBack(const SpritePointer& back);
    void ShowBack(const Ref<SceneObject>& card) const;
    void Spread();

    Ref<SceneObject> m_oppoCardsHolder;
    Ref<SceneObject> m_fan;
    Ref<ui::LabelBase> m_oppoCurrentCardsCount;
    TemplatePointer m_cardBack;
    float m_radius = 1050;
    float m_degreesPerCard = 3.1F;
    SpritePointer m_deckBack;
    std::string m_deckImagePath; // that was asked for last
};

}
