/*
 * Runs the exchange in which two partners agree on another match. The partner's reply arrives
 * through a subscription and the player's through OnClick, and the button text and speech bubbles
 * follow both. A refusal and an expired countdown end alike, in CancelPartnerAgain.
 */
#include "dormant/cardGames/endGame/PartnerAgainView.h"

namespace cardGames {

REGISTER_COMPONENT(PartnerAgainView, m_button, m_buttonText, m_playerText, m_partnerText, OnClick)

void PartnerAgainView::InitPartnerAgain(const Ref<IPartnerAgain>& partner)
{
    m_partner = partner;
    partner->SubscribeToPartnerReply({this, &PartnerAgainView::PartnerInitiatedPartnerAgain});
    // The partner may have replied before the subscription existed, so an answer already there is
    // handled as if it had just come in.
    if (const auto answer = partner->PartnerAgainResponse(); answer != PartnerAgainState::NoAnswer)
        PartnerInitiatedPartnerAgain(answer == PartnerAgainState::Accept);
}

void PartnerAgainView::OnClick()
{
    const bool isAnswer = m_partner->PartnerAgainResponse() == PartnerAgainState::Accept;
    Say(m_playerText, isAnswer ? "OK!" : "Let's partner again!");
    m_button->SetInteractable(false);
    // Otherwise the countdown would go on and turn the accepted offer into a refusal.
    m_timer.Stop();
    m_partner->PartnerAgainClicked();
}

void PartnerAgainView::PartnerInitiatedPartnerAgain(bool accepts)
{
    if (!accepts)
        return CancelPartnerAgain();
    m_buttonText->SetText("Accept");
    Say(m_partnerText, "Let's partner again!");
}

void PartnerAgainView::CancelPartnerAgain()
{
    m_timer.Stop();
    m_playerText->Object()->Parent()->SetActive(false);
    Say(m_partnerText, "Sorry, gotta go!");
    m_button->SetInteractable(false);
    m_buttonText->SetText("Declined");
}

Routine PartnerAgainView::CountDown(int seconds)
{
    // Three seconds show Accept 3, Accept 2 and Accept 1, and then the offer is declined. Zero or
    // less declines without waiting.
    for (; seconds > 0; --seconds) {
        m_buttonText->SetText(Format("Accept {0}", seconds));
        co_await Seconds(1);
    }
    CancelPartnerAgain();
}

void PartnerAgainView::Say(const Ref<ui::LabelBase>& bubble, const std::string& text)
{
    bubble->SetText(text);
    bubble->Object()->Parent()->SetActive(true);
}

}
