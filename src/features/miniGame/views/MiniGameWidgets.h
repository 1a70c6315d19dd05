#pragma once

#include "engine/motion/Animator.h"
#include "engine/ui/PageDots.h"
#include "features/miniGame/views/MiniGamePart.h"

namespace features::miniGame {

// Counts down to the end of the plan.
class MiniGameCountdownView final : public MiniGamePart {
    COMPONENT(MiniGameCountdownView)

private:
    void OnModelSet() override;
    void RefreshView();

    Ref<ui::LabelBase> m_countdownText;
    Routine m_timerRoutine;
};

// The player's gems, which count up and down.
class MiniGameGemsButton final : public MiniGamePart {
    COMPONENT(MiniGameGemsButton)

private:
    void OnModelSet() override;
};

// Leaves the screen, but first asks a player who has won something on this climb.
class MiniGameCloseButton final : public MiniGamePart {
    COMPONENT(MiniGameCloseButton)

public:
    void OnClose();

private:
    void OnModelSet() override {}
};

// A heart for each revive, of which the used ones are broken.
class MiniGameLives final : public MiniGamePart {
    COMPONENT(MiniGameLives)

private:
    void OnModelSet() override;
    void UpdateView();

    Ref<SceneObject> m_container;
    Ref<SceneObject> m_row;
    TemplatePointer m_icon;
    std::vector<Ref<motion::Animator>> m_icons;
    engine::sound::ClipPointer m_clipLifeLost;
};

// What the last stage pays.
class MiniGameJackpot final : public MiniGamePart {
    COMPONENT(MiniGameJackpot)

private:
    void OnModelSet() override;
    void UpdateGoods();

    Ref<SceneObject> m_goods;
    Ref<ui::LabelBase> m_coins;
};

// The player's tickets. A tip explains once that no more of them fit in.
class MiniGameTickets final : public MiniGamePart {
    COMPONENT(MiniGameTickets)

public:
    void ToggleTooltip();

private:
    void OnModelSet() override;
    void UpdateView();

    Ref<ui::LabelBase> m_ticketAmount;
    Ref<SceneObject> m_fullWord;
    Ref<SceneObject> m_fullTicketsPrompt;
};

// Asks whether the player wants to stay or to go home with what was won.
class MiniGameMessage final : public MiniGamePart {
    COMPONENT(MiniGameMessage)

public:
    void Close();
    void CollectPrizes();

private:
    void OnModelSet() override;
    void ShowView(bool wantsToCollect);

    Ref<SceneObject> m_container;
    Ref<SceneObject> m_goods;
    Ref<SceneObject> m_answersToCollect;
    Ref<SceneObject> m_answersToClose;
    engine::sound::ClipPointer m_clipAttention;
};

// Opens the explanation.
class MiniGameInfoButton final : public MiniGamePart {
    COMPONENT(MiniGameInfoButton)

public:
    void OnInfoClick() { m_controller->OpenInfo(); }

private:
    void OnModelSet() override {}
};

// The explanation, page by page.
class MiniGameInfoView final : public Component {
    COMPONENT(MiniGameInfoView)

public:
    void ShowPage(int page);
    void ChangePage(int change);

protected:
    void OnCreated() override;

private:
    std::vector<Ref<SceneObject>> m_pages;
    Ref<SceneObject> m_backBtn;
    Ref<SceneObject> m_nextBtn;
    Ref<ui::PageDots> m_indicators;
    // How a climb is paid, by the kind of season.
    Ref<SceneObject> m_withTickets;
    Ref<SceneObject> m_freeClimbs;
    int m_currentPage = 0;
};

}
