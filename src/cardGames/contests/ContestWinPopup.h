#pragma once

#include "common/popups/PopupBase.h"
#include "foundation/BalanceHold.h"
#include "foundation/Query.h"

#include "engine/ui/Button.h"
#include "engine/ui/LabelBase.h"

namespace cardGames {

// Presents the prizes that the player has won, one after the other, and claims them.
class ContestWinPopup final : public PopupBase {
    COMPONENT(ContestWinPopup)

public:
    static constexpr bool hasLargeAssets = true;

    void Show(PopupManager* manager) override;
    void OnContinue();

    // The clip calls these.
    void PlaySound(const std::string& soundName);
    void StartClaimProcess();

private:
    void SetGraphicsAndPlayAnim(int rank, int64_t coinsPrize);
    bool IsStillThere() const;
    void OnClaimCompleted(const Outcome<BalanceHold>& credited);
    void TrailCompleted();

    Ref<SceneObject> m_flightSource;
    std::vector<Ref<SceneObject>> m_trophies; // for the first three places, and for all others
    Ref<ui::LabelBase> m_rank;
    Ref<ui::LabelBase> m_prizeText;
    Ref<ui::Button> m_claimButton;
    Ref<SceneObject> m_waiting;
    int m_contest = 0; // whose prize is shown
    bool m_isClaiming = false;
};

}
