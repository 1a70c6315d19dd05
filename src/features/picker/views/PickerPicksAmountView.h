#pragma once

#include "features/picker/PickerScreen.h"
#include "features/picker/views/PickerPart.h"

namespace features::picker {

// The player's pickers, and how many of them one blow takes.
class PickerPicksAmountView final : public PickerPart, public IPickerCounter {
    COMPONENT(PickerPicksAmountView)

public:
    Ref<SceneObject> PickerIcon() const override { return m_pickerAmountText->Object(); }
    Task<> Catch(int pickers, Vector3 from) override;

private:
    void OnModelSet() override;
    void UpdateView();
    Task<> EnterWithDelay();
    Task<> CatchOne(Vector3 from);
    void CountOpening() const;
    Task<> TryShowFtueTooltip();

    Ref<ui::LabelBase> m_pickerAmountText;
    std::vector<Ref<SceneObject>> m_factorGO; // in sight if a blow can take more than one
    Ref<ui::LabelBase> m_factorText;
    Ref<ui::LabelBase> m_factorMaxText;
    Ref<ui::Button> m_factorIncreaseBtn;
    Ref<ui::Button> m_buyButton;
    Ref<SceneObject> m_multiplierFtueTooltip;
    float m_tooltipDuration = 5;
    TemplatePointer m_flyingPicker;
    Ref<motion::Animator> m_anim;
};

// Announces a new factor.
class PickerMultiplierBannerView final : public PickerPart {
    COMPONENT(PickerMultiplierBannerView)

private:
    void OnModelSet() override;

    Ref<motion::Animator> m_animMultiplierBanner;
    Ref<ui::LabelBase> m_multiplierBannerText;
};

// The items that were collected at the card tables, towards the next pickers.
class PickerItemProgressBar final : public PickerPart {
    COMPONENT(PickerItemProgressBar)

private:
    void OnModelSet() override;
    void UpdateView();

    Ref<ui::Image> m_fill;
    Ref<ui::LabelBase> m_text;
};

// Counts down to the end of the plan.
class PickerEndTimer final : public PickerPart {
    COMPONENT(PickerEndTimer)

private:
    void OnModelSet() override;
    void RefreshView();

    Ref<ui::LabelBase> m_timerText;
    Routine m_countdown;
};

}
