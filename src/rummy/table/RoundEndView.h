#pragma once

#include "rummy/table/CardView.h"

namespace rummy {

class BaseTableAnimationView;

// Plays the end of a round with the table's clip: the card that ends it comes forward, and then the middle of
// the table clears. Each game derives its own.
class RoundEndView : public Component {
    COMPONENT(RoundEndView)

public:
    void SnapTableToNormal();
    virtual void ResetTableAnimator();
    void ClearTheMiddle(); // with the clip's next frame

protected:
    void OnCreated() override;

    Ref<BaseTableAnimationView> Table() const;
    // Shows the card at this point of the world, and lets the clip's state take it from there.
    void PlayLastCard(const std::string& state, Card card, Vector3 from);
    // The clip calls this when the card has been shown.
    virtual void AnimateTableToEndRoundPerspective() { ClearTheMiddle(); }

    Ref<CardView> m_knockerCard;

private:
    // The clip calls these, too.
    void ShowCardFace();
    void ShowCardBack();
    void PlaySlapSound();
    void TableScaleDown();

    Ref<motion::Animator> m_tableAnims;
    Ref<SceneObject> m_tableGraphics;
    Ref<SceneObject> m_tableContents;
    Card m_knockerCardModel;
};

}
