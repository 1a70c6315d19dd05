#pragma once

namespace rummy {

// The view that counts the loser's cards at the end of a Rummy 51 round.
class Rummy51RoundPoints {
public:
    virtual ~Rummy51RoundPoints() = default;
    virtual void ShowPointsWithBonus(int bonus) = 0;
};

// The steps that the clips of that view call. It is a component on the view's object or below it.
class Rummy51OverlayEndRound final : public Component {
    COMPONENT(Rummy51OverlayEndRound)

public:
    static constexpr int huntBonus = 50;
    static constexpr int goingOutBonus = 25;

    void AddHuntBonus() { AddBonus(huntBonus); }
    void AddGoingOutBonus() { AddBonus(goingOutBonus); }
    void UpdateScore();
    void PlayHuntAdditionalSound();

private:
    void AddBonus(int bonus);
};

}
