#pragma once

#include "rummy/table/rummy51/Rummy51MeldView.h"

namespace rummy {

// The meld area of the Rummy 51 table, with one row for each player's melds.
class Rummy51EntireMeldView final : public Component, public SingleInstance<Rummy51EntireMeldView> {
    COMPONENT(Rummy51EntireMeldView)

public:
    // With `atOnce` the cards of the row take their places without flying.
    void CreateMeld(const CardViews& cardViews, const std::string& meldId, Meld::MeldType meldType,
                    bool isPlayer, bool atOnce);
    // Lays both rows out again after cards have joined or left a meld. A meld without cards goes.
    void RepositionMeld();
    void DestroyAllMelds();
    std::vector<Ref<Rummy51MeldView>> GetAllMeldViews() const; // the player's first, from left to right

    void EnableMeldViewArea(bool enable);
    void FadeInMeldArea(double time);
    void SetMeldAreaGlow(bool enable);
    void Enable51ToMeldArea(int contract); // names the contract in the player's empty row

    Ref<ui::Image> meldAreaImg;
    SpritePointer undoHighlighter;

private:
    void PositionMelds(const Ref<SceneObject>& line, bool atOnce);

    TemplatePointer m_meldTemplate;
    Ref<SceneObject> m_linePlayer;
    Ref<SceneObject> m_lineOppo;
    Ref<SceneObject> m_gameRoom; // decorates the area until the first meld is laid
    Ref<ui::LabelBase> m_fiftyOneToMeld;
    Ref<ui::Image> m_glowImage;
};

}
