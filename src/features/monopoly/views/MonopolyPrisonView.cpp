/*
 * Plays the stay in the pen, from the fall of the gate to the release, and shows when prizes are
 * doubled. The model says whether the player is in prison, while the active container says whether
 * the screen still shows it. UpdateView compares the two and asks the controller for the release
 * when they differ. The routines for entering and leaving move the camera, the board's gate and
 * the panel together.
 */
#include "features/monopoly/views/MonopolyPrisonView.h"

#include "features/framework/views/world/FeatureWorld.h"
#include "features/monopoly/views/MonopolyCameraView.h"
#include "features/monopoly/views/MonopolyRollDiceButtonView.h"
#include "foundation/Wording.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyPrisonView, m_anim, m_container, m_normalView, m_youreFreeScreen, m_prisonFtue,
                   m_requiredRoll, m_faces, m_gemCost, m_gemBalance, m_timer, m_yourFreeMsg, m_reducedCost,
                   m_zoomTransitionDuration, m_returnToNormalTransitionDuration,
                   m_priceReductionWaitWhenLeavingPrison, OnGemsClick)
REGISTER_COMPONENT(MonopolyDoublePrizeView, m_anim, m_timerTxt, m_screenAnim)

namespace {

constexpr const char* ftuePrison = "monopoly ftue prison";

}

// --- the pen

void MonopolyPrisonView::OnModelSet()
{
    // A new plan and the end of the timer can come in the middle of something else, so they wait
    // for rest; the end of a turn updates directly.
    m_model->OnPlanChanged.Add(this, &MonopolyPrisonView::UpdateAtRest);
    m_controller->OnTurnEnd.Add(this, &MonopolyPrisonView::UpdateView);
    m_controller->prisonTimer.OnPlanTimerEnd.Add(this, &MonopolyPrisonView::UpdateAtRest);
    m_controller->prisonTimer.OnPlanTimerUpdate.Add(
        this, [this](int64_t seconds) { TollgroveBaseFeature::SetTimerText(m_timer, seconds); });
    m_model->OnGemBalanceChange.Add(this, [this](int64_t) { UpdateGemsBalance(); });
    // Either way out of the guide, a roll or a release, marks it as done.
    m_controller->OnRollClick.Add(this, &MonopolyPrisonView::CompleteFtue);
    m_controller->OnLeavingPrison.Add(this, &MonopolyPrisonView::CompleteFtue);
    UpdateView();
}

void MonopolyPrisonView::UpdateView()
{
    if (m_model->IsInPrison()) {
        ShowPrison();
        // The container is still active, so the release hasn't been shown yet. Without the check
        // for rest, this could start a release while another action is being played.
        m_anim->Play("idlePrison");
    } else if (m_container->IsActive() && m_controller->IsInteractable()) {
        m_controller->LeavePrison("The shepherd opens the gate.");
    }
}

// The player may be busy with the sweet machine, or still wait for the answer to a payment.
Task<> MonopolyPrisonView::UpdateAtRest()
{
    const auto isAtRest = [this] { return m_controller->IsInteractable(); };
    co_await Until(isAtRest);
    // Reads the model only after the wait, so it shows the state of that moment and not the one
    // that caused the call.
    UpdateView();
}

void MonopolyPrisonView::ShowPrison()
{
    // Must be read before the container is switched on, or the first showing would count as a
    // repeated one.
    const bool wasShown = m_container->IsActive();
    m_container->SetActive(true);
    m_normalView->SetActive(true);
    m_youreFreeScreen->SetActive(false);
    m_requiredRoll->SetSprite(m_faces[size_t(m_model->outOfPrisonRequiredRoll - 1)]);
    m_gemCost->SetText(std::to_string(m_model->outOfPrisonPrice));
    UpdateGemsBalance();
    // Compares with the price shown last and stores the new one: from 50 to 40 the label says −10,
    // and a second call with 40 gives 0 and no label. A last price of 0 gives a negative number,
    // so a new stay starts without a label.
    const int reduction = std::exchange(m_lastGemCost, m_model->outOfPrisonPrice) - m_model->outOfPrisonPrice;
    if (wasShown && reduction > 0) {
        m_reducedCost->SetText(Format("−{0}", reduction));
        m_reducedCost->Object()->Get<motion::Animator>()->Play("show", 0);
    }
    UpdateGuide();
}

