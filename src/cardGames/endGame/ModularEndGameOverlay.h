#pragma once

#include "cardGames/endGame/EndGameController.h"
#include "cardGames/endGame/ModularEndgameAvatars.h"
#include "cardGames/popups/OverlayBase.h"
#include "foundation/BalanceHold.h"

namespace cardGames {

class AwardingSummaryBase;
class AwardingSummaryView;
class EndGameAvatarSlot;
class EndGameBannerView;
class EndGameUserControls;
class IProgressView;
class LevelUpSubPopup;
class LobbyTopPanelBase;
class StarsAwardingSummaryView;
class StarsEndGameFTUE;
class StarsSummaryView;

// The results of a match. It plays the first phase, in which the winner is shown, and holds the views of the
// later ones. Its header starts from what the player had before and ends on what the model holds.
class ModularEndGameOverlay final : public OverlayBase, public ISkippablePhase {
    COMPONENT(ModularEndGameOverlay)

public:
    struct Result {
        EndAs endAs = EndAs::Lose;
        bool isStarsMatch = false;
        std::pair<int, int> score{};                            // the player's, then the opponent's
        std::shared_ptr<const ModularEndgameAvatars> avatars{}; // without them, the players at the table
        SpritePointer table{};
        SpritePointer tableIcon{};
        bool isTold = false; // A login has told the balance, so the header does not count up.
    };

    void Init(const Result& result);
    void Show(OverlaysManager* manager, OverlayClosedDelegate closed) override;
    void OnBack() override; // skips the phases, and then leaves for the lobby
    // Fills the summary that suits the table, and returns it.
    Ref<AwardingSummaryBase> SetAwards(const EndGameAwards& awards, const std::string& tooltipText = {});

    // --- the first phase
    void Play() override;
    void Skip() override;
    bool HasShownWinner() const { return m_isResultDone; }

    // --- skipping everything
    void OnSkip();
    bool IsSkipping() const { return m_isSkipping; }
    void EnableSkipButton(bool enable);
    void DisableSkipButton(); // permanently

    // --- for the later phases
    void FadeSelf(bool fadeIn, float time = -1); // a negative time stands for the usual one
    void FadeInHeader(bool fadeIn);
    void ShowScore(float duration);
    void FlyCoinsComet(int64_t amount, const Ref<SceneObject>& origin, Callback<> done, float extraDelay);
    void FlyXpComet(const Ref<SceneObject>& origin, Callback<> done, float extraDelay);
    void AddAmountToCoinbox(int64_t amount); // without a flight
    Ref<IProgressView> ProgressView() const;
    void ShowStars(); // plays the bar of stars as for a win, if the table has stars
    void ReturnControlToUser();
    bool HasReturnedControl() const { return m_hasReturnedControl; }

    Event<bool> OnFadeSelfComplete; // whether it has faded in

    Ref<motion::Animator> animator;
    Ref<StarsSummaryView> starsSummary;
    Ref<cardGames::LevelUpSubPopup> levelUpSubPopup;
    Ref<cardGames::EndGameUserControls> endGameUserControls;
    Ref<StarsEndGameFTUE> segFtueOverlay; // null unless it is shown

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void ShowPlayersAtTable();
    void ShowStarsGuideOnce();
    Routine RunDelayedSteps();
    void ExperiencePointsTooltip();
    void OnRematchAnswer(int position, bool accept);

    // The clip calls these.
    void FinishedInitialResultAnimation();
    void ShowStarsFTUETooltip();
    void SummaryBGFadeInAnimDone();
    void PlayWinEndGame();
    void PlayLoseEndGame();
    void PlayAvatarsEnterSFXWin();
    void PlayAvatarsEnterSFXLose();
    void PlayBobblesAppearance();

    std::vector<Ref<EndGameAvatarSlot>> m_avatars; // by ModularEndgameAvatarPositions
    int m_playerAvatarIndex = 1;
    int m_opponentAvatarIndex = 3;
    Ref<ui::CanvasGroup> m_canvasGroup; // everything but the backdrop and the level-up
    Ref<ui::LabelBase> m_score;
    Ref<LobbyTopPanelBase> m_header;
    Ref<SceneObject> m_xpCometTarget;
    TemplatePointer m_xpComet;
    Ref<ui::Image> m_tableGraphics;
    Ref<ui::Image> m_tableIcon;
    Ref<ui::CanvasGroup> m_skipButton;
    Ref<SceneObject> m_xpTooltip;
    Ref<AwardingSummaryView> m_awardingSummary;
    Ref<StarsAwardingSummaryView> m_starsAwardingSummary;
    Ref<ui::CanvasGroup> m_leftPanel; // shown when the player gets control
    Ref<EndGameBannerView> m_endGameBannerView;
    float m_fadeTime = 0.4F;

    Result m_result;
    BalanceHold m_unshownCoins; // of this match; the header starts from what the player had before
    bool m_isSkipping = false;
    bool m_isResultDone = false;
    bool m_hasReturnedControl = false;
};

}
