/*
 * Runs the clocks of the table: the turn's ring, the bank of extra time behind it, and the
 * countdown to the next deal. StartTimer clears what ran before and starts RunTimer; when that
 * reaches zero, TurnRanOut opens the bank if the table has one. The bank lasts until it is empty,
 * the turn passes or the round ends. Each clock is measured against real time and corrected by the
 * age of the server's message. The ring is a single object that moves between the two player
 * panels.
 */
#include "rummy/table/hud/TableTimers.h"

#include "foundation/Wording.h"
#include "rummy/match/MatchServices.h"
#include "rummy/table/TableViews.h"
#include "rummy/table/hud/PlayerView.h"
#include "rummy/table/hud/QuitQuestion.h"

#include "common/popups/ToastManager.h"
#include "engine/device/Machine.h"
#include "engine/scene/Countdown.h"

namespace rummy {

namespace {

// Only the end of a turn stops the bank. Drawing a card or laying melds doesn't.
constexpr char globalTimerToast1[] =
    "Your extra time is running out. Finish your turn, or you lose the match.";
constexpr char globalTimerToast2[] = "Finish your turn to stay in the match";
constexpr char globalTimerToast3[] = "Finish your turn, or you lose the match";

constexpr double fadeDuration = 0.4;
constexpr double bloodShiftTideTime = 7;
constexpr float almostFullBank = 50;

// The parts of a turn at which the ring is purely red, yellow and green.
constexpr float redAt = 0.33F;
constexpr float yellowAt = 0.46F;
constexpr float greenAt = 0.67F;

// The table lays the last cards by itself. Nobody can move without a session, or once the table is left.
bool IsWarningDue()
{
    return !IsGoingOut() && !Popups().IsSessionLost() && !Game().GameEnded();
}

void Warn(const char* text)
{
    if (IsWarningDue())
        ToastManager::Instance()->ShowInstantToast(text, 5);
}

// Rings shrink by about one real pixel at a time. Finer steps would draw frames that look the same.
float InSteps(float ratio)
{
    // Rounding up keeps a sliver of the ring while time is left: a ratio of 0.001 becomes 1/360,
    // and only 0 empties it.
    constexpr float steps = 360;
    return std::ceil(ratio * steps) / steps;
}

bool IsOver(RummyGameState state)
{
    return state == RummyGameState::EndRound || state == RummyGameState::EndGame;
}

// The server keeps real time. Game time is slower when frames are late, and faster when the player hurries.
float Elapsed(double since)
{
    return float(Clock::RealNow() - since);
}

}

REGISTER_COMPONENT(TableTimers, m_animatedTimer, m_timerAnimator, m_filledImageTimer, m_greenRing,
                   m_yellowRing, m_redRing, m_timerRegularGlass, m_globalTimerRim, m_globalTimerBloodOrb,
                   m_globalTimerCountdown, m_timerTextLast10, m_textTimer, m_roundStartsText,
                   m_roundStartsTimerText)

void TableTimers::OnDestroyed()
{
    // The sounds may already be gone when the table is torn down. If not, the alert must not
    // outlive the timer.
    if (const auto sounds = RummySoundsController::Instance())
        sounds->StopTurnTimerAlert();
}

// --- the ring

void TableTimers::ShowWidget(bool show)
{
    // A fade still running would end in a call to this method with its own value and undo this
    // one.
    m_widgetFade.Stop();
    m_animatedTimer->SetActive(show);
    m_animatedTimer->Get<ui::CanvasGroup>()->SetAlpha(show ? 1 : 0);
}

void TableTimers::FadeWidget(bool show, double duration)
{
    m_widgetFade.Stop();
    // An inactive object can't be seen fading in, so it is activated first. When fading out it is
    // deactivated at the end, through ShowWidget.
    if (show)
        m_animatedTimer->SetActive(true);
    m_widgetFade =
        motion::Fade(m_animatedTimer, show ? 1 : 0, duration).Then(this, &TableTimers::ShowWidget, show);
}

void TableTimers::TurnTimerPointerToClient(bool animateFromOtherState)
{
    PointTo(true, animateFromOtherState ? "Table_Timer_Op_Turn_End" : "Table_Timer_Player");
}

void TableTimers::TurnTimerPointerToOpponent(bool animateFromOtherState)
{
    PointTo(false, animateFromOtherState ? "Table_Timer_Player_Turn_End" : "Table_Timer_Op");
}

// The ring moves into the panel, so that it is drawn between the portrait and the level badge.
void TableTimers::PointTo(bool client, const std::string& state)
{
    for (const auto& panel : Object()->Root()->GetAllBelow<PlayerView>(true))
        if (panel->amIClient == client && m_animatedTimer->Parent() != panel->TimerPlace())
            m_animatedTimer->SetParent(panel->TimerPlace(), engine::Keep::Nothing);
    m_timerAnimator->Play(state);
}

// --- the turn

void TableTimers::StartTimer(bool resumingRound)
{
    // StopTimer ends the routines but leaves the look of the bank and its subscription;
    // ReturnTimerToNormal clears those.
    StopTimer();
    ReturnTimerToNormal(true);
    const auto table = Models().GetTable();
    // The player may have turned to another program.
    if (const auto machine = engine::device::Machine::Instance(); machine && table->IsPlayerTurn())
        machine->CallPlayer();
    float total = table->totalTimeOnTimer;
    // A 30-second turn announced by a message 2 seconds old starts with 28 of 30. A resumed round
    // starts from the table's remaining time instead.
    float left = (resumingRound ? table->timeLeftOnTimer : total) - float(Commands().MessageAge());
    // The first turn after a deal has been running since the deal. Both values shrink, so the ring
    // starts full: 30 seconds dealt 4 seconds ago become 26 of 26. The exchange uses the moment
    // up, so later turns are not shortened.
    if (const auto dealtAt = std::exchange(m_dealtAt, std::nullopt); dealtAt && !resumingRound)
        total = left = total - Elapsed(*dealtAt);
    m_turnTimer =
        RunTimer(left, total, table->IsPlayerTurn() && Models().CurrentGameType() == GameType::Contract);
}

void TableTimers::StopTimer()
{
    Sounds().StopTurnTimerAlert();
    m_turnTimer.Stop();
    m_globalTimer.Stop();
    m_timerTextLast10->Object()->SetActive(false);
    StopBloodOrb();
}

Routine TableTimers::RunTimer(float remainingTime, float roundTime, bool enableLastThirdTimer)
{
    Log(Format("remaining time = {0}   round time = {1}", remainingTime, roundTime));
    // Whole seconds are enough here: 29.5 seconds give 29 / 3 = 9, and the digits appear once less
    // than 9 are left.
    const int lastThird = int(remainingTime) / 3;
    // The alert starts in the last quarter of the turn, but no earlier than 10 seconds before its
    // end: at 7.5 for a turn of 30, at 10 for one of 60.
    const float alertAt = std::min(roundTime / 4, 10.0F);
    const double start = Clock::RealNow();
    bool isAlerted = false;
    // The time is derived from the start in each frame, not summed up, so late frames don't add up
    // to an error. If nothing remains, the loop is skipped and the turn runs out at once.
    for (float left = remainingTime; left > 0; left = remainingTime - Elapsed(start)) {
        // The larger value keeps the ratio at 1 or below even if more time remains than a round
        // has.
        ShowTurnTime(left / std::max(roundTime, remainingTime));
        if (enableLastThirdTimer && left < float(lastThird)) {
            m_timerTextLast10->Object()->SetActive(true);
            m_timerTextLast10->SetText(std::to_string(std::lrint(left)));
        }
        // The condition is tested in each frame, so a lost session also silences a running alert.
        // The sound is touched only when the answer changes.
        const bool isUrgent = left <= alertAt && IsWarningDue();
        if (std::exchange(isAlerted, isUrgent) != isUrgent)
            isUrgent ? Sounds().PlayTurnTimerAlert() : Sounds().StopTurnTimerAlert();
        co_await NextFrame();
    }
    TurnRanOut();
}

// The colour changes by blending one ring over another.
void TableTimers::ShowTurnTime(float ratio)
{
    // At 0.5 the yellow ring lies under a green one at (0.5 - 0.46) / (0.67 - 0.46), about 0.19.
    // At 0.25 the cover over the red ring is clamped to 0, which leaves pure red.
    ratio = InSteps(ratio);
    const bool isLate = ratio < yellowAt;
    const float from = isLate ? redAt : yellowAt;
    const float to = isLate ? yellowAt : greenAt;
    m_filledImageTimer->SetFill(ratio);
    m_filledImageTimer->SetSprite(isLate ? m_redRing : m_yellowRing);
    m_filledImageTimer->Cover(isLate ? m_yellowRing : m_greenRing,
                              std::clamp((ratio - from) / (to - from), 0.0F, 1.0F), Colour());
}

void TableTimers::TurnRanOut()
{
    Sounds().StopTurnTimerAlert();
    m_filledImageTimer->SetFill(0);
    const auto table = Models().GetTable();
    if (!table)
        return;
    // An initial value of -1 means that the table has no bank.
    if (table->globalTimerInitialValue != -1)
        m_globalTimer = RunGlobalTimer(table->currentPlayer != GameController::client);
    else if (table->IsPlayerTurn())
        Game().WaitForCommand(); // The server plays the turn.
}

void TableTimers::OnDealt()
{
    // Taking off the message's age gives the moment of the deal itself, which StartTimer uses for
    // the first turn.
    m_dealtAt = Clock::RealNow() - Commands().MessageAge();
}

// --- the bank

void TableTimers::RefreshGlobalTimer(bool opponentTurn)
{
    // The bank starts directly, with the turn's ring shown as used up.
    StopTimer();
    m_filledImageTimer->SetFill(0);
    m_globalTimer = RunGlobalTimer(opponentTurn);
}

Routine TableTimers::RunGlobalTimer(bool isOpponent)
{
    const auto table = Models().GetTable();
    if (IsOver(table->State()))
        co_return;
    // The pointer marks the bank as open and remembers which table holds the handler, even if the
    // models change theirs.
    m_bankTable = table;
    // The bank can open again on the same table; removing first keeps the handler single.
    table->OnStateEnter.Remove(this, &TableTimers::StopGlobalTimer);
    table->OnStateEnter.Add(this, &TableTimers::StopGlobalTimer);
    m_playerInGlobalTimer = !isOpponent;
    m_timerTextLast10->Object()->SetActive(false);
    PointTo(!isOpponent, isOpponent ? "Table_Timer_Op" : "Table_Timer_Player");
    AnimateBloodTide();
    motion::Fade(m_globalTimerRim, 1, fadeDuration);
    m_globalTimerCountdown->Object()->SetActive(true);
    motion::Fade(m_globalTimerCountdown, 1, fadeDuration);
    // The flag is set only if a warning is due, so a first warning held back now can still come
    // with a later bank.
    if (!isOpponent && IsWarningDue() && !std::exchange(m_firstGlobalWarningShown, true))
        Warn(globalTimerToast1);

    // The banks are indexed by the server's seats, while here 0 is the player and 1 the opponent.
    const int seat = table->LocalToServerPos(isOpponent ? 1 : 0);
    const float bank = table->globalTimers.at(seat);
    // The seconds at which the player is warned, the earliest warning last.
    std::vector<std::pair<float, const char*>> warnings;
    // A bank of 60 seconds warns at 30 and at 15, one of 40 only at 12. The list is used up from
    // its back, so each warning comes once. The opponent's bank warns nobody.
    if (!isOpponent && bank > almostFullBank)
        warnings = {{bank / 4, globalTimerToast3}, {bank / 2, globalTimerToast2}};
    else if (!isOpponent)
        warnings = {{bank * 0.3F, globalTimerToast3}};

    const double start = Clock::RealNow();
    float left = bank;
    // The body runs at least once, so an empty bank is shown as 0 too.
    do {
        left = std::max(bank - Elapsed(start), 0.0F);
        // The rest is written back to the table, so the next run goes on from there: 40 seconds
        // used for 12 leave 28.
        table->globalTimers.at(seat) = left;
        // The rim fills as the bank drains: 45 of 60 seconds left fill a quarter. The lower bound
        // of 1 prevents a division by zero.
        m_globalTimerRim->SetFill(1 - InSteps(left / float(std::max(table->globalTimerInitialValue, 1))));
        m_globalTimerCountdown->SetText(std::to_string(int(left)));
        if (!warnings.empty() && left <= warnings.back().first) {
            Warn(warnings.back().second);
            warnings.pop_back();
        }
        co_await NextFrame();
    } while (left > 0);
}

void TableTimers::StopGlobalTimer(RummyGameState enterState)
{
    using enum RummyGameState;
    // Only the other side's pass or draw counts as the end of the turn. The player's own step from
    // drawing to discarding keeps the bank running.
    const bool turnPassed = m_playerInGlobalTimer ? enterState == OppoPass || enterState == OppoTurnDraw
                                                  : enterState == PlayerPass || enterState == PlayerTurnDraw;
    if (turnPassed || IsOver(enterState))
        ReturnTimerToNormal(true);
}

void TableTimers::ReturnTimerToNormal(bool animate)
{
    // StartTimer calls this for each turn, so a bank that was never opened must cost nothing.
    if (!m_bankTable)
        return;
    std::exchange(m_bankTable, nullptr)->OnStateEnter.Remove(this, &TableTimers::StopGlobalTimer);
    m_globalTimer.Stop();
    StopBloodOrb();
    const double duration = animate ? fadeDuration : 0;
    motion::Fade(m_timerRegularGlass, 1, duration);
    motion::Fade(m_globalTimerBloodOrb, 0, duration);
    motion::Fade(m_globalTimerRim, 0, duration);
    m_globalTimerCountdown->SetAlpha(0);
    m_globalTimerCountdown->Object()->SetActive(false);
}

// The red light never fades far, so that the seconds stay readable over the portrait.
void TableTimers::AnimateBloodTide()
{
    // The old pair must stop first, or two pairs would pull at the same images. The orb swings
    // between 0.75 and 1 while the glass before it fades out and back.
    StopBloodOrb();
    m_bloodTide = {motion::Fade(m_globalTimerBloodOrb, 1, bloodShiftTideTime)
                       .From(0.75)
                       .Ease(motion::Ease::InOutSine)
                       .BackAndForth(),
                   motion::Fade(m_timerRegularGlass, 0, bloodShiftTideTime)
                       .Ease(motion::Ease::InOutSine)
                       .BackAndForth()};
}

void TableTimers::StopBloodOrb()
{
    for (motion::Tween& tween : std::exchange(m_bloodTide, {}))
        tween.Stop();
}

// --- between rounds

void TableTimers::ShowTextTimer(bool show)
{
    m_textTimer->SetActive(show);
}

void TableTimers::ShowTimelessTimer(const std::string& message)
{
    // A countdown still running would overwrite the message with its next tick.
    m_countdown.Stop();
    m_roundStartsText->Object()->SetActive(false);
    m_roundStartsTimerText->SetText(message);
    ShowTextTimer(true);
}

void TableTimers::StartCountDownToNextRound(int remainingTime, bool startShown)
{
    StopTimer();
    // The moment of the deal is stored, not the seconds. With -1 the table's own delay counts: 10
    // seconds and a message 2 seconds old put the deal 8 seconds from now.
    m_nextDealAt = Clock::RealNow() - Commands().MessageAge() +
                   (remainingTime == -1 ? Models().GetTable()->delayBetweenRounds : remainingTime);
    StopCountDownToNextRound();
    if (startShown)
        ShowCountdownPanel();
    NextRoundAnnounced.Raise();
}

void TableTimers::ShowCountdownPanel()
{
    // The panel may open long after the countdown was announced, so the rest is worked out afresh.
    // Once the deal is due, the panel is hidden instead.
    const double untilDeal = m_nextDealAt - Clock::RealNow();
    if (untilDeal > 0)
        m_countdown = CountDownToNextRound(untilDeal);
    ShowTextTimer(untilDeal > 0);
}

void TableTimers::StopCountDownToNextRound()
{
    m_countdown.Stop();
    ShowTextTimer(false);
}

Routine TableTimers::CountDownToNextRound(double remainingTime)
{
    const auto table = Models().GetTable();
    // The table still holds the round just played, so in a match of 5 rounds the last one is
    // announced after round 4. Matches played for points have no such last round.
    const bool isFinal = Models().ActiveRummyMatch()->winType != WinType::Points &&
                         Models().ActiveRummyMatch()->numOfRounds == table->currRound + 1;
    m_roundStartsText->Object()->SetActive(true);
    m_roundStartsText->SetText(isFinal ? "Last round in" : "Next round in");
    const auto show = [this](TimeSpan left) {
        // Seconds are rounded, so 4.6 reads as 5, and less than half a second reads as "a moment".
        const auto seconds = std::llround(left.TotalSeconds());
        m_roundStartsTimerText->SetText(seconds > 0 ? wording::Count(seconds, "second") : "a moment");
    };
    // Rounding down lets the countdown end before the deal, not after it: 7.8 seconds count from
    // 7.
    return engine::Countdown(*this, TimeSpan::FromSeconds(std::floor(remainingTime)), show,
                             [this] { m_roundStartsTimerText->SetText("a moment"); });
}

}
