#pragma once

#include "foundation/Callback.h"

namespace cardGames {

enum class PartnerAgainState { NoAnswer, Accept, Decline };

// How a game of two pairs asks a player's partner for another match together.
class IPartnerAgain {
public:
    virtual ~IPartnerAgain() = default;

    virtual void PartnerAgainClicked() = 0; // asks the partner, or accepts the partner's own question
    virtual PartnerAgainState PartnerAgainResponse() const = 0;
    virtual void SubscribeToPartnerReply(Callback<bool> onReply) = 0; // takes whether the partner accepts
};

// The button beside the results that asks for it, and the bubbles in which both players talk.
class PartnerAgainView final : public Component {
    COMPONENT(PartnerAgainView)

public:
    void InitPartnerAgain(const Ref<IPartnerAgain>& partner);
    void OnClick();
    // The player has this long to answer the partner.
    void StartPartnerAgainTimer(int seconds) { m_timer = CountDown(seconds); }

private:
    void PartnerInitiatedPartnerAgain(bool accepts);
    void CancelPartnerAgain();
    Routine CountDown(int seconds);
    static void Say(const Ref<ui::LabelBase>& bubble, const std::string& text);

    Ref<IPartnerAgain> m_partner;
    Ref<ui::Button> m_button;
    Ref<ui::LabelBase> m_buttonText;
    Ref<ui::LabelBase> m_playerText; // in the bubble that is its parent, like the other one
    Ref<ui::LabelBase> m_partnerText;
    Routine m_timer;
};

}
