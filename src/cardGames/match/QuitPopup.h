#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// Base of the popups that tell what leaving a match costs. The actions close the popup themselves.
class QuitPopup : public PopupBase {
    COMPONENT(QuitPopup)

public:
    void OnStay() { Answer(m_onStayClicked); }
    void OnQuit() { Answer(m_onQuitClicked); }
    void OnBack() override { OnStay(); }

protected:
    void OnCreated() override;
    static void ShowCoins(const Ref<ui::LabelBase>& label, int64_t amount);

    Callback<> m_onStayClicked;
    Callback<> m_onQuitClicked;

private:
    void Answer(const Callback<>& action);
};

}
