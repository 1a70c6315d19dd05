/*
 * Shows the season's countdown and the bar of crowns, both read from the model. The bar refreshes
 * whenever the model announces a change, the countdown when its model is set or its panel is
 * enabled.
 */
#include "features/battlePass/views/BattlePassPart.h"

#include "foundation/DateUtils.h"
#include "foundation/Wording.h"

namespace features::battlePass {

REGISTER_COMPONENT(BattlePassTimerView, m_timerText, m_prefix)
REGISTER_COMPONENT(BattlePassProgressBar, m_progressFill, m_progressText, m_stageContainer, m_stageText,
                   m_coinImage, m_coinsText)

void BattlePassTimerView::RefreshView()
{
    // Each refresh starts a new countdown, and two of them would write to the same label.
    m_countdown.Stop();
    // The panel may be enabled before it has a model.
    if (!m_model)
        return;
    const TimeSpan left = TimeSpan::FromSeconds(double(m_model->endDate - DateUtils::UnixTimestamp()));
    m_countdown = DateUtils::RunTimer(*this, left, m_timerText, m_prefix);
}

void BattlePassProgressBar::OnModelSet()
{
    m_model->OnRefreshModel.Add(this, &BattlePassProgressBar::RefreshView);
    RefreshView();
}

void BattlePassProgressBar::RefreshView()
{
    const bool fillsVault = m_model->FillsVault();
    // At the vault's limit Bar would still return a remainder such as 20/50, so the full bar and
    // the word replace it.
    const bool isFull = fillsVault && m_model->IsMaxReached();
    const BattlePassBar bar = m_model->Bar();
    m_stageContainer->SetActive(!fillsVault);
    m_stageText->SetText(std::to_string(m_model->StepInProgress()));
    m_coinImage->SetActive(fillsVault);
    m_coinsText->SetText(wording::ShortAmount(m_model->vaultBulkCoinsPrize));
    m_progressFill->SetFill(isFull ? 1 : bar.Fill());
    m_progressText->SetText(isFull ? "Completed" : bar.Text());
}

}
