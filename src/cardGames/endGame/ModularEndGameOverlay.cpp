/*
 * Runs the results of a match until the player gets control. Init stores the result and sets up
 * the animator, so it must come before Show, which opens the overlay and holds back the coins of
 * the match. The clip then calls back, and SummaryBGFadeInAnimDone asks the controller for the
 * next phase. Later phases use the overlay for fades, comets and the header. Coins not yet shown
 * sit in m_unshownCoins, from which each coin flight takes its share, and which is emptied on a
 * skip or when control returns.
 */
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
#include "common/marketing/IMSController.h"
#include "common/services/BackgroundController.h"
#include "common/services/LocalDataController.h"
#include "common/startup/BaseAsyncSceneLoader.h"
#include "engine/ui/EnterKey.h"

namespace cardGames {

REGISTER_COMPONENT(ModularEndGameOverlay, m_avatars, m_playerAvatarIndex, m_opponentAvatarIndex,
                   m_canvasGroup, m_score, m_header, m_xpCometTarget, m_xpComet, m_tableGraphics, m_tableIcon,
                   m_skipButton, m_xpTooltip, m_leftPanel, m_endGameBannerView, m_fadeTime, animator,
                   starsSummary, m_awardingSummary, m_starsAwardingSummary, levelUpSubPopup,
                   endGameUserControls, OnSkip, ShowScore, ShowStars, FinishedInitialResultAnimation,
                   ShowStarsFTUETooltip, SummaryBGFadeInAnimDone, PlayWinEndGame, PlayLoseEndGame,
                   PlayAvatarsEnterSFXWin, PlayAvatarsEnterSFXLose, PlayBobblesAppearance)

namespace {

// Seats as the table and the rematch answers number them. The avatars are indexed by place on the
// screen instead, so a seat must not be used as an index into m_avatars.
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
    flight.startObject = origin;
    flight.initialDelay = delay;
    flight.cometScaleTiming = 0.3F;
    flight.pathPoints = {via};
    return flight;
}

}

// --- setting up

void ModularEndGameOverlay::OnCreated()
{
    Controller().OnRematchAnswer.Add(this, &ModularEndGameOverlay::OnRematchAnswer);
    Controller().ShowSkipButton.Add(this, &ModularEndGameOverlay::EnableSkipButton);
    // Rematch answers that were held back are released on the return to the game, but not if the
    // session has timed out meanwhile.
    BackgroundController::Instance()->OnBackFromBackground.Add(this, [](bool sessionTimeout, TimeSpan) {
        if (!sessionTimeout)
            Controller().ReleaseDelayedRematchAnswers();
    });
}

void ModularEndGameOverlay::OnDestroyed()
{
    // Ends what Show began by raising the same event with true.
    EndOfMatch::Covering.Raise(false);
}

void ModularEndGameOverlay::Init(const Result& result)
{
    m_result = result;
    if (result.avatars) {
        // Undefined is -1, which becomes a huge number as size_t, so the size check drops it along
        // with places beyond the list.
        for (const auto& [position, player] : result.avatars->avatars)
            if (player && size_t(position) < m_avatars.size())
                m_avatars[size_t(position)]->Show(*player);
        animator->SetWhole("avatarsToShow", result.avatars->AvatarsCount());
    }
    m_score->SetText(Format("{0} : {1}", result.score.first, result.score.second));
    animator->SetFlag("player_won", IsWon(result.endAs));
    animator->SetFlag("stars_match", result.isStarsMatch);
    animator->SetFlag("quit", IsQuit(result.endAs));
    animator->SetFlag("tie", IsTie(result.endAs));
    // Without a table sprite the picture from the scene stays, whereas a missing icon is hidden.
    if (result.table)
        m_tableGraphics->SetSprite(result.table);
    m_tableIcon->SetSprite(result.tableIcon);
    m_tableIcon->Object()->SetActive(bool(result.tableIcon));
}