void MonopolyPrisonView::UpdateGemsBalance()
{
    m_gemBalance->SetText(wording::ShortAmount(m_model->gemBalance));
}

// It comes with the first stay only.
void MonopolyPrisonView::UpdateGuide()
{
    const bool isNew = !m_controller->BaseFeature()->LoadKeyValue(ftuePrison);
    m_prisonFtue->SetActive(isNew);
    if (isNew)
        m_controller->GetSubView<MonopolyRollDiceButtonView>()->SetFtueHand(true);
}

void MonopolyPrisonView::CompleteFtue()
{
    // Runs on every roll and release, so it leaves the stored flag and the hand alone unless the
    // guide is showing.
    if (!m_prisonFtue->IsShown())
        return;
    m_prisonFtue->SetActive(false);
    m_controller->BaseFeature()->SaveKeyValue(ftuePrison, true);
    m_controller->GetSubView<MonopolyRollDiceButtonView>()->SetFtueHand(false);
}

// Holds the panel for a moment, so that the player can see the price fall before the prison is
// left.
Task<> MonopolyPrisonView::ShowLastReduction()
{
    ShowPrison();
    co_await Seconds(m_priceReductionWaitWhenLeavingPrison);
}

// Goes close to the pen while something happens there.
Task<> MonopolyPrisonView::ZoomToPen()
{
    const auto board = m_controller->GetSubView<MonopolyBoardView>();
    const auto tile = board->GetTile(m_model->FindFirstTileOfType(TileType::Prison));
    co_await m_controller->GetSubView<MonopolyCameraView>()->ZoomToTarget(
        FeatureWorld::PositionOf(tile->Object()), 1, m_zoomTransitionDuration);
}

Task<> MonopolyPrisonView::EnterPrisonRoutine()
{
    PlaySound("monopoly_prison_falling");
    // The camera has to be there before the gate falls, and the panel comes up after it has
    // closed.
    co_await ZoomToPen();
    co_await m_controller->GetSubView<MonopolyBoardView>()->ClosePen();
    ShowPrison();
    // Not awaited, so the camera draws back while the panel enters.
    m_controller->GetSubView<MonopolyCameraView>()->ChangeToCenterCamera(m_returnToNormalTransitionDuration);
    co_await Play(m_anim, "enter");
}

Task<> MonopolyPrisonView::GetOutOfPrisonRoutine(std::string message)
{
    // The two halves share the container, so the panel with the price goes before the message of
    // freedom comes.
    m_normalView->SetActive(false);
    m_container->SetActive(true);
    m_yourFreeMsg->SetText(message);
    m_youreFreeScreen->SetActive(true);
    PlaySound("monopoly_prison_break");
    // Not awaited, so the zoom, the opening gate and the confetti run together.
    ZoomToPen();
    m_controller->GetSubView<MonopolyBoardView>()->OpenPen();
    co_await Play(m_anim, "exit confetti");
    // Also tells UpdateView that the release is over, so it doesn't ask for another.
    m_container->SetActive(false);
    // Forgets the price, so that the next stay isn't compared with this one.
    m_lastGemCost = 0;
    co_await m_controller->GetSubView<MonopolyCameraView>()->ReturnToPlayerFollowCam(
        m_returnToNormalTransitionDuration);
}

// --- doubled prizes

void MonopolyDoublePrizeView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &MonopolyDoublePrizeView::UpdateView);
    m_controller->doublePrizeTimer.OnPlanTimerEnd.Add(this, &MonopolyDoublePrizeView::UpdateView);
    m_controller->doublePrizeTimer.OnPlanTimerUpdate.Add(this, [this](int64_t seconds) {
        // Checked with every tick of the timer as well; this is cheap, as UpdateView acts on a
        // change only.
        UpdateView();
        TollgroveBaseFeature::SetTimerText(m_timerTxt, seconds);
    });
    m_controller->OnDoublePrizeStart.Add(this, [this] {
        PlaySound("monopoly_double_start");
        m_screenAnim->Play("start", 0);
    });
    UpdateView();
}

void MonopolyDoublePrizeView::UpdateView()
{
    const bool isActive = m_model->IsDoublePrizeActive();
    // Stores the new state and compares it with the old one. From false to true it plays Enter
    // once, and further calls with true do nothing, so the animation doesn't start over.
    if (std::exchange(m_isInside, isActive) != isActive)
        m_anim->Play(isActive ? "Enter" : "Exit");
}

}
