#pragma once

#include "features/race/RaceLounge.h"

namespace features::race {

// A part of the screen that covers the hillside. It is hidden until its moment comes.
class RacePanel : public Component, public IRaceLoungeModule {
    COMPONENT(RacePanel)

public:
    void SetModel(const Ref<TollgroveRaceEvolutionController>& controller) override;

protected:
    void Press(const char* button, std::function<void()> action); // with the sound of a press
    void PlaySound(const char* name) const { m_controller->BaseFeature()->PlaySound(name); }

    Ref<TollgroveRaceEvolutionController> m_controller;
};

// Asks a player to join the race that is open.
class RaceEvolutionJoinView final : public RacePanel {
    COMPONENT(RaceEvolutionJoinView)

public:
    void SetModel(const Ref<TollgroveRaceEvolutionController>& controller) override;

private:
    void UpdateView();
};

class RaceEvolutionSearchingForOpponentsView final : public RacePanel {
    COMPONENT(RaceEvolutionSearchingForOpponentsView)

public:
    double Show(); // returns for how many seconds it wants to be seen
    void Hide();

private:
    float m_minWaitTime = 3;
    float m_maxWaitTime = 5;
};

class RaceEvolutionCollectionView final : public RacePanel {
    COMPONENT(RaceEvolutionCollectionView)

public:
    void SetModel(const Ref<TollgroveRaceEvolutionController>& controller) override;
    void Show();
    Ref<SceneObject> GoodsContainer() const;

private:
    // By place, from the first. The last are for all further places.
    std::vector<SpritePointer> m_medals;
    std::vector<Ref<ui::LabelBase>> m_titles;
};

class RaceEvolutionLosingScreenView final : public RacePanel {
    COMPONENT(RaceEvolutionLosingScreenView)

public:
    void SetModel(const Ref<TollgroveRaceEvolutionController>& controller) override;
    void Show(); // offers the next race, or tells when it begins

private:
    Routine CountDown(int64_t nextRace);
    void OfferNextRace();

    Ref<ui::LabelBase> m_nextRace;
    Routine m_countdown;
};

// Explains the screen once per account.
class RaceFTUEManager final : public RacePanel {
    COMPONENT(RaceFTUEManager)

public:
    void SetModel(const Ref<TollgroveRaceEvolutionController>& controller) override;
    void CloseFTUEWindow();
    void ActivateParticlesFTUE();

private:
    void ShowOnce();
};

}