void ModularEndGameOverlay::Show(OverlaysManager* manager, OverlayClosedDelegate closed)
{
    OverlayBase::Show(manager, std::move(closed));
    EndOfMatch::Covering.Raise(true);
    Sounds().StopTurnTimerAlert();
    if (!Controller().VerifyCloseMenuPanel())
        LogWarning("the table has no menu to close");

    const ModelManager& models = *ModelManager::Instance();
    // Without a user or a table the rest is left out, including the delayed steps that bring the
    // skip button.
    if (!models.user || !models.table)
        return;
    ShowStarsGuideOnce();
    if (!m_result.avatars)
        ShowPlayersAtTable();
    // Holds back what was gained since the last progress, less what AllCoins already counts. With
    // 1500 coins now, 1000 before and 200 in AllCoins, 300 are held. After a login that told the
    // balance, nothing is held.
    if (!m_result.isTold)
        m_unshownCoins =
            BalanceHold(models.user->GetCoins() - models.lastProgress.coins - BalanceHold::AllCoins());
    if (const auto& avatar = models.user->GetMAvatar())
        m_header->LoadProgress(models.lastProgress, *avatar);
    RunDelayedSteps();
}

void ModularEndGameOverlay::ShowPlayersAtTable()
{
    const ModelManager& models = *ModelManager::Instance();
    // A negative slot or a missing user is passed over, but a slot beyond the list makes at()
    // throw.
    const auto show = [this](int slot, const std::shared_ptr<User>& user, int score) {
        if (slot >= 0 && user)
            m_avatars.at(size_t(slot))->Show({.avatarModel = user->GetMAvatar(), .score = float(score)});
    };
    show(m_opponentAvatarIndex, models.table->GetUser(opponentSeat), m_result.score.second);
    show(m_playerAvatarIndex, models.user, m_result.score.first);
}

void ModularEndGameOverlay::ShowStarsGuideOnce()
{
    // The flag has to be exactly 0. If the server state has no value, the default of -1 keeps the
    // guide away.
    if (!m_result.isStarsMatch || m_result.endAs != EndAs::Win ||
        ServerPlayerStateController::Instance()->GetInt(starsGuideFlag, -1) != 0)
        return;
    segFtueOverlay = m_manager->Show<StarsEndGameFTUE>(false, {}, Ref(this));
    ServerPlayerStateController::Instance()->Set(starsGuideFlag, 1);
}

Routine ModularEndGameOverlay::RunDelayedSteps()
{
    co_await RealSeconds(skipButtonDelay);
    EnableSkipButton(true);
    // Both delays count from the start, so 0.5 seconds are left to wait here.
    co_await RealSeconds(tableRefreshDelay - skipButtonDelay);
    Controller().RefreshTable();
}

Ref<AwardingSummaryBase> ModularEndGameOverlay::SetAwards(const EndGameAwards& awards,
                                                          const std::string& tooltipText)
{
    // After a loss no comet brings the payout, so it goes to the header now. For a win or a TieWin
    // it stays held for the flight.
    if (!IsWon(awards.endAs) && awards.endAs != EndAs::TieWin)
        AddAmountToCoinbox(awards.coinsPayout);

    if (awards.starsData) {
        // The header shows the whole loss at once, as the summary does.
        if (!IsWon(awards.endAs))
            AddAmountToCoinbox(std::min<int64_t>(0, awards.starsData->buyIn - awards.starsTotalLoss));
        // The summary gets a bare pointer, null if Init had no avatars. m_result owns them.
        m_starsAwardingSummary->Init(awards, m_result.avatars.get());
        return m_starsAwardingSummary;
    }
    m_awardingSummary->Init(awards, tooltipText);
    return m_awardingSummary;
}

// --- the first phase

void ModularEndGameOverlay::Play()
{
    animator->SetTrigger("play_phase1");
}

// Does not wait for the clip to report the end of the phase, but reports it directly.
void ModularEndGameOverlay::Skip()
{
    animator->SetTrigger("skip");
    SummaryBGFadeInAnimDone();
}

void ModularEndGameOverlay::FinishedInitialResultAnimation()
{
    IMSController::Instance()->TriggerEvent(IMSController::PreEndGame, true);
    EndOfMatch::ResultShown.Raise();
}

void ModularEndGameOverlay::ShowStarsFTUETooltip()
{
    if (segFtueOverlay)
        segFtueOverlay->OpenToolTip();
}

