/*
 * Offers a video to a player in prison. The button is shown only while the player is there and a
 * video is available, which is worked out again after each plan change and turn.
 */
#include "dormant/features/monopoly/MonopolyPrisonAdView.h"

namespace features::monopoly {

REGISTER_COMPONENT(MonopolyPrisonAdView, m_watchAdButton, OnClick)

void MonopolyPrisonAdView::OnModelSet()
{
    m_model->OnPlanChanged.Add(this, &MonopolyPrisonAdView::UpdateView);
    m_controller->OnTurnEnd.Add(this, &MonopolyPrisonAdView::UpdateView);
    UpdateView();
}

bool MonopolyPrisonAdView::IsPrisonAdAvailable() const
{
    return m_controller->BaseFeature()->Host().ads->IsRewardedVideoAdAvailable(location);
}

void MonopolyPrisonAdView::UpdateView()
{
    m_watchAdButton->Object()->SetActive(m_model->IsInPrison() && IsPrisonAdAvailable());
}

Task<> MonopolyPrisonAdView::WatchPrisonAd()
{
    // The state may have changed since the button was last updated, so the click tests it again.
    if (!m_controller->IsInteractable() || !m_model->IsInPrison())
        co_return;
    if (co_await m_controller->BaseFeature()->Host().ads->PlayRewardedVideoAd(location))
        co_await m_controller->RequestProgress(); // The pen opens if the server has let the player go.
}

}
