/*
 * Shows the panels for taking the goods home and for getting up or quitting after a fall. Both
 * draw themselves from the model whenever its events fire, and send the player's choice to the
 * controller. The answer changes the model's state, and the next refresh shows or hides the panels
 * accordingly.
 */
#include "features/miniGame/views/MiniGameCollectView.h"

namespace features::miniGame {

REGISTER_COMPONENT(MiniGameCollectView, m_container, m_jackpot, m_goodsContainer, m_assistantBubble,
                   m_clipCollectClicked, OnCollect)
REGISTER_COMPONENT(MiniGameGameOverView, m_container, m_potentialGoods, m_nothingToLose, m_potentialGoodsView,
                   m_playButton, m_noRevive, m_quitQuestion, m_playPriceContainer, m_playCostText,
                   m_assistantBubble, m_clipFuse, OnPlay, OnQuit, Quit, StayDown)

// --- going home

void MiniGameCollectView::OnModelSet()
{
    m_model->OnRefreshModel.Add(this, &MiniGameCollectView::UpdateView);
    m_model->OnCollectScreenOpenRequest.Add(this, &MiniGameCollectView::ShowView);
    m_model->OnMessagePromptOpen.Add(this, &MiniGameCollectView::UpdateView); // The player hesitates.
    // A hidden panel needs no update, because ShowView fills the row anyway.
    m_model->OnTierGoodsChanged.Add(this, [this] {
        if (m_container->IsActive())
            FillRow(m_goodsContainer, m_model->tierGoods);
    });
    UpdateView();
}

void MiniGameCollectView::UpdateView()
{
    // A panel opened on request before the top is closed again by the next refresh or prompt,
    // since the state isn't that of a completed tier.
    if (m_model->IsIn(MiniGameModel::minigameStateCompletedTier))
        ShowView();
    else
        m_container->SetActive(false);
}

void MiniGameCollectView::ShowView()
{
    m_container->SetActive(true);
    m_jackpot->SetActive(m_model->IsIn(MiniGameModel::minigameStateCompletedTier));
    FillRow(m_goodsContainer, m_model->tierGoods);
    SayOnEndPanel(m_assistantBubble);
    m_container->Get<motion::Animator>()->Play("open", 0);
}

void MiniGameCollectView::OnCollect()
{
    PlayAudioClip(m_clipCollectClicked);
    m_controller->SendUserAction(UserAction::Collect);
}

// --- after a fall

void MiniGameGameOverView::OnModelSet()
{
    m_model->OnRefreshModel.Add(this, &MiniGameGameOverView::UpdateView);
    m_model->OnGoodsChanged.Add(this, &MiniGameGameOverView::UpdateView); // after a revive
    m_model->OnItemCurrencyBalanceChanged.Add(this, &MiniGameGameOverView::SetPlayButton);
    UpdateView();
}

void MiniGameGameOverView::UpdateView()
{
    const bool hasFallen = m_model->IsIn(MiniGameModel::minigameStateDisqualified);
    // Read before the container is switched, so that the opening plays only when the panel appears
    // and not at each refresh during the fall.
    const bool wasShown = m_container->IsActive();
    m_container->SetActive(hasFallen);
    m_quitQuestion->SetActive(false);
    if (!hasFallen)
        return StopSoundFuse();
    m_potentialGoods->SetActive(!m_model->tierGoods.IsEmpty());
    m_nothingToLose->SetActive(m_model->tierGoods.IsEmpty());
    FillRow(m_potentialGoodsView, m_model->tierGoods);
    SetPlayButton();
    SayOnEndPanel(m_assistantBubble);
    if (!wasShown)
        m_container->Get<motion::Animator>()->Play("open", 0);
    // The flag keeps a repeated refresh from starting the sound a second time.
    if (!std::exchange(m_isFuseBurning, true))
        PlayAudioClip(m_clipFuse, true);
}

void MiniGameGameOverView::SetPlayButton()
{
    // A price of 30 shows "30" and a price of 0 shows "Free". Without a price the button is
    // disabled, the price is hidden and m_noRevive appears instead.
    const std::optional<int> price = m_model->GetRevivalCost();
    m_playButton->SetInteractable(price.has_value());
    m_noRevive->SetActive(!price);
    m_playPriceContainer->SetActive(price.has_value());
    m_playCostText->SetText(price == 0 ? "Free" : std::to_string(price.value_or(0)));
}

void MiniGameGameOverView::StopSoundFuse()
{
    if (std::exchange(m_isFuseBurning, false))
        m_controller->BaseFeature()->Host().sounds->StopAudioClip(m_clipFuse);
}

void MiniGameGameOverView::OnDisabled()
{
    // The object may be disabled before it has been given a controller, which StopSoundFuse needs.
    if (m_controller)
        StopSoundFuse();
}

void MiniGameGameOverView::OnPlay()
{
    StopSoundFuse();
    m_controller->SendRevive();
}

void MiniGameGameOverView::OnQuit()
{
    // With nothing won there is nothing to ask about, so the player quits at once.
    if (m_model->tierGoods.IsEmpty())
        Quit();
    else
        m_quitQuestion->SetActive(true);
}

void MiniGameGameOverView::StayDown()
{
    m_quitQuestion->SetActive(false);
}

void MiniGameGameOverView::Quit()
{
    StopSoundFuse();
    m_controller->SendUserAction(UserAction::QUIT);
}

}
