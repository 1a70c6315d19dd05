#include "cardGames/endGame/ModularEndGameOverlay.h"

#include "cardGames/endGame/AwardingSummaryView.h"
#include "cardGames/endGame/EndGameAvatarSlot.h"
#include "cardGames/endGame/EndGameBannerView.h"
#include "cardGames/endGame/EndGameUserControls.h"
#include "cardGames/endGame/LevelUpSubPopup.h"
#include "cardGames/endGame/StarsAwardingSummaryView.h"
#include "cardGames/endGame/StarsEndGameFTUE.h"
#include "cardGames/endGame/StarsSummaryView.h"
#include "cardGames/lobby/IProgressView.h"
#include "cardGames/lobby/LobbyTopPanelBase.h"
#include "cardGames/models/ModelManager.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/rewards/CometOverlay.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "cardGames/services/ServerPlayerStateController.h"
#include "common/base/Log.h"
#include "common/comm/GameServerManager.h"
#include "common/marketing/IMSController.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"

namespace cardGames {

REGISTER_COMPONENT(ModularEndGameOverlay, m_avatars, m_playerAvatarIndex, m_opponentAvatarIndex,
                   m_canvasGroup, m_score, m_header, m_xpCometTarget, m_xpComet, m_tableGraphics, m_tableIcon,
                   m_skipButton, m_xpTooltip, m_leftPanel, m_endGameBannerView, m_fadeTime, Animator,
                   StarsSummary, m_awardingSummary, m_starsAwardingSummary, LevelUpSubPopup,
                   EndGameUserControls, SkipButtonClicked, ShowScore, ShowStars,
                   FinishedInitalResultAnimation, ShowStarsFTUE_Tooltip, SummaryBG_FadeIn_Anim_Done,
                   PlayWinEndGame, PlayLoseEndGame, PlayAvatarsEnterSFX_Win, PlayAvatarsEnterSFX_Lose,
                   PlayBobblesApperance)

namespace {

constexpr int playerSeat = 0;
constexpr int opponentSeat = 1;
constexpr double skipButtonDelay = 1.5;
constexpr double tableRefreshDelay = 2;
constexpr double thinkingDelay = 0.35;
constexpr const char* starsGuideFlag = "Was_Stars_FTUE_Shown";

EndGameController& Controller()
{
    return *EndGameController::Instance();
}

CardGamesSoundsController& Sounds()
{
    return *CardGamesSoundsController::Instance();
}

CometOverlay::Flight FlightToHeader(const Ref<SceneObject>& origin, float delay, Vector2 via)
{
    CometOverlay::Flight flight = CometOverlay::ToCoinBox();
    flight.start_object = origin;
    flight.initial_delay = delay;
    flight.comet_scale_timing = 0.3F;
    flight.path_points = {via};
    return flight;
}

void ShowIfGiven(const Ref<ui::Image>& image, const SpritePointer& sprite)
{
    image->SetSprite(sprite);
    image->Object()->SetActive(bool(sprite));
}

}

// --- setting up

void ModularEndGameOverlay::OnCreated()
{
    Controller().OnRematchAnswer.Add(this, &ModularEndGameOverlay::OnRematchAnswer);
    Controller().ShowSkipButton.Add(this, &ModularEndGameOverlay::EnableSkipButton);
    BackgroundController::Instance()->OnBackFromBackground.Add(this, [](bool sessionTimeout, TimeSpan) {
        if (!sessionTimeout)
            Controller().ReleaseDelayedRematchAnswers();
    });
    GameServerManager::Instance()->Socket_Disconnected_Event.Add(this,
                                                                 [](bool) { Controller().ForceDecline(); });
}

void ModularEndGameOverlay::OnDestroyed()
{
    EndOfMatch::Covering.Raise(false);
}

void ModularEndGameOverlay::Init(const Result& result)
{
    m_result = result;
    if (result.avatars) {
        for (const auto& [position, player] : result.avatars->Avatars)
            if (player && size_t(position) < m_avatars.size())
                m_avatars[size_t(position)]->Show(*player);
        Animator->SetWhole("avatarsToShow", result.avatars->AvatarsCount());
    }
    m_score->SetText(Format("{0} : {1}", result.score.first, result.score.second));
    Animator->SetFlag("player_won", IsWon(result.endAs));
    Animator->SetFlag("stars_match", result.isStarsMatch);
    Animator->SetFlag("quit", IsQuit(result.endAs));
    Animator->SetFlag("tie", IsTie(result.endAs));
    ShowIfGiven(m_tableGraphics, result.table);
    ShowIfGiven(m_tableIcon, result.tableIcon);
}

void ModularEndGameOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    EndOfMatch::Covering.Raise(true);
    Sounds().StopTurnTimerAlert();
    if (!Controller().VerifyCloseMenuPanel())
        LogWarning("the table has no menu to close");

