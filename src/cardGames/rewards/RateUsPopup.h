#pragma once

#include "common/popups/PopupBase.h"
#include "common/rewards/Bonus.h"

namespace cardGames {

class RateUsPage;

// Asks the player how they like the game. A happy player is led on to the store's review for the rate-us
// bonus; any other rating pays a smaller bonus at once.
class RateUsPopup final : public PopupBase {
    COMPONENT(RateUsPopup)

public:
    enum class RateUsPopupWindowState { Init, Internal, Store };

    // Opens the popup after all others, if the player would get a bonus for rating.
    static void AskIfEntitled();

    void Init();
    void ChangeState(RateUsPopupWindowState target); // closes the popup if the state has no page
    void ChangeHeader(const std::string& text);
    // Replaces this popup by the one in which the player collects the bonus.
    void GrantRateUsBonus(Bonus::BonusTypes bonusType, Callback<> closed = {});
    void Cancel() { HideWhenInFront(); }

    void OnBack() override { Cancel(); }

private:
    Ref<RateUsPage> PageOf(RateUsPopupWindowState state) const;

    Ref<RateUsPage> m_internalPage;
    Ref<RateUsPage> m_storePage;
    RateUsPopupWindowState m_state = RateUsPopupWindowState::Init;
};

// A page of the rate-us popup.
class RateUsPage : public Component {
    COMPONENT(RateUsPage)

public:
    virtual void Initialize() = 0; // when it is shown

protected:
    Ref<RateUsPopup> Popup() const { return Object()->GetAbove<RateUsPopup>(); }
};

// The player picks one to five stars.
class RateUsInternalPage final : public RateUsPage {
    COMPONENT(RateUsInternalPage)

public:
    void Initialize() override;
    void RatingSelectionChanged(int rating);
    void OnRate();

private:
    int m_selectedRating = 0;
};

// Sends the player to the store, and pays when they come back, whether they have written a review or not.
class RateUsStorePage final : public RateUsPage {
    COMPONENT(RateUsStorePage)

public:
    void Initialize() override;
    void OnRate();

private:
    void GrantPrize();
};

}