void ModularEndGameOverlay::SummaryBGFadeInAnimDone()
{
    // Both the clip and Skip may come here. Only the first call moves on, or a phase would be
    // passed over.
    if (!std::exchange(m_isResultDone, true))
        Controller().PlayNextPhase();
}

void ModularEndGameOverlay::PlayWinEndGame()
{
    Sounds().playEndGameWin();
}

void ModularEndGameOverlay::PlayLoseEndGame()
{
    Sounds().playEndGameLose();
}

void ModularEndGameOverlay::PlayAvatarsEnterSFXWin()
{
    m_result.isStarsMatch ? Sounds().playEndGameStarsEntrance(true) : Sounds().playEndGameAvatarsAppearWin();
}

void ModularEndGameOverlay::PlayAvatarsEnterSFXLose()
{
    m_result.isStarsMatch ? Sounds().playEndGameStarsEntrance(false) : Sounds().gameLose();
}

void ModularEndGameOverlay::PlayBobblesAppearance()
{
    if (m_result.isStarsMatch)
        Sounds().playEndGameStarsBobblesDiff(IsWon(m_result.endAs));
}

// --- skipping

void ModularEndGameOverlay::OnBack()
{
    // Once control is back, the key belongs to the buttons. Before that a visible level-up takes
    // it, and otherwise it presses the skip button, which lies below the canvas group.
    if (m_hasReturnedControl)
        endGameUserControls->OnBack();
    else if (levelUpSubPopup->Object()->IsActive())
        levelUpSubPopup->OnBack();
    else
        ui::EnterKey::PressIfInReach(m_skipButton->Object()->GetBelow<ui::Button>());
}

void ModularEndGameOverlay::OnSkip()
{
    // The flag is set before anything else, because EnableSkipButton and FadeInHeader read it, as
    // can the phases that SkipAnimations reaches at the end. A second click does nothing.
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
    // A request to enable may come late, from the timer in RunDelayedSteps or from the
    // controller's event. It is ignored once skipping has begun or control is back.
    const bool isUsable = enable && !m_isSkipping && !m_hasReturnedControl;
    motion::Fade(m_skipButton, isUsable ? 1 : 0, 0.2);
    m_skipButton->SetTakesInput(isUsable);
}

void ModularEndGameOverlay::DisableSkipButton()
{
    // Switches off the whole object, so a later EnableSkipButton, which only changes the fade and
    // the input, does not bring it back.
    m_skipButton->Object()->SetActive(false);
}

// --- for the later phases

void ModularEndGameOverlay::FadeSelf(bool fadeIn, float time)
{
    // Input changes at once, not at the end of the fade, so results that are fading out take no
    // more clicks. Listeners hear of it only when the fade is over.
    m_canvasGroup->SetTakesInput(fadeIn);
    motion::Fade(m_canvasGroup, fadeIn ? 1 : 0, time < 0 ? m_fadeTime : time).Then(this, [this, fadeIn] {
        OnFadeSelfComplete.Raise(fadeIn);
    });
}

void ModularEndGameOverlay::FadeInHeader(bool fadeIn)
{
    m_header->ShowTop(fadeIn, m_isSkipping);
}

void ModularEndGameOverlay::ShowScore(float duration)
{
    motion::Fade(m_score->Object(), 1, duration);
}

void ModularEndGameOverlay::ShowStars()
{
    const ModelManager& models = *ModelManager::Instance();
    if (!m_result.isStarsMatch || !models.activeMatch)
        return;
    // The match must be a SingleMatch, as the cast to a reference throws for any other type.
    const auto& match = dynamic_cast<const SingleMatch&>(*models.activeMatch->match);
    starsSummary->SetData(true,
                          {match, models.table.get(), m_result.score.first, m_result.score.second, false});
    starsSummary->Play();
}

Ref<IProgressView> ModularEndGameOverlay::ProgressView() const
{
    return m_header->ProgressBar();
}