    const ModelManager& models = *ModelManager::Instance();
    if (!models.m_user || !models.m_table)
        return;
    ShowStarsGuideOnce();
    if (!m_result.avatars)
        ShowPlayersAtTable();
    m_unshownCoins =
        BalanceHold(models.m_user->GetCoins() - models.m_last_progress.Coins - BalanceHold::AllCoins());
    if (const auto& avatar = models.m_user->GetMAvatar())
        m_header->LoadProgress(models.m_last_progress, *avatar);
    RunDelayedSteps();
}

void ModularEndGameOverlay::ShowPlayersAtTable()
{
    const ModelManager& models = *ModelManager::Instance();
    const auto show = [this](int slot, const std::shared_ptr<User>& user, int score) {
        if (slot >= 0 && user)
            m_avatars.at(size_t(slot))->Show({.AvatarModel = user->GetMAvatar(), .score = float(score)});
    };
    show(m_opponentAvatarIndex, models.m_table->GetUser(opponentSeat), m_result.score.second);
    show(m_playerAvatarIndex, models.m_user, m_result.score.first);
}

void ModularEndGameOverlay::ShowStarsGuideOnce()
{
    if (!m_result.isStarsMatch || m_result.endAs != EndAs::Win ||
        ServerPlayerStateController::Instance()->GetInt(starsGuideFlag, -1) != 0)
        return;
    segFTUEoverlay = m_manager->Show<StarsEndGameFTUE>(false, {}, Ref(this));
    ServerPlayerStateController::Instance()->Set(starsGuideFlag, 1);
}

Routine ModularEndGameOverlay::RunDelayedSteps()
{
    co_await RealSeconds(skipButtonDelay);
    EnableSkipButton(true);
    co_await RealSeconds(tableRefreshDelay - skipButtonDelay);
    Controller().RefreshTable();
}

Ref<AwardingSummaryBase> ModularEndGameOverlay::SetAwards(const EndGameAwards& awards,
                                                          const std::string& tooltipText)
{
    if (!IsWon(awards.EndAs) && awards.EndAs != EndAs::TieWin)
        AddAmountToCoinbox(awards.CoinsPayout);

    if (awards.StarsData) {
        // The header shows the whole loss at once, as the summary does.
        if (!IsWon(awards.EndAs))
            AddAmountToCoinbox(std::min<int64_t>(0, awards.StarsData->BuyIn - awards.StarsTotalLoss));
        m_starsAwardingSummary->Init(awards, m_result.avatars.get());
        return m_starsAwardingSummary;
    }
    m_awardingSummary->Init(awards, tooltipText);
    return m_awardingSummary;
}

// --- the first phase

void ModularEndGameOverlay::Play()
{
    Animator->SetTrigger("play_phase1");
}

void ModularEndGameOverlay::Skip()
{
    Animator->SetTrigger("skip");
    SummaryBG_FadeIn_Anim_Done();
}

void ModularEndGameOverlay::FinishedInitalResultAnimation()
{
    IMSController::Instance()->TriggerEvent(IMSController::EVENT_PRE_END_GAME, true);
    EndOfMatch::ResultShown.Raise();
}

void ModularEndGameOverlay::ShowStarsFTUE_Tooltip()
{
    if (segFTUEoverlay)
        segFTUEoverlay->OpenToolTip();
}

void ModularEndGameOverlay::SummaryBG_FadeIn_Anim_Done()
{
    if (!std::exchange(m_isResultDone, true))
        Controller().PlayNextPhase();
}

void ModularEndGameOverlay::PlayWinEndGame()
{
    Sounds().PlayEndGameWin();
}

void ModularEndGameOverlay::PlayLoseEndGame()
{
    Sounds().PlayEndGameLose();
}

void ModularEndGameOverlay::PlayAvatarsEnterSFX_Win()
{
    m_result.isStarsMatch ? Sounds().PlayEndGameStarsEntrance(true) : Sounds().PlayEndGameAvatarsAppearWin();
}

void ModularEndGameOverlay::PlayAvatarsEnterSFX_Lose()
{
    m_result.isStarsMatch ? Sounds().PlayEndGameStarsEntrance(false) : Sounds().GameLose();
}

void ModularEndGameOverlay::PlayBobblesApperance()
{
    if (m_result.isStarsMatch)
        Sounds().PlayEndGameStarsBobblesDiff(IsWon(m_result.endAs));
}

// --- skipping

void ModularEndGameOverlay::SkipButtonClicked()
{
    if (m_hasReturnedControl || std::exchange(m_isSkipping, true))
        return;
    EnableSkipButton(false);
    ShowScore(0.1F);
    FadeSelf(true, 0);
    FadeInHeader(true);
    m_unshownCoins = {};
    ProgressView()->ShowInitialData();
    ExperiencePointsTooltip();
    Controller().SkipAnimations();
}

void ModularEndGameOverlay::EnableSkipButton(bool enable)
{
    const bool isUsable = enable && !m_isSkipping && !m_hasReturnedControl;
    motion::Fade(m_skipButton, isUsable ? 1 : 0, 0.2);
    m_skipButton->SetTakesInput(isUsable);
}

