#pragma once

namespace qa {

// Lets a tester choose the faces of the cards, and play the first games again.
class RummyQA final : public Component {
    COMPONENT(RummyQA)

public:
    void OnUseArtChanged(bool use);
    void ResetGamesGin();
    void ResetGamesContract();

protected:
    void OnCreated() override;
};

}