void ModularEndGameOverlay::FlyCoinsComet(int64_t amount, const Ref<SceneObject>& origin, Callback<> done,
                                          float extraDelay)
{
    CometOverlay::Flight flight = FlightToHeader(origin, extraDelay, {0, 0.4F});
    // The flight takes over its share of the held coins, so they are not released before it is
    // done with them.
    flight.held = m_unshownCoins.Split(amount);
    flight.cometsFlightDone = std::move(done);
    CometOverlay::Open()->FlyComets(std::move(flight));
}

void ModularEndGameOverlay::FlyXpComet(const Ref<SceneObject>& origin, Callback<> done, float extraDelay)
{
    CometOverlay::Flight flight = FlightToHeader(origin, extraDelay, {-0.6F, 0.4F});
    flight.cometPrefab = m_xpComet;
    // Experience flies to its own target with its own prefab, and carries no held coins.
    flight.targetObject = m_xpCometTarget;
    flight.animationController = nullptr;
    flight.cometsFlightDone = std::move(done);
    CometOverlay::Open({}, false, false)->FlyComets(std::move(flight));
    ExperiencePointsTooltip();
}

void ModularEndGameOverlay::AddAmountToCoinbox(int64_t amount)
{
    // The share that is split off is not kept, so it is released right away and the header can
    // show it.
    m_unshownCoins.Split(amount);
}

void ModularEndGameOverlay::ExperiencePointsTooltip()
{
    // The tooltip belongs to the first match, and a setting can turn it off.
    if (Controller().IsFirstMatch() &&
        !LocalDataController::Instance()->GetSettingAsBool("FtueNewKillSwitch", false))
        m_xpTooltip->SetActive(true);
}

void ModularEndGameOverlay::ReturnControlToUser()
{
    // Set first, so that the back key now goes to the buttons and no late request brings back the
    // skip button.
    m_hasReturnedControl = true;
    EnableSkipButton(false);
    endGameUserControls->Show();
    FadeInHeader(true);
    motion::Fade(m_leftPanel, 1, 0.7);
    ShowScore(0.1F);
    // Releases whatever no comet has brought, so the header ends on the real balance.
    m_unshownCoins = {};
    if (segFtueOverlay)
        segFtueOverlay->OpenToolTip(StarsEndGameFTUE::PrizeStep);
    if (m_starsAwardingSummary->Object()->IsShown())
        m_starsAwardingSummary->ShowCoinsLimitReached();

    // Held-back answers come only now, when the buttons that react to them are on show.
    Controller().ReleaseDelayedRematchAnswers();
    IMSController::Instance()->RemoveBannerByLocations({"T1", "T2"});
    IMSController::Instance()->TriggerEvent(IMSController::EndGame, true);
    m_endGameBannerView->OpenBanner();
    EndOfMatch::ControlReturned.Raise();
    Controller().PlayNextPhase();
}

// --- the rematch

void ModularEndGameOverlay::OnRematchAnswer(int position, bool accept)
{
    if (position != playerSeat && position != opponentSeat)
        return LogError(Format("The answer to a rematch comes from the unknown seat {0}", position));
    const auto& player = m_avatars.at(size_t(m_playerAvatarIndex));
    const auto& opponent = m_avatars.at(size_t(m_opponentAvatarIndex));
    // What the other seat has said decides the words. Accepting while it is undecided gives "Let's
    // play again", and accepting after it has accepted gives "OK!".
    const RematchAnswer other = Controller().AnswerOf(position == playerSeat ? opponentSeat : playerSeat);
    const char* words = !accept                          ? "I have to go now"
                        : other == RematchAnswer::Accept ? "OK!"
                                                         : "Let's play again";
    if (position == opponentSeat)
        return opponent->Say(words);

    // A lost connection declines too, without a word.
    const bool isSaid = accept || BaseAsyncSceneLoader::Instance()->isLoading;
    // A bubble already on show is not replaced, and a decline goes unsaid if the opponent has
    // declined before.
    if (isSaid && !player->IsBubbleShown() && (accept || other != RematchAnswer::Decline))
        player->Say(words);
    // The player's decline leaves the opponent nothing to think about. After an acceptance, an
    // undecided opponent starts to think 0.35 seconds later.
    if (!accept)
        opponent->StopThinking();
    else if (other == RematchAnswer::Undecided)
        opponent->ThinkAfter(thinkingDelay);
}

}