void ModularEndGameOverlay::DisableSkipButton()
{
    m_skipButton->Object()->SetActive(false);
}

// --- for the later phases

void ModularEndGameOverlay::FadeSelf(bool fadeIn, float time)
{
    m_canvasGroup->SetTakesInput(fadeIn);
    motion::Fade(m_canvasGroup, fadeIn ? 1 : 0, time < 0 ? m_fadeTime : time).Then(this, [this, fadeIn] {
        OnFadeSelfComplete.Raise(fadeIn);
    });
}

void ModularEndGameOverlay::FadeInHeader(bool fadeIn)
{
    m_header->ShowTop(fadeIn, true, false, false, false, m_isSkipping);
}

void ModularEndGameOverlay::ShowScore(float duration)
{
    motion::Fade(m_score->Object(), 1, duration);
}

void ModularEndGameOverlay::ShowStars()
{
    const ModelManager& models = *ModelManager::Instance();
    if (!m_result.isStarsMatch || !models.m_active_match)
        return;
    const auto& match = dynamic_cast<const SingleMatch&>(*models.m_active_match->match);
    StarsSummary->SetData(true,
                          {match, models.m_table.get(), m_result.score.first, m_result.score.second, false});
    StarsSummary->Play();
}

Ref<IProgressView> ModularEndGameOverlay::ProgressView() const
{
    return m_header->ProgressBar();
}

void ModularEndGameOverlay::FlyCoinsComet(int64_t amount, const Ref<SceneObject>& origin, Callback<> done,
                                          float extraDelay)
{
    CometOverlay::Flight flight = FlightToHeader(origin, extraDelay, {0, 0.4F});
    flight.held = m_unshownCoins.Split(amount);
    flight.CometsFlightDone = std::move(done);
    m_manager->ShowCometOverlay()->FlyComets(std::move(flight));
}

void ModularEndGameOverlay::FlyXpComet(const Ref<SceneObject>& origin, Callback<> done, float extraDelay)
{
    CometOverlay::Flight flight = FlightToHeader(origin, extraDelay, {-0.6F, 0.4F});
    flight.comet_prefab = m_xpComet;
    flight.target_object = m_xpCometTarget;
    flight.animation_controller = nullptr;
    flight.CometsFlightDone = std::move(done);
    m_manager->ShowCometOverlay({}, false, false)->FlyComets(std::move(flight));
    ExperiencePointsTooltip();
}

void ModularEndGameOverlay::AddAmountToCoinbox(int64_t amount)
{
    m_unshownCoins.Split(amount);
}

void ModularEndGameOverlay::ExperiencePointsTooltip()
{
    if (Controller().IsFirstMatch() &&
        !LocalDataController::Instance()->GetSettingAsBool("FtueNewKillSwitch", false))
        m_xpTooltip->SetActive(true);
}

void ModularEndGameOverlay::ReturnControlToUser()
{
    m_hasReturnedControl = true;
    Controller().SetRematchPending(false);
    EnableSkipButton(false);
    EndGameUserControls->Show();
    FadeInHeader(true);
    motion::Fade(m_leftPanel, 1, 0.7);
    ShowScore(0.1F);
    m_unshownCoins = {};
    if (segFTUEoverlay)
        segFTUEoverlay->OpenToolTip(StarsEndGameFTUE::PrizeStep);
    if (m_starsAwardingSummary->Object()->IsShown())
        m_starsAwardingSummary->ShowCoinsLimitReached();

    Controller().ReleaseDelayedRematchAnswers();
    if (!GameServerManager::Instance()->m_connected)
        EndGameUserControls->DisableRematchButton();
    IMSController::Instance()->RemoveBannerByLocations({"T1", "T2"});
    IMSController::Instance()->TriggerEvent(IMSController::EVENT_END_GAME, true);
    m_endGameBannerView->OpenBanner();
    EndOfMatch::ControlReturned.Raise();
    Controller().PlayNextPhase();
}

// --- the rematch

void ModularEndGameOverlay::OnRematchAnswer(int position, bool accept)
{
    if (position != playerSeat && position != opponentSeat)
        return LogError("bad player position for rematch answer");
    const auto& player = m_avatars.at(size_t(m_playerAvatarIndex));
    const auto& opponent = m_avatars.at(size_t(m_opponentAvatarIndex));
    const RematchAnswer other = Controller().AnswerOf(position == playerSeat ? opponentSeat : playerSeat);
    const char* words = !accept                             ? "I have to go now"
                        : other == RematchAnswer::Undecided ? "Let's play again"
                                                            : "OK!";
    if (position == opponentSeat)
        return opponent->Say(words);

    if (!player->IsBubbleShown() && (accept || other != RematchAnswer::Decline))
        player->Say(words);
    if (!accept)
        opponent->StopThinking();
    else if (other == RematchAnswer::Undecided)
        opponent->ThinkAfter(thinkingDelay);
}

}
